#pragma once

#include "game/gameplay/GameplayDataManager.h"

// Also loads the dungeons' tables.
class DungeonGameplayDataManager : public GameplayDataManager
{
public:
    Task<> LoadConfig(CancelToken token) override;
};
