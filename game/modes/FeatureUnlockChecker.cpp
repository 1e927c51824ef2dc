/*
 * Each answer is worked out at the moment of the call from the current player's level, buildings
 * or heroes, so a caller that keeps one must ask again after progress changes.
 */
#include "game/modes/FeatureUnlockChecker.h"

#include "game/player/PlayerService.h"
#include "game/screens/shop/BattlePassUtil.h"

namespace
{
constexpr int32_t PLAYER_LEVEL_OF_THE_SEASON_PASS = 10;

Player& CurrentPlayer()
{
    return Singleton::Of<PlayerService>().Player;
}
}

bool FeatureUnlockChecker::IsGachaGateUnlocked()
{
    auto& buildings = CurrentPlayer().Map->unlockedBuildings;
    return std::find(buildings.begin(), buildings.end(), BuildingType::Pub) != buildings.end();
}

bool FeatureUnlockChecker::IsGachaScaleRecruitUnlocked()
{
    return CurrentPlayer().BasicInfo->playerLevel >= 10;
}

// The first matching kind of sale decides, and its level bound is inclusive.
bool FeatureUnlockChecker::IsFlashSaleUnlocked(int32_t uniquePackId)
{
    int32_t level = CurrentPlayer().BasicInfo->playerLevel;
    if (Constant::IsFlashSaleStartAdventure(uniquePackId))
        return level >= Constant::REQUIRED_PLAYER_LEVEL_FIRST_FLASH_SALE;
    if (Constant::IsFlashSaleLevelAccount(uniquePackId))
        return level >= Constant::GetLevelUnlockFlashSaleLevelAccount(uniquePackId);
    // An id of none of the three kinds ends here as false, before a hero is looked up for it.
    return Constant::IsFlashSaleNewHeroLegened(uniquePackId) &&
           CurrentPlayer().Heroes->IsOnwHero(Constant::GetHeroIdFlashSaleNewHeroLegend(uniquePackId));
}

bool FeatureUnlockChecker::IsBattlePassActive()
{
    return CurrentPlayer().BasicInfo->playerLevel >= PLAYER_LEVEL_OF_THE_SEASON_PASS && BattlePassUtil::IsUnlocked();
}
