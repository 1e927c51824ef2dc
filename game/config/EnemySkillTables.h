/*
 * Declares the table rows of enemy and boss skills, each as a type that holds the numbers for one
 * kind of skill. Most are aliases that combine column groups through SkillRow, and a group
 * declared here serves where the common ones do not fit. Rows with single columns of their own
 * derive from SkillRow or directly from SkillDataConfigItem. Apart from the freeze of the ice
 * splitter, the structs here hold plain data.
 */
#pragma once

#include "game/config/SkillColumns.h"

// The columns that each skill of enemies and bosses adds to its rows.

struct RushAttackSkillDataConfigItem : SkillDataConfigItem
{
    float warningDuration = 0, rushRange = 0, rushDuration = 0;
    int32_t numberOfRushTimes = 0;
    bool stopRushingAfterHitTarget = false;
    float damageFactorValue = 0;

    // A new column needs both a member and an entry in this list.
    FIELDS_OF(SkillDataConfigItem, warningDuration, rushRange, rushDuration, numberOfRushTimes,
              stopRushingAfterHitTarget, damageFactorValue)
};

// Two skills use this group, so a column added here appears in the rows of both.
struct FlailColumns
{
    int32_t numberOfFlails = 0;
    float delayBetweenFlails = 0;
    std::string flailPrefabNames;
    float flailDamageFactorValue = 0;

    FIELDS(numberOfFlails, delayBetweenFlails, flailPrefabNames, flailDamageFactorValue)
};
using SpawnFlailSkillDataConfigItem = SkillRow<FlailColumns>;
using ChiwiStrikeSkillDataConfigItem = SkillRow<Flies, DamageFactor>;
using SwampKingFirstSkillDataConfigItem = SkillRow<DamageByAttack, RadiusRange, Warns>;
using SwampKingSecondSkillDataConfigItem = SkillRow<DamageByAttack, RadiusRange, KnocksUp, Warns>;
using SpawnDarkFlailSkillDataConfigItem = SkillRow<FlailColumns>;
using MultiPawSkillDataConfigItem = SkillRow<DamageByAttack, RadiusRange, InAngle, Warns>;

// Stands beside WaveDamages in the only row that uses it.
struct ClawColumns
{
    float width = 0, height = 0, duration = 0, timeStepWave = 0;

    FIELDS(width, height, duration, timeStepWave)
};
using DeathClawsSkillDataConfigItem = SkillRow<WaveDamages, ClawColumns, Warns, Bleeds>;
using SwingSkillDataConfigItem = SkillRow<DamageByAttack, RadiusRange, InAngle, Warns, KnocksUp>;
using EarthShakeSkillDataConfigItem = SkillRow<DamageByAttack, RadiusRange, Warns, Stuns>;
using GoldenMimicFirstSkillDataConfigItem = SkillRow<DamageByAttack, RadiusRange, Stuns>;

struct TravelColumns
{
    // The distance is a whole number while the duration may have a fraction.
    int32_t travelDistance = 0;
    float travelDuration = 0;

    FIELDS(travelDistance, travelDuration)
};
using GoldenMimicSecondSkillDataConfigItem = SkillRow<DamageByAttack, TravelColumns, KnocksUp>;
using SmashSkillDataConfigItem = SkillRow<DamageByAttack, RadiusRange, InAngle, Warns, KnocksUp, Slows>;
using CollapseSkillDataConfigItem = SkillRow<DamageByAttack, Warns>;
using SnowBallSkillDataConfigItem = SkillRow<DamageByAttack, Chills, Warns>;

struct IceSplitterSkillDataConfigItem : SkillRow<DamageByAttack>
{
    float width = 0, height = 0, warningDuration = 0, freezeDuration = 0;

    // The freeze takes its length from the row and has no strength of its own, hence the amount 0.
    StatusEffectModels DamageStatusEffectModels() const override { return Lasting({{Freeze, 0, freezeDuration}}); }
    FIELDS_OF(SkillRow, width, height, warningDuration, freezeDuration)
};

struct FireBallSkillDataConfigItem : SkillRow<WaveDamages>
{
    // Radius and warning time are members of this row, not the groups RadiusRange and Warns, so
    // changes to those groups do not reach it.
    float radiusRange = 0, duration = 0, timeStepWave = 0, warningDuration = 0;

    FIELDS_OF(SkillRow, radiusRange, duration, timeStepWave, warningDuration)
};

using EndOfAnEraSkillDataConfigItem = SkillRow<DamageByAttack, RadiusRange, InAngle, Warns, Burns>;
