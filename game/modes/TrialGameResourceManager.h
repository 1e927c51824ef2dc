#pragma once

#include "game/core/Messenger.h"
#include "game/gameplay/GameResourceManager.h"

struct EnemyDiedMessage;
class RewardResourceHoldVisual;

// What is won in a trial. Enemies leave experience and items; other rewards may lie on the ground until the team gets
// them all at once.
class TrialGameResourceManager : public GameResourceManager
{
public:
    static TrialGameResourceManager& Instance()
    {
        return static_cast<TrialGameResourceManager&>(GameResourceManager::Instance());
    }

    void HandleEnemyDied(const EnemyDiedMessage& message, CancelToken token) override;

    void AddRewardHold(RewardResourceHoldVisual& rewardItem);
    Task<> CollectRewardOnCompleted(float delay, CancelToken token);  // after so many seconds of real time

private:
    std::vector<UseRef<RewardResourceHoldVisual>> _listRewardResourceHoldVisual;
};

using GoldenChallengeGameResourceManager = TrialGameResourceManager;
using TowerTrialChallengeGameResourceManager = TrialGameResourceManager;

// In a dungeon items lie on the ground, too. What was won is told at the end.
class DungeonGameResourceManager : public TrialGameResourceManager
{
public:
    static DungeonGameResourceManager& Instance()
    {
        return static_cast<DungeonGameResourceManager&>(GameResourceManager::Instance());
    }

    std::vector<ResourceData> CacheResourcesDataByChance;  // what bosses dropped
    const std::vector<EquipmentData>& ListCacheEquipmentDrop() const { return _listCacheEquipmentDrop; }

protected:
    void SpawnRewardEquipmentVisual(const EquipmentData& equipment, Vec2 position) override;

private:
    void CollectEquipment(const EquipmentData& equipment);

    std::vector<EquipmentData> _listCacheEquipmentDrop;
};
