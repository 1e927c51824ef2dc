#pragma once

#include "game/core/Messenger.h"
#include "game/gameplay/GameResourceManager.h"

struct EnemyDiedMessage;

// On the first night only a few enemies drop something, always the same.
class TutorialGameResourceManager : public GameResourceManager
{
public:
    void HandleEnemyDied(const EnemyDiedMessage& message, CancelToken token) override;
};
