#pragma once

#include "game/core/GameTypes.h"

#include <vector>

// The numbers of one status effect, as skills and attacks hand them to whom they hit. A plain value: every receiver
// works on its own copy.
struct StatusEffectModel
{
    ::StatusEffectType statusEffectType = ::StatusEffectType::None;

    // By how much: the change of its stat, or the share of the sender's attack that it takes or heals. A knock-up's
    // way.
    float amount = 0;
    float duration = 0;  // seconds; 0 for what happens at once
    float chance = 1;    // that it lands

    float knockUpVelocity = 0;
    float increasedAttackDamage = 0, increasedLifeSteal = 0;  // a berserker's, besides the attack speed
    float interval = 1;                                       // seconds between its pulses, the first at once
};

using StatusEffectModels = std::vector<StatusEffectModel>;
