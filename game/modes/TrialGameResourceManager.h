#pragma once

#include "game/core/Messenger.h"
#include "game/gameplay/GameResourceManager.h"

struct EnemyDiedMessage;
class RewardResourceHoldVisual;

// Rewards of a trial. They are the player's as soon as he wins them, whatever ends the run: pictures fly and
// windows tell afterwards. Enemies leave experience and items; other rewards may lie on the ground until the team gets
// them all at once.
class TrialGameResourceManager : public GameResourceManager
{
public:
    static TrialGameResourceManager& Instance()
    {
        return static_cast<TrialGameResourceManager&>(GameResourceManager::Instance());
    }

    void HandleEnemyDied(const EnemyDiedMessage& message, CancelToken token) override;

    // `own` makes it the player's, before its picture flies to the team.
    void AddRewardHold(RewardResourceHoldVisual& rewardItem, std::function<void()> own = {});
    // The pictures follow after so many seconds of real time.
    Task<> CollectRewardOnCompleted(float delay, CancelToken token);

    virtual void EarnVictory() = 0;
    const std::vector<ResourceData>& Earned() const { return _earned; }  // by this run

protected:
    // The run is worth so much now: pays what it has not paid yet.
    void Earn(const std::vector<ResourceData>& worth, ResourceEarnSourceType source);

private:
    struct HeldReward
    {
        UseRef<RewardResourceHoldVisual> picture;
        std::function<void()> own;
    };
    std::vector<HeldReward> _listRewardResourceHoldVisual;
    std::vector<ResourceData> _earned;
};

class GoldenChallengeGameResourceManager : public TrialGameResourceManager
{
public:
    void EarnVictory() override;
};

class TowerTrialChallengeGameResourceManager : public TrialGameResourceManager
{
public:
    void EarnVictory() override;
};
