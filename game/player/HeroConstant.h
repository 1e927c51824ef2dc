#pragma once

#include <cstdint>

class HeroStats;

// Numbers of heroes and their growth.
namespace Constant
{
constexpr const char* DEFAULT_HERO_ID = "1001";
constexpr int32_t MAX_HERO_LEVEL = 70;
constexpr int32_t BLOCK_LEVEL_DISTANCE_UPGRADE_HERO = 10;  // a hero's cap rises with every tenth player level
constexpr int32_t MAX_LEVEL_HERO_FRAGMENT_COUNT = 999;     // shown for a hero at the highest level
constexpr int32_t ADS_REFRESHES_AT_FIRST = 3;              // to renew the pub's guests on the first day

// The highest level that heroes may have: the next ten above the player's level. At level 9 that is 10, at level 10 it
// is 20.
constexpr int64_t CalculateBlockLevelUpperBound(int64_t playerLevel)
{
    return (playerLevel / BLOCK_LEVEL_DISTANCE_UPGRADE_HERO + 1) * BLOCK_LEVEL_DISTANCE_UPGRADE_HERO;
}

// A hero's power: his health plus four times his attack.
int32_t GetHeroPowerValueAsync(const HeroStats& heroStats);
}

namespace AssetKeyFormat
{
constexpr const char* HERO_IDLE_ANIMATION = "Idle_{0}";
constexpr const char* HERO_MOVE_ANIMATION = "Move_{0}";
}
