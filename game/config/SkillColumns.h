#pragma once

#include "game/config/SkillTables.h"

// Sets of columns that the rows of many skills share. A set can bring an effect: OnHit for targets of the blow,
// OnFriend for friends. A skill's row is made of such sets, in the order of its columns:
//
//     using GroundSlamSkillDataConfigItem = SkillRow<DamageByAttack, RadiusRange, Stuns>;
//
//     struct DarkBallSkillDataConfigItem : SkillRow<DamageByAttack>  // and what only this one has
//     {
//         bool canCritOnBurnedEnemy = false;
//
//         FIELDS_OF(SkillRow, canCritOnBurnedEnemy)
//     };
template<class... Columns> struct SkillRow : SkillDataConfigItem, Columns...
{
    StatusEffectModels BuffStatusEffectModels() const override
    {
        StatusEffectModels effects;
        (AddOnFriend<Columns>(effects), ...);
        return effects;
    }
    StatusEffectModels DamageStatusEffectModels() const override
    {
        StatusEffectModels effects;
        (AddOnHit<Columns>(effects), ...);
        return effects;
    }
    void Describe(Fields& f) override
    {
        SkillDataConfigItem::Describe(f);
        (Columns::Describe(f), ...);
    }

private:
    template<class C> void AddOnFriend(StatusEffectModels& effects) const
    {
        if constexpr (requires(const C& columns) { columns.OnFriend(); })
            Add(effects, C::OnFriend(), requires { C::IS_ALWAYS; });
    }
    template<class C> void AddOnHit(StatusEffectModels& effects) const
    {
        if constexpr (requires(const C& columns) { columns.OnHit(); })
            Add(effects, C::OnHit(), requires { C::IS_ALWAYS; });
    }
};

// Marks an effect that the skill is there for. Other effects are left out when their duration is 0; for this one, a
// duration of 0 is a mistake in the table.
template<class Columns> struct Always : Columns
{
    static constexpr bool IS_ALWAYS = true;
};

// A set of one column.
#define SKILL_COLUMN(Name, Type, column)                                                                               \
    struct Name                                                                                                        \
    {                                                                                                                  \
        Type column = {};                                                                                              \
        FIELDS(column)                                                                                                 \
    };

// How hard, where and when

// The tables have two names for each of these. Skills that call Factor() and Radius() take either.

struct DamageByAttack
{
    float damageByAttackPercent = 0;

    float Factor() const { return damageByAttackPercent; }
    FIELDS(damageByAttackPercent)
};
struct DamageFactor
{
    float damageFactorValue = 0;

    float Factor() const { return damageFactorValue; }
    FIELDS(damageFactorValue)
};
struct RadiusRange
{
    int32_t radiusRange = 0;

    float Radius() const { return float(radiusRange); }
    FIELDS(radiusRange)
};
struct RadiusAoe
{
    float radiusAoe = 0;

    float Radius() const { return radiusAoe; }
    FIELDS(radiusAoe)
};

SKILL_COLUMN(WaveDamages, float, damageOneWaveByAttackPercent)
SKILL_COLUMN(InAngle, float, angleCone)
SKILL_COLUMN(Flies, float, projectileDistance)
SKILL_COLUMN(Warns, float, warningDuration)
SKILL_COLUMN(Refreshes, bool, canRefreshCoolDown)
SKILL_COLUMN(Drains, float, healingValueByAttackPercent)

// For those who are hit

struct Bleeds
{
    float bleedDamageByAttackPercent = 0, bleedDamageDuration = 0;

    StatusEffectModel OnHit() const
    {
        return {StatusEffectType::BleedAttack, bleedDamageByAttackPercent, bleedDamageDuration};
    }
    FIELDS(bleedDamageByAttackPercent, bleedDamageDuration)
};

struct Burns
{
    float burnDamageByAttackPercent = 0, burnDamageDuration = 0;

    StatusEffectModel OnHit() const
    {
        return {StatusEffectType::BurnAttack, burnDamageByAttackPercent, burnDamageDuration};
    }
    FIELDS(burnDamageByAttackPercent, burnDamageDuration)
};

struct Poisons
{
    float poisonDamageByAttackPercent = 0, poisonDamageDuration = 0;

    StatusEffectModel OnHit() const
    {
        return {StatusEffectType::PoisonAttack, poisonDamageByAttackPercent, poisonDamageDuration};
    }
    FIELDS(poisonDamageByAttackPercent, poisonDamageDuration)
};

struct Chills
{
    float chillSlowValueByPercent = 0, chillDuration = 0, freezeDuration = 0;

    StatusEffectModel OnHit() const { return {StatusEffectType::Chill, chillSlowValueByPercent, chillDuration}; }
    FIELDS(chillSlowValueByPercent, chillDuration, freezeDuration)
};

struct Slows
{
    float slowDecreasedByPercent = 0, slowDuration = 0;

    StatusEffectModel OnHit() const { return {StatusEffectType::Slow, slowDecreasedByPercent, slowDuration}; }
    FIELDS(slowDecreasedByPercent, slowDuration)
};

struct Stuns
{
    float stunDuration = 0;

    StatusEffectModel OnHit() const { return {StatusEffectType::Stun, 0, stunDuration}; }
    FIELDS(stunDuration)
};

struct KnocksUp
{
    float knockUpHeight = 0, knockUpVelocity = 0;

    StatusEffectModel OnHit() const
    {
        return {
            .statusEffectType = StatusEffectType::KnockUp, .amount = knockUpHeight, .knockUpVelocity = knockUpVelocity};
    }
    FIELDS(knockUpHeight, knockUpVelocity)
};

// For friends

SKILL_COLUMN(Receivers, int32_t, maxReceivers)

struct Heals
{
    float hpIncreaseByAttackPercent = 0;

    StatusEffectModel OnFriend() const { return {StatusEffectType::HealAttack, hpIncreaseByAttackPercent}; }
    FIELDS(hpIncreaseByAttackPercent)
};

struct HealsSlowly
{
    float healingByAttackPercent = 0, healingDuration = 0;

    StatusEffectModel OnFriend() const
    {
        return {StatusEffectType::HealingAttackDuration, healingByAttackPercent, healingDuration};
    }
    FIELDS(healingByAttackPercent, healingDuration)
};

struct Cleanses
{
    bool canRemoveAllNegativeEffect = false;

    StatusEffectModel OnFriend() const
    {
        return {canRemoveAllNegativeEffect ? StatusEffectType::NegativeStatusEffectRemove : StatusEffectType::None};
    }
    FIELDS(canRemoveAllNegativeEffect)
};

struct Quickens
{
    float attackSpeedIncreasePercent = 0, attackSpeedIncreaseDuration = 0;

    StatusEffectModel OnFriend() const
    {
        return {StatusEffectType::Quick, attackSpeedIncreasePercent, attackSpeedIncreaseDuration};
    }
    FIELDS(attackSpeedIncreasePercent, attackSpeedIncreaseDuration)
};

struct Hastens
{
    float moveSpeedIncreasePercent = 0, moveSpeedIncreaseDuration = 0;

    StatusEffectModel OnFriend() const
    {
        return {StatusEffectType::Haste, moveSpeedIncreasePercent, moveSpeedIncreaseDuration};
    }
    FIELDS(moveSpeedIncreasePercent, moveSpeedIncreaseDuration)
};
