/*
 * Declares the rows and tables that decide which equipment levels and rarities drop, what main
 * stat an item has and which further stats it can get. The further stats share one table made of
 * several lists: rarity leads to their number, equipment type to the rates of the option ids, and
 * an option id to a stat with its values by rarity level. The list at the end names the tables for
 * loading them together.
 */
#pragma once

#include "game/config/ConfigTable.h"
#include "game/config/EquipmentStat.h"
#include "game/config/EquipmentType.h"
#include "game/core/RarityType.h"

// Where equipment drops, and what it is worth.

// An item's main stat.
struct EquipmentItemBaseStatConfigItem
{
    int32_t level = 0;
    StatType statType = StatType::None;
    RarityType rarityType = RarityType::Common;
    float value = 0;
    StatModifyType modifyType = StatModifyType::BaseBonus;
    std::vector<SetEquipmentType> setEquipmentGets;  // only read from the first row of each level

    FIELDS(level, statType, rarityType, value, modifyType, setEquipmentGets)
};

namespace Constant
{
// Item levels are multiples of this number.
constexpr int32_t LEVEL_DIV_DROP_EQUIPMENT = 5;
}

// The item levels that drop in a zone: the multiples of 5 in this range.
struct EquipmentLevelDropByZoneLevelConfigConfigItem
{
    // With a range from 3 to 12, the levels are 5 and 10.
    int32_t zoneLevel = 0;
    int32_t minLevelDrop = 0;
    int32_t maxLevelDrop = 0;

    FIELDS(zoneLevel, minLevelDrop, maxLevelDrop)
};

struct EquipmentRarityRateDrop
{
    RarityType rarityType = RarityType::Common;
    float rate = 0;

    FIELDS(rarityType, rate)
};

struct EquipmentRarityByLevelDropConfigItem
{
    int32_t levelEquipment = 0;
    // The rates belong to one item level; each entry pairs a rarity with its rate.
    std::vector<EquipmentRarityRateDrop> equipmentRarityRateDrop;

    FIELDS(levelEquipment, equipmentRarityRateDrop)
};

// How many further stats an item has.
struct EquipmentSubOptNumberConfigItem
{
    RarityType rarity = RarityType::Common;
    int32_t numberOpt = 0;

    FIELDS(rarity, numberOpt)
};

struct EquipmentSubOptRarityLevelRateConfigItem
{
    // This level is the base that is drawn by weight, before any bonus for the item's level.
    int32_t rarityLevelBase = 0;
    float rate = 0;

    FIELDS(rarityLevelBase, rate)
};

struct SubOptStatValueByRarityLevel
{
    int32_t rarityLevel = 0;
    float value = 0;

    FIELDS(rarityLevel, value)
};

struct EquipmentSubOptConfigItem
{
    // The same id stands in OptIdRateItem, so an id that is offered there needs a row here to have
    // a stat and values.
    int32_t optId = 0;
    StatModifyType statModifyType = StatModifyType::BaseBonus;
    StatType statType = StatType::None;
    // One value for each rarity level that the option supports; a level without an entry has no
    // value.
    std::vector<SubOptStatValueByRarityLevel> subOptValueByRarityLevels;

    FIELDS(optId, statModifyType, statType, subOptValueByRarityLevels)
};

struct OptIdRateItem
{
    int32_t optId = 0;
    float rate = 0;

    FIELDS(optId, rate)
};

struct EquipmentSubOptIdRateEquipmentTypeConfigItem
{
    EquipmentType equipmentType = EquipmentType::Question;
    std::vector<OptIdRateItem> optRates;

    FIELDS(equipmentType, optRates)
};

// Items of higher levels raise the level of their further stats.
struct EquipmentOptRarityLevelBonusConfigItem
{
    int32_t level = 0;
    // EquipmentGrade has no name for 0, so the default has to be given explicitly.
    EquipmentGrade grade = EquipmentGrade::Normal;
    int32_t bonusRarityLevel = 0;

    FIELDS(level, grade, bonusRarityLevel)
};

// This table has no key, since a base stat is chosen by level, stat type and rarity together, and
// FindRow compares a single member.
CONFIG_TABLE(EquipmentItemBaseStatConfig, EquipmentItemBaseStatConfigItem)
KEYED_TABLE(EquipmentLevelDropByZoneLevelConfig, EquipmentLevelDropByZoneLevelConfigConfigItem, zoneLevel)
KEYED_TABLE(EquipmentRarityByLevelDropConfig, EquipmentRarityByLevelDropConfigItem, levelEquipment)

struct EquipmentSubOptConfig : ConfigTable
{
    // With five lists instead of `items`, this table has no Row type. Find and FindOnly therefore
    // do not work on it; code takes the whole table and searches the list it needs.
    std::vector<EquipmentSubOptNumberConfigItem> subOptNumberConfigs;
    std::vector<EquipmentSubOptRarityLevelRateConfigItem> subOptRarityLevelRateConfigs;
    std::vector<EquipmentSubOptConfigItem> subOptStatConfigs;
    std::vector<EquipmentSubOptIdRateEquipmentTypeConfigItem> subOptIdRates;
    std::vector<EquipmentOptRarityLevelBonusConfigItem> subOptRarityLevelBonusConfigs;

    FIELDS(subOptNumberConfigs, subOptRarityLevelRateConfigs, subOptStatConfigs, subOptIdRates,
           subOptRarityLevelBonusConfigs)
};

using EquipmentTables = TableList<EquipmentItemBaseStatConfig, EquipmentLevelDropByZoneLevelConfig,
                                  EquipmentRarityByLevelDropConfig, EquipmentSubOptConfig>;
