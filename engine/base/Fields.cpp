/*
 * Fills described members from JSON and writes them back as text. A reader only points into the
 * parsed value, which has to outlive it; a writer appends straight to a string. Describe asks for
 * the members through Find, which marks those it finds, and only then do the leftovers mean
 * anything: content reports them, while saves and cloud documents carry them along. Values that
 * don't fit throw FieldError, which Fields::ReadMember turns into a report when it has a scope.
 */
#include "engine/base/Fields.h"

#include <fmt/compile.h>
#include <fmt/format.h>

namespace
{
// Members that this version does not know have one name in the save file and another in the cloud, and can't be
// translated. Each form keeps those of the other one below this name, where a later version looks for them.
constexpr const char* STRANGERS = "strangers";
// Indexed by int(Fields::For), so the order has to be that of the enumeration.
constexpr const char* FORMS[] = {"content", "save", "cloud"};
}

void Fields::Begin(const Json& from)
{
    _from = &from;
    if (!from.is_object() || from.empty())
        return;
    // One flag per member, in the object's own order; Find and Unknown count along in that order.
    _known.assign(from.size(), false);
    auto first = from.begin();
    if (_purpose == For::Content && first.key() == ROW_PLACE)
    {
        _known[0] = true;
        _line = first->at(0).get<int>();
        _columnsLine = first->at(1).get<int>();
    }
}

void Fields::Report(const std::string& problem) const
{
    if (_line)
        _scope->ReportAt(_line, problem);
    else
        _scope->Report(problem);
}

const Json* Fields::Find(std::string_view name)
{
    if (!_from)
        return nullptr;
    // A list has no names, so the order of the calls decides. With [5], a record of level and
    // speed gets level 5 and keeps its speed; a null uses up its place, too.
    if (_from->is_array())
        return _next < _from->size() ? &(*_from)[_next++] : nullptr;
    if (!_from->is_object())
        return nullptr;
    size_t i = 0;
    for (auto& [key, value] : _from->get_ref<const Json::object_t&>())
    {
        if (key == name)
        {
            _known[i] = true;
            return &value;
        }
        i++;
    }
    // Inner hands on _line but not _columnsLine, so a nested record without a place of its own
    // reports no missing columns.
    if (_columnsLine && !_optional && _scope)
        _scope->ReportAt(_columnsLine, "the column \"" + std::string(name) + "\" is missing");
    return nullptr;
}

std::vector<std::string> Fields::Unknown() const
{
    std::vector<std::string> names;
    size_t i = 0;
    if (_from && _from->is_object())
        for (auto& [key, value] : _from->get_ref<const Json::object_t&>())
            if (!_known[i++])
                names.push_back(key);
    return names;
}

void Fields::ReportUnknown() const
{
    if (_purpose != For::Content || !_scope)
        return;
    for (auto& name : Unknown())
        if (!_columnsLine)
            Report("no field \"" + name + "\"");
        else if (!name.starts_with('_'))  // columns with a _ serve only the table's formulas
            _scope->ReportAt(_columnsLine, "no field \"" + name + "\"");
    // Here _next is the number of members: [1, 2, 3] for two members is reported, too few values
    // are not.
    if (_from->is_array() && _next < _from->size())
        Report("a record of " + std::to_string(_next) + " members got " + std::to_string(_from->size()) + " values");
}

// From a save, an unknown "x" goes to strangers["save"]["x"], while the member "strangers" comes
// back as a cloud reader. The caller describes the record with it, which fills members now known
// by their cloud names, and calls again; the rest lands under "cloud". This ends when no such
// member is left.
std::optional<Fields> Fields::KeepStrangers(Json& strangers) const
{
    std::optional<Fields> otherForm;
    if (_purpose == For::Content)
        return otherForm;
    for (auto& name : Unknown())
    {
        const Json& value = _from->at(name);
        if (name != STRANGERS)
            strangers[FORMS[int(_purpose)]][name] = value;
        else if (value.is_object())
            otherForm = Reader(value, _purpose == For::Cloud ? For::Save : For::Cloud, _scope);
    }
    return otherForm;
}

