#pragma once

#include "game/modes/ChallengeMapManager.h"

using GoldenChallengeMapChunk = ChallengeFloor;
using TowerTrialChallengeFloor = ChallengeFloor;

// The vault, with the mimic of the stage that the player chose.
class GoldenChallengeMapManager : public ChallengeMapManager
{
protected:
    Task<> LoadAsync() override;
};

// The top of a tower, with the heroes who hold that floor. They fight like bosses.
class TowerTrialChallengeMapManager : public ChallengeMapManager
{
protected:
    Task<> LoadAsync() override;

private:
    Task<> SpawnOpponentHeroesAsync();
};
