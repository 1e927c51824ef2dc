#pragma once

#include "engine/objects/Component.h"

struct EnemyDiedMessage;
struct GameActionNotifiedMessage;
struct GameStateChangedMessage;
struct HeroDiedMessage;
struct HeroesControllingStatusUpdatedMessage;
struct ObjectDestroyedMessage;

// Turns what concerns several managers of a play scene into calls, in the order that they need. Each mode's own
// processor replaces some of the reactions.
class BaseGameplayFlowProcessor : public Component
{
protected:
    bool KindCreated() final;

    virtual void OnHeroDied(const HeroDiedMessage& message);
    virtual void OnEnemyDied(const EnemyDiedMessage& message);
    virtual void OnObjectDestroyed(const ObjectDestroyedMessage& message);
    virtual void OnGameStateChanged(const GameStateChangedMessage& message);
    virtual void OnGameActionNotified(const GameActionNotifiedMessage& message);
    virtual void OnHeroesControllingStatusUpdated(const HeroesControllingStatusUpdatedMessage& message);
    virtual void HandleGameLost();
    virtual void InitQuestOnHandleDataLoaded();
};
