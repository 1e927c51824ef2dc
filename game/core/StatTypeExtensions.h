#pragma once

#include "game/core/StatType.h"

#include <string>

// Which stats are shares, and how stats are written on the screen.
namespace StatTypeExtensions
{
bool IsPercentValue(StatType statType);
inline bool IsPercentValue(StatType statType, StatModifyType modifyType)
{
    return IsPercentValue(statType) || modifyType == StatModifyType::BaseMultiply;
}

// At most seven digits and never an exponent: "12", "1.5", "0.333333".
std::string ToPlainText(double value);
// "12", or "3%" for a share of 0.03.
std::string ToValueText(StatType statType, StatModifyType modifyType, float value);
}
