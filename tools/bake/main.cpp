// bake CONTENT OUT                     turns what people edit into what the game loads; only what changed is made again
// bake sheet ATLAS FILE.png [ZOOM]     shows what lies in a baked atlas

#include "engine/base/Files.h"
#include "engine/drawing/Atlas.h"
#include "tools/bake/Output.h"
#include "tools/bake/Plans.h"
#include "tools/bake/Sheet.h"

#include <fcntl.h>
#include <filesystem>
#include <fmt/format.h>
#include <memory>
#include <set>
#include <sys/file.h>

namespace
{
const std::string SOURCES = SOURCE_DIR;
const std::string FONTS = "/usr/share/fonts/truetype/";  // from the packages in tools/setup
const char* const FONT_FILES[] = {
    "quicksand/Quicksand-Bold.ttf",    "andika/Andika-Regular.ttf", "andika/Andika-Bold.ttf",
    "droid/DroidSansFallbackFull.ttf",  // Chinese, Japanese, Korean
    "dejavu/DejaVuSans-Bold.ttf",       // signs that the others lack
};

void AddCopy(std::vector<Output>& outputs, const std::string& from, const std::string& to)
{
    auto content = Files::Read(from);
    if (!content)
        throw std::runtime_error("there is no file " + from);
    auto shared = std::make_shared<std::string>(std::move(*content));
    outputs.push_back({to, Fingerprint(*shared), [shared] { return *shared; }});
}

void AddAtlases(std::vector<Output>& outputs, const std::string& folder)
{
    for (auto* kind : {".png", ".jpg", ".jpeg", ".webp", ".gif"})
        for (auto& file : Files::List(folder, kind))
            fmt::print(stderr, "{}: left out, for the game's pictures are drawn as SVG\n", file);
    auto art = std::make_shared<Art>(folder);
    uint64_t version = FingerprintOf({SOURCES + "/tools/bake/Atlas.cpp", SOURCES + "/engine/drawing/AtlasFile.h",
                                      SOURCES + "/engine/drawing/AtlasFile.cpp"});
    std::set<std::string> keys;
    for (auto make : {PlanFigures, PlanCovers, PlanWorld, PlanInterface})
        for (auto& made : make(*art))
        {
            auto plan = std::make_shared<AtlasPlan>(std::move(made));
            for (auto& drawing : plan->drawings)
                if (!keys.insert(drawing.key).second)
                    throw std::runtime_error("two pictures are called " + drawing.key);
                else if (AtlasFile::FamilyOf(drawing.key) != AtlasFile::FamilyOf(plan->name))
                    throw std::runtime_error("nobody would look for " + drawing.key + " in " + plan->name);
            uint64_t inputs = Fingerprint(Summary(*plan), version);
            plan->sizes.push_back({AtlasPicture::File::SMALL, plan->sizes[0].scale * AtlasPicture::File::SMALL_SCALE});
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
    // Another build may be baking at the same moment: wait until it is done.
    int lock = open((out + "/../content.lock").c_str(), O_CREAT | O_RDWR | O_CLOEXEC, 0644);
    flock(lock, LOCK_EX);
    try
    {
        std::vector<Output> outputs;
        AddAtlases(outputs, content + "/art");
        for (std::string file : {"figures/figures.json", "figures/motions.json"})
            AddCopy(outputs, content + "/art/" + file, file);
        AddCopy(outputs, content + "/art/covers/team.json", "figures/team.json");
        for (std::string file : {"ground/edge_mask_1.svg", "ground/edge_mask_2.svg"})
            AddCopy(outputs, content + "/art/world/" + file, file);
        for (std::string file : FONT_FILES)
            AddCopy(outputs, FONTS + file, "fonts" + file.substr(file.find('/')));
        // All else are texts that the game reads as they are.
        for (auto& file : Files::List(content, ".txt"))
            if (std::string path = file.substr(content.size() + 1);
                !path.starts_with("art/") && !path.starts_with("sounds/"))
                AddCopy(outputs, file, path);
        return Make(outputs, out) ? 0 : 1;
    }
    catch (const std::exception& error)
    {
        fmt::print(stderr, "{}\n", error.what());
        return 1;
    }
}
