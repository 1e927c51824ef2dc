/*
 * Reads SVG files and changes their text without building a tree of elements. Svg::Load checks a
 * file, splits the root element from its body and turns the root's data- attributes into fields.
 * The other functions work on such bodies: they recolour them, keep their ids apart, replace
 * elements, and wrap a body into a document again. They search for plain patterns, so they rely on
 * double quotes and on no blanks around "=". Errors are thrown as std::runtime_error.
 */
#include "tools/bake/Svg.h"

#include "engine/base/Files.h"
#include "engine/base/Text.h"

#include <charconv>
#include <fmt/format.h>
#include <librsvg/rsvg.h>
#include <stdexcept>

namespace
{
bool IsWord(char c)
{
    // The cast matters: isalnum is undefined for negative values, which the bytes of UTF-8 letters
    // can be as char.
    return std::isalnum(uint8_t(c)) || c == '_' || c == '-';
}

// A colour at the start of the text, else empty.
std::string_view ColourAt(std::string_view text)
{
    // Exactly six lower-case digits count. "#fff", "#7FB069" and "#7fb0691" give an empty result,
    // so Recolour leaves them alone.
    if (text.size() < 7 || text[0] != '#')
        return {};
    for (char c : text.substr(1, 6))
        if (!std::isdigit(uint8_t(c)) && (c < 'a' || c > 'f'))
            return {};
    return text.size() > 7 && IsWord(text[7]) ? std::string_view() : text.substr(0, 7);
}

// Finds the end of a tag, and skips ">" in quotes.
size_t EndOfTag(std::string_view text, size_t from)
{
    for (bool quoted = false; from < text.size(); from++)
        if (text[from] == '"')
            quoted = !quoted;
        else if (text[from] == '>' && !quoted)
            return from;
    throw std::runtime_error("a tag that does not end");
}

// Finds mistakes while the picture is still a file of its own, so that the message can name the line.
void CheckWriting(const std::string& path, const std::string& text)
{
    // Stops at each value that starts with "#". Only attributes ending in fill, stroke or color
    // must hold a colour of 3 or 6 digits; a reference such as href="#a" passes.
    for (size_t at = 0; (at = text.find("=\"#", at)) != std::string::npos; at++)
    {
        std::string_view name(text.data(), at), colour(text.data() + at + 2, text.find('"', at + 2) - at - 2);
        bool isRight = (colour.size() == 4 || colour.size() == 7) &&
                       colour.find_first_not_of("0123456789abcdef", 1) == colour.npos;
        if (!isRight && (name.ends_with("fill") || name.ends_with("stroke") || name.ends_with("color")))
            throw std::runtime_error(fmt::format("{}: \"{}\" is no colour like #7fb069", path, colour));
    }
    // librsvg parses the text only to find errors; the handle is dropped at once.
    GError* error = nullptr;
    RsvgHandle* handle = rsvg_handle_new_from_data(reinterpret_cast<const guint8*>(text.data()), text.size(), &error);
    if (handle)
        return g_object_unref(handle);
    std::string reason = error->message;
    g_error_free(error);
    size_t place = reason.find("on line");
    throw std::runtime_error(path + ": " + (place == reason.npos ? reason : reason.substr(place)));
}
}

Svg Svg::Load(const std::string& path)
{
    auto text = Files::Read(path);
    if (!text)
        throw std::runtime_error("there is no picture " + path);
    CheckWriting(path, *text);
    size_t head = text->find("<svg"), last = text->rfind("</svg>");
    if (head == std::string::npos || last == std::string::npos)
        throw std::runtime_error(path + ": no svg element");
    // Attributes may contain ">" in quotes, so the first ">" need not end the tag. The last
    // "</svg>" is the root's, even when there are svg elements inside.
    size_t end = EndOfTag(*text, head);
    auto notes = Attributes(std::string_view(*text).substr(head + 4, end - head - 4));
    // For a missing attribute, [] gives an empty text and Numbers an empty list. That is an error
    // for the viewBox, while the optional notes below keep their defaults or stay empty.
    auto box = Numbers(notes["viewBox"]);
    if (box.size() != 4 || box[2] <= 0 || box[3] <= 0)
        throw std::runtime_error(path + ": the root element needs a viewBox");

    Svg svg{.path = path,
            .origin = {box[0], box[1]},
            .size = {box[2], box[3]},
            .body = text->substr(end + 1, last - end - 1)};
    svg.key = notes["data-sprite"];
    svg.slices = Numbers(notes["data-slice"]);
    svg.anchor = Numbers(notes["data-anchor"]);
    svg.lights = Numbers(notes["data-light"]);
    for (auto colour : Split(notes["data-tint"], ' '))
        if (!colour.empty())
            svg.colours.emplace_back(colour);
    if (auto frames = Numbers(notes["data-frames"]); !frames.empty())
        svg.frames = int(frames[0]);
    if (auto detail = Numbers(notes["data-detail"]); !detail.empty())
        svg.detail = detail[0];
    // The body is cut out of the root element and would lose the strokes inherited from it. They
    // are kept as attributes, such as stroke-width="2" with a blank in front, for whoever wraps
    // the body in a group.
    for (auto& [name, value] : notes)
        if (name.starts_with("stroke"))
            svg.style += fmt::format(" {}=\"{}\"", name, value);
    if ((!svg.slices.empty() && svg.slices.size() != 4) || svg.anchor.size() % 2 || svg.lights.size() % 2 ||
        svg.frames < 1 || svg.detail <= 0)
        throw std::runtime_error(
            path + ": data-slice takes 4 numbers, data-anchor and data-light pairs, data-frames and data-detail one");
    return svg;
}