// Members of the form being written go back beside the known ones, the others into a nested
// object. Saving {"save": {"9": 1}, "cloud": {"x": 2}} adds "9":1 and "strangers":{"x":2}.
void Fields::WriteStrangers(const Json& strangers)
{
    for (auto& [form, members] : strangers.items())
        if (form != FORMS[int(_purpose)])
        {
            BeginMember(STRANGERS);
            *_to += members.dump();
        }
        else
            for (auto& [name, value] : members.items())
            {
                BeginMember(name);
                *_to += value.dump();
            }
}

void Fields::BeginMember(std::string_view name)
{
    if (!std::exchange(_first, false))
        *_to += ',';
    FieldText::Write(*_to, name);
    *_to += ':';
}

void FieldText::Write(std::string& to, bool value)
{
    to += value ? "true" : "false";
}
void FieldText::Write(std::string& to, int64_t value)
{
    fmt::format_to(std::back_inserter(to), FMT_COMPILE("{}"), value);
}
void FieldText::Write(std::string& to, uint64_t value)
{
    fmt::format_to(std::back_inserter(to), FMT_COMPILE("{}"), value);
}

// Kept apart from the double overload: widened, 0.1f would print as 0.10000000149011612. JSON has
// no infinity or NaN, so both become 0.
void FieldText::Write(std::string& to, float value)
{
    if (!std::isfinite(value))
        to += "0";
    else
        fmt::format_to(std::back_inserter(to), FMT_COMPILE("{}"), value);
}

void FieldText::Write(std::string& to, double value)
{
    if (!std::isfinite(value))
        to += "0";
    else
        fmt::format_to(std::back_inserter(to), FMT_COMPILE("{}"), value);
}

void FieldText::Write(std::string& to, std::string_view value)
{
    to += '"';
    bool plain = std::all_of(value.begin(), value.end(),
                             [](char c) { return uint8_t(c) >= 0x20 && uint8_t(c) < 0x80 && c != '"' && c != '\\'; });
    if (plain)
        to += value;
    else
        for (size_t at = 0; at < value.size();)
        {
            size_t from = at;
            // Moves `at` past the character, while `from` keeps its start, so other characters are
            // copied byte for byte. U+FFFD is written out instead, as the source bytes may be
            // broken.
            char32_t c = NextCharacter(value, at);
            if (c == '"' || c == '\\')
                (to += '\\') += char(c);
            else if (c < 0x20)
                fmt::format_to(std::back_inserter(to), "\\u{:04x}", uint32_t(c));
            else if (c == 0xFFFD)
                to += "\xEF\xBF\xBD";
            else
                to += value.substr(from, at - from);
        }
    to += '"';
}

void FieldText::Expected(const char* what, const Json& found)
{
    // With replace, dump does not throw on broken UTF-8, which would hide the FieldError.
    std::string text = found.dump(-1, ' ', false, Json::error_handler_t::replace);
    throw FieldError(fmt::format("{} expected", what),
                     ", found " + (text.size() > 40 ? text.substr(0, 40) + " ..." : text));
}

namespace
{
// Also null for content values that are no text, so the readers below accept real JSON numbers and
// booleans there, too.
const std::string* ContentText(const Json& from, const Fields& f)
{
    return f.Purpose() == Fields::For::Content ? from.get_ptr<const std::string*>() : nullptr;
}
}

int64_t FieldText::ReadInteger(const Json& from, int64_t min, int64_t max, const Fields& f)
{
    int64_t value = 0;
    // Large unsigned numbers are tested before is_number_integer, which is true for them as well:
    // get<int64_t> would turn them negative.
    if (auto* text = ContentText(from, f))
    {
        auto number = ParseNumber<int64_t>(*text);
        if (!number)
            Expected("a whole number", from);
        value = *number;
    }
    else if (from.is_number_unsigned() && from.get<uint64_t>() > uint64_t(INT64_MAX))
        Expected("a smaller number", from);
    else if (from.is_number_integer())
        value = from.get<int64_t>();
    else
        Expected("a whole number", from);
    // Comes before the clamping: a saved int32_t of 3000000000 is refused, while 2000000000 fits
    // and becomes 1073741823.
    if (value < min || value > max)
        Expected("a smaller number", from);
    // A damaged record may hold any number. Half of the largest is more than any player owns, and the sum of two still
    // fits.
    return f.Purpose() == Fields::For::Content || max < INT32_MAX ? value : std::clamp(value, min / 2, max / 2);
}

