#pragma once

#include "engine/base/Enum.h"

// Chances, reductions, life steal, critical damage and cooldown reduction are fractions. The numbers are stored: never
// renumber, only add.
ENUM(StatType, None = 0, MoveSpeed = 1, AttackDamage = 2, HealthPoint = 3, CritChance = 4, CritDamage = 5,
     AttackRange = 6, Evasion = 8, FixedDamageReduction = 9, DamageReduction = 10, LifeSteal = 11, AttackSpeed = 12,
     CooldownReduction = 14, ChopDamage = 15, ChopSpeed = 16, MiningDamage = 17, MiningSpeed = 18)
ENUM(StatModifyType, BaseBonus = 0, BaseMultiply)
