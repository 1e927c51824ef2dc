#pragma once

#include "game/core/GameTypes.h"
#include "game/core/Messenger.h"
#include "game/core/ResourceData.h"
#include "game/ui/WindowNavigator.h"

struct GameStateChangedMessage;
struct TrialResultModalData;

// What the trials have in common: a run ends once. What it earned is the player's in the same moment; a window only
// tells him.
class TrialWindowNavigator : public WindowNavigator
{
protected:
    void OnGameStateChanged(const GameStateChangedMessage& message) override;

    virtual void OnWon() = 0;
    virtual void OnLost() = 0;
    virtual void OnQuit() { OnLost(); }

    void End(const char* modalId, ResourceEarnSourceType source, std::shared_ptr<TrialResultModalData> result);

private:
    bool _hasEnded = false;
};

// A lost run can be saved once. Who gives up one that a scroll opened keeps what the floor before was worth.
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
    void EndWithRewards(std::vector<ResourceData> rewards, bool isFailButHaveReward);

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
