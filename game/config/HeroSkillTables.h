#pragma once

#include "game/config/SkillTables.h"

// What each skill of the heroes adds to its rows.

struct HeavyStrikeSkillDataConfigItem : SkillDataConfigItem
{
    float damageFactorValue = 0;

    MORE_FIELDS(SkillDataConfigItem, damageFactorValue)
};

struct EncourageSkillDataConfigItem : SkillDataConfigItem
{
    int32_t maxReceivers = 0;
    float attackSpeedIncreasePercent = 0, attackSpeedIncreaseDuration = 0, moveSpeedIncreasePercent = 0,
          moveSpeedIncreaseDuration = 0;

    StatusEffectModels BuffStatusEffectModels() const override
    {
        return {{Quick, attackSpeedIncreasePercent, attackSpeedIncreaseDuration},
                {Haste, moveSpeedIncreasePercent, moveSpeedIncreaseDuration}};
    }
    MORE_FIELDS(SkillDataConfigItem, maxReceivers, attackSpeedIncreasePercent, attackSpeedIncreaseDuration,
                moveSpeedIncreasePercent, moveSpeedIncreaseDuration)
};

struct CarpenterSkillDataConfigItem : SkillDataConfigItem
{
};

struct AxeStrikeSkillDataConfigItem : SkillDataConfigItem
{
    float damageFactorValue = 0;

    MORE_FIELDS(SkillDataConfigItem, damageFactorValue)
};

struct TreasureHunterSkillDataConfigItem : SkillDataConfigItem
{
};

struct StrongBodySkillDataConfigItem : SkillDataConfigItem
{
};

struct HealingHandSkillDataConfigItem : SkillDataConfigItem
{
    float hpIncreaseByAttackPercent = 0;

    StatusEffectModels BuffStatusEffectModels() const override { return {{HealAttack, hpIncreaseByAttackPercent}}; }
    MORE_FIELDS(SkillDataConfigItem, hpIncreaseByAttackPercent)
};

struct SharedKnowledgeSkillDataConfigItem : SkillDataConfigItem
{
};

struct WhirlStrikeSkillDataConfigItem : SkillDataConfigItem
{
    float projectileDistance = 0, damageFactorValue = 0, knockUpHeight = 0, knockUpVelocity = 0;

    StatusEffectModels DamageStatusEffectModels() const override { return {KnockUpBy(knockUpHeight, knockUpVelocity)}; }
    MORE_FIELDS(SkillDataConfigItem, projectileDistance, damageFactorValue, knockUpHeight, knockUpVelocity)
};

struct WindStepSkillDataConfigItem : SkillDataConfigItem
{
    float strikeRange = 0, strikeDuration = 0, damageFactorValue = 0;
    int32_t numberOfStrikeTimes = 0;
    float delayBetweenStrikes = 0;

    MORE_FIELDS(SkillDataConfigItem, strikeRange, strikeDuration, damageFactorValue, numberOfStrikeTimes,
                delayBetweenStrikes)
};

struct PikeThrustSkillDataConfigItem : SkillDataConfigItem
{
    float damageFactorValue = 0, bleedDamageByAttackPercent = 0, bleedDamageDuration = 0;

    StatusEffectModels DamageStatusEffectModels() const override
    {
        return Lasting({{BleedAttack, bleedDamageByAttackPercent, bleedDamageDuration}});
    }
    MORE_FIELDS(SkillDataConfigItem, damageFactorValue, bleedDamageByAttackPercent, bleedDamageDuration)
};

struct ArmyTrainingSkillDataConfigItem : SkillDataConfigItem
{
};

struct MultiShotSkillDataConfigItem : SkillDataConfigItem
{
    float damageByAttackPercent = 0, poisonDamageByAttackPercent = 0, poisonDamageDuration = 0;

    StatusEffectModels DamageStatusEffectModels() const override
    {
        return Lasting({{PoisonAttack, poisonDamageByAttackPercent, poisonDamageDuration}});
    }
    MORE_FIELDS(SkillDataConfigItem, damageByAttackPercent, poisonDamageByAttackPercent, poisonDamageDuration)
};

struct SteadyAimSkillDataConfigItem : SkillDataConfigItem
{
};

struct EnrageSkillDataConfigItem : SkillDataConfigItem
{
    float damageByAttackPercent = 0;
    int32_t radiusRange = 0;
    bool canRefreshCoolDown = false;

