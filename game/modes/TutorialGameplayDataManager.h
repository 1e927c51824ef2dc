#pragma once

#include "game/gameplay/GameplayDataManager.h"

// The first night's.
class TutorialGameplayDataManager : public GameplayDataManager
{
public:
    Task<> LoadConfig(CancelToken token) override;
};
