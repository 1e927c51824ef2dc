/*
 * Checks the world and the village: regions, fogs, portals, captives, traders, chests, buildings
 * and mines. CheckWorld and CheckVillage go through the tables and pass shared questions to
 * helpers such as ExpectPrice, ExpectPlayerLevel and CheckZones. Fog and FogNumber read the ids of
 * fogs: the one finds a row by its full id, the other turns the id into a number whose rise
 * CheckWorld demands. The helpers only report, so callers still have to test the rows that they
 * use afterwards.
 */
#include "game/rules/TableRules.h"

#include "engine/content/Templates.h"
#include "game/config/EquipmentTables.h"
#include "game/config/MiningTables.h"
#include "game/config/PlayerTables.h"
#include "game/config/WorldTables.h"
#include "game/config/ZoneTables.h"
#include "game/player/MapConstant.h"

namespace
{
// A price that names one of these is reported by ExpectPrice, whatever its amount.
constexpr ResourceType NEVER_PAID[] = {ResourceType::PlayerExp, ResourceType::BattlePassExp,
                                       ResourceType::DailyQuestExp, ResourceType::WeeklyQuestExp,
                                       ResourceType::Equipment};
}

void TableRules::CheckWorld()
{
    for (auto& chunk : Of<WorldZoneConfig>().items)
        CheckZones("WorldZoneConfig: " + chunk.chunkId, chunk.zoneItems);
    // This runs on across all chunks, so the chunks must stand in the order of play, too. The
    // start at 0 makes an unreadable id, whose number is -1, fail even as the first one.
    int64_t last = 0;
    for (auto& chunk : Of<WorldFogConfig>().items)
    {
        Expect(Row<WorldZoneConfig>(chunk.chunkId), "WorldFogConfig: {}: there is no such region", chunk.chunkId);
        for (auto& fog : chunk.fogItems)
        {
            std::string who = fmt::format("WorldFogConfig: {}_{}", chunk.chunkId, fog.fogId);
            int64_t number = FogNumber(chunk.chunkId, fog.fogId);
            Expect(number > last, "{}: its digits must rise with the order of play", who);
            // The highest number so far stays the measure. After 11, 13, 12 only the 12 is
            // reported, and the next fog must exceed 13.
            last = std::max(last, number);
            ExpectPrice(who, fog.requiredResourceData, MOST_STORED);
        }
    }
    Expect(Row<WorldTeleportPortalConfig>(std::string(Constant::UNLOCKED_TELEPORTATION)),
           "WorldTeleportPortalConfig: the village's portal {} is missing", Constant::UNLOCKED_TELEPORTATION);
    for (auto& portal : Of<WorldTeleportPortalConfig>().items)
    {
        std::string who = "WorldTeleportPortalConfig: " + portal.id;
        Expect(Row<WorldZoneConfig>(portal.chunkId), "{}: there is no chunk {}", who, portal.chunkId);
        ExpectText(who, "Teleportation", portal.namePortal);
        ExpectSprite(who, SpriteAtlasKey::SPRITE_PORTAL_ATLAS, portal.id);
    }
    for (auto& captive : Of<WorldSaveHeroConfig>().items)
    {
        std::string who = "WorldSaveHeroConfig: " + captive.gateId;
        ExpectHero(who, captive.savedHeroId);
        ExpectPrice(who, captive.requiredResourceData, MOST_STORED);
    }
    for (auto& trader : Of<WorldNPCExchangeConfig>().items)
    {
        std::string who = "WorldNPCExchangeConfig: " + trader.npcExchangeId;
        ExpectPrice(who, trader.requiredResourceData, MOST_STORED);
        Expect(!trader.exchangedResourceData.empty(), "{}: he gives nothing", who);
        // Only the first price is bound to these three resources. Further ones have to pass just
        // ExpectPrice.
        Expect(!trader.requiredResourceData.empty() &&
                   Constant::IsResourceTypeThreshold(trader.requiredResourceData[0].resourceType),
               "{}: the first price must be wood, food or green crystals", who);
    }
    for (auto kind : AllOf<ChestType>())
    {
        auto* chest = Row<WorldChestConfig>(kind);
        Expect(chest && !chest->randomRewardResourcesData.empty(), "WorldChestConfig: the {} chest is missing or empty",
               ToText(kind));
        // A missing chest was reported above. The message's arguments are evaluated in any case,
        // so the null pointer needs its own guard there.
        Expect(!chest || Templates::Exists(chest->chestId), "WorldChestConfig: {}: there is no template for it",
               chest ? chest->chestId : "");
    }
    for (auto type : Constant::LIST_RESOURCE_CAN_WATCH_ADS)
        if (auto* chest = Row<WorldChestConfig>(ChestType::Random))
            Expect(chest->GetResourceData(type).resourceNumber > 0,
                   "WorldChestConfig: the Random chest must hold {}: it says how much an advertisement pays",
                   ToText(type));
}

