/*
 * Draws figures as SVG by hanging drawn parts on a skeleton. Add loads the descriptions and parts;
 * Compose then builds a whole figure at one moment of an animation, while Parts returns the pieces
 * one by one in the resting position. Both go through Draw, which fills in the figure's colours
 * with Paint and shades solid shapes with Solid. A counter of clip paths is passed down through
 * these calls so that the ids within one result differ.
 */
#include "tools/bake/Figures.h"

#include "engine/base/Files.h"
#include "engine/base/Text.h"
#include "tools/bake/Svg.h"

#include <filesystem>
#include <fmt/format.h>
#include <stdexcept>

namespace
{
const std::string LINE = "#2b2140";
// Tone mixes these into a colour to darken or lighten it, so shadows lean to violet and lights to
// cream.
const Rgb DARK = Rgb::Parse("#4a2c6e"), LIGHT = Rgb::Parse("#fff6dc");
// The slots that Compose leaves out for a figure with empty hands.
const std::set<std::string> HOLDS = {"shadow", "weapon", "string", "tool", "off", "shield", "float", "ball"};

// The colours of one figure, and the width of its lines.
class Paint
{
public:
    // The width is divided by the figure's scale, so that scaling the figure brings it back: a
    // line of 3 at scale 1.5 is drawn 2 wide.
    Paint(const Json& figure)
        : _colours(figure["colours"]), _width(figure.value("line", 3.0f) / figure["scale"].get<float>())
    {
    }

    float Width() const { return _width; }

    // Replaces names like {cloth} and {cloth_dark} by colours. With a `shade`, all of them are darker or lighter.
    std::string operator()(std::string_view text, std::string_view shade = "") const
    {
        std::string result;
        for (size_t at; (at = text.find('{')) != std::string_view::npos; text.remove_prefix(text.find('}') + 1))
        {
            size_t end = text.find('}', at);
            if (end == std::string_view::npos)
                throw std::runtime_error("a colour without \"}\"");
            std::string_view name = text.substr(at + 1, end - at - 1);
            result += text.substr(0, at);
            // `line` and `w` ignore the shade, so lines look the same in the dark, plain and light
            // layers. What is inserted isn't searched for names again.
            result += name == "line" ? LINE : name == "w" ? fmt::format("{:.2f}", _width) : Tone(name, shade).Text();
        }
        return result += text;
    }

private:
    Rgb Tone(std::string_view name, std::string_view shade) const
    {
        Rgb base{};
        // The whole name is looked up first, so a figure can give its own colour for "cloth_dark".
        // Otherwise the last part is cut off and taken as a shade of the rest. A further shade
        // comes on top: "cloth_dark" in a light layer is first darkened, then lightened.
        if (auto found = _colours.find(name); found != _colours.end())
            base = Rgb::Parse(found->get<std::string>());
        else
        {
            size_t end = name.rfind('_');
            if (end == std::string_view::npos)
                throw std::runtime_error(fmt::format("there is no colour \"{}\"", name));
            base = Tone(name.substr(0, end), name.substr(end + 1));
        }
        if (shade.empty())
            return base;
        if (shade != "dark" && shade != "light")
            throw std::runtime_error(fmt::format("there is no colour \"{}_{}\"", name, shade));
        return shade == "dark" ? Mix(base, DARK, 0.3) : Mix(base, LIGHT, 0.35);
    }

