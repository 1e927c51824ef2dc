#pragma once

#include "game/core/ResourceData.h"
#include "game/modes/ChallengeMapManager.h"

using DungeonFloor = ChallengeFloor;

// A dungeon's floors, and each floor's part of the reward.
class DungeonMapManager : public ChallengeMapManager
{
public:
    static DungeonMapManager& Instance() { return static_cast<DungeonMapManager&>(MapManager::Instance()); }

    const std::string& DungeonId() const { return _dungeonId; }
    int32_t CurrentLoadedFloorIdIndex() const { return _currentLoadedFloorIdIndex; }  // from 1
    bool IsLastFloor() const { return _currentLoadedFloorIdIndex == _numberOfFloors; }
    int64_t TotalEnemyInCurrentFloor() const { return _totalEnemyInCurrentFloor; }  // including those yet to come

    // The dungeon's rewards, shared out over its floors. Empty shares are left out.
    const std::vector<std::vector<ResourceData>>& ListResourceDatasRewardForFloor() const
    {
        return _listResourceDatasRewardForFloor;
    }
    static std::vector<int64_t> DivResourceNumber(int64_t totalResourceNumber, int32_t totalReceive);

    void HandleDataLoaded() override;
    Task<std::vector<Vec2>> LoadNextFloor();  // returns the team's places on the new floor
    void HandleDungeonCompleted();
    void HandleReviveMapTriggered();

protected:
    Task<> LoadAsync() override;

private:
    void InitDataResourceDropRewardInDungeon();
    void LoadDungeonFloor();
    Task<> SpawnEntitiesAsync();

    std::string _dungeonId;
    int32_t _numberOfFloors = 0, _currentLoadedFloorIdIndex = 0;
    int64_t _totalEnemyInCurrentFloor = 0;
    std::vector<std::vector<ResourceData>> _listResourceDatasRewardForFloor;
};
