#pragma once

#include "game/core/Messages.h"
#include "game/core/Singleton.h"

// What the fallen and the felled leave to the player. Each mode has its own; this one gives nothing.
class GameResourceManager : public SceneSingleton<GameResourceManager>
{
public:
    virtual void HandleEnemyDied(const EnemyDiedMessage&, CancelToken /*token*/) {}
    virtual void HandleObjectDestroyed(const ObjectDestroyedMessage&, CancelToken /*token*/) {}
};
