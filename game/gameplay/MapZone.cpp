/*
 * Turns a zone's row in a mode's table into a list of spawn infos with places to stand. The public
 * getters differ in the row they look up; they all pass it to GetSpawnedZonesInfo, which takes
 * random free points from GetAreaRandomPoints and deals them out to the row's entities. Only the
 * world's getter changes the result afterwards. The zone stores none of this, so each call draws
 * new places.
 */
#include "game/gameplay/MapZone.h"

#include "engine/base/Random.h"
#include "engine/drawing/Ground.h"
#include "engine/physics/Physics2D.h"
#include "game/config/ZoneTables.h"
#include "game/gameplay/MapArea.h"
#include "game/gameplay/WorldMapTeam.h"
#include "game/player/DataManager.h"

namespace
{
constexpr float LEAST_DISTANCE = 0.2f;  // units between two places of a zone
constexpr float DRIFT = 0.25f;  // share of that distance by which places are shifted, so that nothing stands in rows
constexpr float ELBOW = 0.5f;   // units that spawn points keep from walls
constexpr const char* NO_LAND = "~f.";

bool IsFree(Vec2 point)
{
    // Looked up once, at the first call, and kept for all later ones.
    static const uint32_t walls = 1u << Physics2D::FindLayer("Walls").value_or(0);
    auto* ground = World::Find<Ground>();
    return (!ground || ground->ShareOf(NO_LAND, point) < 0.2f) && Physics2D::OverlapCircle(point, ELBOW, walls).empty();
}
}

const std::string& MapZone::MapAreaId() const
{
    return Object().GetInParents<MapArea>(true)->Id();
}

std::vector<SpawnedMapZoneInfo> MapZone::GetWorldSpawnedZonesInfo() const
{
    auto infos = GetSpawnedZonesInfo(DataManager::Config().GetWorldZoneItemInfo(MapAreaId(), ZoneId()));
    for (auto& info : infos)
    {
        info.activatedSqrRange = Constant::ENEMY_WORLD_ACTIVATED_SQR_RANGE;
        // GetSpawnedZonesInfo has already put the square of the zone's own sight into the info, so
        // the world's distance fills in only where none is set. A boss zone overrides both below.
        if (sight <= 0)
            info.detectedSqrRange = Constant::ENEMY_WORLD_DETECTED_SQR_RANGE;
        if (confinedAreaType == ConfinedAreaType::Boss)
        {
            info.court = Constant::BOSS_WORLD_COURT;
            info.detectedSqrRange = Constant::BOSS_WORLD_SIGHT * Constant::BOSS_WORLD_SIGHT;
        }
    }
    return infos;
}
std::vector<SpawnedMapZoneInfo> MapZone::GetDungeonSpawnedZonesInfo(std::string_view dungeonId) const
{
    return GetSpawnedZonesInfo(DataManager::Config().GetDungeonZoneItemInfo(dungeonId, MapAreaId(), ZoneId()));
}
std::vector<SpawnedMapZoneInfo> MapZone::GetTutorialSpawnedZonesInfo() const
{
    return GetSpawnedZonesInfo(DataManager::Config().GetTutorialZoneItemInfo(MapAreaId(), ZoneId()));
}
std::vector<SpawnedMapZoneInfo> MapZone::GetGoldenChallengeSpawnedZonesInfo(int32_t stageIndex) const
{
    return GetSpawnedZonesInfo(DataManager::Config().GetGoldenChallengeZoneItemInfo(stageIndex, ZoneId()));
}
std::vector<SpawnedMapZoneInfo> MapZone::GetTowerTrialChallengeSpawnedZonesInfo(TowerTrialChallengeModeType mode,
                                                                                int32_t floorIndex) const
{
    return GetSpawnedZonesInfo(DataManager::Config().GetTowerTrialChallengeZoneItemInfo(mode, floorIndex, ZoneId()));
}

