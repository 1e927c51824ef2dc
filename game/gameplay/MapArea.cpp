/*
 * Switches an area of the map on and off, tells whether a place lies under its locked fog, and
 * creates entities for zones. OnAuthored collects zones and parts from the child objects, and the
 * other methods work on these lists, so a child added later goes unnoticed until it runs again.
 * Spawning is independent of showing: it works from the infos it is given, spreads the work over
 * frames and returns the entities to the caller.
 */
#include "game/gameplay/MapArea.h"

#include "engine/app/Time.h"
#include "engine/base/Log.h"
#include "game/entities/EntitiesManager.h"
#include "game/gameplay/gates/MapFog.h"
#include "game/player/MapData.h"

void MapArea::OnAuthored()
{
    // Both lists are emptied before they are filled, so that a second run doesn't enter a zone or
    // part twice.
    _mapZones.clear();
    for (auto* zone : Object().GetAllInChildren<MapZone>(true))
        _mapZones.emplace_back(*zone);
    _parts.clear();
    for (auto* part : Object().GetAllInChildren<IMapAreaPart>(true))
        _parts.emplace_back(*part);
}

void MapArea::Show()
{
    // The exchange sets the flag and returns its old value, so a repeated Show does nothing, while
    // a Show after Hide calls Init on the parts again.
    if (!std::exchange(_isCurrentlyShown, true))
        SetUpShow();
}

void MapArea::Hide()
{
    if (std::exchange(_isCurrentlyShown, false))
        SetUpHide();
}

// The parts are set up before anybody sees the area.
void MapArea::SetUpShow()
{
    for (auto& part : _parts)
        if (part)
            part->Init(Id());
    Object().SetActive(true);
}

void MapArea::SetUpHide()
{
    Object().SetActive(false);
}

std::vector<MapZone*> MapArea::MapZones() const
{
    std::vector<MapZone*> zones;
    for (auto& zone : _mapZones)
        if (zone)
            zones.push_back(zone.Get());
    return zones;
}

bool MapArea::IsInFog(Vec2 place) const
{
    // One locked fog over the place is enough, even if another there is unlocked. Parts of other
    // kinds, and empty references, give a null cast and don't count. The key joins both ids: area
    // A with fog 2 is looked up as A_2.
    return std::ranges::any_of(_parts,
                               [&](auto& part)
                               {
                                   auto* fog = dynamic_cast<MapFog*>(part.Get());
                                   return fog && fog->Object().template Get<FogLayer>()->Covers(place) &&
                                          !DataManager::Local<MapData>().IsFogUnlocked(Id() + "_" + fog->FogId());
                               });
}

namespace
{
// Takes its arguments by value, because the coroutine's frame must own them while it is suspended.
Task<std::shared_ptr<EntityModel>> Create(SpawnedMapZoneInfo info, Vec2 point, CancelToken token)
{
    auto& entities = EntitiesManager::Instance();
    switch (info.confinedAreaType)
    {
    case ConfinedAreaType::Tree:
        co_return co_await entities.CreateObjectAsync(info.spawnedEntityId, ObjectType::Tree, point,
                                                      info.markRespawnable, token);
    case ConfinedAreaType::Crystal:
        co_return co_await entities.CreateObjectAsync(info.spawnedEntityId, ObjectType::Crystal, point,
                                                      info.markRespawnable, token);
    case ConfinedAreaType::Enemy:
    case ConfinedAreaType::Boss:
        co_return co_await entities.CreateEnemyAsync({.id = info.spawnedEntityId,
                                                      .level = info.spawnedEntityLevel,
                                                      .position = point,
                                                      .zoneLevel = info.zoneLevel,
                                                      .dropEquipmentRate = info.dropEquipmentRate,
                                                      .isElite = info.isElite,
                                                      .isImmortal = info.isImmortalZone,
                                                      .markRespawnable = info.markRespawnable,
                                                      .activatedSqrRange = info.activatedSqrRange,
                                                      .detectedSqrRange = info.detectedSqrRange,
                                                      .court = info.court},
                                                     token);
    // Grass gets no entity; the null result makes the caller leave it out of its list.
    case ConfinedAreaType::Grass:
        break;
    }
    co_return nullptr;
}
}

// One after the other, so that no frame is held up. On a slow computer several come in a frame, or the player would see
// them appear.
Task<MapArea::Entities> MapArea::SpawnEntitiesAsync(std::vector<SpawnedMapZoneInfo> infos)
{
    constexpr float EACH = 1.0f / 60;  // seconds
    float left = 0;                    // of this frame's time
    Entities entities;
    for (auto& info : infos)
        for (Vec2 point : info.randomSpawnedPoints)
        {
            // Starts below zero, so even the first entity waits for a frame. If that frame took
            // 0.06 seconds, about 0.043 is left after the first entity, 0.027 after the second and
            // 0.01 after the third; the fourth waits again. In a frame shorter than EACH one
            // entity is still made.
            if ((left -= EACH) < 0)
            {
                // Stands outside the try: an exception from here ends the whole spawning, while
                // one from Create costs only its own entity.
                co_await NextFrame(Life());
                left = Time::UnscaledDelta() - EACH;
            }
            try
            {
                if (auto entity = co_await Create(info, point, Life()))
                    entities.push_back(std::move(entity));
            }
            catch (const std::exception& error)  // the other entities appear all the same
            {
                Log::Error("{}: {}", info.zoneFullId, error.what());
            }
        }
    co_return entities;
}
