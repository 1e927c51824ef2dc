#pragma once

#include "game/gameplay/GameplayDataManager.h"

// The valley's: with all that its windows, quests and gates need.
class WorldGameplayDataManager : public GameplayDataManager
{
public:
    Task<> LoadConfig(CancelToken token) override;
};