    MORE_FIELDS(SkillDataConfigItem, damageByAttackPercent, radiusRange, canRefreshCoolDown)
};

struct CallOfTheMoonSkillDataConfigItem : SkillDataConfigItem
{
    int32_t maxReceivers = 0;
    float critChanceIncreasePercent = 0, critChanceIncreaseDuration = 0;

    StatusEffectModels BuffStatusEffectModels() const override
    {
        return Lasting({{CritChanceBuff, critChanceIncreasePercent, critChanceIncreaseDuration}});
    }
    MORE_FIELDS(SkillDataConfigItem, maxReceivers, critChanceIncreasePercent, critChanceIncreaseDuration)
};

struct HealingOrbSkillDataConfigItem : SkillDataConfigItem
{
    float hpIncreaseByAttackPercent = 0;
    int32_t numberHeroHealing = 0;
    float rateNumberHeroHealing = 0;

    StatusEffectModels BuffStatusEffectModels() const override { return {{HealAttack, hpIncreaseByAttackPercent}}; }
    MORE_FIELDS(SkillDataConfigItem, hpIncreaseByAttackPercent, numberHeroHealing, rateNumberHeroHealing)
};

struct NatureBlessingSkillDataConfigItem : SkillDataConfigItem
{
    float hpIncreaseByAttackPercent = 0;

    StatusEffectModels BuffStatusEffectModels() const override { return {{HealAttack, hpIncreaseByAttackPercent}}; }
    MORE_FIELDS(SkillDataConfigItem, hpIncreaseByAttackPercent)
};

struct FireBurstSkillDataConfigItem : SkillDataConfigItem
{
    float damageByAttackPercent = 0;

    MORE_FIELDS(SkillDataConfigItem, damageByAttackPercent)
};

struct HeadShotSkillDataConfigItem : SkillDataConfigItem
{
    float damageByAttackPercent = 0, stunDuration = 0;

    StatusEffectModels DamageStatusEffectModels() const override { return {{Stun, 0, stunDuration}}; }
    MORE_FIELDS(SkillDataConfigItem, damageByAttackPercent, stunDuration)
};

struct FireBlastSkillDataConfigItem : SkillDataConfigItem
{
    float damageByAttackPercent = 0, stunDuration = 0;

    StatusEffectModels DamageStatusEffectModels() const override { return Lasting({{Stun, 0, stunDuration}}); }
    MORE_FIELDS(SkillDataConfigItem, damageByAttackPercent, stunDuration)
};

struct ScorchedEarthSkillDataConfigItem : SkillDataConfigItem
{
    float damageByAttackPercent = 0;
    int32_t radiusRange = 0;
    float burnDamageByAttackPercent = 0, burnDamageDuration = 0;

    StatusEffectModels DamageStatusEffectModels() const override
    {
        return {{BurnAttack, burnDamageByAttackPercent, burnDamageDuration}};
    }
    MORE_FIELDS(SkillDataConfigItem, damageByAttackPercent, radiusRange, burnDamageByAttackPercent, burnDamageDuration)
};

struct LightningBoltSkillDataConfigItem : SkillDataConfigItem
{
    float damageOneLightningByAttackPercent = 0;
    int32_t maxTarget = 0;

    MORE_FIELDS(SkillDataConfigItem, damageOneLightningByAttackPercent, maxTarget)
};

struct BatSwarmSkillDataConfigItem : SkillDataConfigItem
{
    float damageByAttackPercent = 0, radiusAoe = 0, angleCone = 0, healingValueByAttackPercent = 0;
    bool canRefreshCoolDown = false;

    MORE_FIELDS(SkillDataConfigItem, damageByAttackPercent, radiusAoe, angleCone, healingValueByAttackPercent,
                canRefreshCoolDown)
};

struct BattleEndureSkillDataConfigItem : SkillDataConfigItem
{
    float damageByAttackPercent = 0, radiusAoe = 0, increaseDamageReductionByPercent = 0,
          increaseDamageReductionDuration = 0;

    MORE_FIELDS(SkillDataConfigItem, damageByAttackPercent, radiusAoe, increaseDamageReductionByPercent,
                increaseDamageReductionDuration)
};

struct BloodyNightmareSkillDataConfigItem : SkillDataConfigItem
{
    float damageByAttackPercent = 0, radiusAoe = 0, healingValueByAttackPercent = 0, bleedDamageByAttackPercent = 0,
          bleedDamageDuration = 0;

