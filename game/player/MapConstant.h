/*
 * Compile-time values only: MapData fills a new player's map from them and refills its counters
 * with them.
 */
#pragma once

#include "game/config/BuildingType.h"

#include <array>

// Numbers of the village, chests, gates, portals and revivals.
namespace Constant
{
// The portal that InitNewPlayer creates already unlocked.
constexpr const char* UNLOCKED_TELEPORTATION = "1_2";
constexpr const char* TELEPORTATION_PORTAL = "teleportation_portal";
constexpr const char* FOG_GATE_ACTIVE = "fog_gate_active";

// Serves as the starting stock, the daily refill and the value to which the countdown returns.
constexpr int32_t VALUE_MAX_REMAINING_TREASURE_CHEST = 25;  // a day
constexpr float DELAY_RECHECK_RANDOM_CHEST = 10;
constexpr int32_t UP_SCALE_CHEST = 7;

// Copied into the progress when a player is new, so an addition here doesn't by itself reach
// existing players.
constexpr std::array UNLOCKED_BUILDINGS{BuildingType::MainBuilding};
}

namespace PortalConstant
{
constexpr const char* PORTAL_GATE_ID = "portal_gate";
constexpr float OUT_BASE_PORTAL_GATE_HEIGHT_OFFSET = 0.25f;
constexpr int32_t DELAY_BEFORE_DISAPPEAR_HEROES_IN_MILLISECONDS = 200;
constexpr int32_t DELAY_BEFORE_HEROES_TELEPORT_IN_MILLISECONDS = 500;
constexpr int32_t DELAY_BEFORE_SHOWING_HERO_APPEAR_EFFECTS_IN_MILLISECONDS = 500;
constexpr int32_t DELAY_BEFORE_HEROES_RESPAWNED_IN_BASE_IN_MILLISECONDS = 500;
}

namespace ReviveConstant
{
constexpr int32_t VALUE_REQUIRED_GEM_TO_REVIVE_WORLD = 20;
// Also the value to which the countdown returns after 0.
constexpr int32_t VALUE_MAX_WATCH_ADS_REVIVE_WORLD = 3;  // until the team rests or a new day begins
constexpr int32_t VALUE_TIME_KEEP_REVIVE_WORLD = 5;
constexpr int32_t VALUE_REQUIRED_GEM_TO_REVIVE_DUNGEON = 99;
constexpr int32_t VALUE_TIME_KEEP_REVIVE_DUNGEON = 5;
}
