/*
 * Loads config tables into a cache, one per load step, and answers the game's lookups from them.
 * Most lookups pick a table, search its rows from the front and return either a plain value or a
 * RowRef, which ties the row to the table or outer row that owns it. What a miss gives differs:
 * lookups that end in Inside give a record of zeros, other RowRef lookups give null, and plain
 * values fall back to 0, a default or an empty list. Callers have to know which kind they use.
 */
#include "game/config/ConfigDataManager.h"

#include "engine/base/Random.h"
#include "game/config/EquipmentTables.h"
#include "game/config/MiningTables.h"
#include "game/config/ModeTables.h"
#include "game/config/PlayerTables.h"
#include "game/config/WorldTables.h"
#include "game/config/ZoneTables.h"

namespace
{
// Gives the first match in row order, or null. The pointer leads into the vector, so it must not
// outlive the vector's owner; methods that hand it out pair it with that owner.
template<class Row, class Member, class Key>
const Row* First(const std::vector<Row>& rows, Member member, const Key& key)
{
    auto found = std::find_if(rows.begin(), rows.end(), [&](auto& row) { return row.*member == key; });
    return found == rows.end() ? nullptr : &*found;
}

// Finds a row inside another one. The result keeps the outer row alive; it is a record of zeros when there is no such
// row.
template<class Outer, class Row, class Member, class Key>
RowRef<Row> Inside(const RowRef<Outer>& outer, std::vector<Row> Outer::* rows, Member member, const Key& key)
{
    // Static, because the result outlives this call and has no owner to keep alive. Callers can
    // read its fields without a null test, but can tell a miss only by their content.
    static const Row NONE{};
    const Row* found = outer ? First(outer.get()->*rows, member, key) : nullptr;
    return found ? RowRef<Row>(outer, found) : RowRef<Row>(std::shared_ptr<void>(), &NONE);
}

// Finds a row that content must have, because other content names it.
template<class Table> RowRef<typename Table::Row> Required(const ConfigDataManager& config, const KeyOf<Table>& key)
{
    auto row = config.Find<Table>(key);
    // Logs only when the table is there and lacks the row. The empty result still goes back, so
    // callers must cope with it.
    if (!row && config.GetData<Table>())
    {
        if constexpr (std::is_enum_v<KeyOf<Table>>)
            Log::Error("the table {} has no row {}", ClassName<Table>(), ToText(key));
        else
            Log::Error("the table {} has no row {}", ClassName<Table>(), key);
    }
    return row;
}
}

// The list is taken by value because it has to live on in the coroutine across its suspensions.
// Tables already cached are skipped without waiting for a load step, so asking for them again
// costs little.
Task<> ConfigDataManager::LoadAll(std::vector<Wanted> tables, CancelToken token)
{
    for (auto& table : tables)
    {
        if (_cachedData.contains(table.address))
            continue;
        // A fired token throws here, before the next table is read. Tables cached by earlier
        // rounds stay.
        co_await NextLoadStep(token);
        auto loaded = table.get(table.address);
        if (!IsGone())
            _cachedData[table.address] = loaded;
    }
}

// A missing chunk is logged by Required. A missing zone inside a chunk is not, and only shows as
// the record of zeros.
RowRef<ZoneItem> ConfigDataManager::GetWorldZoneItemInfo(std::string_view chunkId, std::string_view zoneId) const
{
    return Inside(Required<WorldZoneConfig>(*this, chunkId), &WorldChunkZoneItem::zoneItems, &ZoneItem::zoneId, zoneId);
}

RowRef<ZoneItem> ConfigDataManager::GetTutorialZoneItemInfo(std::string_view chunkId, std::string_view zoneId) const
{
    // The tutorial's rows have the same type as the world's, so only the table differs.
    return Inside(Required<TutorialZoneConfig>(*this, chunkId), &WorldChunkZoneItem::zoneItems, &ZoneItem::zoneId,
                  zoneId);
}

