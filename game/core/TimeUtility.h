#pragma once

#include "engine/base/Enum.h"
#include "game/core/DateTime.h"

#include <optional>
#include <string>

ENUM(TimeFormatType, AutoDetect = 0, Hhmmss, Ddhhmmss, Short, Mmss)

namespace TimeUtility
{
struct Duration
{
    std::string text;
    bool isWarning;  // it runs out: no more than so many hours are left
};
// "03:12:08", "2d 03:12:08", "5m 12s", as a countdown shows it.
Duration FormatTimeDuration(int64_t seconds, TimeFormatType format = TimeFormatType::AutoDetect,
                            int32_t hoursWarning = 0);

std::string TextOfDays(int64_t days);  // "12d"

// Settings write a moment as the digits yyyyMMddHHmmss. 0 is the game's epoch; none when the digits are no date.
int64_t ToLongDateTimeConfig(DateTime time);
std::optional<DateTime> ToDateTimeFromConfig(int64_t digits);
}
