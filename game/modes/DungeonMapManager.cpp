/*
 * Builds a dungeon floor by floor and divides its reward among the floors. The first floor is
 * loaded through the base's LoadAsync, the later ones through LoadNextFloor, which the flow
 * processor calls after a win. Both replace the floor object and then spawn its entities, and the
 * floor counts as loaded when that spawning ends. The dungeon's id, the number of floors and the
 * present floor, counted from 1, are set before any loading and are used by all these steps.
 */
#include "game/modes/DungeonMapManager.h"

#include "game/config/ModeTables.h"
#include "game/core/GameStateMessages.h"
#include "game/core/TransitionedData.h"
#include "game/entities/EntitiesManager.h"
#include "game/entities/NavigationManager.h"
#include "game/entities/ObjectEntity.h"
#include "game/gameplay/WorldMapTeam.h"
#include "game/modes/DungeonGameResourceManager.h"
#include "game/modes/ModeConstant.h"
#include "game/player/FirebaseManager.h"

namespace
{
constexpr int32_t HAS_WON = 1;        // the value in analytics
constexpr float BESIDE_THE_TEAM = 3;  // units
}

void DungeonMapManager::HandleDataLoaded()
{
    auto& past = DataManager::Transitioned();
    // EarnWithWinnings reads this total, so one left from an earlier dungeon would be paid out
    // again.
    past.TotalResourceNumberCollectMixKillStreakInDungeon = 0;
    _dungeonId = past.GoneToDungeonId;
    _numberOfFloors = DataManager::Config().GetDungeonFloorsCount(_dungeonId);
    _currentLoadedFloorIdIndex = 1;
    InitDataResourceDropRewardInDungeon();
    // Comes last because it starts the loading, which needs the id and the floor number set above.
    ChallengeMapManager::HandleDataLoaded();
}

Task<> DungeonMapManager::LoadAsync()
{
    LoadDungeonFloor();
    co_await SpawnHeroesAsync(WorldMapTeam::InOrder(), Floor().HeroFloorStandPositions());
    hasSpawnedInitialHeroes = true;
    FirebaseManager::TrackDungeonStartEvent(_dungeonId, FirebaseManager::HeroTeam(), _currentLoadedFloorIdIndex);
    co_await SpawnEntitiesAsync();
}

Task<std::vector<Vec2>> DungeonMapManager::LoadNextFloor()
{
    // Trees and crystals disappear with their floor.
    for (auto* object : World::FindAll<ObjectEntity>())
        EntitiesManager::Instance().RemoveEntity(*object);
    // Raised before loading, as the floor's object key is made from it.
    _currentLoadedFloorIdIndex++;
    LoadDungeonFloor();
    HoldWhileCovered().Forget();
    co_await NextFrame(Life());  // the old floor is gone then
    // Not awaited, so the team can move in while enemies are still appearing. The floor can't be
    // won until SetLoaded runs at the end of this task.
    SpawnEntitiesAsync().Forget();
    auto points = Floor().HeroFloorStandPositions();
    DataManager::Transitioned().SetLastHeroStandPosition(points.at(0));  // for a team that died with its last enemy
    // The fallen are offered ten places around the first stand point, at a distance of three
    // units.
    EntitiesManager::Instance().TakeTheFallenAlong(
        TransformUtility::GetPositionsAroundPoint(points.at(0), 10, BESIDE_THE_TEAM));
    co_return points;
}

void DungeonMapManager::LoadDungeonFloor()
{
    LoadFloor(Constant::GetDungeonFloorObjectId(_dungeonId, _currentLoadedFloorIdIndex),
              std::to_string(_currentLoadedFloorIdIndex));
}

Task<> DungeonMapManager::SpawnEntitiesAsync()
{
    // All zones are gathered first, so that the enemies are counted before the first one is
    // spawned.
    std::vector<SpawnedMapZoneInfo> infos;
    for (auto* zone : Floor().MapZones())
        std::ranges::move(zone->GetDungeonSpawnedZonesInfo(_dungeonId), std::back_inserter(infos));
    _totalEnemyInCurrentFloor = 0;
    // Counts spawn points, not zones: an enemy zone with 4 points and a boss zone with 1 make 5.
    // Other zone types add nothing.
    for (auto& info : infos)
        if (info.confinedAreaType == ConfinedAreaType::Enemy || info.confinedAreaType == ConfinedAreaType::Boss)
            _totalEnemyInCurrentFloor += int64_t(info.randomSpawnedPoints.size());
    co_await Floor().SpawnEntitiesAsync(std::move(infos));
    SetLoaded(GameStateEventType::DungeonFloorLoaded);
}

// The first shares take the remainder.
std::vector<int64_t> DungeonMapManager::DivResourceNumber(int64_t totalResourceNumber, int32_t totalReceive)
{
    // 10 over 4 floors gives 3, 3, 2, 2. 2 over 4 gives just 1, 1, because empty shares are left
    // out, so the list can be shorter than the number of floors.
    std::vector<int64_t> shares;
    for (int64_t i = 0; i < totalReceive; i++)
        if (int64_t share = totalResourceNumber / totalReceive + (i < totalResourceNumber % totalReceive); share > 0)
            shares.push_back(share);
    return shares;
}

void DungeonMapManager::InitDataResourceDropRewardInDungeon()
{
    // Makes an entry for every floor even if the dungeon has no reward row, so that EarnFloor
    // finds an empty list instead of throwing.
    _listResourceDatasRewardForFloor.assign(size_t(_numberOfFloors), {});
    auto row = DataManager::Config().Find<DungeonRewardConfig>(_dungeonId);
    for (auto& reward : row ? row->rewardResourcesData : std::vector<ResourceData>())
    {
        auto shares = DivResourceNumber(reward.resourceNumber, _numberOfFloors);
        // Runs over the shares, not the floors, since a small reward doesn't reach the last
        // floors.
        for (size_t i = 0; i < shares.size(); i++)
            _listResourceDatasRewardForFloor[i].push_back({reward.resourceType, reward.resourceId, shares[i]});
    }
}

void DungeonMapManager::HandleDungeonCompleted()
{
    auto& rewards = DungeonGameResourceManager::Instance();
    rewards.CollectRewardOnCompleted(1, Life()).Forget();
    rewards.EarnVictory();
    FirebaseManager::TrackDungeonEndEvent(_dungeonId, FirebaseManager::HeroTeam(), _currentLoadedFloorIdIndex,
                                          _numberOfFloors, HAS_WON);
}

void DungeonMapManager::HandleReviveMapTriggered()
{
    // Spawns the whole team in its order, around the place where a hero last stood.
    SpawnHeroesAsync(WorldMapTeam::InOrder(),
                     NavigationManager::PlacesAround(DataManager::Transitioned().LastHeroStandPosition))
        .Forget();
}