RowRef<ZoneItem> ConfigDataManager::GetGoldenChallengeZoneItemInfo(int32_t stageIndex, std::string_view zoneId) const
{
    auto stage = Required<GoldenChallengeZoneConfig>(*this, stageIndex);
    return Inside(stage, &GoldenChallengeZoneConfigItem::zoneItems, &ZoneItem::zoneId, zoneId);
}

RowRef<ZoneItem> ConfigDataManager::GetTowerTrialChallengeZoneItemInfo(TowerTrialChallengeModeType mode,
                                                                       int32_t floorIndex,
                                                                       std::string_view zoneId) const
{
    // Goes down in three steps: the mode picks the tower, the index its floor, the id the zone. A
    // miss at an upper step carries through: an unknown floor has no zones, so the result is the
    // record of zeros again.
    auto tower = Required<TowerTrialChallengeZoneConfig>(*this, mode);
    auto floor = Inside(tower, &TowerTrialChallengeZoneConfigItem::towerTrialChallengeFloorZoneItems,
                        &TowerTrialChallengeFloorZoneItem::floorIndex, floorIndex);
    return Inside(floor, &TowerTrialChallengeFloorZoneItem::zoneItems, &ZoneItem::zoneId, zoneId);
}

RowRef<ZoneItem> ConfigDataManager::GetDungeonZoneItemInfo(std::string_view dungeonId, std::string_view floorId,
                                                           std::string_view zoneId) const
{
    auto dungeon = Required<DungeonZoneConfig>(*this, dungeonId);
    auto floor =
        Inside(dungeon, &DungeonZoneConfigItem::dungeonFloorZoneItems, &DungeonFloorZoneItem::floorId, floorId);
    // The zone's reference holds the floor's, which holds the dungeon's, so the zone stays
    // readable after these locals are gone.
    return Inside(floor, &DungeonFloorZoneItem::zoneItems, &ZoneItem::zoneId, zoneId);
}

RowRef<FogItem> ConfigDataManager::GetWorldFogItemInfo(std::string_view chunkId, std::string_view fogId) const
{
    return Inside(Required<WorldFogConfig>(*this, chunkId), &WorldFogConfigItem::fogItems, &FogItem::fogId, fogId);
}

RowRef<FogItem> ConfigDataManager::GetTutorialFogItemInfo(std::string_view chunkId, std::string_view fogId) const
{
    return Inside(Required<TutorialFogConfig>(*this, chunkId), &WorldFogConfigItem::fogItems, &FogItem::fogId, fogId);
}

RowRef<TowerTrialFloorInfoData> ConfigDataManager::GetTowerTrialFloorInfoData(TowerTrialChallengeModeType mode,
                                                                              int32_t floorIndex) const
{
    // Reads the info table, while the zones of the same floor come from another table. The two are
    // tied together only by mode and floorIndex.
    return Inside(Required<TowerTrialChallengeInfoConfig>(*this, mode),
                  &TowerTrialChallengeInfoConfigItem::towerTrialFloorsInfoData, &TowerTrialFloorInfoData::floorIndex,
                  floorIndex);
}

int32_t ConfigDataManager::GetChallengeDailyLimits(ChallengeType challengeType) const
{
    // Uses Find and not Required, so a challenge without a row counts as 0 and no error is logged
    // here.
    auto row = Find<ChallengeInfoConfig>(challengeType);
    return row ? row->dailyLimits : 0;
}

int32_t ConfigDataManager::GetGoldenChallengeFirstStageIndex() const
{
    auto row = FindOnly<GoldenChallengeInfoConfig>();
    return row ? row->stageIndex : 0;
}

int32_t ConfigDataManager::GetGoldenChallengeLastStageIndex() const
{
    auto table = Loaded<GoldenChallengeInfoConfig>();
    // Takes the last row and not the highest number, so the rows must stand in ascending order of
    // stageIndex.
    return table && !table->items.empty() ? table->items.back().stageIndex : 0;
}

