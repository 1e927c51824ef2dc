/*
 * Decides which stats are shown as percentages and writes values as short text; ToValueText scales
 * a share by 100 and leaves the digits to ToPlainText.
 */
#include "game/core/StatTypeExtensions.h"

bool StatTypeExtensions::IsPercentValue(StatType statType)
{
    switch (statType)
    {
    case StatType::CritChance:
    case StatType::CritDamage:
    case StatType::Evasion:
    case StatType::DamageReduction:
    case StatType::LifeSteal:
    case StatType::CooldownReduction:
        return true;
    default:
        return false;
    }
}

// A float is exact to seven digits; those behind them are noise, such as the end of 5.2000003.
std::string StatTypeExtensions::ToPlainText(double value)
{
    // The lower bound keeps zero away from log10. 1234.5 has magnitude 3, so it gets 3 decimals,
    // "1234.500", and ends as "1234.5".
    double magnitude = std::floor(std::log10(std::max(std::abs(value), 1e-6)));
    int decimals = std::clamp(6 - int(magnitude), 0, 6);
    std::string text = fmt::format("{:.{}f}", value, decimals);
    // Without a point the zeros count: "1200000" must not shrink to "12".
    if (text.find('.') != std::string::npos)
        text.erase(text.find_last_not_of('0') + 1);
    if (text.ends_with('.'))
        text.pop_back();
    // A tiny negative value such as -0.0000001 rounds to "-0".
    return text == "-0" ? "0" : text;
}

std::string StatTypeExtensions::ToValueText(StatType statType, StatModifyType modifyType, float value)
{
    return IsPercentValue(statType, modifyType) ? ToPlainText(double(value) * 100) + "%" : ToPlainText(value);
}
