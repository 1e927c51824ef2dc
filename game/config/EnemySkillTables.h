#pragma once

#include "game/config/SkillTables.h"

// What each skill of enemies and bosses adds to its rows.

struct RushAttackSkillDataConfigItem : SkillDataConfigItem
{
    float warningDuration = 0, rushRange = 0, rushDuration = 0;
    int32_t numberOfRushTimes = 0;
    bool stopRushingAfterHitTarget = false;
    float damageFactorValue = 0;

    MORE_FIELDS(SkillDataConfigItem, warningDuration, rushRange, rushDuration, numberOfRushTimes,
                stopRushingAfterHitTarget, damageFactorValue)
};

struct SpawnFlailSkillDataConfigItem : SkillDataConfigItem
{
    int32_t numberOfFlails = 0;
    float delayBetweenFlails = 0;
    std::string flailPrefabNames;
    float flailDamageFactorValue = 0;

    MORE_FIELDS(SkillDataConfigItem, numberOfFlails, delayBetweenFlails, flailPrefabNames, flailDamageFactorValue)
};

struct ChiwiStrikeSkillDataConfigItem : SkillDataConfigItem
{
    float projectileDistance = 0, damageFactorValue = 0;

    MORE_FIELDS(SkillDataConfigItem, projectileDistance, damageFactorValue)
};

struct SwampKingFirstSkillDataConfigItem : SkillDataConfigItem
{
    float damageByAttackPercent = 0;
    int32_t radiusRange = 0;
    float warningDuration = 0;

    MORE_FIELDS(SkillDataConfigItem, damageByAttackPercent, radiusRange, warningDuration)
};

struct SwampKingSecondSkillDataConfigItem : SkillDataConfigItem
{
    float damageByAttackPercent = 0;
    int32_t radiusRange = 0;
    float knockUpHeight = 0, knockUpVelocity = 0, warningDuration = 0;

    StatusEffectModels DamageStatusEffectModels() const override { return {KnockUpBy(knockUpHeight, knockUpVelocity)}; }
    MORE_FIELDS(SkillDataConfigItem, damageByAttackPercent, radiusRange, knockUpHeight, knockUpVelocity,
                warningDuration)
};

struct SpawnDarkFlailSkillDataConfigItem : SkillDataConfigItem
{
    int32_t numberOfFlails = 0;
    float delayBetweenFlails = 0;
    std::string flailPrefabNames;
    float flailDamageFactorValue = 0;

    MORE_FIELDS(SkillDataConfigItem, numberOfFlails, delayBetweenFlails, flailPrefabNames, flailDamageFactorValue)
};

struct MultiPawSkillDataConfigItem : SkillDataConfigItem
{
    float damageByAttackPercent = 0;
    int32_t radiusRange = 0;
    float angleCone = 0, warningDuration = 0;

    MORE_FIELDS(SkillDataConfigItem, damageByAttackPercent, radiusRange, angleCone, warningDuration)
};

struct DeathClawsSkillDataConfigItem : SkillDataConfigItem
{
    float damageOneWaveByAttackPercent = 0, width = 0, height = 0, duration = 0, timeStepWave = 0, warningDuration = 0,
          bleedDamageByAttackPercent = 0, bleedDamageDuration = 0;

    StatusEffectModels DamageStatusEffectModels() const override
    {
        return Lasting({{BleedAttack, bleedDamageByAttackPercent, bleedDamageDuration}});
    }
    MORE_FIELDS(SkillDataConfigItem, damageOneWaveByAttackPercent, width, height, duration, timeStepWave,
                warningDuration, bleedDamageByAttackPercent, bleedDamageDuration)
};

struct SwingSkillDataConfigItem : SkillDataConfigItem
{
    float damageByAttackPercent = 0;
    int32_t radiusRange = 0;
    float angleCone = 0, warningDuration = 0, knockUpHeight = 0, knockUpVelocity = 0;

    StatusEffectModels DamageStatusEffectModels() const override { return {KnockUpBy(knockUpHeight, knockUpVelocity)}; }
    MORE_FIELDS(SkillDataConfigItem, damageByAttackPercent, radiusRange, angleCone, warningDuration, knockUpHeight,
                knockUpVelocity)
};

struct EarthShakeSkillDataConfigItem : SkillDataConfigItem
{
    float damageByAttackPercent = 0;
    int32_t radiusRange = 0;
    float warningDuration = 0, stunDuration = 0;

