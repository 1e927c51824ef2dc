/*
 * Holds one stat as a type, an amount and the way it modifies, and describes these three for
 * reading and saving.
 */
#pragma once

#include "engine/base/Fields.h"
#include "game/core/StatType.h"

// One stat of an item. Also saved with the item.
struct EquipmentStat
{
    StatType statType = StatType::None;
    float value = 0;
    StatModifyType statModifyType = StatModifyType::BaseBonus;
    Json strangers{};

    static const EquipmentStat None;

    // Returns a raised copy: 10 + 2.5 gives 12.5 with the same type. `strangers` starts empty in
    // the copy.
    EquipmentStat operator+(float bonus) const { return {statType, value + bonus, statModifyType}; }
    bool operator==(const EquipmentStat&) const = default;

    void Describe(Fields& f)
    {
        f.Add(statType, {"0", "stat_type", "statType"});
        f.Add(value, {"1", "value", "value"});
        f.Add(statModifyType, {"2", "stat_modify", "statModifyType"});
    }
};
// Defined out here because the class is still incomplete inside its own body.
inline const EquipmentStat EquipmentStat::None;
