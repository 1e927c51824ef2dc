#pragma once

#include "engine/base/Math.h"

#include <cstdint>

// How rewards fly and prices show.
namespace Constant
{
constexpr int32_t LIMIT_REWARD_VISUAL_REWARD_DROP_DOWN = 10;
constexpr float BASE_DURATION_REQUIRED_VISUAL_UNLOCK_FOG = 0.75f;
constexpr float STEP_DURATION_REQUIRED_VISUAL_UNLOCK_FOG = 0.15f;
constexpr float SQR_DISTANCE_ANY_MOVE_END = 0.01f;  // nearer counts as arrived
constexpr float TIME_MOVE_RESOURCE = 0.75f;
constexpr float SPREAD_VALUE_RESOURCE_VISUAL = 0.2f;
constexpr float TIME_MOVE_RESOURCE_VISUAL = 0.5f;
constexpr float DURATION_AVERANE_REWARD_VISUAL = 0.9f;
constexpr int32_t MAX_RESOURCE_VISUAL = 10;
constexpr Color ORANGE_COLOR{235.0f / 255, 85.0f / 255, 45.0f / 255, 1};
constexpr const char* ARROW_DOWN = "arrow_down";
}
