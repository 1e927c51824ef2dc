#pragma once

#include "game/gameplay/GameplayDataManager.h"

class GoldenChallengeGameplayDataManager : public GameplayDataManager
{
public:
    Task<> LoadConfig(CancelToken token) override;
};

class TowerTrialChallengeGameplayDataManager : public GameplayDataManager
{
public:
    Task<> LoadConfig(CancelToken token) override;
};