    StatusEffectModels DamageStatusEffectModels() const override
    {
        return Lasting({{BleedAttack, bleedDamageByAttackPercent, bleedDamageDuration}});
    }
    MORE_FIELDS(SkillDataConfigItem, damageByAttackPercent, radiusAoe, healingValueByAttackPercent,
                bleedDamageByAttackPercent, bleedDamageDuration)
};

struct BraveHeartSkillDataConfigItem : SkillDataConfigItem
{
    int32_t maxReceivers = 0;
    float attackIncreaseValue = 0, attackIncreaseDuration = 0;

    StatusEffectModels DamageStatusEffectModels() const override
    {
        return attackIncreaseValue > 0 ? StatusEffectModels{{AttackBuff, attackIncreaseValue, attackIncreaseDuration}}
                                       : StatusEffectModels();
    }
    MORE_FIELDS(SkillDataConfigItem, maxReceivers, attackIncreaseValue, attackIncreaseDuration)
};

struct CleaveSkillDataConfigItem : SkillDataConfigItem
{
    float damageByAttackPercent = 0;
    int32_t radiusRange = 0;
    float angleCone = 0, lifeStealPercent = 0;

    MORE_FIELDS(SkillDataConfigItem, damageByAttackPercent, radiusRange, angleCone, lifeStealPercent)
};

struct CycloneSkillDataConfigItem : SkillDataConfigItem
{
    float damageByAttackPercent = 0, increasedDamageReduction = 0, radiusAoe = 0, tauntDuration = 0, activeDuration = 0,
          timeStep = 0, detectRangeOnDealingDamage = 0;

    MORE_FIELDS(SkillDataConfigItem, damageByAttackPercent, increasedDamageReduction, radiusAoe, tauntDuration,
                activeDuration, timeStep, detectRangeOnDealingDamage)
};

struct DarkBallSkillDataConfigItem : SkillDataConfigItem
{
    float damageByAttackPercent = 0;
    bool canCritOnBurnedEnemy = false;

    MORE_FIELDS(SkillDataConfigItem, damageByAttackPercent, canCritOnBurnedEnemy)
};

struct DarkBarrageSkillDataConfigItem : SkillDataConfigItem
{
    float damageOneProjectileByAttackPercent = 0, step_duration_projectile = 0, burnDamageByAttackPercent = 0,
          burnDamageDuration = 0;

    StatusEffectModels DamageStatusEffectModels() const override
    {
        return Lasting({{BurnAttack, burnDamageByAttackPercent, burnDamageDuration}});
    }
    MORE_FIELDS(SkillDataConfigItem, damageOneProjectileByAttackPercent, step_duration_projectile,
                burnDamageByAttackPercent, burnDamageDuration)
};

struct FlurryOfKnivesSkillDataConfigItem : SkillDataConfigItem
{
    float damageByAttackPercent = 0, radiusAoe = 0;
    bool canCritOnBleedEnemy = false;

    MORE_FIELDS(SkillDataConfigItem, damageByAttackPercent, radiusAoe, canCritOnBleedEnemy)
};

struct GoddessAuraSkillDataConfigItem : SkillDataConfigItem
{
    float damageOneWaveByAttackPercent = 0, healingOneWaveByAttackByPercent = 0, radiusAoe = 0,
          increaseFixedDamageReduction = 0, activeDuration = 0;

    MORE_FIELDS(SkillDataConfigItem, damageOneWaveByAttackPercent, healingOneWaveByAttackByPercent, radiusAoe,
                increaseFixedDamageReduction, activeDuration)
};

struct GroundSlamSkillDataConfigItem : SkillDataConfigItem
{
    float damageByAttackPercent = 0;
    int32_t radiusRange = 0;
    float stunDuration = 0;

    StatusEffectModels DamageStatusEffectModels() const override { return Lasting({{Stun, 0, stunDuration}}); }
    MORE_FIELDS(SkillDataConfigItem, damageByAttackPercent, radiusRange, stunDuration)
};

struct HammerSlamSkillDataConfigItem : SkillDataConfigItem
{
    float damageByAttackPercent = 0;
    int32_t radiusRange = 0;
    float stunDuration = 0;

