#pragma once

#include "game/core/Messenger.h"
#include "game/gameplay/GameplayFlowProcessor.h"

struct EnemyDiedMessage;
struct GameStateChangedMessage;

// The dungeons': when nobody is left on a floor the team goes on to the next one, and from the last one it has won.
class DungeonGameplayFlowProcessor : public BaseGameplayFlowProcessor
{
protected:
    void OnEnemyDied(const EnemyDiedMessage& message) override;
    void OnGameStateChanged(const GameStateChangedMessage& message) override;
    void HandleGameLost() override;

private:
    void CheckFloorCompleted();
    Task<> RunCompletedAsync();
    Task<> RunCompletedDungeonFloorAsync();
    Task<> LoadNextFloorAsync();
    Task<> RunCompletedDungeonAsync();

    int32_t _lastCompletedFloor = 0;
};
