#include "game/modes/FeatureUnlockChecker.h"

#include "game/player/PlayerService.h"

namespace
{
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

bool FeatureUnlockChecker::IsFlashSaleUnlocked(int32_t uniquePackId)
{
    int32_t level = CurrentPlayer().BasicInfo->playerLevel;
    if (Constant::IsFlashSaleStartAdventure(uniquePackId))
        return level >= Constant::REQUIRED_PLAYER_LEVEL_FIRST_FLASH_SALE;
    if (Constant::IsFlashSaleLevelAccount(uniquePackId))
        return level >= Constant::GetLevelUnlockFlashSaleLevelAccount(uniquePackId);
    return Constant::IsFlashSaleNewHeroLegened(uniquePackId) &&
           CurrentPlayer().Heroes->IsOnwHero(Constant::GetHeroIdFlashSaleNewHeroLegend(uniquePackId));
}