    StatusEffectModels DamageStatusEffectModels() const override { return Lasting({{Stun, 0, stunDuration}}); }
    MORE_FIELDS(SkillDataConfigItem, damageByAttackPercent, radiusRange, stunDuration)
};

struct HealingMagicSkillDataConfigItem : SkillDataConfigItem
{
    int32_t maxReceivers = 0;
    float healingByAttackPercent = 0, healingDuration = 0;

    StatusEffectModels BuffStatusEffectModels() const override
    {
        return Lasting({{HealingAttackDuration, healingByAttackPercent, healingDuration}});
    }
    MORE_FIELDS(SkillDataConfigItem, maxReceivers, healingByAttackPercent, healingDuration)
};

struct KitsuneBlessSkillDataConfigItem : SkillDataConfigItem
{
    int32_t maxReceivers = 0;
    float hpIncreaseByAttackPercent = 0;
    bool canRemoveAllNegativeEffect = false;

    StatusEffectModels BuffStatusEffectModels() const override
    {
        StatusEffectModels effects{{HealAttack, hpIncreaseByAttackPercent}};
        if (canRemoveAllNegativeEffect)
            effects.push_back({NegativeStatusEffectRemove});
        return effects;
    }
    MORE_FIELDS(SkillDataConfigItem, maxReceivers, hpIncreaseByAttackPercent, canRemoveAllNegativeEffect)
};

struct KitsuneReincarnationSkillDataConfigItem : SkillDataConfigItem
{
    int32_t maxReceivers = 0;
    float receivedMaxHpPercent = 0;

    MORE_FIELDS(SkillDataConfigItem, maxReceivers, receivedMaxHpPercent)
};

struct LightningHugeSkillDataConfigItem : SkillDataConfigItem
{
    float damageByAttackPercent = 0, radiusAoe = 0, stunDuration = 0;

    StatusEffectModels DamageStatusEffectModels() const override { return Lasting({{Stun, 0, stunDuration}}); }
    MORE_FIELDS(SkillDataConfigItem, damageByAttackPercent, radiusAoe, stunDuration)
};

struct MysticSpellSkillDataConfigItem : SkillDataConfigItem
{
    float attackSpeedIncreasePercent = 0, attackSpeedIncreaseDuration = 0, moveSpeedIncreasePercent = 0,
          moveSpeedIncreaseDuration = 0;

    StatusEffectModels BuffStatusEffectModels() const override
    {
        return Lasting({{Quick, attackSpeedIncreasePercent, attackSpeedIncreaseDuration},
                        {Haste, moveSpeedIncreasePercent, moveSpeedIncreaseDuration}});
    }
    MORE_FIELDS(SkillDataConfigItem, attackSpeedIncreasePercent, attackSpeedIncreaseDuration, moveSpeedIncreasePercent,
                moveSpeedIncreaseDuration)
};

struct PandemicEndSkillDataConfigItem : SkillDataConfigItem
{
    float damageByAttackPercent = 0, poisonDamageByAttackPercent = 0, poisonDamageDuration = 0,
          slowDecreasedByPercent = 0, slowDuration = 0;

    StatusEffectModels DamageStatusEffectModels() const override
    {
        return Lasting({{PoisonAttack, poisonDamageByAttackPercent, poisonDamageDuration},
                        {Slow, slowDecreasedByPercent, slowDuration}});
    }
    MORE_FIELDS(SkillDataConfigItem, damageByAttackPercent, poisonDamageByAttackPercent, poisonDamageDuration,
                slowDecreasedByPercent, slowDuration)
};

struct PoisonousFlaskSkillDataConfigItem : SkillDataConfigItem
{
    float damageByAttackPercent = 0;
    int32_t maxProjectile = 0;
    float poisonDamageByAttackPercent = 0, poisonDamageDuration = 0;

    StatusEffectModels DamageStatusEffectModels() const override
    {
        return Lasting({{PoisonAttack, poisonDamageByAttackPercent, poisonDamageDuration}});
    }
    MORE_FIELDS(SkillDataConfigItem, damageByAttackPercent, maxProjectile, poisonDamageByAttackPercent,
                poisonDamageDuration)
};

struct PowerShotSkillDataConfigItem : SkillDataConfigItem
{
    float damageByAttackPercent = 0, projectileDistance = 0, chillSlowValueByPercent = 0, chillDuration = 0,
          freezeDuration = 0;

