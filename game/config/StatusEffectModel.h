#pragma once

#include <vector>

ENUM(StatusEffectType, None = 0, Stun = 1, BleedAttack = 3, Heal = 4, Regen = 5, Dread = 6, Haste = 7, Quick = 8,
     HealAttack = 9, Hardened = 10, Pull = 14, Root = 15, Freeze = 17, KnockUp = 20, PoisonAttack = 21,
     CritChanceBuff = 22, EvasionBuff = 23, AttackBuff = 24, BurnAttack = 25, Chill = 26, FixedDamageReductionBuff = 27,
     DamageReductionBuff = 28, NegativeStatusEffectRemove = 29, Slow = 30, HealingAttackDuration = 31,
     DamageReductionNonDuration = 32, Taunt = 33, FixedDamageReductionNonDuration = 34, Berserker = 35)

// The numbers of one status effect, as skills and attacks hand them to their targets. Each target works on its own
// copy.
struct StatusEffectModel
{
    ::StatusEffectType statusEffectType = ::StatusEffectType::None;

    // The strength: the change of a stat, or the share of the sender's attack that is taken or healed. For a knock-up
    // it is the way that the target is thrown.
    float amount = 0;
    float duration = 0;  // seconds; 0 for what happens at once
    float chance = 1;    // that the effect takes hold, from 0 to 1

    float knockUpVelocity = 0;
    float increasedAttackDamage = 0, increasedLifeSteal = 0;  // what a berserker gains besides the attack speed
    float interval = 1;  // seconds between the effect's pulses; the first one comes at once
};

using StatusEffectModels = std::vector<StatusEffectModel>;