int32_t ConfigDataManager::GetTowerTrialChallengeLastFloorIndex(TowerTrialChallengeModeType mode) const
{
    auto tower = Required<TowerTrialChallengeInfoConfig>(*this, mode);
    // Relies on ascending floors in the same way: floors 1, 2, 3 give 3, but 1, 3, 2 would give 2.
    return tower && !tower->towerTrialFloorsInfoData.empty() ? tower->towerTrialFloorsInfoData.back().floorIndex : 0;
}

int32_t ConfigDataManager::GetDungeonFloorsCount(std::string_view dungeonId) const
{
    auto dungeon = Required<DungeonZoneConfig>(*this, dungeonId);
    // This is the number of floor rows; the floors have text ids, so it says nothing about their
    // names.
    return dungeon ? int32_t(dungeon->dungeonFloorZoneItems.size()) : 0;
}

RowRef<DungeonScrollDifficultyConfigItem>
ConfigDataManager::GetDungeonScrollDifficultyInfoItem(std::string_view dungeonScrollId,
                                                      DungeonScrollDifficultyType difficultyType) const
{
    auto scroll = Required<DungeonScrollInfoConfig>(*this, dungeonScrollId);
    auto* found = scroll ? First(scroll->dungeonScrollDifficultyConfigItems,
                                 &DungeonScrollDifficultyConfigItem::difficultyType, difficultyType)
                         : nullptr;
    // A missing scroll or difficulty gives null here and not a record of zeros, so callers must
    // test the result.
    return {scroll, found};
}

RowRef<GachaRarityConfigItem> ConfigDataManager::GetGachaRarityItem(int32_t totalRecruit) const
{
    auto table = Loaded<GachaRarityConfig>();
    if (!table || table->items.empty())
        return nullptr;
    // A row's totalRecruit is the count at which the row stops applying. With rows of 10 and 50, a
    // count of 9 gets the first row and 10 the second; from 50 on, the loop finds nothing and the
    // last row stays in force. The rows must ascend.
    for (auto& row : table->items)
        if (row.totalRecruit > totalRecruit)
            return {table, &row};
    return {table, &table->items.back()};
}

// Without an info row, this method and the two below give 0 or a default ResourceData. A caller
// can't tell that from a row that holds the same values.
int64_t ConfigDataManager::TimeResetRefreshGacha() const
{
    auto info = FindOnly<GachaInfoConfig>();
    return info ? info->timeResetRefreshGacha : 0;
}

int32_t ConfigDataManager::LimitAdsRefreshGacha() const
{
    auto info = FindOnly<GachaInfoConfig>();
    return info ? info->limitAdsRefresh : 0;
}

ResourceData ConfigDataManager::RequiredResourceRefreshGachaData() const
{
    auto info = FindOnly<GachaInfoConfig>();
    return info ? info->requiredResourceRefreshData : ResourceData();
}

// The items keep their table order, and each shares ownership of the table, so the list stays
// readable for as long as the caller keeps it.
std::vector<RowRef<ShopResourcesItem>> ConfigDataManager::GetShopResourceItems(ShopPackType packType) const
{
    std::vector<RowRef<ShopResourcesItem>> items;
    if (auto table = Loaded<ShopResourcesConfig>())
        for (auto& item : table->items)
            if (item.packageType == packType)
                items.push_back({table, &item});
    return items;
}

RowRef<PlayerInfoConfigItem> ConfigDataManager::GetPlayerInfoConfigItem(int32_t level) const
{
    auto table = Loaded<PlayerInfoConfig>();
    if (!table || table->items.empty())
        return nullptr;
    // A level without a row gets the last one. With rows for 1 to 50, level 60 is treated as 50.
    auto row = FindRow(table, level);
    return row ? row : RowRef<PlayerInfoConfigItem>(table, &table->items.back());
}