    // Refers into the figure's JSON, which must outlive this object.
    const Json& _colours;
    float _width;
};

// Draws a solid shape: an even outline, then three copies inside each other. The lowest is the shadow, the next one has
// the plain colours and is moved towards the light, the last one is the light rim.
std::string Solid(std::string_view attributes, std::string_view details, const Paint& paint, Vec2 light, int& clips)
{
    auto get = Attributes(attributes);
    const std::string& shape = get["d"];
    // How far the plain layer moves towards the light, in the part's units.
    float depth = get.contains("shade") ? Numbers(get["shade"]).at(0) : 4;
    std::string filled = fmt::format("<path d=\"{}\" fill=\"{}\"/>{}", shape, get["fill"], details), layers;
    struct Layer
    {
        const char *shade, *around;  // the rim is what lies around the moved shape
        float shift;
    };
    // Works from the inside out: each round wraps the layers so far and puts its own fill beneath
    // them, so the dark one ends up lowest. With a depth of 4 the plain layer moves 4 towards the
    // light. The rim's clip moves 1.8 away from it and, by the even-odd rule, keeps only what lies
    // outside the moved shape, which leaves a strip on the lit side.
    for (auto [shade, around, shift] :
         {Layer{"light", "M-999,-999H999V999H-999Z", -0.45f}, {"", "", 1}, {"dark", "", 0}})
    {
        std::string clip = fmt::format("c{}", clips++);
        layers =
            fmt::format("<clipPath id=\"{}\"><path d=\"{}{}\"{} transform=\"translate({:.2f},{:.2f})\"/></clipPath>"
                        "<g clip-path=\"url(#{})\">{}{}</g>",
                        clip, around, shape, *around ? " clip-rule=\"evenodd\"" : "", light.x * depth * shift,
                        light.y * depth * shift, clip, paint(filled, shade), layers);
    }
    // Half of the stroke lies inside the shape and is covered by the layers, so twice the width is
    // needed to show the full width outside.
    return fmt::format("<path d=\"{}\" fill=\"{}\" stroke=\"{}\" stroke-width=\"{:.2f}\"/>{}", shape, LINE, LINE,
                       2 * paint.Width(), layers);
}

// The files of the parts count y downwards, as pictures do.
Matrix Downwards(const Matrix& place)
{
    // Turning y round before and after the placement changes the sign of b, c and y only. The
    // determinant stays the same.
    return {place.a, -place.b, -place.c, place.d, place.x, -place.y};
}

const Motion& MotionOf(const Body& body, const std::string& name)
{
    if (auto* motion = body.FindMotion(name))
        return *motion;
    throw std::runtime_error(fmt::format("there is no animation \"{}\"", name));
}

// The usual part for each slot.
std::vector<std::string> PartsOf(const Json& figure, const Body& body)
{
    // The list runs parallel to the body's slots, with an empty name where the figure has nothing,
    // so one index fits parts, slots and places.
    std::vector<std::string> parts;
    for (auto& slot : body.slots)
        parts.push_back(figure["parts"].value(slot.name, ""));
    return parts;
}

std::string Group(std::string_view drawn)
{
    // Without this, paths that name no fill would be filled with black.
    return fmt::format("<g fill=\"none\" stroke-linecap=\"round\" stroke-linejoin=\"round\">{}</g>", drawn);
}
}

Figures::Figures(const std::string& folder)
{
    Add(LoadJson(folder + "/figures.json"), LoadJson(folder + "/motions.json"), folder + "/parts");
}

void Figures::Add(const Json& figures, const Json& motions, const std::string& parts)
{
    _files.Add(figures, motions);
    // Parts are known by file name without the ending; one added later replaces an earlier one of
    // the same name.
    for (auto& file : Files::List(parts, ".svg"))
        _parts[std::filesystem::path(file).stem()] = *Files::Read(file);
    for (auto& id : _files.Ids())
        _figures[id] = _files.Find(id);
    // Only slots that a figure names itself are checked. Body::Find returns the number of slots
    // when there is none of that name.
    for (auto& [id, figure] : figures.items())  // what it takes over may be for another body
        if (figure.contains("parts") && _figures.contains(id))
            for (auto& [slot, part] : figure["parts"].items())
                if (auto body = _files.SkeletonOf(_figures[id]).body; body->Find(slot) == body->slots.size())
                    throw std::runtime_error(fmt::format("figure {}: its body has no place for a \"{}\"", id, slot));
}

std::vector<std::string> Figures::Ids() const
{
    return _files.Ids();
}

const Json& Figures::Find(const std::string& id) const
{
    auto found = _figures.find(id);
    if (found == _figures.end())
        throw std::runtime_error(fmt::format("there is no picture or figure \"{}\"", id));
    return found->second;
}

