#pragma once

#include "game/gameplay/MapArea.h"

// A chunk of the valley. When it is shown for the first time, its zones fill with life, which stays when the chunk goes
// out of sight.
class WorldMapChunk : public MapArea
{
public:
    // For a team that begins here.
    std::vector<Vec2> RandomHeroSpawnPositions() const
    {
        return TransformUtility::ToWorld(Object(), _randomHeroSpawnPositions);
    }
    bool HasBeenShown() const { return _hasSpawnedEntitiesInZones; }

    FIELDS_OF(MapArea, _randomHeroSpawnPositions)

protected:
    void SetUpShow() override;
    void SetUpHide() override;

private:
    Task<> CheckSpawnEntitiesInZoneAsync();
    Task<> SpawnForTheEnd(std::vector<SpawnedMapZoneInfo> infos);

    std::vector<Vec2> _randomHeroSpawnPositions;  // from its lower left corner
    bool _hasSpawnedEntitiesInZones = false;
};

// The village.
class WorldMapBaseChunk : public WorldMapChunk
{
public:
    Vec2 BasePortalGatePosition() const { return Object().ToWorld(_basePortalGatePosition); }
    std::vector<MapZone*> MapZones() const override;

    FIELDS_OF(WorldMapChunk, _basePortalGatePosition, _unlockBaseMapZones)

private:
    Vec2 _basePortalGatePosition;
    std::vector<std::string> _unlockBaseMapZones;  // nobody comes there any more once the statue stands
};

using WorldMapChunkScenePart = MapAreaScenePart;
