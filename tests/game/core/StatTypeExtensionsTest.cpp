/*
 * Checks how stat values are turned into text: shares as percentages, other values as plain
 * numbers, neither with needless digits.
 */
#include "game/core/StatTypeExtensions.h"

#include "tests/Common.h"

TEST(StatTypeExtensions, ValuesReadAsPeopleWriteThem)
{
    using enum StatModifyType;
    struct Case
    {
        StatType type;
        StatModifyType modifyType;
        float value;
        std::string text;
    };
    // A multiplier of 0.05 reads as 5%. The chance for critical hits is a percentage even as a
    // plain bonus, and twenty million must not turn into an exponent.
    for (auto& [type, modifyType, value, text] : {
             Case{StatType::AttackDamage, BaseBonus, 24, "24"},
             Case{StatType::AttackDamage, BaseBonus, 4.55f, "4.55"},
             Case{StatType::AttackDamage, BaseMultiply, 0.05f, "5%"},
             Case{StatType::CritChance, BaseBonus, 0.052f, "5.2%"},
             Case{StatType::HealthPoint, BaseBonus, 20'000'000, "20000000"},
             Case{StatType::HealthPoint, BaseBonus, 0, "0"},
         })
        EXPECT_EQ(StatTypeExtensions::ToValueText(type, modifyType, value), text);
}
