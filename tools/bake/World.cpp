#include "tools/bake/Plans.h"

#include <filesystem>
#include <fmt/format.h>

namespace
{
// A figure is drawn 128 pixels high and stands 1.5 units high.
constexpr float FIGURE_PIXELS_PER_UNIT = 128 / 1.5f;
constexpr float FIGURE_SCALE = WORLD_SCALE * 64 / FIGURE_PIXELS_PER_UNIT;
// Large enough for windows that show heroes at three times their size.
constexpr float FIGURE_LARGE = 2.5f, FIGURE_LARGEST = 5;

constexpr float PART_SPACE = 300;  // parts reach less far than that from their joint

std::string Folder(const Svg& thing)
{
    return std::filesystem::path(thing.path).parent_path().filename();
}
}

// Each folder is an atlas. Dungeon pieces come in the colours of every mood: World[dungeon_wall:lava].
std::vector<AtlasPlan> PlanWorld(const Art& art)
{
    std::map<std::string, AtlasPlan> atlases;
    auto add = [&](const std::string& name, const std::string& folder, std::string key, const Svg& thing,
                   const std::string& mood)
    {
        auto& atlas = atlases[name];
        atlas.name = name;
        atlas.hasWhite = folder == "gathered";  // flashes when it is hit
        atlas.drawings.push_back(
            Draw(std::move(key), thing, mood.empty() ? thing.body : Recolour(thing.body, art.moods.at(mood))));
    };
    for (auto& [name, thing] : art.things)
    {
        std::string folder = Folder(thing);
        if (folder == "ground")
            continue;
        if (folder == "dungeon")
            for (auto& [mood, colours] : art.moods)
                add("World_dungeon_" + mood, folder, fmt::format("World[{}:{}]", name, mood), thing, mood);
        else if (folder == "effects")
            add("Effect", folder, fmt::format("Effect[{}]", name), thing, "");
        else
            add("World_" + folder, folder, fmt::format("World[{}]", name), thing,
                art.moods.contains(folder) ? folder : "");
    }
    std::vector<AtlasPlan> plans;
    for (auto& [name, atlas] : atlases)
    {
        atlas.sizes = {{"", WORLD_SCALE}, {"@2x", WORLD_SCALE * 2}};
        plans.push_back(std::move(atlas));
    }
    return plans;
}

std::vector<AtlasPlan> PlanFigures(const Art& art)
{
    std::vector<AtlasPlan> plans;
    for (auto& id : art.figures.Ids())
    {
        const Json& figure = art.figures.Find(id);
        float scale = figure["scale"].get<float>() * FIGURE_SCALE;
        AtlasPlan plan{.name = "Figure_" + id,
                       .sizes = {{"", scale}, {"@2x", scale * FIGURE_LARGE}},
                       .pixelsPerUnit = FIGURE_PIXELS_PER_UNIT,
                       .hasWhite = true};
        if (figure["motions"] == "humanoid")
            plan.sizes.push_back({"@4x", scale * FIGURE_LARGEST});
        Vec2 origin{-PART_SPACE, -PART_SPACE}, size{2 * PART_SPACE, 2 * PART_SPACE};
        for (auto& part : art.figures.Parts(id))
            plan.drawings.push_back({.key = fmt::format("{}[{}]", plan.name, part.name),
                                     .svg = Document(origin, size, part.svg),
                                     .origin = origin,
                                     .size = size,
                                     .isCut = true});
        plans.push_back(std::move(plan));
    }
    return plans;
}
