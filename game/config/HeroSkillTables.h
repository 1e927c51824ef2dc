/*
 * Declares the table rows of hero skills, one type for each skill. Simple skills are aliases that
 * combine column groups through SkillRow; skills with special numbers derive from such a row, or
 * directly from SkillDataConfigItem, and add members. Some rows also turn their columns into
 * status effects by overriding BuffStatusEffectModels or DamageStatusEffectModels, so code that
 * applies a skill can ask for the effects without knowing the row's type. Where a row has no such
 * override, its added members are plain numbers for the skill's own code.
 */
#pragma once

#include "game/config/SkillColumns.h"

// The columns that each skill of the heroes adds to its rows.

using HeavyStrikeSkillDataConfigItem = SkillRow<DamageFactor>;

using EncourageSkillDataConfigItem = SkillRow<Receivers, Always<Quickens>, Always<Hastens>>;
using CarpenterSkillDataConfigItem = SkillRow<>;

using AxeStrikeSkillDataConfigItem = SkillRow<DamageFactor>;

using TreasureHunterSkillDataConfigItem = SkillRow<>;
using StrongBodySkillDataConfigItem = SkillRow<>;
using HealingHandSkillDataConfigItem = SkillRow<Heals>;
using SharedKnowledgeSkillDataConfigItem = SkillRow<>;
using WhirlStrikeSkillDataConfigItem = SkillRow<Flies, DamageFactor, KnocksUp>;

struct WindStepSkillDataConfigItem : SkillDataConfigItem
{
    // The damage factor is a member of this row and not the group DamageFactor that the strikes
    // above use.
    float strikeRange = 0, strikeDuration = 0, damageFactorValue = 0;
    int32_t numberOfStrikeTimes = 0;
    float delayBetweenStrikes = 0;

    FIELDS_OF(SkillDataConfigItem, strikeRange, strikeDuration, damageFactorValue, numberOfStrikeTimes,
              delayBetweenStrikes)
};

using PikeThrustSkillDataConfigItem = SkillRow<DamageFactor, Bleeds>;

using ArmyTrainingSkillDataConfigItem = SkillRow<>;
using MultiShotSkillDataConfigItem = SkillRow<DamageByAttack, Poisons>;
using SteadyAimSkillDataConfigItem = SkillRow<>;
using EnrageSkillDataConfigItem = SkillRow<DamageByAttack, RadiusRange, Refreshes>;

struct CallOfTheMoonSkillDataConfigItem : SkillRow<Receivers>
{
    float critChanceIncreasePercent = 0, critChanceIncreaseDuration = 0;

    // The override does not call the base, so buffs from a column group added to this row later
    // would have to be merged in here.
    StatusEffectModels BuffStatusEffectModels() const override
    {
        return Lasting({{CritChanceBuff, critChanceIncreasePercent, critChanceIncreaseDuration}});
    }
    // Within the struct, SkillRow without arguments means this row's own base, here
    // SkillRow<Receivers>.
    FIELDS_OF(SkillRow, critChanceIncreasePercent, critChanceIncreaseDuration)
};

struct HealingOrbSkillDataConfigItem : SkillRow<Heals>
{
    int32_t numberHeroHealing = 0;
    float rateNumberHeroHealing = 0;

    FIELDS_OF(SkillRow, numberHeroHealing, rateNumberHeroHealing)
};

using NatureBlessingSkillDataConfigItem = SkillRow<Heals>;
using FireBurstSkillDataConfigItem = SkillRow<DamageByAttack>;
using HeadShotSkillDataConfigItem = SkillRow<DamageByAttack, Always<Stuns>>;
using FireBlastSkillDataConfigItem = SkillRow<DamageByAttack, Stuns>;
using ScorchedEarthSkillDataConfigItem = SkillRow<DamageByAttack, RadiusRange, Always<Burns>>;

struct LightningBoltSkillDataConfigItem : SkillDataConfigItem
{
    // The damage is counted for one lightning, not for the whole cast.
    float damageOneLightningByAttackPercent = 0;
    int32_t maxTarget = 0;

    FIELDS_OF(SkillDataConfigItem, damageOneLightningByAttackPercent, maxTarget)
};

using BatSwarmSkillDataConfigItem = SkillRow<DamageByAttack, RadiusAoe, InAngle, Drains, Refreshes>;

struct BattleEndureSkillDataConfigItem : SkillRow<DamageByAttack, RadiusAoe>
{
    // Unlike in ProvokeSkillDataConfigItem, the row does not turn these two into a status effect.
    float increaseDamageReductionByPercent = 0, increaseDamageReductionDuration = 0;

    FIELDS_OF(SkillRow, increaseDamageReductionByPercent, increaseDamageReductionDuration)
};

using BloodyNightmareSkillDataConfigItem = SkillRow<DamageByAttack, RadiusAoe, Drains, Bleeds>;

struct BraveHeartSkillDataConfigItem : SkillRow<Receivers>
{
    float attackIncreaseValue = 0, attackIncreaseDuration = 0;

