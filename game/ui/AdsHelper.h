#pragma once

#include "game/core/ResourceData.h"

#include <span>

// Whether an advertisement may stand in for a price now: a few times a day, for what grows and is mined, as long as the
// advertisement would bring as much.
class AdsHelper
{
public:
    static bool CanWatchAdsSkillTree(std::span<const ResourceData> costs);  // the first one counts
    static bool CanWatchAdsSkillTree(ResourceType resourceType, int64_t required);
    static bool CanWatchAdsUpgradeHero(ResourceType resourceType, int64_t required);
    static bool CanWatchAdsUnlockMap(ResourceType resourceType, int64_t required);

    static bool CanWatchAdsScaleByLevel(ResourceType resourceType, int64_t required);
};
