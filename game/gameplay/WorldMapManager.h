#pragma once

#include "game/core/Messenger.h"
#include "game/entities/CharacterModel.h"
#include "game/gameplay/MapManager.h"
#include "game/gameplay/MapRestStation.h"
#include "game/gameplay/WorldMapChests.h"
#include "game/gameplay/WorldMapChunk.h"
#include "game/gameplay/WorldMapPortals.h"

struct ChangeRestStateMessage;
struct EnemyDiedMessage;
struct DungeonGateData;
struct SingleHeroSpawnedMessage;
struct TeleportGateData;

// The valley's map: its chunks, where the team stands in it, and the ways between.
class WorldMapManager : public MapManager
{
public:
    static WorldMapManager& Instance() { return static_cast<WorldMapManager&>(MapManager::Instance()); }

    void HandleDataLoaded(CancelToken token) override;
    void HandleEnemyDied(const EnemyDiedMessage& message, CancelToken token) override;
    void HandleNewDayReset(CancelToken);

    // Chunks. They add and remove themselves as they come and go.
    const std::vector<WorldMapChunk*>& ActiveMapChunks() const { return _activeWorldMapChunks; }
    void AddActiveMapChunk(WorldMapChunk& chunk) { _activeWorldMapChunks.push_back(&chunk); }
    void RemoveActiveMapChunk(WorldMapChunk& chunk) { std::erase(_activeWorldMapChunks, &chunk); }
    WorldMapChunk* ChunkAt(Vec2 position) const;
    void ShowChunksAround(const Box& view);  // and hides the others

    std::vector<std::string> GetActiveMapAreaIds() const override;
    bool CheckEnemyCanMoveToPosition(Vec2 position) const override;
    Vec2 GetRestRandomHeroMoveToPosition(Vec2 start) const override;
    Vec2 GetPositionForQuestToTarget(const std::string& entityId, const std::string& chunkId,
                                     const std::string& zoneId) const override;
    Vec2 GetFogGatePosition(const std::string& chunkId, const std::string& fogId) const override;
    Vec2 GetSaveHeroPosition(const std::string& chunkId, const std::string& gateId) const override;
    Vec2 GetBuildingPosition(const std::string& chunkId, const std::string& buildingId) const override;
    Vec2 GetTeleportPortalPosition(const std::string& chunkId, const std::string& portalId) const override;
    std::vector<TeleportGateData> GetTeleportGatesData() const override;  // of all chunks, shown or not
    std::vector<DungeonGateData> GetDungeonGatesData() const override;
    Vec2 ClosestChestPoint() const override { return WorldMapChests::ClosestChestPoint(); }

    // The team on the map
    void HandleReviveMapTriggered(CancelToken token);
    void HandleGiveUpMapTriggered(CancelToken token);
    void HandleHeroTeamPickUpdated(CancelToken token);
    void HandleSingleHeroSpawned(const SingleHeroSpawnedMessage& message, CancelToken token);

    // Rest stations and the village
    bool IsInCamp(Vec2 place) const  // where the team rested last
    {
        return _baseNoTrespassPolygonArea.IsPositionInArea(place);
    }
    void HandleHeroesGoToRestStation(const ChangeRestStateMessage& message);
    void HandleBaseMainBuildingFeatureUnlocked();
    void HandleBaseMainBuildingLit();

    // Portals
    Vec2 BasePortalGatePosition() const;
    bool HasOutBasePortal() const override { return _portals.OutBasePortal(); }
    bool HasInBasePortal() const override { return _portals.InBasePortal(); }
    Vec2 OutBasePortalPosition() const override { return _portals.OutBasePortal()->Position(); }
    Vec2 InBasePortalPosition() const override { return _portals.InBasePortal()->Position(); }
    void HandlePortalButtonTriggered(CancelToken token);
    void HandleOutBasePortalGateTriggered(CancelToken token);
    void HandleInBasePortalGateTriggered(CancelToken token);
    void HandleOutBasePortalGateInMinimapTriggered(CancelToken token);
    void HandleInBasePortalGateInMinimapTriggered(CancelToken token);
    void HandleTeleportationSelected(const std::string& chunkId, const std::string& portalId, CancelToken token);

protected:
    void OnCreated() override;
    void OnUpdate() override;
    Task<> SpawnInitialHeroesAsync(CancelToken token);

private:
    WorldMapChunk* GetWorldMapChunk(std::string_view chunkId) const;
    WorldMapChunk* ChunkToBeginIn() const;
    void LoadRestStationData(std::string_view restStationId);
    Task<> SpawnInitialStuffAsync(CancelToken token);
    Task<> HandleHeroTeamPickUpdatedAsync(CancelToken token);
    Task<> HandleSingleHeroSpawnedAsync(SingleHeroSpawnedMessage message, CancelToken token);

    std::vector<Ref<WorldMapChunkScenePart>> _worldMapChunkSceneParts;
    std::vector<WorldMapChunk*> _activeWorldMapChunks;  // in the order in which they were shown

    WorldMapPortals _portals;
    WorldMapChests _chests;

    // Of the rest station where the team was last
    std::vector<Vec2> _restRandomHeroMoveToPositions;
    NoTrespassPolygonArea _baseNoTrespassPolygonArea;
};
