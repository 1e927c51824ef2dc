#pragma once

#include "game/config/ConfigTable.h"
#include "game/core/ResourceData.h"

// The numbers are stored: never renumber, only add.
ENUM(MiningResourceType, Gold = 0, GreenCrystal, Wood)
ENUM(UpgradeMiningType, None = 0, ProductionQuantity, MaxCapacity, ProductionSpeed)

// The mines' yield, and the price of their levels.

struct UpgradeMiningItem
{
    UpgradeMiningType upgradeMiningType = UpgradeMiningType::None;
    float upgradeMiningValue = 0;  // an amount per cycle, a capacity, or seconds per cycle

    FIELDS(upgradeMiningType, upgradeMiningValue)
};

struct UpgradeInfoMiningItemByLevel
{
    int32_t levelId = 0;
    std::vector<UpgradeMiningItem> upgradeMiningItems;
    ResourceData requiredResourceData;  // the price of the next level

    FIELDS(levelId, upgradeMiningItems, requiredResourceData)
};

struct MiningInfoConfigItem
{
    MiningResourceType miningResourceType = MiningResourceType::Gold;
    std::vector<UpgradeInfoMiningItemByLevel> upgradeInfoMiningItemByLevels;

    FIELDS(miningResourceType, upgradeInfoMiningItemByLevels)
};

KEYED_TABLE(MiningInfoConfig, MiningInfoConfigItem, miningResourceType)

using MiningTables = TableList<MiningInfoConfig>;
