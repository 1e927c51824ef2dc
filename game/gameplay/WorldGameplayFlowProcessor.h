#pragma once

#include "game/core/Messenger.h"
#include "game/gameplay/GameplayFlowProcessor.h"

struct AddHeroFragmentMessage;
struct ChangeRestStateMessage;
struct FeatureUnlockedMessage;
struct FetchRemoteConfigSuccess;
struct GameActionNotifiedMessage;
struct GameStateChangedMessage;
struct PortalTriggeredMessage;
struct SingleHeroSpawnedMessage;
struct TeleportationSelectedMessage;

// Also reacts to what happens only in the valley.
class WorldGameplayFlowProcessor : public BaseGameplayFlowProcessor
{
protected:
    void OnCreated() override;
    void OnGameStateChanged(const GameStateChangedMessage& message) override;
    void OnGameActionNotified(const GameActionNotifiedMessage& message) override;

private:
    void OnChangeRestState(const ChangeRestStateMessage& message);
    void OnPortalTriggered(const PortalTriggeredMessage& message);
    void OnTeleportationSelected(const TeleportationSelectedMessage& message);
    void OnFeatureUnlocked(const FeatureUnlockedMessage& message);
    void OnSingleHeroSpawned(const SingleHeroSpawnedMessage& message);
    void OnAddHeroFragmentMessage(const AddHeroFragmentMessage& message);
    void OnFetchRemoteConfig(const FetchRemoteConfigSuccess&);
};
