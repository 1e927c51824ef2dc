/*
 * Answers whether a feature is open by asking the player's present data each time, so no answer is
 * stored and none can go stale. Most checks read one fact through Progress(), while those for
 * offers also look at remote settings or the clock. IsUnlocked maps a FeatureUnlockedType to the
 * matching check.
 */
#include "game/player/FeatureUnlockChecker.h"
#include "game/config/ShopTables.h"
#include "game/player/OfferConstant.h"

#include "game/core/TimeManager.h"
#include "game/player/BattlePassUtil.h"
#include "game/player/FeatureUnlockedType.h"
#include "game/player/GrowPackUtil.h"
#include "game/player/HeroesData.h"
#include "game/player/MapData.h"
#include "game/player/ShopData.h"
#include "game/player/SkillTreeData.h"
#include "game/player/WalletData.h"

namespace
{
// Shared by recruiting at scale, the challenges and the battle pass; a change here moves all
// three.
constexpr int32_t REQUIRED_PLAYER_LEVEL = 10;
constexpr size_t HEROES_OF_THE_FIRST_TEAM = 4;  // with more heroes the player has a choice

auto& Progress()
{
    return DataManager::Local<HeroesData, MapData, ShopData, SkillTreeData, WalletData>();
}
}

bool FeatureUnlockChecker::IsPortalGateUnlocked()
{
    return Progress().HasUnlockedPortal();
}

bool FeatureUnlockChecker::IsGachaGateUnlocked()
{
    return Progress().HasUnlockedGachaBuilding();
}

bool FeatureUnlockChecker::IsRequestBoardUnlocked()
{
    return Progress().IsBuildingUnlocked(BuildingType::RequestBoard);
}

bool FeatureUnlockChecker::IsGachaScaleRecruitUnlocked()
{
    return Progress().CheckPlayerLevel(REQUIRED_PLAYER_LEVEL);
}

bool FeatureUnlockChecker::IsChallengeUnlocked()
{
    return Progress().CheckPlayerLevel(REQUIRED_PLAYER_LEVEL);
}

bool FeatureUnlockChecker::IsManageTeamUnlocked()
{
    // Counts owned heroes, not their fragments, so the fifth hero opens this. HeroesData publishes
    // the ManagerTeam message at the same number; the two limits must change together.
    return Progress().HeroFragments().size() > HEROES_OF_THE_FIRST_TEAM;
}

bool FeatureUnlockChecker::IsManageHeroesUnlocked()
{
    return Progress().TotalRecruit() > 0;
}

bool FeatureUnlockChecker::IsAdventureMapUnlocked()
{
    return Progress().HasUnlockedFirstTeleportationPortal();
}

bool FeatureUnlockChecker::IsCampUnlocked()
{
    return Progress().HasUnlockedCamp();
}

bool FeatureUnlockChecker::IsBattlePassActive()
{
    return Progress().CheckPlayerLevel(REQUIRED_PLAYER_LEVEL) && BattlePassUtil::IsUnlocked();
}

bool FeatureUnlockChecker::IsFlashSaleActive(const FlashSale& sale)
{
    // A sale tied to a hero needs that hero and ignores the level; any other sale needs its level.
    bool isUnlocked = sale.hero ? Progress().HasHeroFragment(sale.hero) : Progress().CheckPlayerLevel(sale.level);
    return isUnlocked && Progress().IsFlashSaleAvailable(sale.packId);
}

bool FeatureUnlockChecker::IsGrowPackActive()
{
    auto pack = GrowPackUtil::FindUnlocked();
    // A null start means that no chain is unlocked or that the chain has not been started; both
    // count as inactive.
    auto* start = pack ? Progress().GrowPackStartTime(pack->dataId) : nullptr;
    // The end itself is excluded: with a start of 1000 and a duration of 600, the pack is active
    // at 1599 and over at 1600.
    return start && TimeManager::Instance().NowInSeconds() < *start + pack->duration;
}

bool FeatureUnlockChecker::IsUnlocked(FeatureUnlockedType feature)
{
    switch (feature)
    {
    case FeatureUnlockedType::Gacha:
        return IsGachaGateUnlocked();
    case FeatureUnlockedType::PortalGate:
        return IsPortalGateUnlocked();
    case FeatureUnlockedType::RequestBoard:
        return IsRequestBoardUnlocked();
    case FeatureUnlockedType::BaseMainBuilding:
        return Progress().HasUnlockedBaseMainBuilding();
    case FeatureUnlockedType::ManagerHero:
        return IsManageHeroesUnlocked();
    case FeatureUnlockedType::ManagerTeam:
        return IsManageTeamUnlocked();
    case FeatureUnlockedType::AdventureMap:
        return IsAdventureMapUnlocked();
    case FeatureUnlockedType::Camp:
        return IsCampUnlocked();
    }
    // Reached by values without a case, so a new feature stays closed until it gets one above.
    return false;
}