    StatusEffectModels DamageStatusEffectModels() const override { return Lasting({{Stun, 0, stunDuration}}); }
    MORE_FIELDS(SkillDataConfigItem, damageByAttackPercent, radiusRange, warningDuration, stunDuration)
};

struct GoldenMimicFirstSkillDataConfigItem : SkillDataConfigItem
{
    float damageByAttackPercent = 0;
    int32_t radiusRange = 0;
    float stunDuration = 0;

    StatusEffectModels DamageStatusEffectModels() const override { return Lasting({{Stun, 0, stunDuration}}); }
    MORE_FIELDS(SkillDataConfigItem, damageByAttackPercent, radiusRange, stunDuration)
};

struct GoldenMimicSecondSkillDataConfigItem : SkillDataConfigItem
{
    float damageByAttackPercent = 0;
    int32_t travelDistance = 0;
    float travelDuration = 0, knockUpHeight = 0, knockUpVelocity = 0;

    StatusEffectModels DamageStatusEffectModels() const override { return {KnockUpBy(knockUpHeight, knockUpVelocity)}; }
    MORE_FIELDS(SkillDataConfigItem, damageByAttackPercent, travelDistance, travelDuration, knockUpHeight,
                knockUpVelocity)
};

struct SmashSkillDataConfigItem : SkillDataConfigItem
{
    float damageByAttackPercent = 0;
    int32_t radiusRange = 0;
    float angleCone = 0, warningDuration = 0, knockUpHeight = 0, knockUpVelocity = 0, slowDecreasedByPercent = 0,
          slowDuration = 0;

    StatusEffectModels DamageStatusEffectModels() const override
    {
        auto effects = Lasting({{Slow, slowDecreasedByPercent, slowDuration}});
        effects.insert(effects.begin(), KnockUpBy(knockUpHeight, knockUpVelocity));
        return effects;
    }
    MORE_FIELDS(SkillDataConfigItem, damageByAttackPercent, radiusRange, angleCone, warningDuration, knockUpHeight,
                knockUpVelocity, slowDecreasedByPercent, slowDuration)
};

struct CollapseSkillDataConfigItem : SkillDataConfigItem
{
    float damageByAttackPercent = 0, warningDuration = 0;

    MORE_FIELDS(SkillDataConfigItem, damageByAttackPercent, warningDuration)
};

struct SnowBallSkillDataConfigItem : SkillDataConfigItem
{
    float damageByAttackPercent = 0, chillSlowValueByPercent = 0, chillDuration = 0, freezeDuration = 0,
          warningDuration = 0;

    StatusEffectModels DamageStatusEffectModels() const override
    {
        return Lasting({{Chill, chillSlowValueByPercent, chillDuration}});
    }
    MORE_FIELDS(SkillDataConfigItem, damageByAttackPercent, chillSlowValueByPercent, chillDuration, freezeDuration,
                warningDuration)
};

struct IceSplitterSkillDataConfigItem : SkillDataConfigItem
{
    float damageByAttackPercent = 0, width = 0, height = 0, warningDuration = 0, freezeDuration = 0;

    StatusEffectModels DamageStatusEffectModels() const override { return Lasting({{Freeze, 0, freezeDuration}}); }
    MORE_FIELDS(SkillDataConfigItem, damageByAttackPercent, width, height, warningDuration, freezeDuration)
};

struct FireBallSkillDataConfigItem : SkillDataConfigItem
{
    float damageOneWaveByAttackPercent = 0, radiusRange = 0, duration = 0, timeStepWave = 0, warningDuration = 0;

    MORE_FIELDS(SkillDataConfigItem, damageOneWaveByAttackPercent, radiusRange, duration, timeStepWave, warningDuration)
};

struct EndOfAnEraSkillDataConfigItem : SkillDataConfigItem
{
    float damageByAttackPercent = 0;
    int32_t radiusRange = 0;
    float angleCone = 0, warningDuration = 0, burnDamageByAttackPercent = 0, burnDamageDuration = 0;

    StatusEffectModels DamageStatusEffectModels() const override
    {
        return Lasting({{BurnAttack, burnDamageByAttackPercent, burnDamageDuration}});
    }
    MORE_FIELDS(SkillDataConfigItem, damageByAttackPercent, radiusRange, angleCone, warningDuration,
                burnDamageByAttackPercent, burnDamageDuration)
};
