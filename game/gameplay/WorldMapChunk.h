#pragma once

#include "game/gameplay/MapArea.h"

// A chunk of the valley. Its zones are filled when it is shown for the first time; what lives there stays when the
// chunk is hidden.
class WorldMapChunk : public MapArea
{
public:
    // Where a team stands that begins in this chunk.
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

    std::vector<Vec2> _randomHeroSpawnPositions;  // from the chunk's lower left corner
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
    std::vector<std::string> _unlockBaseMapZones;  // zones that stay empty once the statue stands
};

using WorldMapChunkScenePart = MapAreaScenePart;
