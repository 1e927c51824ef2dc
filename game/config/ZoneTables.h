/*
 * Rows nest from the outside in: a chunk, stage, tower mode or dungeon holds its zones, directly
 * or by floor, and a zone holds its spawn entries. ZoneItem is the shared inner part, so a change
 * to it reaches the world, tutorial and challenge tables alike. The fog rows have the same shape,
 * with prices in place of inhabitants. ZoneTables gathers the tables into one list, from which
 * their readers are made.
 */
#pragma once

#include "game/config/ConfigTable.h"
#include "game/core/ChallengeType.h"
#include "game/core/ResourceData.h"

// The inhabitants of each place and the price of lifting its fog: on the world map, on the challenges' floors and in
// the tutorial.

struct ZoneSpawnedEntityInfo
{
    std::string spawnedEntityId;
    int32_t spawnedEntityLevel = 0;
    // With 2 here and 5 as the maximum, 2, 3 or 4 appear; with 3 and 3, exactly 3.
    int32_t minSpawnedObjects = 0;
    int32_t maxSpawnedObjects = 0;  // excluded, unless it equals the minimum
    bool isElite = false;
    float dropEquipmentRate = 0;

    FIELDS(spawnedEntityId, spawnedEntityLevel, minSpawnedObjects, maxSpawnedObjects, OPTIONAL, isElite,
           dropEquipmentRate)
};

// Quests point to a zone by its zoneId within a chunk, and the quest rules look for their target
// among its entries.
struct ZoneItem
{
    std::string zoneId;
    std::vector<ZoneSpawnedEntityInfo> zoneSpawnedEntitiesInfo;
    int32_t zoneLevel = 0;

    FIELDS(zoneId, zoneSpawnedEntitiesInfo, zoneLevel)
};

struct WorldChunkZoneItem
{
    std::string chunkId;
    std::vector<ZoneItem> zoneItems;

    FIELDS(chunkId, zoneItems)
};

struct GoldenChallengeZoneConfigItem
{
    int32_t stageIndex = 0;
    std::vector<ZoneItem> zoneItems;

    FIELDS(stageIndex, zoneItems)
};

struct TowerTrialChallengeFloorZoneItem
{
    int32_t floorIndex = 0;
    std::vector<ZoneItem> zoneItems;

    FIELDS(floorIndex, zoneItems)
};

struct TowerTrialChallengeZoneConfigItem
{
    TowerTrialChallengeModeType towerTrialChallengeModeType = TowerTrialChallengeModeType::TowerOfTrials;
    std::vector<TowerTrialChallengeFloorZoneItem> towerTrialChallengeFloorZoneItems;

    FIELDS(towerTrialChallengeModeType, towerTrialChallengeFloorZoneItems)
};

struct DungeonFloorZoneItem
{
    std::string floorId;
    std::vector<ZoneItem> zoneItems;

    FIELDS(floorId, zoneItems)
};

struct DungeonZoneConfigItem
{
    std::string dungeonId;
    std::vector<DungeonFloorZoneItem> dungeonFloorZoneItems;

    FIELDS(dungeonId, dungeonFloorZoneItems)
};

struct FogItem
{
    std::string fogId;
    std::vector<ResourceData> requiredResourceData;

    FIELDS(fogId, requiredResourceData)
};

struct WorldFogConfigItem
{
    std::string chunkId;
    std::vector<FogItem> fogItems;

    FIELDS(chunkId, fogItems)
};

// The last argument names the member by which a row is found. The world and tutorial tables share
// their row types, so a new field changes both.
KEYED_TABLE(WorldZoneConfig, WorldChunkZoneItem, chunkId)
KEYED_TABLE(GoldenChallengeZoneConfig, GoldenChallengeZoneConfigItem, stageIndex)
KEYED_TABLE(TowerTrialChallengeZoneConfig, TowerTrialChallengeZoneConfigItem, towerTrialChallengeModeType)
KEYED_TABLE(DungeonZoneConfig, DungeonZoneConfigItem, dungeonId)
KEYED_TABLE(TutorialZoneConfig, WorldChunkZoneItem, chunkId)
KEYED_TABLE(WorldFogConfig, WorldFogConfigItem, chunkId)
KEYED_TABLE(TutorialFogConfig, WorldFogConfigItem, chunkId)

using ZoneTables = TableList<WorldZoneConfig, GoldenChallengeZoneConfig, TowerTrialChallengeZoneConfig,
                             DungeonZoneConfig, TutorialZoneConfig, WorldFogConfig, TutorialFogConfig>;
