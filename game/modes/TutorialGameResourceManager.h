#pragma once

#include "game/core/Messenger.h"
#include "game/gameplay/GameResourceManager.h"

struct EnemyDiedMessage;

// On the first night only a few leave something, and always the same.
class TutorialGameResourceManager : public GameResourceManager
{
public:
    void HandleEnemyDied(const EnemyDiedMessage& message, CancelToken token) override;
};
