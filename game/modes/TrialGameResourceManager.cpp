/*
 * Pays out a trial's rewards and keeps the record of what arrived. Held rewards are given to the
 * player first and only then fly to the team as pictures. Victory rewards go through Earn, which
 * compares the run's total worth with _paid, so EarnVictory may be called repeatedly without
 * paying twice.
 */
#include "game/modes/TrialGameResourceManager.h"

#include "game/config/ModeTables.h"
#include "game/core/GameExtensions.h"
#include "game/core/TransitionedData.h"
#include "game/entities/CharacterModel.h"
#include "game/entities/GameplayVisualController.h"
#include "game/gameplay/WorldMapTeam.h"
#include "game/player/WalletData.h"

void TrialGameResourceManager::HandleEnemyDied(const EnemyModel& fallen)
{
    SpawnExpVisual(fallen);
    DropEquipment(fallen);
}

void TrialGameResourceManager::AddRewardHold(RewardResourceHoldVisual& rewardItem, std::function<void()> own)
{
    _listRewardResourceHoldVisual.push_back({rewardItem, std::move(own)});
}

Task<> TrialGameResourceManager::CollectRewardOnCompleted(float delay, CancelToken token)
{
    // The list is emptied first, so a second call during the wait finds nothing to pay again. All
    // rewards are given before the wait, so a cancelled delay costs only the pictures.
    auto rewards = std::exchange(_listRewardResourceHoldVisual, {});
    for (auto& reward : rewards)
        if (reward.own)
            reward.own();
    if (delay > 0)
        co_await DelayUnscaled(int64_t(delay * 1000), token);
    // Read after the wait, because the team may have moved; with no team left, the last hero's
    // place serves.
    Vec2 team = WorldMapTeam::Middle().value_or(DataManager::Transitioned().LastHeroStandPosition);
    for (auto& reward : rewards)
        if (reward.picture)
            reward.picture->OnCollect(team);
}

void TrialGameResourceManager::Earn(const std::vector<ResourceData>& worth, ResourceEarnSourceType source)
{
    for (auto reward : worth)
    {
        int64_t& paid = _paid[WalletData::GetResourceKey(reward.resourceType, reward.resourceId)];
        // `worth` is a running total: 100 and later 250 pay 100 and then 150. A total that stays
        // or falls pays nothing and takes nothing back.
        reward.resourceNumber -= paid;
        if (reward.resourceNumber <= 0)
            continue;
        paid += reward.resourceNumber;
        auto arrived = DataManager::Local<WalletData>().AddResource(reward, source, false,
                                                                    GameExtensions::ToTrackingFormat(source), true);
        auto isSame = [&](auto& other)
        { return other.resourceType == reward.resourceType && other.resourceId == reward.resourceId; };
        // One entry per resource grows by what the wallet reports as arrived, while _paid counts
        // what was asked for.
        if (auto earned = std::ranges::find_if(_earned, isSame); earned != _earned.end())
            earned->resourceNumber += arrived.resourceNumber;
        else
            _earned.push_back(arrived);
    }
}

// The reward is the coins that the mimic has dropped.
void GoldenChallengeGameResourceManager::EarnVictory()
{
    // The total so far is passed, not the coins since the last call; Earn finds the difference.
    Earn({{ResourceType::Gold, 0, DataManager::Transitioned().TotalResourceNumberGetOnGoldenChallenge}},
         ResourceEarnSourceType::GoldenChallenge);
}

void TowerTrialChallengeGameResourceManager::EarnVictory()
{
    auto& past = DataManager::Transitioned();
    Earn(DataManager::Config()
             .GetTowerTrialFloorInfoData(past.GoneToTowerTrialChallengeModeType,
                                         past.GoneToTowerTrialChallengeFloorIndex)
             ->rewardResourcesData,
         ResourceEarnSourceType::TowerTrial);
}
