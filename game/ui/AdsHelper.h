#pragma once

#include "game/core/ResourceData.h"

#include <span>

// Whether the player may watch an advertisement instead of paying a price: a few times a day, only for food, wood and
// green crystals, and only if the advertisement brings enough.
class AdsHelper
{
public:
    static bool CanWatchAdsSkillTree(std::span<const ResourceData> costs);  // only the first price counts
    static bool CanWatchAdsSkillTree(ResourceType resourceType, int64_t required);
    static bool CanWatchAdsUpgradeHero(ResourceType resourceType, int64_t required);
    static bool CanWatchAdsUnlockMap(ResourceType resourceType, int64_t required);

    static bool CanWatchAdsScaleByLevel(ResourceType resourceType, int64_t required);
};
