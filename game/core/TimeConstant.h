#pragma once

#include "game/core/DateTime.h"

namespace Constant
{
constexpr int32_t TIME_OF_A_DAY_IN_SECONDS = 86400;
constexpr int32_t TIME_OF_A_WEEK_IN_SECONDS = 604800;

// The game's epoch, a Monday: days turn at midnight and weeks on Mondays, in universal time.
constexpr DateTime JAN1St1970 = std::chrono::sys_days{std::chrono::January / 5 / 1970};
}
