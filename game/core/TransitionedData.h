#pragma once

#include "engine/base/Math.h"
#include "game/core/ChallengeType.h"

#include <string>
#include <vector>

// A scene's notes for the next. There is one record for the whole run; it is never saved and never cleared as a whole,
// so a value stays until its next writer.
struct TransitionedData
{
    // The dungeon that the hero team went into, and the gate and map area it left behind. A scroll keeps the last gate.
    std::string GoneToDungeonGateId;
    std::string GoneToDungeonId;
    std::string DungeonGoneToBelongedMapAreaId;
    bool HasGoneToDungeon = false;       // until the team is placed back on the world map
    bool IsOnDungeonScrollMode = false;  // entered by a scroll, not through a gate
    std::vector<Vec2> LastStandDungeonPositions;
    Vec2 LastHeroStandPosition;  // where the last of the team died
    int64_t TotalResourceNumberCollectMixKillStreakInDungeon = 0;

    int32_t GoneToGoldenChallengeStageIndex = -1;
    int64_t TotalResourceNumberGetOnGoldenChallenge = 0;
    TowerTrialChallengeModeType GoneToTowerTrialChallengeModeType = TowerTrialChallengeModeType::TowerOfTrials;
    int32_t GoneToTowerTrialChallengeFloorIndex = -1;

    bool IsAvailableRefreshGacha = false;  // a free refresh of the recruitment offers is due
    std::string SelectedTeleportGateId;    // where the hero team stands
    bool IsEndTutorialDialog = false;

    void ClearStandDungeonPositions() { LastStandDungeonPositions.clear(); }
    void AddStandDungeonPosition(Vec2 position) { LastStandDungeonPositions.push_back(position); }
    void SetLastHeroStandPosition(Vec2 position) { LastHeroStandPosition = position; }
};
