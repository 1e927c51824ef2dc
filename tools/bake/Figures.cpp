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
const Rgb DARK = Rgb::Parse("#4a2c6e"), LIGHT = Rgb::Parse("#fff6dc");
const std::set<std::string> HOLDS = {"shadow", "weapon", "string", "tool", "off", "shield", "float", "ball"};
const char* const MERGED[] = {"parts", "colours", "at", "use"};

// The colours of one figure, and the width of its lines.
class Paint
{
public:
    Paint(const Json& figure)
        : _colours(figure["colours"]), _width(figure.value("line", 3.0f) / figure["scale"].get<float>())
    {
    }

    float Width() const { return _width; }

    // Replaces {cloth}, {cloth_dark} ...; a shade darkens or lightens all of them.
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
            result += name == "line" ? LINE : name == "w" ? fmt::format("{:.2f}", _width) : Tone(name, shade).Text();
        }
        return result += text;
    }

private:
    Rgb Tone(std::string_view name, std::string_view shade) const
    {
        Rgb base{};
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

    const Json& _colours;
    float _width;
};

// The even outline, then three copies inside each other: shadow; plain, moved towards the light; light rim.
std::string Solid(std::string_view attributes, std::string_view details, const Paint& paint, Vec2 light, int& clips)
{
    auto get = Attributes(attributes);
    const std::string& shape = get["d"];
    float depth = get.contains("shade") ? Numbers(get["shade"]).at(0) : 4;
    std::string filled = fmt::format("<path d=\"{}\" fill=\"{}\"/>{}", shape, get["fill"], details), layers;
    struct Layer
    {
        const char *shade, *around;  // the rim is what lies around the moved shape
        float shift;
    };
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
    return fmt::format("<path d=\"{}\" fill=\"{}\" stroke=\"{}\" stroke-width=\"{:.2f}\"/>{}", shape, LINE, LINE,
                       2 * paint.Width(), layers);
}

float ValueAt(const Json& keys, float frame, float length, bool loops, bool jumps)
{
    auto time = [&](size_t i) { return i < keys.size() ? keys[i][0].get<float>() : length; };
    auto value = [&](size_t i) { return keys[i % keys.size()][1].get<float>(); };
    size_t count = keys.size() + (loops && time(keys.size() - 1) < length), next = 0;
    while (next < count && time(next) <= frame)
        next++;
    size_t last = next ? next - 1 : 0;
    if (jumps || next == count || next == last)
        return value(last);
    float t = (frame - time(last)) / (time(next) - time(last));
    std::string ease = next < keys.size() && keys[next].size() > 2 ? keys[next][2].get<std::string>() : "";
    t = ease == "in" ? t * t : ease == "out" ? t * (2 - t) : t * t * (3 - 2 * t);
    return value(last) + (value(next) - value(last)) * t;
}

// Where the slots of a figure are in one frame.
class Pose
{
public:
    Pose(const Json& figure, const Json& motions, const Json& animation, float frame)
        : _figure(figure), _motions(motions), _animation(animation), _frame(frame)
    {
        for (auto& row : motions["slots"])
            _rows[row[0]] = &row;
        for (auto& [name, row] : _rows)
        {
            size_t above = 0;
            for (auto slot = _rows.find(name); slot != _rows.end();
                 slot = _rows.find((*slot->second)[1].get<std::string>()))
                if (above++ > _rows.size())
                    throw std::runtime_error(fmt::format("the slot \"{}\" of a figure hangs on itself", name));
        }
    }

    Matrix Of(const std::string& slot) const
    {
        float scale = _figure["scale"];
        if (slot.empty())
            return {scale, 0, 0, scale, 0, 0};
        const Json& row = *_rows.at(slot);
        auto joint = _figure["at"].find(slot);
        std::vector<float> at = joint != _figure["at"].end() ? joint->get<std::vector<float>>() : std::vector<float>();
        if (joint == _figure["at"].end())
            for (size_t i = 2; i < row.size(); i++)
                at.push_back(row[i]);
        for (size_t i = at.size(); i < 4; i++)
            at.push_back(i == 3 ? 1 : 0);
        return Of(row[1]) * Matrix::Place({at[0] + Value(slot, "x", 0), at[1] + Value(slot, "y", 0)},
                                          at[2] + Value(slot, "r", 0),
                                          {at[3] * Value(slot, "sx", 1), Value(slot, "sy", 1)});
    }

    // Hidden slots hide what hangs on them.
    bool IsShown(const std::string& slot) const
    {
        if (slot.empty())
            return true;
        auto& effects = _motions["effects"];
        bool isEffect = std::find(effects.begin(), effects.end(), slot) != effects.end();
        return Value(slot, "v", !isEffect) != 0 && IsShown((*_rows.at(slot))[1]);
    }

private:
    float Value(const std::string& slot, const char* channel, float none) const
    {
        if (!_animation.contains("keys") || !_animation["keys"].contains(slot) ||
            !_animation["keys"][slot].contains(channel))
            return none;
        return ValueAt(_animation["keys"][slot][channel], _frame, _animation["length"], _animation.value("loop", false),
                       *channel == 'v');
    }

    const Json &_figure, &_motions, &_animation;
    float _frame;
    std::map<std::string, const Json*> _rows;
};

}

