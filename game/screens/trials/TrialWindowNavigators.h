#pragma once

#include "game/core/Messenger.h"
#include "game/ui/WindowNavigator.h"

struct GameStateChangedMessage;
struct TrialResultModalData;

// Base of all trials' navigators. A run ends once. Its rewards are paid already when a window shows them.
class TrialWindowNavigator : public WindowNavigator
{
protected:
    void OnDestroyed() override;
    void OnGameStateChanged(const GameStateChangedMessage& message) override;

    virtual void OnWon() = 0;
    virtual void OnLost() = 0;
    virtual void OnQuit() { OnLost(); }

    void End(const char* modalId, std::shared_ptr<TrialResultModalData> result);

private:
    bool _hasEnded = false;
};

// After a defeat the team can be revived once.
class DungeonWindowNavigator : public TrialWindowNavigator
{
public:
    void OnReviveSucceeded() override;

protected:
    void OnWon() override;
    void OnLost() override;
    void OnQuit() override;

private:
    void OnGiveUpRevive();
    void EndWithRewards(bool isFailButHaveReward);

    bool _hasUsedRevive = false;
};

class GoldenChallengeWindowNavigator : public TrialWindowNavigator
{
protected:
    void OnWon() override;
    void OnLost() override;
};

class TowerTrialChallengeWindowNavigator : public TrialWindowNavigator
{
protected:
    void OnGameStateChanged(const GameStateChangedMessage& message) override;
    void OnWon() override;
    void OnLost() override;
};
