#pragma once

#include <cstdint>

// How heroes walk, alone and in their team. Distances are in world units, squared where the name says SQR.
namespace Constant
{
constexpr float HERO_INTERACT_WITH_GATE_SQR_DISTANCE = 36;
constexpr float HERO_MAX_STUCK_IN_OBSTACLE_TIME_TO_IDLE = 0.25f;
constexpr float HERO_MAX_STUCK_IN_PLACE_TIME_TO_IDLE = 1.5f;
constexpr float HERO_STUCK_IN_PLACE_THRESHOLD = 0.25f;  // squared
constexpr float HEROES_INTERACT_OBJECTS_DISTANCE = 1;
constexpr float HEROES_FORMATION_GROUP_SPEED_DISTANCE_THRESHOLD = 2.5f;
constexpr float HEROES_FORMATION_GROUP_SPEED_MAX_MULTIPLY_TIMES = 2.5f;
constexpr float HEROES_COLLIDE_DISTANCE_SQR_THRESHOLD = 2.25f;
constexpr float HEROES_FORMATION_GROUP_MOVEMENT_BIAS_DOT_VALUE = 0.8f;
constexpr float HEROES_FORMATION_MIN_DISTANCE = 1.25f;
constexpr float HERO_TEAM_DETECTED_RANGE = 7;
constexpr float HERO_SELECT_RADIUS_MAX = 250;
constexpr float HERO_DIED_RESPAWN_DELAY = 60;
}
