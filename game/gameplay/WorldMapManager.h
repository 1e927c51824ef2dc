/*
 * Keeps the world map's shown chunks, camps, passes, portals and chests, and answers with them the
 * questions that MapManager declares. Chunks enter and leave the active list themselves; code that
 * needs hidden land too asks Chunks(). Portal questions go to _portals, whose journeys call back
 * here to have the land around their target shown and to learn where the village portal belongs.
 */
#pragma once

#include "game/core/Messenger.h"
#include "game/entities/CharacterModel.h"
#include "game/gameplay/MapManager.h"
#include "game/gameplay/MapRestStation.h"
#include "game/gameplay/WorldMapChests.h"
#include "game/gameplay/WorldMapChunk.h"
#include "game/gameplay/WorldMapPortals.h"

// These types appear below only in declarations, as references, parameters or vector elements of a
// return type, so the names are enough here. Code that calls those methods needs the full
// definitions.
struct DungeonGateData;
struct PortalTriggeredMessage;
struct SingleHeroSpawnedMessage;
struct TeleportGateData;
struct TeleportationSelectedMessage;

// The valley's map: its chunks, where the team stands, and the portals.
class WorldMapManager : public MapManager
{
public:
    // The cast is unchecked: call this only where the current MapManager is a WorldMapManager.
    static WorldMapManager& Instance() { return static_cast<WorldMapManager&>(MapManager::Instance()); }

    void HandleDataLoaded() override;
    void HandleEnemyDied(const EnemyModel& fallen) override;
    void HandleNewDayReset();

    // Chunks. They add and remove themselves when they are shown and hidden.
    const std::vector<WorldMapChunk*>& ActiveMapChunks() const { return _activeWorldMapChunks; }
    // Duplicates are not filtered. A chunk added twice is listed twice until RemoveActiveMapChunk
    // erases both entries; removing an unlisted chunk changes nothing.
    void AddActiveMapChunk(WorldMapChunk& chunk) { _activeWorldMapChunks.push_back(&chunk); }
    void RemoveActiveMapChunk(WorldMapChunk& chunk) { std::erase(_activeWorldMapChunks, &chunk); }
    // Callers must expect null. WorldMapPrey::PlaceFor, for example, counts a character without a
    // chunk as elsewhere when the quest names a chunk.
    WorldMapChunk* ChunkAt(Vec2 position) const;
    std::vector<WorldMapChunk*> Chunks() const;  // also hidden ones
    void ShowChunksAround(const Box& view);      // and hides chunks that are far away

    std::vector<std::string> GetActiveMapAreaIds() const override;
    bool IsInCamp(Vec2 place) const override { return CampAt(place); }
    bool CanRestAt(Vec2 place) const override;
    bool CanStrollTo(Vec2 place) const override;
    bool CanEnemyComeBackTo(Vec2 home) const override;
    bool IsLeftInPeace(Vec2 place) const override { return _portals.IsLeftInPeace(place); }
    void ProvideForStoryQuest(const QuestConfigItem& quest) override;
    Vec2 GetRestRandomHeroMoveToPosition(Vec2 start) const override;
    Vec2 NextOnTheWay(Vec2 from, Vec2 to) const override;
    Vec2 GetPositionForQuestToTarget(const QuestConfigItem& quest) const override;
    Vec2 GetFogGatePosition(const std::string& chunkId, const std::string& fogId) const override;
    Vec2 GetSaveHeroPosition(const std::string& chunkId, const std::string& gateId) const override;
    Vec2 GetBuildingPosition(const std::string& chunkId, const std::string& buildingId) const override;
    Vec2 GetTeleportPortalPosition(const std::string& chunkId, const std::string& portalId) const override;
    std::vector<TeleportGateData> GetTeleportGatesData() const override;  // also of hidden chunks
    std::vector<DungeonGateData> GetDungeonGatesData() const override;
    Vec2 ChestPosition() const override { return _chests.ClosestChest(); }

    // The team on the map
    void HandleGiveUpMapTriggered();
    Task<> HandleHeroTeamPickUpdated();

    // Rest stations and the village
    const MapRestStation* CampAt(Vec2 place) const;  // null outside all camps

    // Portals
    Vec2 BasePortalGatePosition() const;
    bool HasOutBasePortal() const override { return _portals.OutBasePortal(); }
    bool HasInBasePortal() const override { return _portals.InBasePortal(); }
    // Follows the pointer without a check, so ask HasOutBasePortal first; the same holds for
    // InBasePortalPosition and HasInBasePortal.
    Vec2 OutBasePortalPosition() const override { return _portals.OutBasePortal()->Position(); }
    Vec2 InBasePortalPosition() const override { return _portals.InBasePortal()->Position(); }

protected:
    void OnCreated() override;
    void OnUpdate() override;
    Task<> SpawnInitialHeroesAsync();

private:
    WorldMapChunk* GetWorldMapChunk(std::string_view chunkId) const;
    WorldMapChunk* ChunkToBeginIn() const;
    void FindPasses();
    void GiveKeyFor(const std::string& captive);
    void GiveScroll();
    void OpenPortals();
    Task<> SpawnInitialStuffAsync();
    // Takes a copy, because the returned task may still run when the sender's message is gone.
    Task<> HandleSingleHeroSpawned(SingleHeroSpawnedMessage message);
    void HandleBaseMainBuildingLit();
    void HandlePortalTriggered(const PortalTriggeredMessage& message);
    void HandleTeleportationSelected(const TeleportationSelectedMessage& message);

    struct Pass  // between a chunk and the one before it
    {
        Vec2 lantern, out;
        const WorldMapChunk* before;
    };

    std::vector<Ref<WorldMapChunkScenePart>> _worldMapChunkSceneParts;
    // Sorted by the chunks' addresses, so walking through this map does not follow the order of
    // the chunks in the valley. Follow Pass::before for that.
    std::map<const WorldMapChunk*, Pass> _passes;
    // Plain pointers that own nothing: a chunk has to take itself out before it is destroyed.
    std::vector<WorldMapChunk*> _activeWorldMapChunks;  // in the order in which they were shown
    std::vector<Ref<MapRestStation>> _restStations;

    WorldMapPortals _portals;
    WorldMapChests _chests;
};
