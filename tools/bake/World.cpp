#include "tools/bake/Plans.h"

#include <filesystem>
#include <fmt/format.h>

namespace
{
// A figure is drawn 128 pixels high and stands 1.5 units high.
constexpr float FIGURE_PIXELS_PER_UNIT = 128 / 1.5f;
constexpr float FIGURE_SCALE = WORLD_SCALE * 64 / FIGURE_PIXELS_PER_UNIT;
// Heroes also have larger pictures, for windows that show them up to three times as large.
constexpr float HERO_LARGE = 2.5f, HERO_LARGEST = 5;

constexpr float PART_SPACE = 300;  // no part reaches this far from its joint

std::string Folder(const Svg& thing)
{
    return std::filesystem::path(thing.path).parent_path().filename();
}
}

// Each folder of art is an atlas, and so is each kind of ground. Effects, sites, ruins and pieces of streets are an
// atlas each, since few of them are seen at once. Pieces of dungeons exist in the colours of each kind of dungeon:
// World_lava[dungeon_wall]. In the first kind's colours, in which they were drawn, the key is just World[dungeon_wall].
std::vector<AtlasPlan> PlanWorld(const Art& art)
{
    std::map<std::string, AtlasPlan> atlases;
    auto add = [&](std::string atlas, const std::string& key, const Svg& thing, const std::string& mood = "")
    {
        auto& plan = atlases[atlas];
        plan.name = std::move(atlas);
        plan.drawings.push_back(Draw(key, thing, mood.empty() ? thing.body : Recolour(thing.body, art.moods.at(mood))));
    };
    for (auto& [name, thing] : art.things)
    {
        if (name.starts_with("edge_mask"))
            continue;  // the game cuts the grounds by them
        std::string folder = Folder(thing);
        if (folder == "dungeon")
            for (auto& [mood, colours] : art.moods)
                add("World_dungeon_" + mood, fmt::format("World{}[{}]", mood == "city" ? "" : "_" + mood, name), thing,
                    mood);
        else if (art.moods.contains(folder))
            add("World_" + folder, fmt::format("World_{}[{}]", folder, name), thing, folder);
        else if (folder == "ground")
            add("World_ground_" + name.substr(0, name.find_last_not_of("_0123456789") + 1),
                fmt::format("World[{}]", name), thing);
        else if (folder == "effects")
            add("Effect_" + name, fmt::format("Effect[{}]", name), thing);
        else if (folder == "sites" || folder == "ruins" || folder == "street")
            add("World_" + name, fmt::format("World[{}]", name), thing);
        else
            add("World_" + folder, fmt::format("World[{}]", name), thing);
    }

    std::vector<AtlasPlan> plans;
    for (auto& [name, atlas] : atlases)
    {
        atlas.sizes = {{"", WORLD_SCALE}, {"@2x", WORLD_SCALE * 2}};
        atlas.hasShapes = name.starts_with("World_");  // they may stand before somebody
        atlas.hasWhite = name == "World_gathered";     // trees and crystals flash when they are hit
        plans.push_back(std::move(atlas));
    }
    return plans;
}

std::vector<AtlasPlan> PlanFigures(const Art& art)
{
    std::vector<AtlasPlan> plans;
    for (auto& id : art.coverFigures.Ids())
    {
        const Json& figure = art.coverFigures.Find(id);
        float scale = figure["scale"].get<float>() * FIGURE_SCALE;
        bool isHero = id[0] != '2' && id[0] != '3';
        AtlasPlan plan{.name = "Figure_" + id,
                       .sizes = {{"", scale}, {"@2x", scale * (isHero ? HERO_LARGE : 2)}},
                       .pixelsPerUnit = FIGURE_PIXELS_PER_UNIT,
                       .hasWhite = true};
        if (isHero)
            plan.sizes.push_back({"@4x", scale * HERO_LARGEST});
        Vec2 origin{-PART_SPACE, -PART_SPACE}, size{2 * PART_SPACE, 2 * PART_SPACE};
        std::vector<Figures::Part> parts;
        try
        {
            parts = art.coverFigures.Parts(id);
        }
        catch (const std::exception& error)
        {
            bool isOfCovers = !std::ranges::count(art.figures.Ids(), id);
            throw std::runtime_error(fmt::format("{}/{}: {}: {}", art.folder,
                                                 isOfCovers ? "covers/team.json" : "figures/figures.json", id,
                                                 error.what()));
        }
        for (auto& part : parts)
            plan.drawings.push_back({.key = fmt::format("{}[{}]", plan.name, part.name),
                                     .svg = Document(origin, size, part.svg),
                                     .origin = origin,
                                     .size = size,
                                     .isCut = true});
        plans.push_back(std::move(plan));
    }
    return plans;
}
