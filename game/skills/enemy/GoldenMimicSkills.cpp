/*
 * Strikes heroes with blows that do no damage, in a circle around the boss or along a leap. Both
 * skills get their blow from Shove. The circle falls at the cast point of the motion, while the
 * leap times itself by LandingTime and strikes again and again as the boss moves.
 */
#include "game/config/EnemySkillTables.h"
#include "game/skills/enemy/BossSkillAction.h"

// The Golden Mimic throws heroes about and hurts nobody. Its motion is the only warning.
namespace
{
template<class Row> class GoldenMimicSkillAction : public BossSkillActionOf<Row>
{
protected:
    using BossSkillActionOf<Row>::BossSkillActionOf;
    Strike Shove() const
    {
        Strike blow = this->Blow(0);
        blow.causesNoDamage = true;
        return blow;
    }
};

class GoldenMimicFirstSkillAction : public GoldenMimicSkillAction<GoldenMimicFirstSkillDataConfigItem>
{
    using GoldenMimicSkillAction::GoldenMimicSkillAction;
    Task<> ExecuteActionAsync(CancelToken token) override { return Play(SkillActionPhase::Cast, token); }
    void TriggerCastPointOperation(CancelToken) override
    {
        PlaySoundSkill();
        Shove().InCircle(Caster().position, float(row.radiusRange));
    }
};

// Leaps at its target, through everybody who stands in the way.
class GoldenMimicSecondSkillAction : public GoldenMimicSkillAction<GoldenMimicSecondSkillDataConfigItem>
{
    static constexpr int64_t REST = 200;  // milliseconds after the leap

    using GoldenMimicSkillAction::GoldenMimicSkillAction;
    Task<> ExecuteActionAsync(CancelToken token) override
    {
        // Not awaited, because the leap has to start when LandingTime has passed and not when the
        // motion is over.
        Play(SkillActionPhase::Cast, token).Forget();
        co_await Delay(int64_t(LandingTime() * 1000), token);
        PlaySoundSkill();
        std::vector<IInteractable*> struck;
        // Called repeatedly during the run; the shared list keeps anybody from being shoved twice.
        // Capturing by reference works because Run is awaited here, so the locals outlive it.
        auto strike = [&]
        {
            StrikeNew(FoesAround(Caster().bound.width), struck, Shove());
            // True lets the run go on, whoever was hit.
            return true;
        };
        // Aims only now, after the wait, so the leap follows a target that has moved during the
        // motion.
        co_await Run(AimAt(TargetPosition()), float(row.travelDistance), row.travelDuration, strike, token);
        co_await Delay(REST, token);
    }
};
}

SkillList GoldenMimicSkills()
{
    return {SKILL(GoldenMimicFirst), SKILL(GoldenMimicSecond)};
}
