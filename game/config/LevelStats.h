#pragma once

#include "game/core/ResourceData.h"
#include "game/core/StatType.h"

// A change of one stat.
struct BuffStatItem
{
    StatType statType = StatType::None;
    float statValue = 0;
    StatModifyType statModifyType = StatModifyType::BaseBonus;

    FIELDS(statType, statValue, OPTIONAL, statModifyType)
};

// The stats that a character starts from, as the tables give them.
struct CharacterLevelStats
{
    float moveSpeed = 0;
    float attackDamage = 0;
    float hp = 0;
    float critChance = 0;
    float critDamage = 0;  // the share of the damage that a critical hit adds
    float attackRange = 0;
    float evasion = 0;
    float fixedDamageReduction = 0;
    float damageReduction = 0;
    float lifeSteal = 0;
    float attackSpeed = 0;

    FIELDS(moveSpeed, attackDamage, hp, critChance, critDamage, attackRange, evasion, fixedDamageReduction,
           damageReduction, lifeSteal, attackSpeed)
};

struct HeroLevelStats : CharacterLevelStats
{
    float chopDamage = 0;
    float chopSpeed = 0;
    float miningDamage = 0;
    float miningSpeed = 0;
    float cooldownReduction = 0;

    MORE_FIELDS(CharacterLevelStats, chopDamage, chopSpeed, miningDamage, miningSpeed, cooldownReduction)
};

struct EnemyLevelStats : CharacterLevelStats
{
    ResourceData expResourcesData;  // what a kill at this level gives

    MORE_FIELDS(CharacterLevelStats, expResourcesData)
};

struct BossLevelStats : CharacterLevelStats
{
    ResourceData expResourcesData;

    MORE_FIELDS(CharacterLevelStats, expResourcesData)
};
