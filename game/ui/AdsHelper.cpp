/*
 * Decides whether an advertisement may stand in for a price. The checks for skill tree, heroes and
 * maps compare their own counter with its limit, then leave the price to CanWatchAdsScaleByLevel.
 * That one wants an available advertisement, a replaceable resource and a yield that covers the
 * price.
 */
#include "game/ui/AdsHelper.h"

#include "game/config/ResourceConstant.h"
#include "game/config/WorldTables.h"
#include "game/player/AdsManager.h"
#include "game/player/HeroesData.h"
#include "game/player/MapData.h"
#include "game/player/OfferConstant.h"
#include "game/player/SkillTreeConstant.h"
#include "game/player/SkillTreeData.h"
#include "game/player/WalletData.h"

bool AdsHelper::CanWatchAdsSkillTree(std::span<const ResourceData> costs)
{
    // The test for an empty list must come first, as front() on an empty span is undefined.
    return !costs.empty() && CanWatchAdsSkillTree(costs.front().resourceType, costs.front().resourceNumber);
}

bool AdsHelper::CanWatchAdsSkillTree(ResourceType resourceType, int64_t required)
{
    // The limit itself is excluded: with a limit of 3, counts 0 to 2 pass and 3 fails.
    return DataManager::Local<SkillTreeData>().NumberAdsLevelUp() < Constant::LIMIT_LEVEL_UP_SKILL_TREE_BY_ADS &&
           CanWatchAdsScaleByLevel(resourceType, required);
}

bool AdsHelper::CanWatchAdsUpgradeHero(ResourceType resourceType, int64_t required)
{
    return DataManager::Local<HeroesData>().AdsUpgradeDaily() < Constant::LIMIT_LEVEL_UP_HERO_BY_ADS &&
           CanWatchAdsScaleByLevel(resourceType, required);
}

bool AdsHelper::CanWatchAdsUnlockMap(ResourceType resourceType, int64_t required)
{
    return DataManager::Local<MapData>().AdsUnlockDaily() < Constant::LIMIT_ADS_UNLOCK_DAILY &&
           CanWatchAdsScaleByLevel(resourceType, required);
}

// An advertisement brings `scaleAds` times as much as a treasure chest at the player's level.
bool AdsHelper::CanWatchAdsScaleByLevel(ResourceType resourceType, int64_t required)
{
    auto& replaceable = Constant::LIST_RESOURCE_CAN_WATCH_ADS;
    if (!AdsManager::Instance().IsRewardAdsAvailable() ||
        std::ranges::find(replaceable, resourceType) == replaceable.end())
        return false;
    auto chest = DataManager::Config().Find<WorldChestConfig>(ChestType::Random);
    if (!chest)
        return false;
    auto& rewards = chest->randomRewardResourcesData;
    auto reward = std::ranges::find(rewards, resourceType, &ResourceData::resourceType);
    // A resource that the chest lacks counts as 0, so it can't cover a positive price.
    int64_t amount = reward == rewards.end() ? 0 : reward->resourceNumber;
    // For example, 100 in the chest, a ratio of 2 and a scale of 3 yield 600: a price of 600
    // passes, 601 doesn't.
    return amount * chest->GetRatioScaleReturnResource(DataManager::Local<WalletData>().PlayerLevel()) *
               chest->scaleAds >=
           required;
}
