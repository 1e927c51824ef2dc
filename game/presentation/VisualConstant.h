/*
 * Gathers limits, durations, colours and string keys for visuals, so that users share one spelling
 * of each. Everything is a compile-time constant and holds no state; the only logic picks the
 * colour of a price.
 */
#pragma once

#include "engine/base/Math.h"

#include <cstdint>

// How rewards fly and prices show.
namespace Constant
{
constexpr int32_t LIMIT_REWARD_VISUAL_REWARD_DROP_DOWN = 10;
constexpr float BASE_DURATION_REQUIRED_VISUAL_UNLOCK_FOG = 0.75f;
constexpr float STEP_DURATION_REQUIRED_VISUAL_UNLOCK_FOG = 0.15f;
constexpr int32_t MAX_RESOURCE_VISUAL = 10;
// Channels run from 0 to 1, hence the division: 235 of 255 becomes about 0.92.
constexpr Color ORANGE_COLOR{235.0f / 255, 85.0f / 255, 45.0f / 255, 1};
constexpr const char* ARROW_DOWN = "arrow_down";

// A price is red while the player is short of it.
constexpr Color PriceColor(bool isEnough)
{
    // Both colours are opaque; being short only takes away green and blue.
    return isEnough ? Color{1, 1, 1, 1} : Color{1, 0, 0, 1};
}
}

namespace UIObjectKey
{
// Compare these keys by their text, not by pointer: equal literals in different source files may
// have different addresses.
constexpr const char* HERO_TEAM_PICK = "hero_team_pick";
constexpr const char* HERO_UI = "hero_ui";
// The texts don't all follow the constants' names, so search for both when renaming one.
constexpr const char* LEVEL_UP = "level_up_ui";
constexpr const char* UPDATE_VERSION = "prefab_popup_update_version";
}

// Pooled effects and floating visuals.
namespace VFXKey
{
constexpr const char* PORTAL_HERO_APPEAR_EFFECT_ID = "portal_hero_appear_effect";
constexpr const char* PORTAL_HERO_DISAPPEAR_EFFECT_ID = "portal_hero_disappear_effect";
constexpr const char* IMMORTAL_ENEMY_APPEAR_EFFECT_ID = "immortal_enemy_appear_effect";
constexpr const char* HERO_DAMAGE_VISUAL = "hero_damage_visual";
constexpr const char* ENEMY_DAMAGE_VISUAL = "enemy_damage_visual";
constexpr const char* OBJECT_DAMAGE_VISUAL = "object_damage_visual";
constexpr const char* REWARD_VISUAL = "reward_visual";
constexpr const char* REWARD_HOLD_VISUAL = "reward_hold_visual";
constexpr const char* KILL_STREAK_BONUS_VISUAL = "kill_streak_bonus_visual";
constexpr const char* REQUIRED_VISUAL = "required_visual";
constexpr const char* EXP_VISUAL = "exp_visual";
constexpr const char* BUTTON_UNLOCKED_EFFECT = "button_unlocked_effect";
}