std::string Document(Vec2 origin, Vec2 size, std::string_view body)
{
    // The g format writes 96 rather than 96.0, with at most six significant digits.
    return fmt::format("<svg xmlns=\"http://www.w3.org/2000/svg\" width=\"{2:g}\" height=\"{3:g}\" viewBox=\"{0:g} "
                       "{1:g} {2:g} {3:g}\">{4}</svg>",
                       origin.x, origin.y, size.x, size.y, body);
}

std::map<std::string, std::string, std::less<>> Attributes(std::string_view tag)
{
    std::map<std::string, std::string, std::less<>> found;
    for (size_t at = 0; (at = tag.find("=\"", at)) != std::string_view::npos;)
    {
        size_t name = at, end = tag.find('"', at + 2);
        if (end == std::string_view::npos)
            break;
        // Walks back from the "=" to the start of the name; the colon is for names like
        // xlink:href. When a name occurs twice, emplace keeps the first.
        while (name > 0 && (IsWord(tag[name - 1]) || tag[name - 1] == ':'))
            name--;
        found.emplace(tag.substr(name, at - name), tag.substr(at + 2, end - at - 2));
        at = end + 1;
    }
    return found;
}

std::string ReplaceElements(std::string_view text, std::string_view name,
                            const std::function<std::string(std::string_view, std::string_view)>& with)
{
    // The blank after the name keeps "<g " from matching a longer name, but also means that an
    // element without attributes is left as it is. The element ends at the first closing tag, so
    // elements of this name must not be nested.
    std::string opening = fmt::format("<{} ", name), closing = fmt::format("</{}>", name), result;
    size_t done = 0;
    for (size_t at; (at = text.find(opening, done)) != std::string_view::npos;)
    {
        result += text.substr(done, at - done);
        size_t head = at + opening.size(), end = EndOfTag(text, head);
        if (text[end - 1] == '/')
        {
            // An element that closes itself is passed on without its slash and with an empty
            // content.
            result += with(text.substr(head, end - 1 - head), {});
            done = end + 1;
            continue;
        }
        size_t close = text.find(closing, end);
        if (close == std::string_view::npos)
            throw std::runtime_error(fmt::format("a <{}> that does not end", name));
        result += with(text.substr(head, end - head), text.substr(end + 1, close - end - 1));
        done = close + closing.size();
    }
    return result += text.substr(done);
}

std::string Recolour(std::string_view text, const std::function<std::string(std::string_view)>& colour)
{
    std::string result;
    result.reserve(text.size());
    size_t done = 0;
    for (size_t at; (at = text.find('#', done)) != std::string_view::npos;)
    {
        result += text.substr(done, at - done);
        std::string_view found = ColourAt(text.substr(at));
        result += found.empty() ? "#" : colour(found);
        // Goes on after the colour in the source text, so a replacement is never replaced again
        // and two colours can be swapped. A lone "#" moves on by one character.
        done = at + std::max<size_t>(found.size(), 1);
    }
    return result += text.substr(done);
}

std::string Recolour(std::string_view text, const ColourMap& colours)
{
    return Recolour(text,
                    [&](std::string_view colour)
                    {
                        auto found = colours.find(colour);
                        return found == colours.end() ? std::string(colour) : found->second;
                    });
}

std::string WithOwnIds(std::string_view text, std::string_view prefix)
{
    std::string result;
    result.reserve(text.size() * 9 / 8);
    for (size_t i = 0; i < text.size(); i++)
    {
        result += text[i];
        // Puts the prefix on ids and on references to them alike, so that they still match: with
        // "e1", id="a" becomes id="e1a" and url(#a) becomes url(#e1a). The blank before id leaves
        // names such as data-id alone.
        for (std::string_view before : {" id=\"", "href=\"#", "url(#"})
            if (text[i] == before.back() && std::string_view(result).ends_with(before))
                result += prefix;
    }
    return result;
}

std::vector<float> Numbers(std::string_view text)
{
    std::vector<float> numbers;
    for (auto word : Split(text, ' '))
    {
        // A leading plus is allowed, so "+4" reads as 4. Empty words come from repeated blanks and
        // are skipped.
        if (word.starts_with('+'))
            word.remove_prefix(1);
        if (word.empty())
            continue;
        auto number = ParseNumber<float>(word);
        if (!number)
            throw std::runtime_error(fmt::format("\"{}\" is no number", word));
        numbers.push_back(*number);
    }
    return numbers;
}

Rgb Rgb::Parse(std::string_view colour)
{
    int value = 0;
    // Comparing the end pointer makes sure that all six digits were read. "#7fb069" gives 127, 176
    // and 105.
    if (colour.size() != 7 || std::from_chars(colour.data() + 1, colour.data() + 7, value, 16).ptr != colour.data() + 7)
        throw std::runtime_error(fmt::format("\"{}\" is no colour", colour));
    return {value >> 16, value >> 8 & 255, value & 255};
}

std::string Rgb::Text() const
{
    // Each part must lie within 0 to 255, or the text gets more than six digits.
    return fmt::format("#{:02x}{:02x}{:02x}", r, g, b);
}

Rgb Mix(Rgb from, Rgb to, double share)
{
    // A share of 0 gives `from` and 1 gives `to`; 100 and 200 at 0.25 give 125. Shares outside
    // that range can leave the range that Text needs.
    auto part = [&](int a, int b) { return int(std::lrint(a * (1 - share) + b * share)); };
    return {part(from.r, to.r), part(from.g, to.g), part(from.b, to.b)};
}
