#pragma once

#include "engine/base/Scratch.h"
#include "game/config/LevelStats.h"

// The stats of one character at one level, with all lasting changes worked in: levels, equipment, what the team gives.
//
// A stat is worth (base + bonus) × multiplier. Changes of a kind add up and never multiply each other: twice +10 % is
// +20 %. Asking for a stat that this kind of character does not have throws; changes of StatType::None do nothing.
class CharacterStats
{
public:
    explicit CharacterStats(const CharacterLevelStats& characterLevelStats);

    Scratch<StatType> StatTypes() const;  // in a fixed order

    void AddBaseValue(StatType statType, float value);
    void SetScaleBaseValue(StatType statType, float scaleFactor);
    void AddBonusValue(StatType statType, float value, StatModifyType statModifyType);
    float GetStatTotalValue(StatType statType) const;

protected:
    struct CharacterStat
    {
        StatType statType;
        float baseValue = 0, baseBonus = 0, baseMultiply = 1;
    };

    std::vector<CharacterStat> _stats;

private:
    CharacterStat& Get(StatType statType);
};

class HeroStats : public CharacterStats
{
public:
    explicit HeroStats(const HeroLevelStats& heroLevelStats);

    // The hero's combat power without equipment.
    int64_t GetPowerIgnoreEquipmentValue() const { return _powerIgnoreEquipmentValue; }
    void SetPowerIgnoreEquipmentValue(int64_t value) { _powerIgnoreEquipmentValue = value; }

private:
    int64_t _powerIgnoreEquipmentValue = 0;
};
