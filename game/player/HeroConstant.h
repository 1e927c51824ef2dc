#pragma once

#include <cstdint>

class HeroStats;

// How heroes grow.
namespace Constant
{
constexpr const char* DEFAULT_HERO_ID = "1001";
constexpr int32_t MAX_HERO_LEVEL = 70;
constexpr int32_t BLOCK_LEVEL_DISTANCE_UPGRADE_HERO = 10;  // a hero's cap rises with every tenth player level
constexpr int32_t MAX_LEVEL_HERO_FRAGMENT_COUNT = 999;     // shown for a hero who can't rise any more
constexpr int32_t ADS_REFRESHES_AT_FIRST = 3;              // of the pub's guests, on a new player's first day

// No hero gets further ahead of the player than the next ten: level 9 lets them reach 10, level 10 lets them reach 20.
constexpr int64_t CalculateBlockLevelUpperBound(int64_t playerLevel)
{
    return (playerLevel / BLOCK_LEVEL_DISTANCE_UPGRADE_HERO + 1) * BLOCK_LEVEL_DISTANCE_UPGRADE_HERO;
}

// Total health and four times the total attack.
int32_t GetHeroPowerValueAsync(const HeroStats& heroStats);
}

namespace AssetKeyFormat
{
constexpr const char* HERO_IDLE_ANIMATION = "Idle_{0}";
constexpr const char* HERO_MOVE_ANIMATION = "Move_{0}";
}
