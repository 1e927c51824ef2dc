#pragma once

#include "game/config/BuildingType.h"
#include "game/config/ChestType.h"
#include "game/config/ShopTables.h"

// The world map: what its gates cost, chests, portals and traders.

struct WorldBuildingConfigItem
{
    BuildingType buildingType = BuildingType::MainBuilding;
    std::vector<ResourceData> requiredResourceData;
    int32_t levelRequired = 0;  // of the player

    FIELDS(buildingType, requiredResourceData, levelRequired)
};

// A captive hero.
struct SaveHeroConfigItem
{
    std::string gateId;
    std::string savedHeroId;
    std::vector<ResourceData> requiredResourceData;

    FIELDS(gateId, savedHeroId, requiredResourceData)
};

struct WorldNPCExchangeConfigItem
{
    std::string npcExchangeId;
    std::vector<ResourceData> requiredResourceData;
    std::vector<ResourceData> exchangedResourceData;

    FIELDS(npcExchangeId, requiredResourceData, exchangedResourceData)
};

struct WorldTeleportPortalConfigItem
{
    std::string chunkId;
    std::string id;
    std::string namePortal;  // a key of the texts "Teleportation"
    int32_t powerRecomment = 0;

    FIELDS(chunkId, id, namePortal, powerRecomment)
};

struct WorldChestConfigItem
{
    std::string chestId;
    ChestType chestType = ChestType::Boss;
    float existTime = 0;
    float respawnDelay = 0;
    std::vector<ResourceData> randomRewardResourcesData;  // a chest holds one of these
    int64_t levelBlock = 0;
    int64_t maxLevelBlock = 0;
    int32_t scaleAds = 0;
    ResourceType resourceTypeIgnoreScaleLevel = ResourceType::Gold;

    // One of the rewards, drawn anew at every call.
    ResourceData ChestResourceData() const;
    ResourceData GetResourceData(ResourceType resourceType) const;
    // How many times the usual reward a player of this level gets.
    int32_t GetRatioScaleReturnResource(int64_t currentLevelPlayer) const;

    FIELDS(chestId, chestType, existTime, respawnDelay, randomRewardResourcesData, levelBlock, maxLevelBlock, scaleAds,
           resourceTypeIgnoreScaleLevel)
};

// A travelling hero's offer.
struct NpcPackData : PackConfigItemBase
{
    int32_t id = 0;
    bool loop = false;
    float profit = 0;

    MORE_FIELDS(PackConfigItemBase, id, profit, OPTIONAL, loop)
};

KEYED_TABLE(WorldBuildingConfig, WorldBuildingConfigItem, buildingType)
KEYED_TABLE(WorldSaveHeroConfig, SaveHeroConfigItem, gateId)
KEYED_TABLE(TutorialSaveHeroConfig, SaveHeroConfigItem, gateId)
KEYED_TABLE(WorldNPCExchangeConfig, WorldNPCExchangeConfigItem, npcExchangeId)
KEYED_TABLE(WorldTeleportPortalConfig, WorldTeleportPortalConfigItem, id)
KEYED_TABLE(WorldChestConfig, WorldChestConfigItem, chestType)
KEYED_TABLE(NpcPackConfig, NpcPackData, id)

using WorldTables = TableList<WorldBuildingConfig, WorldSaveHeroConfig, TutorialSaveHeroConfig, WorldNPCExchangeConfig,
                              WorldTeleportPortalConfig, WorldChestConfig, NpcPackConfig>;
