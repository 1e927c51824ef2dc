#pragma once

#include "game/core/Messenger.h"
#include "game/gameplay/GameResourceManager.h"

// On the first night only a few enemies drop something, always the same.
class TutorialGameResourceManager : public GameResourceManager
{
public:
    void HandleEnemyDied(const EnemyModel& fallen) override;
};
