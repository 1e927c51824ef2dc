#pragma once

#include "game/core/GameActionMessages.h"
#include "game/core/GameStateMessages.h"
#include "game/core/Messenger.h"
#include "game/entities/EntityMessages.h"
#include "game/gameplay/EntitiesManager.h"
#include "game/gameplay/GateMessages.h"
#include "game/gameplay/TeamMessages.h"

// Turns what happens in a play scene into calls on its managers, in the order that they need. What it starts ends with
// it: every handler takes its Life(). The modes' own processors replace some of the reactions.
class BaseGameplayFlowProcessor : public Component
{
protected:
    void OnCreated() override;

    virtual void OnHeroDied(const HeroDiedMessage& message);
    virtual void OnEnemyDied(const EnemyDiedMessage& message);
    virtual void OnObjectDestroyed(const ObjectDestroyedMessage& message);
    virtual void OnGameStateChanged(const GameStateChangedMessage& message);
    virtual void OnGateEventTriggered(const GateEventTriggeredMessage& message);
    virtual void OnGameActionNotified(const GameActionNotifiedMessage& message);
    virtual void OnHeroesControllingStatusUpdated(const HeroesControllingStatusUpdatedMessage& message);
    virtual void HandleGameLost();
    virtual void InitQuestOnHandleDataLoaded();

    // Handlers that end with the processor.
    template<class Message, class Processor> void On(void (Processor::*handler)(const Message&))
    {
        _registries.push_back(Messenger::Subscribe<Message>(*this, [this, handler](const Message& message)
                                                            { (static_cast<Processor*>(this)->*handler)(message); }));
    }

private:
    std::vector<MessageRegistry> _registries;
};
