/*
 * Works out what the player keeps from a dungeon. In a scroll dungeon, each floor won earns that
 * floor's share, while the end of a dungeon earns the full reward of its table row. Both ways go
 * through EarnWithWinnings, which adds the streak total and the cached boss drops. Equipment takes
 * another path and enters the inventory when its hold on the ground is collected.
 */
#include "game/modes/DungeonGameResourceManager.h"

#include "game/config/ModeTables.h"
#include "game/core/TransitionedData.h"
#include "game/entities/GameplayVisualController.h"
#include "game/modes/DungeonMapManager.h"
#include "game/player/InventoryData.h"
#include "game/player/MapData.h"
#include "game/ui/ToastManager.h"

void DungeonGameResourceManager::EarnFloor(int32_t floor)
{
    // Floor 0 means that no floor has been won yet, so a drop on the first floor waits in the
    // cache.
    if (!DataManager::Transitioned().IsOnDungeonScrollMode || floor <= 0)
        return;
    _lastFloor = floor;
    // Floors count from 1 but the list from 0, so floor 1 reads entry 0. A floor beyond the list
    // throws.
    EarnWithWinnings(DungeonMapManager::Instance().ListResourceDatasRewardForFloor().at(size_t(floor - 1)));
}

// A dungeon entered by its gate on the map is done for good.
void DungeonGameResourceManager::EarnVictory()
{
    auto& past = DataManager::Transitioned();
    if (!past.IsOnDungeonScrollMode)
        DataManager::Local<MapData>().UnlockDungeonGate(past.GoneToDungeonGateId);
    if (auto dungeon = DataManager::Config().Find<DungeonRewardConfig>(past.GoneToDungeonId))
        EarnWithWinnings(dungeon->rewardResourcesData);
}

void DungeonGameResourceManager::CacheResourceByChance(const ResourceData& dropped)
{
    CacheResourcesDataByChance.push_back(dropped);
    // Earns the last won floor again, so that a drop found after it is included.
    EarnFloor(_lastFloor);
}

// Adds what killing streaks and bosses have brought.
void DungeonGameResourceManager::EarnWithWinnings(std::vector<ResourceData> rewards)
{
    auto dungeon = DataManager::Config().Find<DungeonRewardConfig>(DataManager::Transitioned().GoneToDungeonId);
    if (!dungeon)
        return;
    // The view refers to rewards itself, so each new call also sees entries that were pushed in
    // the meantime.
    auto ofType = [&](ResourceType type)
    { return rewards | std::views::filter([type](auto& reward) { return reward.resourceType == type; }); };

    // The streaks' total includes what the floors gave of the same resource.
    auto streak = dungeon->streakBlockRewardResourceData;
    streak.resourceNumber = DataManager::Transitioned().TotalResourceNumberCollectMixKillStreakInDungeon;
    if (ofType(streak.resourceType).empty())
        rewards.push_back(streak);
    // The streak replaces the amount instead of adding to it: if a floor gave 40 and the streak
    // total is 70, the result is 70, not 110.
    for (auto& reward : ofType(streak.resourceType))
        if (reward.resourceId == streak.resourceId)
            reward = streak;

    for (auto& dropped : CacheResourcesDataByChance)
        if (ofType(dropped.resourceType).empty())
            rewards.push_back(dropped);
        else
            for (auto& reward : ofType(dropped.resourceType))
                reward.resourceNumber += dropped.resourceNumber;
    Earn(rewards, ResourceEarnSourceType::Dungeon);
}

// Items

void DungeonGameResourceManager::SpawnRewardEquipmentVisual(const EquipmentData& equipment, Vec2 position)
{
    // Both lambdas copy the equipment, because they can run after this method has returned and its
    // reference has ended.
    auto show = [equipment] { ToastManager::Instance().Show(equipment); };
    auto own = [this, equipment]
    {
        _listCacheEquipmentDrop.push_back(equipment);
        DataManager::Local<InventoryData>().AddEquipmentData(equipment);
    };
    AddRewardHold(GameplayVisualController::Instance().DisplayRewardEquipmentHoldVisual(equipment, position, show),
                  own);
}
