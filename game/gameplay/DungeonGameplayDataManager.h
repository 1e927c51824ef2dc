/*
 * Gives dungeons their own loading step in place of GameplayDataManager's.
 */
#pragma once

#include "game/gameplay/GameplayDataManager.h"

// The dungeons'.
class DungeonGameplayDataManager : public GameplayDataManager
{
public:
    Task<> LoadConfig(CancelToken token) override;
};
