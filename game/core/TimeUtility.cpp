/*
 * Writes remaining times as text and converts dates to and from numbers whose decimal digits read
 * as year, month, day, hour, minute and second. FormatTimeDuration also returns a flag that says
 * whether the time is running out.
 */
#include "game/core/TimeUtility.h"

#include "game/core/LocalizationUtils.h"
#include "game/core/TimeConstant.h"

#include <fmt/format.h>

using namespace std::chrono;

namespace
{
constexpr int64_t MINUTE = 60, HOUR = 3600, DAY = Constant::TIME_OF_A_DAY_IN_SECONDS;
}

TimeUtility::Duration TimeUtility::FormatTimeDuration(int64_t seconds, TimeFormatType format, int32_t hoursWarning)
{
    bool isOver = seconds <= 0;
    bool isWarning = isOver || double(seconds) / double(HOUR) <= hoursWarning;
    // Hours are the total, not the rest of the day: 90000 seconds are 1 day and 25 hours. Hhmmss
    // shows "25:00:00", while withDays takes them modulo 24 and shows "01:00:00" after the day.
    int64_t days = seconds / DAY, hours = seconds / HOUR, minutes = seconds / MINUTE % 60, rest = seconds % 60;
    auto withDays = [&] { return fmt::format("{} {:02}:{:02}:{:02}", TextOfDays(days), hours % 24, minutes, rest); };

    switch (format)
    {
    case TimeFormatType::AutoDetect:
        if (isOver)
            return {TextOfDays(0) + ":00:00:00", true};
        // From a whole day on there is no warning, whatever hoursWarning says; shorter times go on
        // to the next case.
        if (days > 0)
            return {withDays(), false};
        [[fallthrough]];
    case TimeFormatType::Hhmmss:
        return {isOver ? "00:00:00" : fmt::format("{:02}:{:02}:{:02}", hours, minutes, rest), isWarning};
    case TimeFormatType::Ddhhmmss:
        return {isOver ? TextOfDays(0) + ":00:00:00" : withDays(), isWarning};
    case TimeFormatType::Short:
        if (isOver)
            return {"0m 0s", true};
        if (seconds < MINUTE)
            return {fmt::format("{}s", seconds), false};
        // Minutes aren't folded into hours: 3661 seconds give "61m 1s".
        return {rest == 0 ? fmt::format("{}m", seconds / MINUTE) : fmt::format("{}m {}s", seconds / MINUTE, rest),
                false};
    case TimeFormatType::Mmss:
        return {isOver ? "00:00" : fmt::format("{:02}:{:02}", minutes, rest), isWarning};
    }
    return {std::to_string(seconds), false};
}

std::string TimeUtility::TextOfDays(int64_t days)
{
    return LocalizationUtils::GetGeneralLocalized("days_short", days);
}

int64_t TimeUtility::ToLongDateTimeConfig(DateTime time)
{
    auto day = floor<days>(time);
    year_month_day date(day);
    hh_mm_ss clock(time - day);
    int64_t digits = int(date.year());
    for (int64_t pair : {int64_t(unsigned(date.month())), int64_t(unsigned(date.day())), int64_t(clock.hours().count()),
                         int64_t(clock.minutes().count()), int64_t(clock.seconds().count())})
        digits = digits * 100 + pair;
    return digits;
}

std::optional<DateTime> TimeUtility::ToDateTimeFromConfig(int64_t digits)
{
    // Zero or less counts as the epoch, not as an error.
    if (digits <= 0)
        return Constant::JAN1St1970;
    auto pair = [&](int64_t unit) { return digits / unit % 100; };
    // A chrono year ends at 32767; a larger number is held there instead of wrapping to another
    // year.
    year_month_day date(year(int(std::min<int64_t>(digits / 10'000'000'000, 32767))),
                        month(unsigned(pair(100'000'000))), day(unsigned(pair(1'000'000))));
    int64_t hour = pair(10'000), minute = pair(100), second = pair(1);
    // date.ok() also refuses days that the month lacks, such as 30 February.
    if (!date.ok() || hour > 23 || minute > 59 || second > 59)
        return std::nullopt;
    return sys_days(date) + hours(hour) + minutes(minute) + seconds(second);
}
