/*
 * Strikes the target's place with waves of arrows or one wide bolt, or strikes the target alone
 * and heals the caster. The area skills read the position once and keep it, so a target that walks
 * on can leave the area before later waves land. The rain runs detached from the cast, and each
 * wave is a task of its own.
 */
#include "game/config/HeroSkillTables.h"
#include "game/entities/Effects.h"
#include "game/skills/SkillLists.h"

// Skills that come down on the place where the target stands.
namespace
{
class RainOfArrowSkillAction : public SkillActionOf<RainOfArrowSkillDataConfigItem>
{
    static constexpr int WAVES = 3;
    static constexpr int64_t FALL = 300;  // milliseconds until a wave lands

    using SkillActionOf::SkillActionOf;
    Task<> ExecuteActionAsync(CancelToken token) override { return Play(SkillActionPhase::Cast, token); }
    void TriggerCastPointOperation(CancelToken token) override { Rain(TargetPosition(), token).Forget(); }
    Task<> Rain(Vec2 at, CancelToken token)
    {
        for (int i = 0; i < WAVES; i++)
        {
            PlaySoundSkill();
            // Not awaited, or the fall would add to the step. With a step of 0.5 seconds, waves
            // start at 0, 500 and 1000 milliseconds and land at 300, 800 and 1300.
            Wave(at, token).Forget();
            co_await Delay(int64_t(row.timeStepWave * 1000), token);
        }
    }
    Task<> Wave(Vec2 at, CancelToken token)
    {
        Effects::Show("1015_projectile_skill2", at);
        co_await Delay(FALL, token);
        auto blow = Blow(row.damageOneWaveByAttackPercent);
        // Without a chill duration the freeze is 0, whatever the row's freezeDuration says.
        blow.freezeOnThirdChill = row.chillDuration > 0 ? row.freezeDuration : 0;
        blow.InCircle(at, row.radiusAoe);
    }
};

class LightningHugeSkillAction : public SkillActionOf<LightningHugeSkillDataConfigItem>
{
    using SkillActionOf::SkillActionOf;
    void TriggerCastPointOperation(CancelToken) override
    {
        Vec2 at = TargetPosition();
        Effects::Show("1019_projectile_skill2", at);
        Blow(row.damageByAttackPercent).InCircle(at, row.radiusAoe);
    }
};

// Hits only the target; part of the damage heals the caster.
class PunishmentLightSkillAction : public SkillActionOf<PunishmentLightSkillDataConfigItem>
{
    using SkillActionOf::SkillActionOf;
    void TriggerCastPointOperation(CancelToken) override
    {
        Effects::Show("1024_vfx_skill1", TargetPosition());
        // The effect shows even without a target, but the blow and the healing need one. A blow
        // that reports 200 damage heals 20 at a restoreHealPercent of 0.1.
        if (auto* target = Target())
            HealCaster(Blow(row.damageByAttackPercent).At(*target).damage * row.restoreHealPercent);
    }
};
}

SkillList SkyfallSkills()
{
    return {SKILL(RainOfArrow), SKILL(LightningHuge), SKILL(PunishmentLight)};
}
