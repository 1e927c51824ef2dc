/*
 * Turns the SVG files, JSON lists and figures of the interface folder into drawings, and sorts
 * those into atlas plans. The constructor loads the tints, then the pictures, then adds the
 * recoloured variants, so that everything after it can look up any picture by name. Drawings then
 * gathers the plain pictures, the composed icons, the portraits and the views, each under a key
 * such as "Interface[button]". PlanInterface reads the part before the bracket as the atlas name,
 * so a key decides alone where its drawing ends up.
 */
#include "tools/bake/Plans.h"

#include "engine/base/Files.h"
#include "engine/base/Text.h"

#include <filesystem>
#include <fmt/format.h>
#include <stdexcept>

namespace
{
// Both sides of a square icon. The literal 48 in Composed is half of it and has to change with it.
constexpr float ICON = 96;

// The widgets and icons by file ("widgets/button"), and their recoloured variants beside them ("widgets/button_gold").
class InterfaceKit
{
public:
    // The order matters: a variant looks up its source in _pictures and its tints in _tints, so
    // both must be filled before the last loop.
    explicit InterfaceKit(const Art& art) : _art(art), _folder(art.folder + "/interface")
    {
        Json variants = LoadJson(_folder + "/variants.json");
        for (auto& [name, colours] : variants.at("tints").items())
            _tints[name] = colours.get<std::vector<std::string>>();
        for (auto& file : Files::List(_folder, ".svg"))
        {
            // Cuts the folder and its slash in front and ".svg" behind, hence 5. With the folder
            // "art/interface" (13 characters), "art/interface/widgets/button.svg" (32) gives 14
            // characters from position 14: "widgets/button".
            std::string name = file.substr(_folder.size() + 1, file.size() - _folder.size() - 5);
            _pictures[name] = Svg::Load(file);
        }
        for (auto& [source, own] : variants.at("variants").items())
            ForEach("variants", own,
                    [&](const std::string& name, const Json& tints)
                    {
                        Svg variant = Tinted(Find(source), tints.get<std::string>());
                        // A variant stays in the atlas of its source but gets a name of its own. A
                        // source key "A[x]" or just "A" both give "A"; a source without a key
                        // falls back to "Interface".
                        std::string atlas = variant.key.substr(0, variant.key.find('['));
                        variant.key = fmt::format("{}[{}]", atlas.empty() ? "Interface" : atlas, name);
                        // Keeps the folder of the source, so "button_gold" made from
                        // "widgets/button" is found as "widgets/button_gold". Without a slash,
                        // rfind gives npos, and adding 1 wraps to 0, an empty folder.
                        _pictures[source.substr(0, source.rfind('/') + 1) + name] = variant;
                    });
    }

