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
    bool isWarning;  // at most `hoursWarning` hours are left
};
// A countdown's text: "03:12:08", "2d 03:12:08", "5m 12s".
Duration FormatTimeDuration(int64_t seconds, TimeFormatType format = TimeFormatType::AutoDetect,
                            int32_t hoursWarning = 0);

std::string TextOfDays(int64_t days);  // "12d"

// Settings write a moment as the digits yyyyMMddHHmmss. 0 means the game's epoch; digits that are no date give none.
int64_t ToLongDateTimeConfig(DateTime time);
std::optional<DateTime> ToDateTimeFromConfig(int64_t digits);
}
