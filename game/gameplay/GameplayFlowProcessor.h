#pragma once

#include "engine/objects/Component.h"

struct EnemyDiedMessage;
struct GameActionNotifiedMessage;
struct GameStateChangedMessage;
struct GateEventTriggeredMessage;
struct HeroDiedMessage;
struct HeroesControllingStatusUpdatedMessage;
struct ObjectDestroyedMessage;

// Turns what happens in a play scene into calls of its managers, in the order that they need. Tasks started here end
// with this component: every handler gets its Life(). Each mode's own processor replaces some of the reactions.
class BaseGameplayFlowProcessor : public Component
{
protected:
    bool KindCreated() final;

    virtual void OnHeroDied(const HeroDiedMessage& message);
    virtual void OnEnemyDied(const EnemyDiedMessage& message);
    virtual void OnObjectDestroyed(const ObjectDestroyedMessage& message);
    virtual void OnGameStateChanged(const GameStateChangedMessage& message);
    virtual void OnGateEventTriggered(const GateEventTriggeredMessage& message);
    virtual void OnGameActionNotified(const GameActionNotifiedMessage& message);
    virtual void OnHeroesControllingStatusUpdated(const HeroesControllingStatusUpdatedMessage& message);
    virtual void HandleGameLost();
    virtual void InitQuestOnHandleDataLoaded();
};
