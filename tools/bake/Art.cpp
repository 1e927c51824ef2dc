/*
 * Loads the drawings of an art folder and assembles SVG collages from them. Art reads figures,
 * cover parts, world pictures and mood colours in its constructor, and a Collage then asks it for
 * them by name. Thing and Figure both go through Use, which stores a drawing once and returns a
 * reference to it for each placement.
 */
#include "tools/bake/Art.h"

#include "engine/base/Files.h"

#include <filesystem>
#include <fmt/format.h>
#include <stdexcept>

// coverFigures starts from figures, so figures must be declared before it in the class: members
// are initialised in the order of their declaration.
Art::Art(const std::string& folder) : figures(folder + "/figures"), coverFigures(figures), folder(folder)
{
    Json team = LoadJson(folder + "/covers/team.json");
    coverFigures.Add(team.at("figures"), team.at("motions"), folder + "/covers/parts");
    for (auto& file : Files::List(folder + "/world", ".svg"))
        if (auto [known, isNew] = things.emplace(std::filesystem::path(file).stem(), Svg::Load(file)); !isNew)
            throw std::runtime_error(fmt::format("{} and {} have the same name", known->second.path, file));

    Json colours = LoadJson(folder + "/world/moods.json");
    const Json& first = colours.front();
    // Each mood maps the colours of the first entry to its own by position: the second colour
    // there becomes the second one here. A mood must not list more colours than the first entry.
    for (auto& [mood, own] : colours.items())
        for (size_t i = 0; i < own.size(); i++)
            moods[mood][first.at(i)] = own[i];
}

const Svg& Art::Thing(const std::string& name) const
{
    auto found = things.find(name);
    if (found == things.end())
        throw std::runtime_error(fmt::format("there is no picture \"{}\" in {}/world", name, folder));
    return found->second;
}

std::string Collage::Thing(const std::string& name, const std::string& transform, const std::string& tint,
                           const Recolouring& recolour)
{
    const Svg& thing = _art.Thing(name);
    // The tint belongs to the name because recolouring happens only when a name is first drawn.
    // Another recolouring under the same name would have no effect.
    return Use(name + tint, transform, recolour,
               [&]
               {
                   // Shifting by the anchor puts it at the origin of the transform: an anchor of
                   // (30, 80) gives x = -30 and y = -80.
                   Vec2 anchor = thing.anchor.empty() ? Vec2() : Vec2{thing.anchor[0], thing.anchor[1]};
                   // Of an animated strip, only the first frame is shown.
                   return fmt::format("<svg x=\"{:g}\" y=\"{:g}\" width=\"{:g}\" height=\"{:g}\"><g{}>{}</g></svg>",
                                      -anchor.x, -anchor.y, thing.size.x / float(thing.frames), thing.size.y,
                                      thing.style, thing.body);
               });
}

std::string Collage::Figure(const std::string& id, const std::string& animation, float frame,
                            const std::string& transform, const std::string& tint, const Recolouring& recolour)
{
    return Use(fmt::format("{}-{}-{:g}{}", id, animation, frame, tint), transform, recolour,
               [&] { return _art.coverFigures.Compose(id, animation, frame); });
}

std::string Collage::Use(const std::string& name, const std::string& transform, const Recolouring& recolour,
                         const std::function<std::string()>& draw)
{
    if (_known.insert(name).second)
    {
        // Ids inside the drawing get the name as a prefix, so that two pictures using the same id
        // don't clash in one document.
        std::string drawn = fmt::format("<g id=\"{0}\">{1}</g>", name, WithOwnIds(draw(), name + "-"));
        _definitions += recolour ? recolour(drawn) : drawn;
    }
    return fmt::format("<use href=\"#{}\" transform=\"{}\"/>", name, transform);
}
