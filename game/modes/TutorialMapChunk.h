#pragma once

#include "game/core/TransformUtility.h"
#include "game/gameplay/MapArea.h"

// The street of the first night. Nobody comes back there.
class TutorialMapChunk : public MapArea
{
public:
    std::vector<Vec2> RandomHeroSpawnPositions() const
    {
        return TransformUtility::ToWorld(Object(), _randomHeroSpawnPositions);
    }

    void RestoreFogs();  // all that were lifted

    FIELDS_OF(MapArea, _randomHeroSpawnPositions)

protected:
    void SetUpShow() override;

private:
    Task<> SpawnEntitiesInZonesAsync();
    Task<> SpawnImmortalEntitiesAsync(Ref<MapZoneImmortal> zone, Entities guards);

    std::vector<Vec2> _randomHeroSpawnPositions;  // from its lower left corner
    bool _hasSpawnedEntitiesInZones = false;
};