double FieldText::ReadNumber(const Json& from, const Fields& f)
{
    if (auto* text = ContentText(from, f))
    {
        auto number = ParseNumber<double>(*text);
        if (!number || !std::isfinite(*number))
            Expected("a number", from);
        return *number;
    }
    if (!from.is_number())
        Expected("a number", from);
    return from.get<double>();
}

bool FieldText::ReadBool(const Json& from, const Fields& f)
{
    // Other text falls through to the check below and fails there.
    if (auto* text = ContentText(from, f); text && (*text == "true" || *text == "false"))
        return *text == "true";
    if (!from.is_boolean())
        Expected("true or false", from);
    return from.get<bool>();
}

void FieldType<Vec2>::Read(const Json& from, Vec2& value, Fields& f)
{
    if (!from.is_array() || from.size() != 2)
        FieldText::Expected("two numbers", from);
    // Both numbers are read before the assignment, so an error in the second leaves the whole
    // point as it was.
    value = {float(FieldText::ReadNumber(from[0], f)), float(FieldText::ReadNumber(from[1], f))};
}

void FieldType<Vec2>::Write(std::string& to, const Vec2& value, Fields::For)
{
    to += '[';
    FieldText::Write(to, value.x);
    to += ',';
    FieldText::Write(to, value.y);
    to += ']';
}

void FieldType<Vec2Int>::Read(const Json& from, Vec2Int& value, Fields& f)
{
    bool isContent = f.Purpose() == Fields::For::Content;
    if (!from.is_array() || from.size() < 2 || (isContent && from.size() > 2))  // stored points may hold further values
        FieldText::Expected("two whole numbers", from);
    value = {int32_t(FieldText::ReadInteger(from[0], INT32_MIN, INT32_MAX, f)),
             int32_t(FieldText::ReadInteger(from[1], INT32_MIN, INT32_MAX, f))};
}

void FieldType<Vec2Int>::Write(std::string& to, const Vec2Int& value, Fields::For)
{
    fmt::format_to(std::back_inserter(to), "[{},{}]", value.x, value.y);
}

std::optional<Color> ParseColor(std::string_view text)
{
    constexpr std::pair<std::string_view, uint32_t> NAMES[] = {
        {"white", 0xffffffff},  {"black", 0x000000ff}, {"red", 0xff0000ff},
        {"green", 0x008000ff},  {"blue", 0x0000ffff},  {"yellow", 0xffff00ff},
        {"orange", 0xffa500ff}, {"grey", 0x808080ff},  {"clear", 0x00000000}};
    uint32_t rgba = 0;
    if (text.starts_with('#') && (text.size() == 7 || text.size() == 9))
    {
        for (char c : text.substr(1))
        {
            int digit = c >= '0' && c <= '9'   ? c - '0'
                        : c >= 'a' && c <= 'f' ? c - 'a' + 10
                        : c >= 'A' && c <= 'F' ? c - 'A' + 10
                                               : -1;
            if (digit < 0)
                return std::nullopt;
            rgba = rgba << 4 | uint32_t(digit);
        }
        // Six digits mean opaque: #7fb069 becomes 0x7fb069ff, which puts the channels at the same
        // shifts in both forms.
        if (text.size() == 7)
            rgba = rgba << 8 | 0xff;
    }
    else
    {
        auto found = std::find_if(std::begin(NAMES), std::end(NAMES), [&](auto& name) { return name.first == text; });
        if (found == std::end(NAMES))
            return std::nullopt;
        rgba = found->second;
    }
    auto channel = [&](int shift) { return float(rgba >> shift & 0xff) / 255; };
    return Color{channel(24), channel(16), channel(8), channel(0)};
}

void FieldType<Color>::Read(const Json& from, Color& value, Fields&)
{
    auto color = from.is_string() ? ParseColor(from.get_ref<const std::string&>()) : std::nullopt;
    if (!color)
        FieldText::Expected("a colour like #7fb069", from);
    value = *color;
}

void FieldType<Color>::Write(std::string& to, const Color& value, Fields::For)
{
    // Rounding brings a byte back unchanged after its trip through float, where cutting off could
    // lose one; 0.5 gives 128, written as 80. Alpha is always written, so red comes back as
    // #ff0000ff.
    auto byte = [](float v) { return int(std::lround(Clamp01(v) * 255)); };
    fmt::format_to(std::back_inserter(to), "\"#{:02x}{:02x}{:02x}{:02x}\"", byte(value.r), byte(value.g), byte(value.b),
                   byte(value.a));
}