int32_t ConfigDataManager::GetPlayerLevelConfigItem(int64_t totalExp) const
{
    auto table = Loaded<PlayerInfoConfig>();
    if (!table || table->items.empty())
        return 0;
    // expRequire is the total at which a level is reached, so the first row that asks for more is
    // one level too high. With 0, 100 and 300 for levels 1 to 3, a total of 100 stops at the row
    // of level 3 and gives 2. From 300 on, the last level is returned. The rows must ascend.
    for (auto& row : table->items)
        if (row.expRequire > totalExp)
            return row.level - 1;
    return table->items.back().level;
}

std::vector<ResourceData> ConfigDataManager::GetResourcesDungeonScrollByStoryQuest(int32_t storyQuestId, bool isDaily,
                                                                                   bool isFirstOption) const
{
    auto row = Find<ResourceDungeonScrollByStoryQuestConfig>(storyQuestId);
    if (!row)
        return {};
    // Only a reference into the row, which stays alive until the chosen list has been copied into
    // the result.
    auto& options = row->optionsResourcesDungeonScroll;
    if (isDaily)
        return isFirstOption ? options.dailyFirstOptionResourcesData : options.dailySecondOptionResourcesData;
    return isFirstOption ? options.weeklyFirstOptionResourcesData : options.weeklySecondOptionResourcesData;
}

// Lists the multiples of LEVEL_DIV_DROP_EQUIPMENT in the zone's range, both ends included. If the
// divisor were 5, a range of 3 to 15 would give 5, 10 and 15. Level 0 would pass the remainder
// test too, so it is excluded separately.
std::vector<int32_t> ConfigDataManager::GetLevelsEquipmentLevelDropByZoneLevel(int32_t zoneLevel) const
{
    std::vector<int32_t> levels;
    if (auto row = Find<EquipmentLevelDropByZoneLevelConfig>(zoneLevel))
        for (int32_t level = row->minLevelDrop; level <= row->maxLevelDrop; level++)
            if (level != 0 && level % Constant::LEVEL_DIV_DROP_EQUIPMENT == 0)
                levels.push_back(level);
    return levels;
}

EquipmentStat ConfigDataManager::GetEquipmentBaseStatByConfig(int32_t level, StatType statType,
                                                              RarityType rarityType) const
{
    if (auto table = Loaded<EquipmentItemBaseStatConfig>())
        for (auto& row : table->items)
            if (row.level == level && row.statType == statType && row.rarityType == rarityType)
                return {row.statType, row.value, row.modifyType};
    return EquipmentStat::None;
}

std::vector<SetEquipmentType> ConfigDataManager::GetSetEquipmentByLevel(int32_t level) const
{
    auto table = Loaded<EquipmentItemBaseStatConfig>();
    if (!table)
        return {};
    // The table holds rows for a level by stat and rarity as well, but only the first row of the
    // level is read. Its setEquipmentGets therefore has to speak for the whole level.
    if (auto* row = First(table->items, &EquipmentItemBaseStatConfigItem::level, level))
        return row->setEquipmentGets;
    Log::Error("the table EquipmentItemBaseStatConfig has no row for level {}", level);
    return {};
}

int32_t ConfigDataManager::GetOptNumber(RarityType rarityType) const
{
    auto table = Loaded<EquipmentSubOptConfig>();
    auto* row =
        table ? First(table->subOptNumberConfigs, &EquipmentSubOptNumberConfigItem::rarity, rarityType) : nullptr;
    return row ? row->numberOpt : 0;
}

