#pragma once

#include "game/entities/CharacterModel.h"
#include "game/gameplay/MapManager.h"

// The valley's map: its chunks, where the team stands in it, and the ways between.
class WorldMapManager : public MapManager
{
public:
    static WorldMapManager& Instance() { return static_cast<WorldMapManager&>(MapManager::Instance()); }

    void HandleDataLoaded(CancelToken token) override;

    // The team on the map
    void HandleReviveMapTriggered(CancelToken token);
    void HandleGiveUpMapTriggered(CancelToken token);
    void HandleHeroTeamPickUpdated(CancelToken token);
    void HandleSingleHeroSpawned(const SingleHeroSpawnedMessage& message, CancelToken token);

    // Rest stations and the village
    void HandleHeroesGoToRestStation(const ChangeRestStateMessage& message);
    void HandleBaseMainBuildingFeatureUnlocked();

    // Portals
    void HandlePortalButtonTriggered(CancelToken token);
    void HandleOutBasePortalGateTriggered(CancelToken token);
    void HandleInBasePortalGateTriggered(CancelToken token);
    void HandleOutBasePortalGateInMinimapTriggered(CancelToken token);
    void HandleInBasePortalGateInMinimapTriggered(CancelToken token);
    void HandleTeleportationSelected(const std::string& chunkId, const std::string& portalId, CancelToken token);

    void HandleNewDayReset(CancelToken token);  // treasure chests

protected:
    Task<> SpawnInitialHeroesAsync(CancelToken token) override;

private:
    Task<> SpawnTeam(std::vector<Vec2> points, MovementStrategyType strategy, CancelToken token);
};
