#pragma once

#include "game/core/TransformUtility.h"
#include "game/gameplay/MapArea.h"

// The street of the first night. Enemies there don't respawn.
class TutorialMapChunk : public MapArea
{
public:
    std::vector<Vec2> RandomHeroSpawnPositions() const
    {
        return TransformUtility::ToWorld(Object(), _randomHeroSpawnPositions);
    }

    void RestoreFogs();  // brings back all lifted fogs

    FIELDS_OF(MapArea, _randomHeroSpawnPositions)

protected:
    void SetUpShow() override;

private:
    Task<> SpawnEntitiesInZonesAsync();
    Task<> SpawnImmortalEntitiesAsync(Ref<MapZoneImmortal> zone, Entities guards);

    std::vector<Vec2> _randomHeroSpawnPositions;  // from the chunk's lower left corner
    bool _hasSpawnedEntitiesInZones = false;
};