    StatusEffectModels DamageStatusEffectModels() const override
    {
        // The test is on the amount alone: 0 gives an empty list whatever the duration, while 20
        // for 5 gives one AttackBuff with these numbers. Both branches name the type because a
        // bare brace list cannot be an operand of the conditional operator.
        return attackIncreaseValue > 0 ? StatusEffectModels{{AttackBuff, attackIncreaseValue, attackIncreaseDuration}}
                                       : StatusEffectModels();
    }
    FIELDS_OF(SkillRow, attackIncreaseValue, attackIncreaseDuration)
};

struct CleaveSkillDataConfigItem : SkillRow<DamageByAttack, RadiusRange, InAngle>
{
    // A plain column; the row makes no status effect of it.
    float lifeStealPercent = 0;

    FIELDS_OF(SkillRow, lifeStealPercent)
};

struct CycloneSkillDataConfigItem : SkillRow<DamageByAttack>
{
    // The radius is a member here and not the group RadiusAoe, so code written for that group does
    // not fit this row.
    float increasedDamageReduction = 0, radiusAoe = 0, tauntDuration = 0, activeDuration = 0, timeStep = 0,
          detectRangeOnDealingDamage = 0;

    FIELDS_OF(SkillRow, increasedDamageReduction, radiusAoe, tauntDuration, activeDuration, timeStep,
              detectRangeOnDealingDamage)
};

struct DarkBallSkillDataConfigItem : SkillRow<DamageByAttack>
{
    // Off by default, so a row has to switch it on.
    bool canCritOnBurnedEnemy = false;

    FIELDS_OF(SkillRow, canCritOnBurnedEnemy)
};

// Takes the place of DamageByAttack in its row, as the damage here is counted for a single
// projectile.
struct BarrageColumns
{
    float damageOneProjectileByAttackPercent = 0, step_duration_projectile = 0;

    FIELDS(damageOneProjectileByAttackPercent, step_duration_projectile)
};
using DarkBarrageSkillDataConfigItem = SkillRow<BarrageColumns, Burns>;

struct FlurryOfKnivesSkillDataConfigItem : SkillRow<DamageByAttack, RadiusAoe>
{
    bool canCritOnBleedEnemy = false;

    FIELDS_OF(SkillRow, canCritOnBleedEnemy)
};

struct GoddessAuraSkillDataConfigItem : SkillDataConfigItem
{
    // Damage and healing are both given for one wave, each as a percentage based on attack.
    float damageOneWaveByAttackPercent = 0, healingOneWaveByAttackByPercent = 0, radiusAoe = 0,
          increaseFixedDamageReduction = 0, activeDuration = 0;

    FIELDS_OF(SkillDataConfigItem, damageOneWaveByAttackPercent, healingOneWaveByAttackByPercent, radiusAoe,
              increaseFixedDamageReduction, activeDuration)
};

using GroundSlamSkillDataConfigItem = SkillRow<DamageByAttack, RadiusRange, Stuns>;
using HammerSlamSkillDataConfigItem = SkillRow<DamageByAttack, RadiusRange, Stuns>;
using HealingMagicSkillDataConfigItem = SkillRow<Receivers, HealsSlowly>;
using KitsuneBlessSkillDataConfigItem = SkillRow<Receivers, Heals, Cleanses>;

struct KitsuneReincarnationSkillDataConfigItem : SkillRow<Receivers>
{
    float receivedMaxHpPercent = 0;

    FIELDS_OF(SkillRow, receivedMaxHpPercent)
};

using LightningHugeSkillDataConfigItem = SkillRow<DamageByAttack, RadiusAoe, Stuns>;
using MysticSpellSkillDataConfigItem = SkillRow<Quickens, Hastens>;
using PandemicEndSkillDataConfigItem = SkillRow<DamageByAttack, Poisons, Slows>;

// Declares a column group with a single member, for use in SkillRow like the larger groups.
SKILL_COLUMN(FlaskColumns, int32_t, maxProjectile)
using PoisonousFlaskSkillDataConfigItem = SkillRow<DamageByAttack, FlaskColumns, Poisons>;
using PowerShotSkillDataConfigItem = SkillRow<DamageByAttack, Flies, Chills>;
using PraySkillDataConfigItem = SkillRow<RadiusAoe, HealsSlowly>;

struct ProvokeSkillDataConfigItem : SkillDataConfigItem
{
    float radiusAoe = 0, increaseDamageReductionByPercentMySelf = 0, increaseDamageReductionDurationMySelf = 0,
          tauntDuration = 0;

    // Covers only the damage reduction of the caster. The taunt stays a plain column, so its
    // duration does not show up among the buffs.
    StatusEffectModels BuffStatusEffectModels() const override
    {
        return Lasting(
            {{DamageReductionBuff, increaseDamageReductionByPercentMySelf, increaseDamageReductionDurationMySelf}});
    }
    FIELDS_OF(SkillDataConfigItem, radiusAoe, increaseDamageReductionByPercentMySelf,
              increaseDamageReductionDurationMySelf, tauntDuration)
};

