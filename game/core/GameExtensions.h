#pragma once

#include "engine/base/Math.h"
#include "game/core/StringExtensions.h"

#include <fmt/format.h>

namespace GameExtensions
{
// Names as analytics spells them.
std::string ToTrackingFormat(const auto& name)
{
    return StringExtensions::ToSnakeCase(name);
}

// "#FF8000", for <color> tags; opacity is not written.
inline std::string GetStringFromColor(Color color)
{
    auto channel = [](float share) { return int(std::nearbyint(Clamp01(share) * 255)); };
    return fmt::format("#{:02X}{:02X}{:02X}", channel(color.r), channel(color.g), channel(color.b));
}

// Counter-clockwise from straight up: 0 is up, 90 left.
inline Vec2 ToDirection(float degrees)
{
    return Rotate({0, 1}, degrees);
}

// How far to turn a picture that was drawn pointing `offset` degrees from the right, so that it points there.
inline float ToRotation(Vec2 direction, float offset = 0)
{
    return ToDegrees(std::atan2(direction.y, direction.x)) - offset;
}
}
