#include "game/player/EquipmentConstant.h"

#include "game/core/RarityType.h"
#include "game/core/StatType.h"
#include "game/player/DataMessages.h"

int32_t Constant::GetScoreByStatType(StatType statType, StatModifyType statModifyType)
{
    bool multiplies = statModifyType == StatModifyType::BaseMultiply;
    switch (statType)
    {
    case StatType::MoveSpeed:
    case StatType::CritChance:
    case StatType::Evasion:
    case StatType::FixedDamageReduction:
    case StatType::DamageReduction:
    case StatType::LifeSteal:
    case StatType::AttackSpeed:
    case StatType::CooldownReduction:
        return 300;
    case StatType::AttackDamage:
        return multiplies ? 300 : 100;
    case StatType::HealthPoint:
        return multiplies ? 300 : 25;
    case StatType::CritDamage:
        return 150;
    default:
        return 0;
    }
}

StatType Constant::GetStatTypeByEquipmentType(EquipmentType equipmentType)
{
    switch (equipmentType)
    {
    case EquipmentType::Weapon:
    case EquipmentType::Offhand:
    case EquipmentType::Ornament:
        return StatType::AttackDamage;
    default:
        return StatType::HealthPoint;
    }
}

bool Constant::CanDismantleAllEquipmentRarity(RarityType rarity)
{
    return rarity == RarityType::Common || rarity == RarityType::Rare || rarity == RarityType::Epic;
}

DataUpdatedType Constant::GetEquipmentDataUpdateTypeByEquipmentType(EquipmentType equipmentType)
{
    if (equipmentType < EquipmentType::Weapon || equipmentType > EquipmentType::Boots)
        return DataUpdatedType::None;
    return DataUpdatedType(int32_t(DataUpdatedType::NewEquipmentSlot0) + int32_t(equipmentType) -
                           int32_t(EquipmentType::Weapon));
}

EquipmentType Constant::GetEquipmentTypeByEquipmentDataUpdateType(DataUpdatedType dataUpdatedType)
{
    if (dataUpdatedType < DataUpdatedType::NewEquipmentSlot0 || dataUpdatedType > DataUpdatedType::NewEquipmentSlot5)
        return EquipmentType::Question;
    return EquipmentType(int32_t(EquipmentType::Weapon) + int32_t(dataUpdatedType) -
                         int32_t(DataUpdatedType::NewEquipmentSlot0));
}

std::string Constant::GetHexRarityColor(RarityType rarity)
{
    switch (rarity)
    {
    case RarityType::Rare:
        return "#0677E5";
    case RarityType::Epic:
        return "#D500CD";
    case RarityType::Legend:
        return "#E79400";
    default:
        return "white";
    }
}