struct PunishmentLightSkillDataConfigItem : SkillRow<DamageByAttack, Stuns>
{
    // Separate from the group Heals, which this row does not contain.
    float restoreHealPercent = 0;

    FIELDS_OF(SkillRow, restoreHealPercent)
};

using PurificationSkillDataConfigItem = SkillRow<RadiusAoe, HealsSlowly, Cleanses>;

// Only the time between waves is added; damage, radius and chill come from the other groups of the
// row.
SKILL_COLUMN(RainColumns, float, timeStepWave)
using RainOfArrowSkillDataConfigItem = SkillRow<WaveDamages, RadiusAoe, RainColumns, Chills>;

struct ShurikenThrowSkillDataConfigItem : SkillRow<DamageByAttack, Bleeds>
{
    // Is not part of the bleeding that the group Bleeds describes, but a number for hits on
    // enemies that already bleed.
    float increaseDamageWithBleedEnemy = 0;
    int32_t range = 0;  // has no effect, as castRange counts

    FIELDS_OF(SkillRow, increaseDamageWithBleedEnemy, OPTIONAL, range)
};

struct SmokeBombSkillDataConfigItem : SkillRow<Receivers>
{
    float evasionIncreasePercent = 0, evasionIncreaseDuration = 0;

    StatusEffectModels BuffStatusEffectModels() const override
    {
        // Returned directly and not through Lasting, so the list has one entry even when both
        // columns are 0.
        return {{EvasionBuff, evasionIncreasePercent, evasionIncreaseDuration}};
    }
    FIELDS_OF(SkillRow, evasionIncreasePercent, evasionIncreaseDuration)
};

using SpearThrowSkillDataConfigItem = SkillRow<DamageByAttack, Flies>;

struct WeaknessStrikeSkillDataConfigItem : SkillDataConfigItem
{
    float damageByAttackPercent = 0, bleedDamageByAttackPercent = 0, bleedDamageDuration = 0, canBleedRate = 0;

    StatusEffectModels DamageStatusEffectModels() const override
    {
        // The fourth value is the rate at which the bleeding occurs; the other effects in these
        // rows leave it at its default.
        return Lasting({{BleedAttack, bleedDamageByAttackPercent, bleedDamageDuration, canBleedRate}});
    }
    FIELDS_OF(SkillDataConfigItem, damageByAttackPercent, bleedDamageByAttackPercent, bleedDamageDuration, canBleedRate)
};

using SwipeKickSkillDataConfigItem = SkillRow<DamageByAttack, RadiusRange, InAngle, Refreshes>;
using SlamSkillDataConfigItem = SkillRow<DamageByAttack, RadiusRange, InAngle, Stuns>;

using BurningStrikeSkillDataConfigItem = SkillRow<DamageByAttack, Burns>;

struct FocusDefenseSkillDataConfigItem : SkillRow<Receivers>
{
    // One duration serves both reductions, so they cannot be given different lengths in the table.
    float increaseDamageReductionByPercent = 0, increaseFixedDamageReductionByValue = 0,
          increaseDamageReductionDuration = 0;

    StatusEffectModels BuffStatusEffectModels() const override
    {
        // The fixed reduction comes first here but second among the columns. Both amounts are
        // floats, so swapping them would still compile and give each buff the other's number.
        return Lasting(
            {{FixedDamageReductionBuff, increaseFixedDamageReductionByValue, increaseDamageReductionDuration},
             {DamageReductionBuff, increaseDamageReductionByPercent, increaseDamageReductionDuration}});
    }
    FIELDS_OF(SkillRow, increaseDamageReductionByPercent, increaseFixedDamageReductionByValue,
              increaseDamageReductionDuration)
};

// The skill has two kinds of hit, leap and scratch, each with its own damage in place of one
// DamageByAttack.
struct MadnessColumns
{
    float leapDamageByAttackPercent = 0, scratchDamageByAttackPercent = 0;

    FIELDS(leapDamageByAttackPercent, scratchDamageByAttackPercent)
};
using MadnessSkillDataConfigItem = SkillRow<MadnessColumns, RadiusRange, InAngle, Always<Bleeds>>;

struct FrenzySkillDataConfigItem : SkillDataConfigItem
{
    float applyAffectDuration = 0, increaseAttackSpeedByPercent = 0, increaseAttackDamageByPercent = 0,
          increaseLifeStealByPercent = 0;

    StatusEffectModels BuffStatusEffectModels() const override
    {
        // All three increases travel in a single Berserker effect and share one duration, with
        // attack speed as its main amount. The members are named because the last two are not
        // among the leading ones that the other rows fill by position; the names must keep the
        // order in which the effect type declares them.
        return {{.statusEffectType = Berserker,
                 .amount = increaseAttackSpeedByPercent,
                 .duration = applyAffectDuration,
                 .increasedAttackDamage = increaseAttackDamageByPercent,
                 .increasedLifeSteal = increaseLifeStealByPercent}};
    }
    FIELDS_OF(SkillDataConfigItem, applyAffectDuration, increaseAttackSpeedByPercent, increaseAttackDamageByPercent,
              increaseLifeStealByPercent)
};
