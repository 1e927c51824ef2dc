/*
 * Holds the fixed rules for equipment: what a bonus is worth in an item's score, which stat is an
 * item's main one, which rarities may be dismantled in bulk and in which colour a rarity is
 * written. The functions keep no state, and values they don't name fall to a default.
 */
#include "game/player/EquipmentConstant.h"

#include "engine/base/EnumArray.h"
#include "game/core/RarityType.h"
#include "game/core/StatType.h"

// Six wearable and three locked types plus one make ten. A new EquipmentType that is added to
// neither array stops the build here.
static_assert(1 + Constant::WEARABLE_EQUIPMENT.size() + Constant::LOCK_SLOT_EQUIPMENT.size() ==
                  PlacesFor<EquipmentType>(),
              "each piece of equipment has a slot or can't be worn");

int32_t Constant::GetScoreByStatType(StatType statType, StatModifyType statModifyType)
{
    // Only AttackDamage and HealthPoint look at this: a multiplying health bonus scores 300, any
    // other health bonus 25.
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
    // Takes in Helmet, BodyArmour and Boots, and also the types that are still locked.
    default:
        return StatType::HealthPoint;
    }
}

bool Constant::CanDismantleAllEquipmentRarity(RarityType rarity)
{
    // A list of what is allowed, so Legend and any rarity added later stay out until named here.
    return rarity == RarityType::Common || rarity == RarityType::Rare || rarity == RarityType::Epic;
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