// The light always comes from the upper left of the picture, however the part is turned.
std::string Figures::Draw(const std::string& parts, const Json& figure, const Matrix& placed, int& clips) const
{
    // The determinant grows with the square of the scale, so dividing by the scale once leaves a
    // factor that makes `light` independent of the figure's size.
    float size = placed.Determinant() / figure["scale"].get<float>();
    if (size == 0)
        size = 1;
    // The direction up and left, turned back into the part's own coordinates. Unturned it is
    // -1,-1; for a part turned a quarter clockwise it is -1,1, which the placement turns into
    // -1,-1 on the picture.
    Vec2 light{(placed.c - placed.d) / size, (placed.b - placed.a) / size};
    Paint paint(figure);
    std::string drawn;
    // A slot may hold several parts, separated by blanks; later ones lie on top.
    for (auto name : Split(parts, ' '))
    {
        if (name.empty())
            continue;
        auto found = _parts.find(std::string(name));
        if (found == _parts.end())
            throw std::runtime_error(fmt::format("there is no part \"{}\"", name));
        // Solids must be replaced before the rest is painted, because each of their layers needs
        // the colour names still in place to shade them.
        drawn +=
            paint(ReplaceElements(found->second, "solid", [&](std::string_view attributes, std::string_view details)
                                  { return Solid(attributes, details, paint, light, clips); }));
    }
    return drawn;
}

std::string Figures::Compose(const std::string& id, const std::string& animation, float frame, bool emptyHanded) const
{
    const Json& figure = Find(id);
    Skeleton skeleton = _files.SkeletonOf(figure);
    const Body& body = *skeleton.body;
    // A figure may have its own animation in place of a standard one; otherwise the name asked for
    // is used.
    const Motion& motion = MotionOf(body, figure["use"].value(animation, animation));
    auto parts = PartsOf(figure, body);
    // An animation can exchange the part in a slot, or empty the slot with an empty name.
    for (auto& [slot, part] : motion.swaps)
        parts[slot] = part;
    Matrix places[Body::MOST_SLOTS];
    skeleton.Place(motion, frame, places);
    std::string drawn;
    int clips = 0;
    // The order of the slots is the order of drawing, so later slots cover earlier ones. A slot
    // whose placement is squashed flat would show nothing and is left out.
    for (size_t slot = 0; slot < parts.size(); slot++)
    {
        Matrix m = Downwards(places[slot]);
        if (parts[slot].empty() || m.Determinant() == 0 || (emptyHanded && HOLDS.contains(body.slots[slot].name)))
            continue;
        drawn += fmt::format("<g transform=\"matrix({:.3f},{:.3f},{:.3f},{:.3f},{:.3f},{:.3f})\">{}</g>", m.a, m.b, m.c,
                             m.d, m.x, m.y, Draw(parts[slot], figure, m, clips));
    }
    return Group(drawn);
}

std::vector<Figures::Part> Figures::Parts(const std::string& id) const
{
    const Json& figure = Find(id);
    Skeleton skeleton = _files.SkeletonOf(figure);
    const Body& body = *skeleton.body;
    Matrix places[Body::MOST_SLOTS];
    skeleton.Place(MotionOf(body, "Idle"), 0, places, true);
    std::vector<Part> parts;
    auto add = [&](size_t slot, const std::string& name, const std::string& part)
    {
        int clips = 0;
        if (!part.empty())
            parts.push_back({name, Group(Draw(part, figure, Downwards(places[slot]), clips))});
    };
    // The usual parts are added under the plain names of their slots, before those that only some
    // animations show.
    auto usual = PartsOf(figure, body);
    for (size_t slot = 0; slot < usual.size(); slot++)
        add(slot, body.slots[slot].name, usual[slot]);

    // Some animations replace a standard one, but only for figures that say so. Their parts are left out for other
    // figures.
    std::set<std::string> stands, used;
    // `stands` gathers the replacements of all figures, `used` only those of this one.
    for (auto& [other, entry] : _figures)
        for (auto& [standard, own] : entry["use"].items())
            stands.insert(own.get<std::string>());
    for (auto& [standard, own] : figure["use"].items())
        used.insert(own.get<std::string>());
    // An animation is left out if this figure replaces it, or if it is a replacement that only
    // other figures use. If one figure replaces "Walk" by "Limp", it gets the parts of "Limp" and
    // not those of "Walk"; a figure without replacements gets the reverse. A part equal to the
    // slot's usual one has been added already and is skipped.
    for (auto& motion : body.motions)
        if (!figure["use"].contains(motion.name) && (used.contains(motion.name) || !stands.contains(motion.name)))
            for (auto& [slot, part] : motion.swaps)
                if (part != usual[slot])
                    add(slot, body.slots[slot].name + ":" + motion.name, part);
    return parts;
}
