/*
 * Plans an atlas for each cover and turns the cover's own shorthand into plain SVG on the way.
 * PlanCovers loads the files and hands them to Plain, which first collects the colour versions
 * with ReadTint and then has Put replace each placement by things and figures from a Collage. The
 * Collage gathers the shared definitions meanwhile, so they can be written out only after the last
 * placement.
 */
#include "tools/bake/Plans.h"

#include "engine/base/Files.h"
#include "engine/base/Text.h"

#include <filesystem>
#include <fmt/format.h>
#include <set>
#include <stdexcept>

namespace
{
// Lamps and flames keep their colour in any light.
const std::set<std::string, std::less<>> LIGHTS = {"#ffd166", "#ffc24d", "#fff0b8", "#ffb347", "#ffe39a",
                                                   "#fff6d0", "#ff9d3c", "#ff8a3c", "#ffab3d", "#ffe7a3",
                                                   "#fff3c4", "#fffbe6", "#ff7a3c", "#ffe68f"};

using Notes = std::map<std::string, std::string, std::less<>>;

// Removes the note it returns. What nobody has taken stays behind, and Put passes that on as
// ordinary attributes.
std::string Take(Notes& notes, std::string_view name, const std::string& none = "")
{
    auto found = notes.find(name);
    if (found == notes.end())
        return none;
    std::string value = std::move(found->second);
    notes.erase(found);
    return value;
}

// Every colour is multiplied with `by`, then mixed with `to`.
Collage::Recolouring ReadTint(const Art& art, Notes notes)
{
    // The defaults change nothing: multiplying by white keeps a colour, and a share of 0 mixes
    // nothing in.
    Rgb by = Rgb::Parse(Take(notes, "by", "#ffffff")), to = Rgb::Parse(Take(notes, "to", "#ffffff"));
    auto share = Numbers(Take(notes, "share", "0"));
    std::string mood = Take(notes, "mood");
    // The notes' values are copied into the function, but `art` is only referred to and must
    // outlive it.
    return [=, &art](const std::string& drawn)
    {
        // The mood's colours come first and the tint works on the result, so lights are recognised
        // by their colour after the mood.
        return Recolour(
            mood.empty() ? drawn : Recolour(drawn, art.moods.at(mood)),
            [&](std::string_view colour)
            {
                if (LIGHTS.contains(colour))
                    return std::string(colour);
                Rgb c = Rgb::Parse(colour);
                // With `by` 128, `to` 255 and a share of 0.25, a value of 200 becomes 100.4 * 0.75
                // + 255 * 0.25, rounded to 139.
                auto part = [&](int c, int by, int to)
                { return int(std::lrint(c * by / 255.0 * (1 - double(share.at(0))) + to * double(share.at(0)))); };
                return Rgb{part(c.r, by.r, to.r), part(c.g, by.g, to.g), part(c.b, by.b, to.b)}.Text();
            });
    };
}

// Draws a thing or figure at each place of a list x,y[,size]. A negative size mirrors it.
//
//     <put thing="stump" at="300,640 420,660,-1.2" tint="far"/>
std::string Put(Notes notes, Collage& collage, const std::map<std::string, Collage::Recolouring>& tints)
{
    std::string tint = Take(notes, "tint"), thing = Take(notes, "thing"), figure = Take(notes, "figure");
    std::string pose = Take(notes, "pose", "Idle 0"), places = Take(notes, "at");
    // The pose is an animation's name and a frame: "Idle 0" is split at the blank into "Idle" and
    // 0.
    size_t blank = pose.find(' ');
    float frame = Numbers(pose.substr(std::min(blank, pose.size()))).at(0);
    Collage::Recolouring recolour;
    if (!tint.empty())
    {
        if (!tints.contains(tint))
            throw std::runtime_error(fmt::format("there is no <tint id=\"{}\"/>", tint));
        recolour = tints.at(tint);
        // The name becomes the suffix that tells this version from the others in the Collage;
        // untinted things keep an empty one.
        tint = "_" + tint;
    }
    std::string drawn;
    for (auto place : Split(places, ' '))
    {
        std::vector<float> at;
        for (auto number : Split(place, ','))
            for (float value : Numbers(number))
                at.push_back(value);
        // A place without numbers is passed over.
        if (at.empty())
            continue;
        float size = at.size() > 2 ? at[2] : 1;
        // Only the width takes the sign: 420,660,-1.2 gives scale(-1.2 1.2), which mirrors left
        // and right but stays upright.
        std::string transform = fmt::format("translate({} {}) scale({} {})", at.at(0), at.at(1), size, std::abs(size));
        drawn += thing.empty() ? collage.Figure(figure, pose.substr(0, blank), frame, transform, tint, recolour)
                               : collage.Thing(thing, transform, tint, recolour);
    }
    // Attributes that aren't used here, such as an opacity, go to the group around all the places.
    std::string more;
    for (auto& [name, value] : notes)
        more += fmt::format(" {}=\"{}\"", name, value);
    return fmt::format("<g{}>{}</g>", more, drawn);
}

// The cover as plain SVG, with its <put> and <tint> elements replaced.
std::string Plain(const Art& art, const Svg& cover)
{
    Collage collage(art);
    std::map<std::string, Collage::Recolouring> tints;
    // All tints are read and removed in a pass of their own, so a placement may stand before the
    // tint it uses.
    std::string body = ReplaceElements(cover.body, "tint",
                                       [&](std::string_view attributes, std::string_view)
                                       {
                                           auto notes = Attributes(attributes);
                                           tints[notes["id"]] = ReadTint(art, notes);
                                           return "";
                                       });
    body = ReplaceElements(body, "put", [&](std::string_view attributes, std::string_view)
                           { return Put(Attributes(attributes), collage, tints); });
    return fmt::format("<defs>{}</defs>{}", collage.Definitions(), body);
}
}

// Each cover is an atlas of its own, since it is large and shown alone.
std::vector<AtlasPlan> PlanCovers(const Art& art)
{
    std::vector<AtlasPlan> plans;
    for (auto& file : Files::List(art.folder + "/covers", ".svg"))
    {
        std::filesystem::path path = file;
        // The folder decides the name: title/night.svg becomes the atlas "Title_night" with the
        // drawing "Title[night]", while in other folders it starts with "Cover". Files in "parts"
        // get no atlas.
        std::string folder = path.parent_path().filename(), name = path.stem();
        if (folder == "parts")
            continue;
        std::string atlas = folder == "title" ? "Title" : "Cover";
        Svg cover = Svg::Load(file);
        try
        {
            // The first size must be the plain one, since Bake compares the others with it.
            plans.push_back({.name = atlas + "_" + name,
                             .sizes = {{"", 1}, {"@2x", 2}},
                             .drawings = {Draw(fmt::format("{}[{}]", atlas, name), cover, Plain(art, cover))}});
        }
        catch (const std::exception& error)
        {
            throw std::runtime_error(fmt::format("{}: {}", file, error.what()));
        }
    }
    return plans;
}
