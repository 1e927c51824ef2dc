#pragma once

#include "engine/base/Common.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

// Makes failed comparisons of points readable.
inline void PrintTo(const Vec2& point, std::ostream* to)
{
    *to << fmt::format("({}, {})", point.x, point.y);
}

// A file or folder of the project: SourcePath("/content/tables").
std::string SourcePath(std::string_view path = "");
