#pragma once

#include "game/gameplay/GameplayDataManager.h"

// Also loads the tables that the valley's windows, quests and gates need.
class WorldGameplayDataManager : public GameplayDataManager
{
public:
    Task<> LoadConfig(CancelToken token) override;
};
