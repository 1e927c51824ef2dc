// content-check [CONTENT]: prints every mistake in the baked content and fails when there is one.

#include "engine/Register.h"
#include "engine/base/Files.h"
#include "engine/content/ContentCheck.h"
#include "game/Register.h"

#include <fmt/format.h>

int main(int argc, char** argv)
{
    Files::SetFolders("", argc > 1 ? argv[1] : SOURCE_DIR "/build/content");
    RegisterEngine();
    RegisterGame();
    auto problems = ContentCheck::Run();
    for (auto& problem : problems)
        fmt::print("{}\n", problem);
    fmt::print("{}\n", problems.empty() ? "The content is sound." : fmt::format("{} mistakes", problems.size()));
    return problems.empty() ? 0 : 1;
}
