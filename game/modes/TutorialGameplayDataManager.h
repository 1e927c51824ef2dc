#pragma once

#include "game/gameplay/GameplayDataManager.h"

// Also loads the tables of the first night.
class TutorialGameplayDataManager : public GameplayDataManager
{
public:
    Task<> LoadConfig(CancelToken token) override;
};
