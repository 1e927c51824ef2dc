#pragma once

#include "engine/objects/ObjectFields.h"
#include "game/config/ConfigTable.h"
#include "game/entities/EntityConstant.h"

enum class TowerTrialChallengeModeType : int32_t;
struct ZoneItem;

// What a zone is for.
ENUM(ConfinedAreaType, Grass = 1, Tree, Enemy, Crystal, Boss)

// A vertical slice of a zone: a point, and how far the zone reaches above and below it.
struct MapZoneSection
{
    Vec2 point;
    float limitUp = 0, limitDown = 0;

    FIELDS(point, limitUp, limitDown)
};

// One kind of a zone's inhabitants: what it is, how many there are, and where.
struct SpawnedMapZoneInfo
{
    ConfinedAreaType confinedAreaType = ConfinedAreaType::Enemy;
    std::string zoneFullId;
    std::string spawnedEntityId;
    int32_t spawnedEntityLevel = 0, zoneLevel = 0;
    bool isElite = false, isImmortalZone = false, markRespawnable = true;
    float dropEquipmentRate = 0;
    // Squared distances: how far enemies follow from home, and how far they see. The defaults cover a whole floor.
    float activatedSqrRange = Constant::ENEMY_ACTIVATED_SQR_RANGE;
    float detectedSqrRange = Constant::ENEMY_DETECTED_SQR_RANGE;
    float court = 0;  // see EnemySpawn
    std::vector<Vec2> randomSpawnedPoints;
};

// A piece of ground in a map area that the tables fill with enemies, trees or crystals. A zone only says what belongs
// where; its area creates it.
//
//     use zone_enemies e1 at=(9, 7)    # the name is that of the row
class MapZone : public Component
{
public:
    ConfinedAreaType confinedAreaType = ConfinedAreaType::Grass;
    std::vector<MapZoneSection> sections;  // two at least, from left to right
    float distanceBetweenObjects = 1;
    bool markRespawnable = true;  // the zone's enemies, trees or crystals respawn
    float sight = 0;              // units that the zone's enemies see; 0: the mode's usual distance
    bool isImmortalZone = false;  // the zone's enemies can't be beaten, and appear only when another zone calls them
    Ref<MapZone> triggeredZoneImmortal;  // the zone whose enemies appear when the last one here has fallen

    const std::string& ZoneId() const { return Object().Name(); }
    const std::string& MapAreaId() const;
    std::string ZoneFullId() const { return MapAreaId() + "-" + ZoneId(); }

    // From the running mode's table, with new random places at each call.
    std::vector<SpawnedMapZoneInfo> GetWorldSpawnedZonesInfo() const;
    std::vector<SpawnedMapZoneInfo> GetDungeonSpawnedZonesInfo(std::string_view dungeonId) const;
    std::vector<SpawnedMapZoneInfo> GetTutorialSpawnedZonesInfo() const;
    std::vector<SpawnedMapZoneInfo> GetGoldenChallengeSpawnedZonesInfo(int32_t stageIndex) const;
    std::vector<SpawnedMapZoneInfo> GetTowerTrialChallengeSpawnedZonesInfo(TowerTrialChallengeModeType mode,
                                                                           int32_t floorIndex) const;

    // Free places in the zone, evenly spread.
    std::vector<Vec2> GetAreaRandomPoints() const;

    FIELDS_OF(Component, confinedAreaType, sections, distanceBetweenObjects, markRespawnable, sight, isImmortalZone,
              triggeredZoneImmortal)

private:
    std::vector<SpawnedMapZoneInfo> GetSpawnedZonesInfo(RowRef<ZoneItem> row) const;
    Vec2 ConstrainsPosition(Vec2 desired) const;
};

// The two kinds of zones in the first night.
using MapZoneImmortal = MapZone;
using MapZoneTriggerImmortal = MapZone;
