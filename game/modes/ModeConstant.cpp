/*
 * Builds object ids from mode data and grades a team's power ratio.
 */
#include "game/modes/ModeConstant.h"

#include "game/core/ChallengeType.h"

std::string Constant::GetDungeonFloorObjectId(std::string_view dungeonId, int32_t floorId)
{
    // Only the part before the first dot is used: "abc.2" with floor 3 gives
    // "Dungeon_Floor_abc.3". An id without a dot stays whole.
    return fmt::format("Dungeon_Floor_{}.{}", dungeonId.substr(0, dungeonId.find('.')), floorId);
}

std::string Constant::GetTowerTrialChallengeObjectFloorId(TowerTrialChallengeModeType towerTrialChallengeModeType)
{
    return fmt::format("Tower_Trial_Challenge_{}", int32_t(towerTrialChallengeModeType));
}

DungeonScrollCombatPowerDifficultyType Constant::GetDungeonScrollCombatPowerDifficultyType(double ratio)
{
    using enum DungeonScrollCombatPowerDifficultyType;
    // Bounds are tried from the top and are inclusive: 0.92 is Hard.
    return ratio >= 1.1 ? Easy : ratio >= 0.95 ? Normal : ratio >= 0.9 ? Hard : VeryHard;
}
