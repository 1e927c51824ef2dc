#pragma once

#include "engine/objects/ObjectFields.h"
#include "game/config/ConfigTable.h"
#include "game/entities/EntityConstant.h"

enum class TowerTrialChallengeModeType : int32_t;
struct ZoneItem;

// The uses of zones.
ENUM(ConfinedAreaType, Grass = 1, Tree, Enemy, Crystal, Boss)

// A slice of a zone, from its place in the zone so far up and down.
struct MapZoneSection
{
    Vec2 point;
    float limitUp = 0, limitDown = 0;

    FIELDS(point, limitUp, limitDown)
};

// One kind of inhabitants of a zone: who, how many and where.
struct SpawnedMapZoneInfo
{
    ConfinedAreaType confinedAreaType = ConfinedAreaType::Enemy;
    std::string zoneFullId;
    std::string spawnedEntityId;
    int32_t spawnedEntityLevel = 0, zoneLevel = 0;
    bool isElite = false, isImmortalZone = false, markRespawnable = true;
    float dropEquipmentRate = 0;
    // How far enemies are drawn from home, and how far they see: on a single floor all of it.
    float activatedSqrRange = Constant::ENEMY_ACTIVATED_SQR_RANGE;
    float detectedSqrRange = Constant::ENEMY_DETECTED_SQR_RANGE;
    float court = 0;  // see EnemySpawn
    std::vector<Vec2> randomSpawnedPoints;
};

// A piece of ground in a map area that the tables fill with enemies, trees or crystals. It only says who belongs where;
// the area lets them come.
//
//     use zone_enemies e1 at=(9, 7)    # the name is that of the row
class MapZone : public Component
{
public:
    ConfinedAreaType confinedAreaType = ConfinedAreaType::Grass;
    std::vector<MapZoneSection> sections;  // two at least, from left to right
    float distanceBetweenObjects = 1;
    bool markRespawnable = true;         // whoever falls comes back
    float sight = 0;                     // of its enemies, in units; 0: as the mode has it
    bool isImmortalZone = false;         // they can't be beaten, and come only when they are called
    Ref<MapZone> triggeredZoneImmortal;  // whom the last one who falls here calls

    const std::string& ZoneId() const { return Object().Name(); }
    const std::string& MapAreaId() const;
    std::string ZoneFullId() const { return MapAreaId() + "-" + ZoneId(); }

    // By the running mode's table; drawn anew at each call.
    std::vector<SpawnedMapZoneInfo> GetWorldSpawnedZonesInfo() const;
    std::vector<SpawnedMapZoneInfo> GetDungeonSpawnedZonesInfo(std::string_view dungeonId) const;
    std::vector<SpawnedMapZoneInfo> GetTutorialSpawnedZonesInfo() const;
    std::vector<SpawnedMapZoneInfo> GetGoldenChallengeSpawnedZonesInfo(int32_t stageIndex) const;
    std::vector<SpawnedMapZoneInfo> GetTowerTrialChallengeSpawnedZonesInfo(TowerTrialChallengeModeType mode,
                                                                           int32_t floorIndex) const;

    // Where somebody can stand, evenly spread.
    std::vector<Vec2> GetAreaRandomPoints() const;

    FIELDS_OF(Component, confinedAreaType, sections, distanceBetweenObjects, markRespawnable, sight, isImmortalZone,
              triggeredZoneImmortal)

private:
    std::vector<SpawnedMapZoneInfo> GetSpawnedZonesInfo(RowRef<ZoneItem> row) const;
    Vec2 ConstrainsPosition(Vec2 desired) const;
};

// The two kinds of the first night.
using MapZoneImmortal = MapZone;
using MapZoneTriggerImmortal = MapZone;