Figures::Figures(const std::string& folder)
    : _entries(LoadJson(folder + "/figures.json")), _motions(LoadJson(folder + "/motions.json"))
{
    Add("", folder + "/parts");
}

void Figures::Add(const std::string& path, const std::string& parts)
{
    if (!path.empty())
    {
        Json more = LoadJson(path);
        _entries.update(more.at("figures"));
        _motions.update(more.at("motions"));
    }
    for (auto& file : Files::List(parts, ".svg"))
        _parts[std::filesystem::path(file).stem()] = *Files::Read(file);
    for (auto& [id, entry] : _entries.items())
        _figures[id] = Merged(id);
}

Json Figures::Merged(const std::string& id, size_t likenesses) const
{
    if (likenesses > _entries.size())
        throw std::runtime_error(fmt::format("the figure \"{}\" is like itself", id));
    const Json& own = _entries.at(id);
    Json figure = own.contains("like") ? Merged(own["like"], likenesses + 1) : Json::object();
    for (auto& [name, value] : own.items())
        if (std::find(std::begin(MERGED), std::end(MERGED), name) != std::end(MERGED) && figure.contains(name))
            figure[name].update(value);
        else
            figure[name] = value;
    for (auto name : MERGED)
        if (!figure.contains(name))
            figure[name] = Json::object();
    return figure;
}

std::vector<std::string> Figures::Ids() const
{
    std::vector<std::string> ids;
    for (auto& [id, figure] : _figures)
        if (!id.starts_with('_'))
            ids.push_back(id);
    return ids;
}

const Json& Figures::Find(const std::string& id) const
{
    auto found = _figures.find(id);
    if (found == _figures.end())
        throw std::runtime_error(fmt::format("there is no figure \"{}\"", id));
    return found->second;
}

// The light always comes from the upper left of the picture, however the part is turned.
std::string Figures::Draw(const std::string& parts, const Json& figure, const Matrix& placed, int& clips) const
{
    float size = placed.Determinant() / figure["scale"].get<float>();
    if (size == 0)
        size = 1;
    Vec2 light{(placed.c - placed.d) / size, (placed.b - placed.a) / size};
    Paint paint(figure);
    std::string drawn;
    for (auto name : Split(parts, ' '))
    {
        if (name.empty())
            continue;
        auto found = _parts.find(std::string(name));
        if (found == _parts.end())
            throw std::runtime_error(fmt::format("there is no part \"{}\"", name));
        drawn +=
            paint(ReplaceElements(found->second, "solid", [&](std::string_view attributes, std::string_view details)
                                  { return Solid(attributes, details, paint, light, clips); }));
    }
    return drawn;
}

std::string Figures::Compose(const std::string& id, const std::string& animation, float frame, bool emptyHanded) const
{
    const Json &figure = Find(id), &motions = _motions.at(figure["motions"].get<std::string>());
    const Json& moves = motions["animations"].at(figure["use"].value(animation, animation));
    Json parts = figure["parts"];
    if (moves.contains("parts"))
        parts.update(moves["parts"]);
    Pose pose(figure, motions, moves, frame);
    std::string drawn = "<g fill=\"none\" stroke-linecap=\"round\" stroke-linejoin=\"round\">";
    int clips = 0;
    for (auto& row : motions["slots"])
    {
        std::string slot = row[0], part = parts.value(slot, "");
        if (part.empty() || !pose.IsShown(slot) || (emptyHanded && HOLDS.contains(slot)))
            continue;
        Matrix m = pose.Of(slot);
        drawn += fmt::format("<g transform=\"matrix({:.3f},{:.3f},{:.3f},{:.3f},{:.3f},{:.3f})\">{}</g>", m.a, m.b, m.c,
                             m.d, m.x, m.y, Draw(part, figure, m, clips));
    }
    return drawn + "</g>";
}

std::vector<Figures::Part> Figures::Parts(const std::string& id) const
{
    const Json &figure = Find(id), &motions = _motions.at(figure["motions"].get<std::string>());
    Pose pose(figure, motions, motions["animations"]["Idle"], 0);
    std::vector<Part> parts;
    auto add = [&](const std::string& slot, const std::string& name, const std::string& part)
    {
        int clips = 0;
        if (!part.empty())
            parts.push_back(
                {name, fmt::format("<g fill=\"none\" stroke-linecap=\"round\" stroke-linejoin=\"round\">{}</g>",
                                   Draw(part, figure, pose.Of(slot), clips))});
    };
    for (auto& row : motions["slots"])
        add(row[0], row[0], figure["parts"].value(row[0].get<std::string>(), ""));

    // Some animations stand in for a standard one, and only where a figure says so.
    std::set<std::string> stands, used;
    for (auto& [other, entry] : _figures)
        for (auto& [standard, own] : entry["use"].items())
            stands.insert(own.get<std::string>());
    for (auto& [standard, own] : figure["use"].items())
        used.insert(own.get<std::string>());
    for (auto& [name, animation] : motions["animations"].items())
        if (animation.contains("parts") && !figure["use"].contains(name) &&
            (used.contains(name) || !stands.contains(name)))
            for (auto& [slot, part] : animation["parts"].items())
                if (part != figure["parts"].value(slot, ""))
                    add(slot, slot + ":" + name, part);
    return parts;
}
