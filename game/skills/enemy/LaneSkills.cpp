#include "engine/base/AtEnd.h"
#include "game/config/EnemySkillTables.h"
#include "game/core/PoolManager.h"
#include "game/entities/Effects.h"
#include "game/entities/EntityConstant.h"
#include "game/skills/enemy/BossSkillAction.h"

// Bosses who strike along a lane that leads from them to their target.
namespace
{
constexpr int64_t UNTIL_STRIKE = 100;  // milliseconds from a claw's or hammer's blow until the ground breaks
constexpr int64_t REST = 200;          // milliseconds after a rush

Task<> UntilItBreaks(Mark /*lies there meanwhile*/, CancelToken token)
{
    co_await Delay(UNTIL_STRIKE, token);
}

// The claws go on tearing where they began, wherever the boss goes.
class DeathClawsSkillAction : public BossSkillActionOf<DeathClawsSkillDataConfigItem>
{
    using SkillActionOf::SkillActionOf;
    Task<> ExecuteActionAsync(CancelToken token) override
    {
        Lane lane{Caster().position, AimAt(TargetPosition()), row.height, row.width};
        auto mark = BoxIndicator::Lay(lane, WarningTime(row.warningDuration) + LandingTime());
        co_await Pounce(mark, token);
        if (const char* claws = Claws())
            Tear(claws, lane, std::move(mark), token).Forget();
        co_await Recover(token);
    }
    Task<> Tear(std::string claws, Lane lane, Mark mark, CancelToken token)
    {
        Leave(std::move(claws), lane.from, lane.Degrees(), token).Forget();
        co_await UntilItBreaks(std::move(mark), token);
        auto strike = [this, lane] { StrikeAlong(lane, row.damageOneWaveByAttackPercent); };
        co_await InWaves(row.duration, row.timeStepWave, lane.Shape(), strike, token);
    }

    // The claws' effect. Only the Claw Sisters have one.
    const char* Claws() const
    {
        if (Constant::IsEntityUseDeathClawsSkillVisualBrown(Caster().entityId))
            return "3010_projectile_skill2";
        return Constant::IsEntityUseDeathClawsSkillVisualIce(Caster().entityId) ? "3011_projectile_skill2" : nullptr;
    }
};

class IceSplitterSkillAction : public BossSkillActionOf<IceSplitterSkillDataConfigItem>
{
    using SkillActionOf::SkillActionOf;
    Task<> ExecuteActionAsync(CancelToken token) override
    {
        co_await Prepare(token);
        Lane lane{Caster().position, AimAt(TargetPosition()), row.height, row.width};
        auto mark = BoxIndicator::Lay(lane, WarningTime(row.warningDuration));
        co_await WindUp(mark, 0.34f, token);
        Split(lane, std::move(mark), token).Forget();
        co_await Play(SkillActionPhase::Backswing, token);
    }
    Task<> Split(Lane lane, Mark mark, CancelToken token)
    {
        co_await UntilItBreaks(std::move(mark), token);
        Effects::Show("3012_vfx_skill2", lane.from, lane.Degrees());
        StrikeAlong(lane, row.damageByAttackPercent);
    }
};

// A gust of feathers, as wide as the bird is high. The gust bursts when the bird is stopped.
class ChiwiStrikeSkillAction : public BossSkillActionOf<ChiwiStrikeSkillDataConfigItem>
{
    static constexpr float WARNING = 0.5f;
    static constexpr float LENGTH_OF_GUST = 1;  // units; the gust begins and ends within the mark

    using SkillActionOf::SkillActionOf;
    Task<> ExecuteActionAsync(CancelToken token) override
    {
        Vec2 goal = co_await Prepare(token);
        Lane lane{Caster().position, AimAt(goal), Caster().bound.height, row.projectileDistance};
        auto mark = BoxIndicator::Lay(lane, WarningTime(WARNING) + LandingTime());
        co_await Pounce(mark, token);
        co_await Gust(lane, std::move(mark), token);
        co_await Recover(token);
    }
    Task<> Gust(Lane lane, Mark /*until it has passed*/, CancelToken token)
    {
        auto shot = Shot("chiwi_projectile", row.damageFactorValue);
        shot.from = lane.from + lane.way * (LENGTH_OF_GUST / 2);
        shot.direction = lane.way;
        shot.distance = lane.length - LENGTH_OF_GUST;
        UseRef<Projectile> gust = Projectile::Launch(shot);
        AtEnd burst{[gust]
                    {
                        if (!gust)
                            return;
                        Effects::Show("object_explode_effect", gust->Object().Position());
                        PoolManager::Remove(gust->Object());
                    }};
        co_await Until([&] { return !gust; }, token);
    }
};

// Several rushes, each aimed anew from where the last one ended.
class RushAttackSkillAction : public BossSkillActionOf<RushAttackSkillDataConfigItem>
{
    using SkillActionOf::SkillActionOf;
    Task<> ExecuteActionAsync(CancelToken token) override
    {
        co_await Prepare(token);
        Commit();
        bool goesOn = true;
        for (int i = 0; i < row.numberOfRushTimes && goesOn; i++)
        {
            goesOn = co_await Rush(token);
            co_await Delay(REST, token);
        }
        co_await Play(SkillActionPhase::Backswing, token);
    }
    // Runs along the marked lane and strikes whoever is in the way. False when no other rush may follow.
    Task<bool> Rush(CancelToken token)
    {
        auto& boss = Caster();
        Lane lane{boss.position, AimAt(TargetPosition()), boss.bound.height, row.rushRange};
        auto mark = BoxIndicator::Lay(lane, WarningTime(row.warningDuration));
        co_await WindUp(mark, 0, token);
        bool goesOn = true;
        std::vector<IInteractable*> struck;
        auto blow = Blow(row.damageFactorValue);
        blow.way = lane.way;
        auto strike = [&]
        {
            float run = Distance(lane.from, boss.position);
            Lane body = lane.Part(run - boss.bound.reach, run + boss.bound.reach);
            auto touched = Physics2D::OverlapBox(body.Centre(), body.Size(), body.Degrees(), TargetLayers());
            bool hasHit = StrikeNew(FoesAmong(touched), struck, blow, row.stopRushingAfterHitTarget ? 1 : ALL);
            return goesOn = !(hasHit && row.stopRushingAfterHitTarget);
        };
        co_await Run(lane.way, lane.length, row.rushDuration, strike, token);
        co_return goesOn;
    }
};
}

SkillList LaneSkills()
{
    return {SKILL(DeathClaws), SKILL(IceSplitter), SKILL(ChiwiStrike), SKILL(RushAttack)};
}
