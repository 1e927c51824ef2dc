#pragma once

#include "game/core/Messenger.h"
#include "game/gameplay/GameplayFlowProcessor.h"

struct EnemyDiedMessage;
struct GameStateChangedMessage;

// When no enemy is left on a dungeon's floor, the team goes on to the next floor, or has won if it was the last.
class DungeonGameplayFlowProcessor : public BaseGameplayFlowProcessor
{
protected:
    void OnEnemyDied(const EnemyDiedMessage& message) override;
    void OnGameStateChanged(const GameStateChangedMessage& message) override;

private:
    void CheckFloorCompleted();
    Task<> RunCompletedAsync();
    Task<> RunCompletedDungeonFloorAsync();
    Task<> LoadNextFloorAsync();
    Task<> RunCompletedDungeonAsync();

    int32_t _lastCompletedFloor = 0;
};
