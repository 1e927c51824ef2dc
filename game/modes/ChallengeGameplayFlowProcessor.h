#pragma once

#include "game/core/Messenger.h"
#include "game/gameplay/GameplayFlowProcessor.h"

enum class ChallengeType : int32_t;
struct EnemyDiedMessage;
struct GameStateChangedMessage;
struct ResourceDropHoldMessage;

// A challenge is won when the last enemy falls in time. Only then it counts as one of the day's attempts, and the next
// stage opens.
class ChallengeGameplayFlowProcessor : public BaseGameplayFlowProcessor
{
protected:
    void OnEnemyDied(const EnemyDiedMessage& message) override;
    void OnGameStateChanged(const GameStateChangedMessage& message) override;

    virtual Task<> Celebrate() = 0;
    virtual ChallengeType RaiseMilestone() = 0;  // returns the challenge that was played

    void CheckCompleted();

private:
    Task<> RunCompletedChallengeAsync();
};

// Each blow at the mimic drops a coin. The team collects all of them at the end.
class GoldenChallengeGameplayFlowProcessor : public ChallengeGameplayFlowProcessor
{
protected:
    void OnCreated() override;
    Task<> Celebrate() override;
    ChallengeType RaiseMilestone() override;

private:
    void OnResourceDropHold(const ResourceDropHoldMessage& message);
};

// The towers' duels with heroes count for no quest.
class TowerTrialChallengeGameplayFlowProcessor : public ChallengeGameplayFlowProcessor
{
protected:
    void OnEnemyDied(const EnemyDiedMessage& message) override;
    Task<> Celebrate() override;
    ChallengeType RaiseMilestone() override;
};
