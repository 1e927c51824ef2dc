#pragma once

#include "game/core/Messages.h"

// Turns what happens in the world map into calls on the scene's managers, in the order that they need.
class WorldGameplayFlowProcessor : public Component
{
protected:
    void OnCreated() override;

private:
    void OnGameStateChanged(const GameStateChangedMessage& message);

    MessageRegistry _gameStateChangedMessageRegistry, _gameActionNotifiedMessageRegistry;
};
