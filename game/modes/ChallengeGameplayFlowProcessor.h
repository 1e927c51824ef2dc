#pragma once

#include "game/core/Messenger.h"
#include "game/gameplay/GameplayFlowProcessor.h"

enum class ChallengeType : int32_t;
struct EnemyDiedMessage;
struct GameStateChangedMessage;
struct ResourceDropHoldMessage;

// A challenge that is won when the last enemy falls in time. Then it counts as one of today's attempts, and the player
// may go further the next time.
class ChallengeGameplayFlowProcessor : public BaseGameplayFlowProcessor
{
protected:
    void OnEnemyDied(const EnemyDiedMessage& message) override;
    void OnGameStateChanged(const GameStateChangedMessage& message) override;
    void HandleGameLost() override;

    virtual Task<> Celebrate() = 0;
    virtual ChallengeType RaiseMilestone() = 0;  // answers whose

    void CheckCompleted();

private:
    Task<> RunCompletedChallengeAsync();
};

// Each blow at the mimic drops a coin, which the team gets at the end.
class GoldenChallengeGameplayFlowProcessor : public ChallengeGameplayFlowProcessor
{
protected:
    void OnCreated() override;
    Task<> Celebrate() override;
    ChallengeType RaiseMilestone() override;

private:
    void OnResourceDropHold(const ResourceDropHoldMessage& message);
};

// Duels of heroes are no hunt: they count for no quest.
class TowerTrialChallengeGameplayFlowProcessor : public ChallengeGameplayFlowProcessor
{
protected:
    void OnEnemyDied(const EnemyDiedMessage& message) override;
    Task<> Celebrate() override;
    ChallengeType RaiseMilestone() override;
};
