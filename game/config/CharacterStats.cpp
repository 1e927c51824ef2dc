/*
 * Keeps a character's stats as a short list of records, filled from a level row and then changed
 * in place. The methods that change or read a value find its record through Get, which searches
 * the list from the front. Only the parts are stored, and the total is worked out anew whenever it
 * is asked for.
 */
#include "game/config/CharacterStats.h"

#include <algorithm>
#include <stdexcept>

CharacterStats::CharacterStats(const CharacterLevelStats& row)
    : _stats{{StatType::MoveSpeed, row.moveSpeed},
             {StatType::AttackDamage, row.attackDamage},
             {StatType::HealthPoint, row.hp},
             {StatType::CritChance, row.critChance},
             {StatType::CritDamage, row.critDamage},
             {StatType::AttackRange, row.attackRange},
             {StatType::Evasion, row.evasion},
             {StatType::FixedDamageReduction, row.fixedDamageReduction},
             {StatType::DamageReduction, row.damageReduction},
             {StatType::LifeSteal, row.lifeSteal},
             {StatType::AttackSpeed, row.attackSpeed}}
{
}

HeroStats::HeroStats(const HeroLevelStats& row) : CharacterStats(row)
{
    // Runs after the base class has filled the list, so StatTypes names these five last.
    _stats.insert(_stats.end(), {{StatType::CooldownReduction, row.cooldownReduction},
                                 {StatType::ChopDamage, row.chopDamage},
                                 {StatType::ChopSpeed, row.chopSpeed},
                                 {StatType::MiningDamage, row.miningDamage},
                                 {StatType::MiningSpeed, row.miningSpeed}});
}

Scratch<StatType> CharacterStats::StatTypes() const
{
    Scratch<StatType> types;
    for (auto& stat : _stats)
        types.push_back(stat.statType);
    return types;
}

CharacterStats::CharacterStat& CharacterStats::Get(StatType statType)
{
    auto stat = std::ranges::find(_stats, statType, &CharacterStat::statType);
    return stat != _stats.end() ? *stat : throw std::out_of_range("this character has no " + ToText(statType));
}

void CharacterStats::AddBaseValue(StatType statType, float value)
{
    if (statType != StatType::None)
        Get(statType).baseValue += value;
}

void CharacterStats::SetScaleBaseValue(StatType statType, float scaleFactor)
{
    // Scales only what the base holds by now. Base 10, then +5, then a factor of 2 gives 30; the
    // factor before the +5 gives 25.
    if (statType != StatType::None)
        Get(statType).baseValue *= scaleFactor;
}

void CharacterStats::AddBonusValue(StatType statType, float value, StatModifyType statModifyType)
{
    if (statType == StatType::None)
        return;
    auto& stat = Get(statType);
    // The multiplier starts at 1, so values are fractions: 0.1 twice makes 1.2. Other modify types
    // change nothing.
    if (statModifyType == StatModifyType::BaseMultiply)
        stat.baseMultiply += value;
    else if (statModifyType == StatModifyType::BaseBonus)
        stat.baseBonus += value;
}

float CharacterStats::GetStatTotalValue(StatType statType) const
{
    // The cast only lets a const method share Get; nothing is written. Base 100, bonus 20 and
    // multiplier 1.5 give 180.
    auto& stat = const_cast<CharacterStats*>(this)->Get(statType);
    return (stat.baseValue + stat.baseBonus) * stat.baseMultiply;
}