// Draws anew with every call, so a caller that needs the same value again has to keep it.
int32_t ConfigDataManager::GetOptRarityLevelBase() const
{
    auto table = Loaded<EquipmentSubOptConfig>();
    if (!table || table->subOptRarityLevelRateConfigs.empty())
        return 0;
    std::vector<float> rates;
    for (auto& row : table->subOptRarityLevelRateConfigs)
        rates.push_back(row.rate);
    // The rates were gathered in row order, so the drawn index fits the rows. A negative result is
    // raised to 0 and takes the first row; cast to size_t as it is, it would point far outside the
    // list.
    return table->subOptRarityLevelRateConfigs[size_t(std::max(Random::Weighted(rates), 0))].rarityLevelBase;
}

std::vector<OptIdRateItem> ConfigDataManager::GetOptIdRateItem(EquipmentType equipmentType) const
{
    auto table = Loaded<EquipmentSubOptConfig>();
    auto* row =
        table ? First(table->subOptIdRates, &EquipmentSubOptIdRateEquipmentTypeConfigItem::equipmentType, equipmentType)
              : nullptr;
    return row ? row->optRates : std::vector<OptIdRateItem>();
}

// Level and grade must match exactly. A level between two rows gets 0, not the bonus of the lower
// row.
int32_t ConfigDataManager::GetRarityLevelBonus(int32_t levelEquipment, EquipmentGrade grade) const
{
    if (auto table = Loaded<EquipmentSubOptConfig>())
        for (auto& row : table->subOptRarityLevelBonusConfigs)
            if (row.level == levelEquipment && row.grade == grade)
                return row.bonusRarityLevel;
    return 0;
}

EquipmentStat ConfigDataManager::GetOptStat(int32_t optId, int32_t rarityLevelBase, int32_t levelEquipment) const
{
    auto table = Loaded<EquipmentSubOptConfig>();
    if (!table)
        return EquipmentStat::None;
    // The drawn base and the bonus of the Normal grade add up to the level that is looked up: base
    // 2 with a bonus of 1 reads rarity level 3.
    int32_t rarityLevel = rarityLevelBase + GetRarityLevelBonus(levelEquipment, EquipmentGrade::Normal);
    // The search doesn't end at the first row with this optId: if that row lacks the rarity level,
    // later rows with the same optId are tried.
    for (auto& row : table->subOptStatConfigs)
        if (row.optId == optId)
            if (auto* value =
                    First(row.subOptValueByRarityLevels, &SubOptStatValueByRarityLevel::rarityLevel, rarityLevel))
                return {row.statType, value->value, row.statModifyType};
    return EquipmentStat::None;
}

RowRef<MiningInfoConfigItem> ConfigDataManager::GetMiningInfoConfigItem(MiningResourceType type) const
{
    auto table = GetData<MiningInfoConfig>();
    return table ? FindRow(table, type) : nullptr;
}

RowRef<std::vector<UpgradeInfoMiningItemByLevel>>
ConfigDataManager::GetAllUpgradeInfoMiningItemByLevel(MiningResourceType type) const
{
    auto mine = GetMiningInfoConfigItem(type);
    // Points at the list inside the mine's row and shares ownership of that row, so nothing is
    // copied. An unknown type gives null.
    return {mine, mine ? &mine->upgradeInfoMiningItemByLevels : nullptr};
}

RowRef<UpgradeInfoMiningItemByLevel> ConfigDataManager::GetSingleInfoMiningItemByLevel(MiningResourceType type,
                                                                                       int32_t levelId) const
{
    // Ends in Inside, so an unknown type or level gives a record of zeros here, not null as in the
    // two methods above.
    return Inside(GetMiningInfoConfigItem(type), &MiningInfoConfigItem::upgradeInfoMiningItemByLevels,
                  &UpgradeInfoMiningItemByLevel::levelId, levelId);
}

int32_t ConfigDataManager::GetCountLevelMining(MiningResourceType type) const
{
    auto mine = GetMiningInfoConfigItem(type);
    // Counts the entries. This is also the highest levelId only while the ids run from 1 without a
    // gap.
    return mine ? int32_t(mine->upgradeInfoMiningItemByLevels.size()) : 0;
}
