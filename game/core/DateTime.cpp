/*
 * Turns moments into ISO text and back, and lets DateTime stand as a field in stored documents
 * through the same two functions. Writing leaves out a fraction of zero, while reading accepts a
 * text with or without one but insists on the closing Z.
 */
#include "game/core/DateTime.h"

#include "engine/base/Clock.h"

#include <charconv>
#include <fmt/format.h>

using namespace std::chrono;

namespace
{
// The pattern for reading: a 0 stands for any digit, and the other characters must match exactly.
constexpr std::string_view FORM = "0000-00-00T00:00:00";
constexpr int64_t TICKS = DateTime::period::den;  // in a second
}

DateTime DeviceNow()
{
    return floor<DateTime::duration>(Clock::Now());
}

std::string ToIsoText(DateTime time)
{
    // floor rounds down even before 1970, so the ticks left within the day are never negative.
    auto day = floor<days>(time);
    year_month_day date(day);
    int64_t ticks = (time - day).count(), seconds = ticks / TICKS;
    std::string text = fmt::format("{:04}-{:02}-{:02}T{:02}:{:02}:{:02}", int(date.year()), unsigned(date.month()),
                                   unsigned(date.day()), seconds / 3600, seconds / 60 % 60, seconds % 60);
    if (int64_t fraction = ticks % TICKS)
    {
        // A quarter of a second is 2,500,000 ticks: ".2500000" is written and then cut to ".25".
        text += fmt::format(".{:07}", fraction);
        text.erase(text.find_last_not_of('0') + 1);
    }
    return text + "Z";
}

std::optional<DateTime> ParseIsoText(std::string_view text)
{
    // The text must be longer than the pattern, which also keeps the loop below within its bounds.
    if (text.size() <= FORM.size() || text.back() != 'Z')
        return std::nullopt;
    text.remove_suffix(1);
    for (size_t i = 0; i < FORM.size(); i++)
        if (FORM[i] == '0' ? !std::isdigit(uint8_t(text[i])) : text[i] != FORM[i])
            return std::nullopt;
    // The digits have been checked by now, so from_chars finds a number at each place.
    auto number = [&](size_t at, size_t count)
    {
        int value = 0;
        std::from_chars(text.data() + at, text.data() + at + count, value);
        return value;
    };

    int64_t fraction = 0, unit = TICKS;
    if (auto digits = text.substr(FORM.size()); !digits.empty())
    {
        if (digits[0] != '.' || digits.size() == 1)
            return std::nullopt;
        for (char digit : digits.substr(1))
        {
            if (!std::isdigit(uint8_t(digit)))
                return std::nullopt;
            // For ".25" this adds 2 * 1,000,000 and 5 * 100,000. After the seventh digit the unit
            // is 0, so further digits are accepted but add nothing.
            fraction += (digit - '0') * (unit /= 10);
        }
    }
    year_month_day date(year(number(0, 4)), month(unsigned(number(5, 2))), day(unsigned(number(8, 2))));
    int hour = number(11, 2), minute = number(14, 2), second = number(17, 2);
    // ok() rejects days that the calendar lacks, such as 30 February. A leap second, written as
    // 60, is rejected too.
    if (!date.ok() || hour > 23 || minute > 59 || second > 59)
        return std::nullopt;
    return sys_days(date) + hours(hour) + minutes(minute) + seconds(second) + DateTime::duration(fraction);
}

void FieldType<DateTime>::Read(const Json& from, DateTime& value, Fields&)
{
    auto time = from.is_string() ? ParseIsoText(from.get_ref<const std::string&>()) : std::nullopt;
    if (!time)
        FieldText::Expected("a time like 2026-03-01T08:30:00Z", from);
    value = *time;
}

void FieldType<DateTime>::Write(std::string& to, const DateTime& value, Fields::For)
{
    FieldText::Write(to, std::string_view(ToIsoText(value)));
}
