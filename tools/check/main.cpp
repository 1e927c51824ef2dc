// content-check [CONTENT]             prints every mistake in the baked content and fails when there is one
// content-check table NAME [FIRST]    prints a table with its formulas worked out, or the rows that begin with FIRST:
//                                     "HeroConfig 1001", "skills/Cleave"
// content-check publish FOLDER        puts the baked content where installed games look for updates, unless it has a
//                                     mistake

#include "engine/Register.h"
#include "engine/base/Files.h"
#include "engine/content/ContentCheck.h"
#include "game/Register.h"
#include "game/config/TableFiles.h"
#include "services/ContentUpdates.h"
#include "tools/check/KeysInCode.h"

#include <fmt/format.h>

namespace
{
int ShowTable(const char* name, const char* first)
{
    std::vector<std::string> problems;
    fmt::print("{}", PrintTable(LoadTable(TablePath(name), problems, first)));
    for (auto& problem : problems)
        fmt::print(stderr, "{}\n", problem);
    return problems.empty() ? 0 : 1;
}
}

int main(int argc, char** argv)
{
    if (argc == 2 && std::string_view(argv[1]) == "table")
    {
        fmt::print(stderr, "Which one? ./content-check table HeroConfig 1001\n");
        return 2;
    }
    bool publishes = argc > 1 && std::string_view(argv[1]) == "publish";
    if (publishes && argc != 3)
    {
        fmt::print(stderr, "Where to? ./content-check publish FOLDER\n");
        return 2;
    }
    if (argc >= 3 && std::string_view(argv[1]) == "table")
    {
        Files::SetFolders("", SOURCE_DIR "/content");
        return ShowTable(argv[2], argc > 3 ? argv[3] : "");
    }
    Files::SetFolders("", argc > 1 && !publishes ? argv[1] : SOURCE_DIR "/build/content");
    RegisterEngine();
    RegisterGame();
    ContentCheck::Add(
        [](auto& problems)
        {
            KeysInCode::Check(SOURCE_DIR "/game", problems);
            KeysInCode::CheckQuests(SOURCE_DIR "/game", problems);
            if (problems.empty())  // a table that can't be read asks for no texts
                KeysInCode::CheckTexts(SOURCE_DIR, problems);
        });
    auto problems = ContentCheck::Run();
    for (auto& problem : problems)
        fmt::print("{}\n", problem);
    fmt::print("{}\n", problems.empty() ? "The content is sound." : fmt::format("{} mistakes", problems.size()));
    if (publishes && problems.empty() && !ContentUpdates::Publish(Files::ContentFolder(), argv[2]))
    {
        fmt::print(stderr, "Nothing can be written to {}\n", argv[2]);
        return 1;
    }
    return problems.empty() ? 0 : 1;
}