void TableRules::CheckVillage()
{
    // These buildings may lack a row. If one has a row all the same, the loop below checks it like
    // the others.
    constexpr BuildingType NOT_PLACED[] = {BuildingType::MainBuilding, BuildingType::StorageFacility,
                                           BuildingType::Blacksmith};
    for (auto type : AllOf<BuildingType>())
        Expect(std::ranges::count(NOT_PLACED, type) || Row<WorldBuildingConfig>(type),
               "WorldBuildingConfig: {} is missing", ToText(type));
    for (auto& building : Of<WorldBuildingConfig>().items)
    {
        std::string name = ToText(building.buildingType), who = "WorldBuildingConfig: " + name;
        ExpectPlayerLevel(who, building.levelRequired);
        ExpectPrice(who, building.requiredResourceData, MOST_STORED);
        ExpectText(who, "Entity", StringExtensions::ToSnakeCase(name));
        ExpectSprite(who, SpriteAtlasKey::SPRITE_BUILDING_ATLAS, StringExtensions::ToSnakeCase(name));
    }
    for (auto type : AllOf<MiningResourceType>())
    {
        std::string who = "MiningInfoConfig: " + ToText(type);
        auto* mine = Row<MiningInfoConfig>(type);
        Expect(mine && !mine->upgradeInfoMiningItemByLevels.empty(), "{}: the mine is missing", who);
        // Without a row there is nothing to read below. A mine with no levels may go on, since the
        // loops then do nothing.
        if (!mine)
            continue;
        // Levels of mines are counted from 0, unlike the levels of a season, which start at 1.
        ExpectNoGap(who, mine->upgradeInfoMiningItemByLevels, &UpgradeInfoMiningItemByLevel::levelId, 0);
        for (auto& level : mine->upgradeInfoMiningItemByLevels)
        {
            ExpectPrice(fmt::format("{}: level {}", who, level.levelId), {level.requiredResourceData}, MOST_STORED);
            for (auto part : {UpgradeMiningType::ProductionQuantity, UpgradeMiningType::MaxCapacity,
                              UpgradeMiningType::ProductionSpeed})
            {
                auto* item = Find(level.upgradeMiningItems, &UpgradeMiningItem::upgradeMiningType, part);
                Expect(item && item->upgradeMiningValue > 0, "{}: level {} has no {}", who, level.levelId,
                       ToText(part));
            }
        }
    }
}

void TableRules::CheckZones(const std::string& place, const std::vector<ZoneItem>& zones)
{
    // The set belongs to one call, so a zone's id must be unique only within its place. Two chunks
    // may use the same one.
    std::set<std::string> ids;
    for (auto& zone : zones)
    {
        std::string who = place + " " + zone.zoneId;
        Expect(ids.insert(zone.zoneId).second, "{}: the zone stands twice", who);
        Expect(!zone.zoneSpawnedEntitiesInfo.empty(), "{}: the zone is empty", who);
        for (auto& entity : zone.zoneSpawnedEntitiesInfo)
        {
            ExpectEntity(who, entity.spawnedEntityId, entity.spawnedEntityLevel);
            // From 2 to 3 gives always 2 and is reported; 2 to 4 and 4 to 4 pass. An upper end
            // below the lower one, like 5 to 2, fails here as well.
            Expect(entity.maxSpawnedObjects == entity.minSpawnedObjects ||
                       entity.maxSpawnedObjects > entity.minSpawnedObjects + 1,
                   "{}: {} to {} gives always {}, because the upper end is excluded", who, entity.minSpawnedObjects,
                   entity.maxSpawnedObjects, entity.minSpawnedObjects);
            // A row is enough here, because CheckEquipment makes sure that the row's range holds a
            // level that can drop.
            Expect(entity.dropEquipmentRate == 0 || Row<EquipmentLevelDropByZoneLevelConfig>(zone.zoneLevel),
                   "{}: no equipment can drop at zone level {}", who, zone.zoneLevel);
        }
    }
}

// The caller passes the capacity that counts for its price. It limits only the resources that
// IsResourceTypeThreshold names; amounts of others are not limited here.
void TableRules::ExpectPrice(const std::string& who, const std::vector<ResourceData>& price, int64_t mostStored)
{
    Expect(!price.empty(), "{}: it has no price", who);
    for (auto& resource : price)
    {
        Expect(!std::ranges::count(NEVER_PAID, resource.resourceType), "{}: nobody can pay with {}", who,
               ToText(resource.resourceType));
        Expect(!Constant::IsResourceTypeThreshold(resource.resourceType) || resource.resourceNumber <= mostStored,
               "{}: the stores hold only {} {}", who, mostStored, ToText(resource.resourceType));
    }
}

void TableRules::ExpectPlayerLevel(const std::string& who, int32_t level)
{
    Expect(Row<PlayerInfoConfig>(level), "{}: no player ever has the level {}", who, level);
}

void TableRules::ExpectBuilding(const std::string& who, const std::string& name)
{
    // A name that is no BuildingType gives an empty result, which must be tested before it is
    // read. A known type without a row fails too, even one that CheckVillage lets pass.
    auto type = ParseEnum<BuildingType>(name);
    Expect(type && Row<WorldBuildingConfig>(*type), "{}: there is no building {}", who, name);
}

const FogItem* TableRules::Fog(const std::string& fullId) const
{
    // The last underscore divides the id: "2_1_1" is fog "1" in chunk "2_1". An id without an
    // underscore, or with an unknown chunk or fog, gives null. The result points into the loaded
    // table and must not outlive it.
    size_t last = fullId.rfind('_');
    auto* chunk = last == std::string::npos ? nullptr : Row<WorldFogConfig>(fullId.substr(0, last));
    return chunk ? Find(chunk->fogItems, &FogItem::fogId, fullId.substr(last + 1)) : nullptr;
}

int64_t TableRules::FogNumber(const std::string& chunkId, const std::string& fogId)
{
    // Chunk "2_1" and fog "3" give 213. Different ids can give the same number, as "2_1" with "11"
    // and "2_11" with "1" both give 2111; the strict rise in CheckWorld reports the second.
    std::string digits = chunkId + fogId;
    std::erase(digits, '_');
    // At most nine digits are accepted, so stoll can't overflow. The test for digits keeps it from
    // throwing on letters or an empty text.
    bool isNumber = !digits.empty() && digits.size() < 10 &&
                    std::ranges::all_of(digits, [](char c) { return c >= '0' && c <= '9'; });
    return isNumber ? std::stoll(digits) : -1;
}
