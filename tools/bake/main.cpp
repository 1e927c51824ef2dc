// bake CONTENT OUT                     turns what people edit into what the game loads; only what changed is made again
// bake sheet ATLAS FILE.png [ZOOM]     shows what lies in a baked atlas

#include "engine/base/Files.h"
#include "tools/bake/Output.h"
#include "tools/bake/Plans.h"
#include "tools/bake/Sheet.h"

#include <fcntl.h>
#include <filesystem>
#include <fmt/format.h>
#include <memory>
#include <sys/file.h>

namespace
{
const std::string SOURCES = SOURCE_DIR;
const std::pair<const char*, const char*> FONTS[] = {
    {"Quicksand-Bold.ttf", "/usr/share/fonts/truetype/quicksand/Quicksand-Bold.ttf"},
    {"Andika-Regular.ttf", "/usr/share/fonts/truetype/andika/Andika-Regular.ttf"},
    {"Andika-Bold.ttf", "/usr/share/fonts/truetype/andika/Andika-Bold.ttf"},
    {"DroidSansFallback.ttf",
     "/usr/share/fonts/truetype/droid/DroidSansFallbackFull.ttf"},  // Chinese, Japanese, Korean
};

void AddCopy(std::vector<Output>& outputs, const std::string& from, const std::string& to)
{
    auto content = std::make_shared<std::string>(Files::Read(from).value_or(""));
    outputs.push_back({to, Fingerprint(*content), [content] { return *content; }});
}

void AddAtlases(std::vector<Output>& outputs, const std::string& folder)
{
    auto art = std::make_shared<Art>(folder);
    uint64_t version = FingerprintOf({SOURCES + "/tools/bake/Atlas.cpp", SOURCES + "/engine/drawing/AtlasFile.h",
                                      SOURCES + "/engine/drawing/AtlasFile.cpp"});
    for (auto make : {PlanCovers, PlanWorld, PlanFigures, PlanInterface})
        for (auto& made : make(*art))
        {
            auto plan = std::make_shared<AtlasPlan>(std::move(made));
            uint64_t inputs = Fingerprint(Summary(*plan), version);
            for (auto& size : plan->sizes)
                outputs.push_back({fmt::format("atlases/{}{}.atlas", plan->name, size.suffix), inputs,
                                   [plan, size] { return Bake(*plan, size); }});
        }
}
}

int main(int argc, char** argv)
{
    if (argc >= 4 && std::string_view(argv[1]) == "sheet")
    {
        DrawSheet(argv[2], argv[3], argc > 4 ? std::strtof(argv[4], nullptr) : 1);
        return 0;
    }
    if (argc != 3)
    {
        fmt::print(stderr, "bake CONTENT OUT\nbake sheet ATLAS FILE.png [ZOOM]\n");
        return 2;
    }
    std::string content = argv[1], out = argv[2];
    std::filesystem::create_directories(out);
    // Two builds may bake at the same time.
    int lock = open((out + "/../content.lock").c_str(), O_CREAT | O_RDWR | O_CLOEXEC, 0644);
    flock(lock, LOCK_EX);
    try
    {
        std::vector<Output> outputs;
        AddAtlases(outputs, content + "/art");
        for (auto file : {"figures.json", "motions.json"})
            AddCopy(outputs, content + "/art/figures/" + file, std::string("figures/") + file);
        for (auto& [name, path] : FONTS)
            AddCopy(outputs, path, std::string("fonts/") + name);
        // All other folders hold texts that the game reads as they are.
        for (auto& folder : std::filesystem::directory_iterator(content))
            if (std::string name = folder.path().filename(); folder.is_directory() && name != "art" && name != "sounds")
                for (auto& file : Files::List(folder.path()))
                    AddCopy(outputs, file, file.substr(content.size() + 1));
        return Make(outputs, out) ? 0 : 1;
    }
    catch (const std::exception& error)
    {
        fmt::print(stderr, "{}\n", error.what());
        return 1;
    }
}
