/*
 * Declares the processor that adds the valley's reactions to the common game flow.
 */
#pragma once

#include "game/core/Messenger.h"
#include "game/gameplay/GameplayFlowProcessor.h"

// Declarations are enough here, because the messages appear only as references; the source file
// includes their full types.
struct AddHeroFragmentMessage;
struct FetchRemoteConfigSuccess;
struct GameActionNotifiedMessage;
struct GameStateChangedMessage;

// Also reacts to what happens only in the valley.
class WorldGameplayFlowProcessor : public BaseGameplayFlowProcessor
{
protected:
    void OnCreated() override;
    void OnGameStateChanged(const GameStateChangedMessage& message) override;
    void OnGameActionNotified(const GameActionNotifiedMessage& message) override;

private:
    void OnAddHeroFragmentMessage(const AddHeroFragmentMessage& message);
    void OnFetchRemoteConfig(const FetchRemoteConfigSuccess&);
};
