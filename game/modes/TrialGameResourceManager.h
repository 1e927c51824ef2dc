#pragma once

#include "game/core/Messenger.h"
#include "game/gameplay/GameResourceManager.h"

class RewardResourceHoldVisual;

// A trial's rewards. They belong to the player as soon as he wins them, however the run ends; pictures and windows
// follow later. Enemies give experience and equipment at once. Other rewards may lie on the ground until the team
// collects them all together.
class TrialGameResourceManager : public GameResourceManager
{
public:
    static TrialGameResourceManager& Instance()
    {
        return static_cast<TrialGameResourceManager&>(GameResourceManager::Instance());
    }

    void HandleEnemyDied(const EnemyModel& fallen) override;

    // `own` gives the player the reward, before its picture flies to the team.
    void AddRewardHold(RewardResourceHoldVisual& rewardItem, std::function<void()> own = {});
    // Gives the player all rewards on the ground. Their pictures follow after `delay` seconds of real time.
    Task<> CollectRewardOnCompleted(float delay, CancelToken token);

    virtual void EarnVictory() = 0;
    const std::vector<ResourceData>& Earned() const { return _earned; }  // what has arrived in this run

protected:
    // Pays the difference between what the run is worth now and what it has paid so far.
    void Earn(const std::vector<ResourceData>& worth, ResourceEarnSourceType source);

private:
    struct HeldReward
    {
        UseRef<RewardResourceHoldVisual> picture;
        std::function<void()> own;
    };
    std::vector<HeldReward> _listRewardResourceHoldVisual;
    std::map<int32_t, int64_t> _paid;  // what the run was worth, by the key of each resource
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
    void HandleEnemyDied(const EnemyModel& fallen) override { SpawnExpVisual(fallen); }  // nobody drops equipment
    void EarnVictory() override;
};
