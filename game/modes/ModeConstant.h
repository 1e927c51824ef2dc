#pragma once

#include <string>

enum class TowerTrialChallengeModeType : int32_t;

ENUM(DungeonScrollCombatPowerDifficultyType, Easy = 0, Normal, Hard, VeryHard)

// Numbers of dungeons, challenges and the tutorial.
namespace Constant
{
constexpr int32_t GO_NEXT_AREA_DELAY_IN_MILLISECOND = 2000;
constexpr int32_t SHOW_RESULT_DELAY_IN_MILLISECOND = 2000;
constexpr int32_t SHOW_RESULT_DELAY_IN_MILLISECOND_LONGER = 3000;
constexpr int32_t SHOW_NEXT_TUT_DIALOG_DELAY_IN_MILLISECOND = 3000;
constexpr int32_t WORLD_MAP_DIALOG_DELAY_IN_MILLISECOND = 6000;
constexpr int32_t TUTORIAL_ID_8 = 8;
constexpr int32_t TUTORIAL_ID_11 = 11;

std::string GetDungeonFloorObjectId(std::string_view dungeonId, int32_t floorId);
std::string GetTowerTrialChallengeObjectFloorId(TowerTrialChallengeModeType towerTrialChallengeModeType);
// `ratio`: the team's power divided by the power that the scroll is made for.
DungeonScrollCombatPowerDifficultyType GetDungeonScrollCombatPowerDifficultyType(double ratio);
}