    std::vector<Drawing> Drawings() const
    {
        std::vector<Drawing> drawings;
        for (auto& [name, picture] : _pictures)
        {
            // Emblems and skill frames only appear as parts of other icons. A picture whose key is only an atlas name
            // appears only in its variants.
            if (name.starts_with("icons/emblems/") || name.starts_with("icons/frames/skill") ||
                (!picture.key.empty() && picture.key.find('[') == std::string::npos))
                continue;
            // Only the file name goes into the key, without folders, so equal names in two folders
            // would get the same key.
            std::string key = picture.key.empty()
                                  ? fmt::format("Interface[{}]", std::filesystem::path(name).filename().native())
                                  : picture.key;
            drawings.push_back(Draw(key, picture, picture.body));
        }
        for (auto [file, atlas] : {std::pair("skills", "SpriteIconSkillHeroAtlas"), std::pair("composed", "")})
        {
            Json recipes = LoadJson(fmt::format("{}/{}.json", _folder, file));
            for (auto& [frame, icons] : recipes.items())
                ForEach(file, icons,
                        [&](const std::string& name, const Json& recipe)
                        {
                            // Without an atlas, the name in the recipe file has to be the whole
                            // key, brackets included.
                            drawings.push_back(
                                Composed(*atlas ? fmt::format("{}[{}]", atlas, name) : name, frame, recipe));
                        });
        }
        // Only figures with a "portrait" square get an icon. The first character of the id picks
        // the atlas: "201" would become "SpriteEnemyAtlas[201]", and "101" "SpriteHeroAtlas[101]".
        for (auto& id : _art.figures.Ids())
            if (_art.figures.Find(id).contains("portrait"))
                drawings.push_back(Portrait(
                    fmt::format("Sprite{}Atlas[{}]", id[0] == '2' || id[0] == '3' ? "Enemy" : "Hero", id), id));
        Json pictures = LoadJson(_folder + "/pictures.json");
        ForEach("pictures", pictures.at("things"), [&](const std::string& key, const Json& name)
                { drawings.push_back(_art.things.contains(name) ? Thing(key, name) : Portrait(key, name)); });
        ForEach("pictures", pictures.at("views"),
                [&](const std::string& key, const Json& content) { drawings.push_back(View(key, content)); });
        return drawings;
    }

private:
    // Names the file and the entry in every error.
    template<class F> void ForEach(const char* file, const Json& entries, const F& call) const
    {
        // The first entry that fails ends the loop, and with it the planning, as the error is
        // thrown on with its place added.
        for (auto& [name, entry] : entries.items())
            try
            {
                call(name, entry);
            }
            catch (const std::exception& error)
            {
                throw std::runtime_error(fmt::format("{}/{}.json: {}: {}", _folder, file, name, error.what()));
            }
    }

    const Svg& Find(const std::string& name) const
    {
        auto found = _pictures.find(name);
        if (found == _pictures.end())
            throw std::runtime_error(fmt::format("there is no picture \"{}\"", name));
        return found->second;
    }

    // Recolours a picture. Each tint replaces the next of its colours, usually three: "gold+violet".
    Svg Tinted(Svg picture, std::string_view tints) const
    {
        // `next` runs on from one tint to the next. With six colours and two tints of three,
        // "gold+violet" gives gold to the first three and violet to the rest. Surplus tint colours
        // are ignored, and picture colours that no tint reaches stay as they are.
        ColourMap colours;
        size_t next = 0;
        for (auto name : Split(tints, '+'))
        {
            auto tint = _tints.find(name);
            if (tint == _tints.end())
                throw std::runtime_error(fmt::format("there is no tint \"{}\"", name));
            for (auto& colour : tint->second)
                if (next < picture.colours.size())
                    colours[picture.colours[next++]] = colour;
        }
        picture.body = Recolour(picture.body, colours);
        return picture;
    }

    // An icon made of a frame and emblems. Each emblem is [name, tint, scale, x, y, turn].
    Drawing Composed(const std::string& key, const std::string& frame, const Json& recipe) const
    {
        Svg icon = Tinted(Find("icons/frames/skill_" + frame), recipe.at(0).get<std::string>());
        for (size_t i = 1; i < recipe.size(); i++)
        {
            const Json& emblem = recipe[i];
            // Numbers missing at the end of an emblem take the given default, so ["sword"] alone
            // is centred, upright and at scale 0.66.
            auto number = [&](size_t n, float none) { return n < emblem.size() ? emblem[n].get<float>() : none; };
            std::string name = emblem.at(0), tint = emblem.size() > 1 ? emblem[1] : "";
            Svg part = Find(name.find('/') == std::string::npos ? "icons/emblems/" + name : "icons/" + name);
            if (!tint.empty())
                part = Tinted(std::move(part), tint);
            // The transforms work from right to left: the emblem's middle goes to the origin, is
            // scaled and turned there, and only then moved into place. At scale 0.5 and x 10, its
            // corner (0, 0) goes to (-48, -48), (-24, -24) and finally (34, 24). The numbered
            // prefix keeps the ids of two emblems apart, even when both show the same picture.
            icon.body += fmt::format("<g transform=\"translate({} {}) rotate({}) scale({}) translate(-48 -48)\">{}</g>",
                                     48 + number(3, 0), 48 + number(4, 0), number(5, 0), number(2, 0.66f),
                                     WithOwnIds(part.body, fmt::format("e{}", i)));
        }
        return Draw(key, icon, icon.body);
    }

