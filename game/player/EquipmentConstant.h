#pragma once

#include "game/config/EquipmentType.h"
#include "game/core/ResourceData.h"

#include <array>
#include <string>
#include <vector>

enum class RarityType : int32_t;
enum class StatModifyType : int32_t;
enum class StatType : int32_t;

namespace Constant
{
constexpr std::array WEARABLE_EQUIPMENT{EquipmentType::Weapon, EquipmentType::Offhand,    EquipmentType::Ornament,
                                        EquipmentType::Helmet, EquipmentType::BodyArmour, EquipmentType::Boots};
// Can't be worn yet, so they aren't found either.
constexpr std::array LOCK_SLOT_EQUIPMENT{EquipmentType::Ring, EquipmentType::Symbol, EquipmentType::Relic};
constexpr ResourceType RESOURCE_TYPE_REFUND_DISMANTLE_EQUIPMENT = ResourceType::Gold;
constexpr int32_t RESOURCE_ID_REFUND_DISMANTLE_EQUIPMENT = 0;

int32_t GetScoreByStatType(StatType statType, StatModifyType statModifyType);  // what a bonus adds to an item's score
StatType GetStatTypeByEquipmentType(EquipmentType equipmentType);              // an item's main stat
bool CanDismantleAllEquipmentRarity(RarityType rarity);
std::string GetHexRarityColor(RarityType rarity);
}
