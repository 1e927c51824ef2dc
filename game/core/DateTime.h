#pragma once

#include "engine/base/Fields.h"

#include <chrono>

// A moment in universal time, as exact as stored documents have it: a ten-millionth of a second.
using DateTime = std::chrono::sys_time<std::chrono::duration<int64_t, std::ratio<1, 10'000'000>>>;

// The device's own clock, right or wrong. The game's rules use TimeManager instead.
DateTime DeviceNow();

// Milliseconds since 1970-01-01, as the game's servers count.
constexpr int64_t TimeInMilliseconds(DateTime time)
{
    return std::chrono::floor<std::chrono::milliseconds>(time).time_since_epoch().count();
}

// "2026-03-01T08:30:00.25Z"
std::string ToIsoText(DateTime time);
std::optional<DateTime> ParseIsoText(std::string_view text);

template<> struct FieldType<DateTime>
{
    static void Read(const Json& from, DateTime& value, Fields&);
    static void Write(std::string& to, const DateTime& value, Fields::For);
};