    Drawing Portrait(const std::string& key, const std::string& id) const
    {
        // The square is [x, y, side] in the figure's coordinates. As the viewBox of an inner svg
        // element, it is stretched to the icon's size, and what lies outside is cut off.
        auto square = _art.figures.Find(id).at("portrait").get<std::vector<float>>();
        return Picture(key, {ICON, ICON},
                       fmt::format("<svg width=\"{0}\" height=\"{0}\" viewBox=\"{1} {2} {3} {3}\">{4}</svg>", ICON,
                                   square.at(0), square.at(1), square.at(2),
                                   _art.figures.Compose(id, "Idle", 0, true)));
    }

    // A piece of the world, as large as fits.
    Drawing Thing(const std::string& key, const std::string& name) const
    {
        const Svg& thing = _art.Thing(name);
        // The longer side fills the icon and the other is centred. A thing of 64 by 128 gets scale
        // 0.75, becomes 48 by 96, and moves 24 to the right.
        float scale = ICON / std::max(thing.size.x, thing.size.y);
        return Picture(key, {ICON, ICON},
                       fmt::format("<g transform=\"translate({} {}) scale({})\"{}>{}</g>",
                                   (ICON - thing.size.x * scale) / 2, (ICON - thing.size.y * scale) / 2, scale,
                                   thing.style, thing.body));
    }

    // A view of a place: first the ground, then things and figures as [name, x, y, scale].
    Drawing View(const std::string& key, const Json& content) const
    {
        Collage collage(_art);
        std::string body;
        for (const char* place : {"translate(128 0)", "", "translate(256 0)"})  // the first closes the others' seam
            body += collage.Thing(content.at(0), place);
        std::multimap<float, const Json&> things;  // by y, so that lower ones are drawn in front
        // Entry 0 is the ground, so the things start at 1. Those with the same y keep their order
        // from the file, with the later one in front.
        for (size_t i = 1; i < content.size(); i++)
            things.emplace(content[i].at(2), content[i]);
        for (auto& [y, thing] : things)
        {
            std::string name = thing[0], transform = fmt::format("translate({} {}) scale({})", thing.at(1).get<float>(),
                                                                 y, thing.at(3).get<float>());
            body += _art.things.contains(name) ? collage.Thing(name, transform)
                                               : collage.Figure(name, "Idle", 0, transform);
        }
        return Picture(key, {480, 240}, fmt::format("<defs>{}</defs>{}", collage.Definitions(), body));
    }

    static Drawing Picture(const std::string& key, Vec2 size, const std::string& body)
    {
        return {.key = key, .svg = Document({}, size, body), .size = size, .anchor = size * 0.5f};
    }

    // Held by reference, so it has to outlive the kit.
    const Art& _art;
    std::string _folder;
    // std::less<> lets Tinted look up a piece of its text without making a string of it.
    std::map<std::string, std::vector<std::string>, std::less<>> _tints;
    std::map<std::string, Svg> _pictures;
};
}

// Makes an atlas for each atlas name in the keys.
std::vector<AtlasPlan> PlanInterface(const Art& art)
{
    std::map<std::string, AtlasPlan> atlases;
    for (auto& drawing : InterfaceKit(art).Drawings())
    {
        // Takes the name before the next line moves the drawing away.
        auto& atlas = atlases[drawing.key.substr(0, drawing.key.find('['))];
        atlas.drawings.push_back(std::move(drawing));
    }
    std::vector<AtlasPlan> plans;
    for (auto& [name, atlas] : atlases)
    {
        atlas.name = name;
        atlas.sizes = {{"", 1}, {"@2x", 2}};
        atlas.hasWhite = atlas.hasGrey = name != "SpritePortalAtlas";
        plans.push_back(std::move(atlas));
    }
    return plans;
}
