/*
 * Splits, trims, compares and fills in texts, and decodes UTF-8 one character at a time. Split and
 * Trim return views into the text they get, which must outlive them.
 */
#include "engine/base/Text.h"

std::vector<std::string_view> Split(std::string_view text, char at)
{
    std::vector<std::string_view> parts;
    for (size_t end; (end = text.find(at)) != std::string_view::npos; text.remove_prefix(end + 1))
        parts.push_back(text.substr(0, end));
    // The rest after the last separator is added even when empty: "a,,b" gives three parts, and an
    // empty text gives one.
    parts.push_back(text);
    return parts;
}

std::string_view Trim(std::string_view text)
{
    constexpr std::string_view BLANKS = " \t\r\n";
    auto first = text.find_first_not_of(BLANKS);
    return first == std::string_view::npos ? std::string_view()
                                           : text.substr(first, text.find_last_not_of(BLANKS) - first + 1);
}

bool EqualsIgnoringCase(std::string_view a, std::string_view b)
{
    // Only A to Z are folded; other bytes must be equal.
    auto lower = [](char c) { return c >= 'A' && c <= 'Z' ? char(c + 32) : c; };
    if (a.size() != b.size())
        return false;
    for (size_t i = 0; i < a.size(); i++)
        if (lower(a[i]) != lower(b[i]))
            return false;
    return true;
}

std::string FillPlaceholders(std::string_view format, const std::vector<std::string>& arguments)
{
    std::string out;
    for (size_t i = 0; i < format.size(); i++)
    {
        bool mark = format[i] == '{' && i + 2 < format.size() && format[i + 2] == '}' && format[i + 1] >= '0' &&
                    format[i + 1] <= '9';
        size_t number = mark ? size_t(format[i + 1] - '0') : 0;
        // A number without an argument stays as written: "{0} of {1}" with only "3" becomes "3 of
        // {1}". Inserted text isn't searched for further marks.
        if (mark && number < arguments.size())
        {
            out += arguments[number];
            i += 2;
        }
        else
            out += format[i];
    }
    return out;
}

char32_t NextCharacter(std::string_view text, size_t& at)
{
    constexpr char32_t BROKEN = 0xFFFD;
    // Past the end this gives 0, which is no continuation byte, so a character cut off by the end
    // counts as broken.
    auto byte = [&](size_t i) { return i < text.size() ? uint8_t(text[i]) : 0u; };
    uint32_t first = byte(at);
    size_t length = first < 0x80 ? 1 : first >= 0xF0 && first < 0xF5 ? 4 : first >= 0xE0 ? 3 : first >= 0xC2 ? 2 : 0;
    if (length == 0 || first >= 0xF5)
        return at++, BROKEN;
    // Keeps the payload bits of the first byte. For E2 82 AC that is 2, and the loop makes it
    // 0x82, then 0x20AC.
    char32_t c = length == 1 ? first : first & (0xFF >> (length + 1));
    for (size_t i = 1; i < length; i++)
    {
        if ((byte(at + i) & 0xC0) != 0x80)
            return at++, BROKEN;
        c = c << 6 | (byte(at + i) & 0x3F);
    }
    constexpr char32_t SMALLEST[] = {0, 0, 0x80, 0x800, 0x10000};
    // Refuses characters written with more bytes than they need, such as E0 80 80, as well as
    // surrogates and values beyond Unicode.
    if (c < SMALLEST[length] || c > 0x10FFFF || (c >= 0xD800 && c < 0xE000))
        return at++, BROKEN;
    at += length;
    return c;
}

bool IsValidUtf8(std::string_view text)
{
    for (size_t at = 0; at < text.size();)
    {
        size_t before = at;
        // A genuine U+FFFD takes three bytes, while a broken one moves on by one; the step tells
        // them apart.
        if (NextCharacter(text, at) == 0xFFFD && at == before + 1)
            return false;
    }
    return true;
}
