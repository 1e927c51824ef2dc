#pragma once

#include "engine/base/Math.h"
#include "game/core/ChallengeType.h"

#include <optional>
#include <string>
#include <vector>

// What a scene leaves for the next one. There is one record for the whole run; it is never saved and never cleared as a
// whole, so a value stays until it is written again.
struct TransitionedData
{
    // The dungeon that the hero team went into, and the gate and map area that the team left. Entering by a scroll
    // keeps the last gate.
    std::string GoneToDungeonGateId;
    std::string GoneToDungeonId;
    std::string DungeonGoneToBelongedMapAreaId;
    bool HasGoneToDungeon = false;       // until the team is placed back on the world map
    bool IsOnDungeonScrollMode = false;  // entered by a scroll, not through a gate
    std::vector<Vec2> LastStandDungeonPositions;
    Vec2 LastHeroStandPosition;  // where the last living hero of the team died
    int64_t TotalResourceNumberCollectMixKillStreakInDungeon = 0;

    int32_t GoneToGoldenChallengeStageIndex = -1;
    int64_t TotalResourceNumberGetOnGoldenChallenge = 0;
    TowerTrialChallengeModeType GoneToTowerTrialChallengeModeType = TowerTrialChallengeModeType::TowerOfTrials;
    int32_t GoneToTowerTrialChallengeFloorIndex = -1;

    bool IsAvailableRefreshGacha = false;  // a free refresh of the recruitment offers is due
    std::string SelectedTeleportGateId;    // where the hero team stands
    bool IsEndTutorialDialog = false;
    std::optional<double> LastOfferTime;  // real time when an offer last opened in the valley

    void ClearStandDungeonPositions() { LastStandDungeonPositions.clear(); }
    void AddStandDungeonPosition(Vec2 position) { LastStandDungeonPositions.push_back(position); }
    void SetLastHeroStandPosition(Vec2 position) { LastHeroStandPosition = position; }
};