    StatusEffectModels DamageStatusEffectModels() const override
    {
        return Lasting({{Chill, chillSlowValueByPercent, chillDuration}});
    }
    MORE_FIELDS(SkillDataConfigItem, damageByAttackPercent, projectileDistance, chillSlowValueByPercent, chillDuration,
                freezeDuration)
};

struct PraySkillDataConfigItem : SkillDataConfigItem
{
    float radiusAoe = 0, healingByAttackPercent = 0, healingDuration = 0;

    StatusEffectModels BuffStatusEffectModels() const override
    {
        return Lasting({{HealingAttackDuration, healingByAttackPercent, healingDuration}});
    }
    MORE_FIELDS(SkillDataConfigItem, radiusAoe, healingByAttackPercent, healingDuration)
};

struct ProvokeSkillDataConfigItem : SkillDataConfigItem
{
    float radiusAoe = 0, increaseDamageReductionByPercentMySelf = 0, increaseDamageReductionDurationMySelf = 0,
          tauntDuration = 0;

    StatusEffectModels BuffStatusEffectModels() const override
    {
        return Lasting(
            {{DamageReductionBuff, increaseDamageReductionByPercentMySelf, increaseDamageReductionDurationMySelf}});
    }
    MORE_FIELDS(SkillDataConfigItem, radiusAoe, increaseDamageReductionByPercentMySelf,
                increaseDamageReductionDurationMySelf, tauntDuration)
};

struct PunishmentLightSkillDataConfigItem : SkillDataConfigItem
{
    float damageByAttackPercent = 0, stunDuration = 0, restoreHealPercent = 0;

    StatusEffectModels DamageStatusEffectModels() const override { return Lasting({{Stun, 0, stunDuration}}); }
    MORE_FIELDS(SkillDataConfigItem, damageByAttackPercent, stunDuration, restoreHealPercent)
};

struct PurificationSkillDataConfigItem : SkillDataConfigItem
{
    float radiusAoe = 0, healingByAttackPercent = 0, healingDuration = 0;
    bool canRemoveAllNegativeEffect = false;

    StatusEffectModels BuffStatusEffectModels() const override
    {
        auto effects = Lasting({{HealingAttackDuration, healingByAttackPercent, healingDuration}});
        if (canRemoveAllNegativeEffect)
            effects.push_back({NegativeStatusEffectRemove});
        return effects;
    }
    MORE_FIELDS(SkillDataConfigItem, radiusAoe, healingByAttackPercent, healingDuration, canRemoveAllNegativeEffect)
};

struct RainOfArrowSkillDataConfigItem : SkillDataConfigItem
{
    float damageOneWaveByAttackPercent = 0, radiusAoe = 0, timeStepWave = 0, chillSlowValueByPercent = 0,
          chillDuration = 0, freezeDuration = 0;

    StatusEffectModels DamageStatusEffectModels() const override
    {
        return Lasting({{Chill, chillSlowValueByPercent, chillDuration}});
    }
    MORE_FIELDS(SkillDataConfigItem, damageOneWaveByAttackPercent, radiusAoe, timeStepWave, chillSlowValueByPercent,
                chillDuration, freezeDuration)
};

struct ShurikenThrowSkillDataConfigItem : SkillDataConfigItem
{
    float damageByAttackPercent = 0, bleedDamageByAttackPercent = 0, bleedDamageDuration = 0,
          increaseDamageWithBleedEnemy = 0;
    int32_t range = 0;  // without effect: castRange counts

    StatusEffectModels DamageStatusEffectModels() const override
    {
        return Lasting({{BleedAttack, bleedDamageByAttackPercent, bleedDamageDuration}});
    }
    MORE_FIELDS(SkillDataConfigItem, damageByAttackPercent, bleedDamageByAttackPercent, bleedDamageDuration,
                increaseDamageWithBleedEnemy, OPTIONAL, range)
};

struct SmokeBombSkillDataConfigItem : SkillDataConfigItem
{
    int32_t maxReceivers = 0;
    float evasionIncreasePercent = 0, evasionIncreaseDuration = 0;

    StatusEffectModels BuffStatusEffectModels() const override
    {
        return {{EvasionBuff, evasionIncreasePercent, evasionIncreaseDuration}};
    }
    MORE_FIELDS(SkillDataConfigItem, maxReceivers, evasionIncreasePercent, evasionIncreaseDuration)
};

struct SpearThrowSkillDataConfigItem : SkillDataConfigItem
{
    float damageByAttackPercent = 0, projectileDistance = 0;

