/*
 * Lists a chunk with the map manager while it is shown, and fills its zones one after another
 * following the first showing.
 */
#include "game/gameplay/WorldMapChunk.h"

#include "game/gameplay/WorldMapManager.h"
#include "game/player/MapData.h"
#include "game/presentation/Scatter.h"

void WorldMapChunk::SetUpShow()
{
    MapArea::SetUpShow();
    WorldMapManager::Instance().AddActiveMapChunk(*this);
    // The flag is set before the task starts, so hiding and showing the chunk during the wait
    // doesn't fill it twice.
    if (!std::exchange(_hasSpawnedEntitiesInZones, true))
        CheckSpawnEntitiesInZoneAsync().Forget();
}

void WorldMapChunk::SetUpHide()
{
    WorldMapManager::Instance().RemoveActiveMapChunk(*this);
    MapArea::SetUpHide();
}

// Enemies come after the plants, because only then is it known where there is room.
Task<> WorldMapChunk::CheckSpawnEntitiesInZoneAsync()
{
    co_await Until([] { return !Scatter::IsAtWork(); }, Life());
    for (auto* zone : MapZones())
        co_await SpawnEntitiesAsync(zone->GetWorldSpawnedZonesInfo());
}

std::vector<MapZone*> WorldMapBaseChunk::MapZones() const
{
    // The filling goes through this override too, so the listed zones get nothing if the statue is
    // lit by then.
    auto zones = WorldMapChunk::MapZones();
    if (DataManager::Local<MapData>().HasUnlockedBaseMainBuilding())
        std::erase_if(zones, [&](auto* zone)
                      { return std::ranges::find(_unlockBaseMapZones, zone->ZoneId()) != _unlockBaseMapZones.end(); });
    return zones;
}