// Spawn points are unique while there are enough. A zone without a row stays empty. Immortal enemies appear left and
// right of the team, where the screen has room, and the first one farthest away.
std::vector<SpawnedMapZoneInfo> MapZone::GetSpawnedZonesInfo(RowRef<ZoneItem> row) const
{
    std::vector<SpawnedMapZoneInfo> all;
    if (!row)
        return all;
    auto points = GetAreaRandomPoints();
    Random::Shuffle(points);
    // The score is the sideways distance minus the vertical one, highest first: a point 6 to the
    // side and 1 up scores 5 and comes before one 2 to the side and 4 up, which scores -2.
    if (auto team = WorldMapTeam::Middle(); team && isImmortalZone)
        std::ranges::sort(points, std::greater(),
                          [&](Vec2 point) { return std::abs(point.x - team->x) - std::abs(point.y - team->y); });
    // Runs on across the row's entities, so that a later kind starts where the earlier one
    // stopped. With 5 points, a kind of 3 takes points 0 to 2, and a kind of 4 then takes 3, 4, 0
    // and 1.
    size_t taken = 0;
    for (auto& entity : row->zoneSpawnedEntitiesInfo)
    {
        auto& info = all.emplace_back(SpawnedMapZoneInfo{.confinedAreaType = confinedAreaType,
                                                         .zoneFullId = ZoneFullId(),
                                                         .spawnedEntityId = entity.spawnedEntityId,
                                                         .spawnedEntityLevel = entity.spawnedEntityLevel,
                                                         .zoneLevel = row->zoneLevel,
                                                         .isElite = entity.isElite,
                                                         .isImmortalZone = isImmortalZone,
                                                         .markRespawnable = markRespawnable,
                                                         .dropEquipmentRate = entity.dropEquipmentRate});
        if (sight > 0)
            info.detectedSqrRange = sight * sight;
        auto count = size_t(std::max(Random::Range(entity.minSpawnedObjects, entity.maxSpawnedObjects), 0));
        // The cap keeps one kind from getting the same point twice; any surplus is dropped.
        for (size_t i = 0; i < std::min(count, points.size()); i++)
            info.randomSpawnedPoints.push_back(points[taken++ % points.size()]);
    }
    return all;
}

// Points of a grid over the zone; those outside are moved to its border.
std::vector<Vec2> MapZone::GetAreaRandomPoints() const
{
    std::vector<Vec2> points;
    if (sections.size() < 2)
        return points;
    // The lower bound also keeps the grid loops below moving: with a step of 0 they would never
    // end.
    float distance = std::max(distanceBetweenObjects, LEAST_DISTANCE);
    Box box{sections.front().point, {}};
    for (auto& section : sections)
        box = box.With(section.point + Vec2{0, section.limitUp}).With(section.point + Vec2{0, section.limitDown});
    for (float x = box.min.x; x <= box.Max().x; x += distance)
        for (float y = box.min.y; y <= box.Max().y; y += distance)
        {
            // Grid points above or below the zone land on its border, often on the same spot, so
            // those closer than one step to a kept point are dropped.
            Vec2 point = ConstrainsPosition({x, y});
            if (std::ranges::none_of(points, [&](Vec2 other) { return Distance(point, other) < distance; }))
                points.push_back(point);
        }
    for (Vec2& point : points)
        point = Object().ToWorld(point + Vec2{Random::Range(-DRIFT, DRIFT), Random::Range(-DRIFT, DRIFT)} * distance);
    // Tested after the shift, because the shift can push a point against a wall.
    std::erase_if(points, [](Vec2 point) { return !IsFree(point); });
    // The zone's own position is the last resort and isn't tested itself.
    if (points.empty())
        points = {Object().Position()};
    return points;
}

// Moves only y, to between limits interpolated from the two sections around x: with upper borders
// 2 at x = 0 and 4 at x = 10, x = 5 allows y up to 3. Needs two sections, which
// GetAreaRandomPoints checks.
Vec2 MapZone::ConstrainsPosition(Vec2 desired) const
{
    size_t next = 1;
    while (next + 1 < sections.size() && sections[next].point.x < desired.x)
        next++;
    auto &left = sections[next - 1], &right = sections[next];
    float width = right.point.x - left.point.x;
    // Two sections at the same x have no width; the left one's limits then count, and nothing is
    // divided by 0.
    float share = width > 0 ? Clamp01((desired.x - left.point.x) / width) : 0;
    float low = Lerp(left.point.y + left.limitDown, right.point.y + right.limitDown, share);
    float high = Lerp(left.point.y + left.limitUp, right.point.y + right.limitUp, share);
    return {desired.x, std::clamp(desired.y, std::min(low, high), std::max(low, high))};
}