    MORE_FIELDS(SkillDataConfigItem, damageByAttackPercent, projectileDistance)
};

struct WeaknessStrikeSkillDataConfigItem : SkillDataConfigItem
{
    float damageByAttackPercent = 0, bleedDamageByAttackPercent = 0, bleedDamageDuration = 0, canBleedRate = 0;

    StatusEffectModels DamageStatusEffectModels() const override
    {
        return Lasting({{BleedAttack, bleedDamageByAttackPercent, bleedDamageDuration, canBleedRate}});
    }
    MORE_FIELDS(SkillDataConfigItem, damageByAttackPercent, bleedDamageByAttackPercent, bleedDamageDuration,
                canBleedRate)
};

struct SwipeKickSkillDataConfigItem : SkillDataConfigItem
{
    float damageByAttackPercent = 0;
    int32_t radiusRange = 0;
    float angleCone = 0;
    bool canRefreshCoolDown = false;

    MORE_FIELDS(SkillDataConfigItem, damageByAttackPercent, radiusRange, angleCone, canRefreshCoolDown)
};

struct SlamSkillDataConfigItem : SkillDataConfigItem
{
    float damageByAttackPercent = 0;
    int32_t radiusRange = 0;
    float angleCone = 0, stunDuration = 0;

    StatusEffectModels DamageStatusEffectModels() const override { return Lasting({{Stun, 0, stunDuration}}); }
    MORE_FIELDS(SkillDataConfigItem, damageByAttackPercent, radiusRange, angleCone, stunDuration)
};

struct BurningStrikeSkillDataConfigItem : SkillDataConfigItem
{
    float damageByAttackPercent = 0, burnDamageByAttackPercent = 0, burnDamageDuration = 0;

    StatusEffectModels DamageStatusEffectModels() const override
    {
        return Lasting({{BurnAttack, burnDamageByAttackPercent, burnDamageDuration}});
    }
    MORE_FIELDS(SkillDataConfigItem, damageByAttackPercent, burnDamageByAttackPercent, burnDamageDuration)
};

struct FocusDefenseSkillDataConfigItem : SkillDataConfigItem
{
    int32_t maxReceivers = 0;
    float increaseDamageReductionByPercent = 0, increaseFixedDamageReductionByValue = 0,
          increaseDamageReductionDuration = 0;

    StatusEffectModels BuffStatusEffectModels() const override
    {
        return Lasting(
            {{FixedDamageReductionBuff, increaseFixedDamageReductionByValue, increaseDamageReductionDuration},
             {DamageReductionBuff, increaseDamageReductionByPercent, increaseDamageReductionDuration}});
    }
    MORE_FIELDS(SkillDataConfigItem, maxReceivers, increaseDamageReductionByPercent,
                increaseFixedDamageReductionByValue, increaseDamageReductionDuration)
};

struct MadnessSkillDataConfigItem : SkillDataConfigItem
{
    float leapDamageByAttackPercent = 0, scratchDamageByAttackPercent = 0;
    int32_t radiusRange = 0;
    float angleCone = 0, bleedDamageByAttackPercent = 0, bleedDamageDuration = 0;

    StatusEffectModels DamageStatusEffectModels() const override
    {
        return {{BleedAttack, bleedDamageByAttackPercent, bleedDamageDuration}};
    }
    MORE_FIELDS(SkillDataConfigItem, leapDamageByAttackPercent, scratchDamageByAttackPercent, radiusRange, angleCone,
                bleedDamageByAttackPercent, bleedDamageDuration)
};

struct FrenzySkillDataConfigItem : SkillDataConfigItem
{
    float applyAffectDuration = 0, increaseAttackSpeedByPercent = 0, increaseAttackDamageByPercent = 0,
          increaseLifeStealByPercent = 0;

    StatusEffectModels BuffStatusEffectModels() const override
    {
        return {{.statusEffectType = Berserker,
                 .amount = increaseAttackSpeedByPercent,
                 .duration = applyAffectDuration,
                 .increasedAttackDamage = increaseAttackDamageByPercent,
                 .increasedLifeSteal = increaseLifeStealByPercent}};
    }
    MORE_FIELDS(SkillDataConfigItem, applyAffectDuration, increaseAttackSpeedByPercent, increaseAttackDamageByPercent,
                increaseLifeStealByPercent)
};
