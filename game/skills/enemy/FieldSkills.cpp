#include "game/config/EnemySkillTables.h"
#include "game/core/PoolManager.h"
#include "game/entities/DamageBox.h"
#include "game/entities/EntitiesManager.h"
#include "game/skills/enemy/BossSkillAction.h"
#include "game/skills/enemy/TriggerDamageCollapseSkill.h"

// Bosses who leave something behind where they strike: a burst of snow, a burning field, broken ground.
namespace
{
// The mark stays until the ball comes down on it.
class SnowBallSkillAction : public BossSkillActionOf<SnowBallSkillDataConfigItem>
{
    static constexpr float RADIUS_RANGE = 3, FLIGHT = 0.6f;  // the same as in the ball's template

    using SkillActionOf::SkillActionOf;
    Task<> ExecuteActionAsync(CancelToken token) override
    {
        Vec2 at = co_await Prepare(token);
        float seconds = WarningTime(row.warningDuration);
        auto mark = CircleIndicator::Lay(at, RADIUS_RANGE, seconds + FLIGHT);
        co_await WindUp(seconds, 0.4f, token);
        Throw(at, std::move(mark));
        co_await Play(SkillActionPhase::Backswing, token);
    }
    void Throw(Vec2 at, Mark mark)
    {
        auto shot = Shot("3012_projectile_skill1", row.damageByAttackPercent);
        shot.from = Caster().TopPosition();
        shot.goal = at;
        shot.freezeOnThirdChill = row.chillDuration > 0 ? row.freezeDuration : 0;
        shot.completed = [mark] {};
        Projectile::Launch(std::move(shot));
    }
};

// The boss throws the ball out of his mouth or lantern. Whatever it hits burns.
class FireBallSkillAction : public BossSkillActionOf<FireBallSkillDataConfigItem>
{
    static constexpr float FLIGHT = 0.4f;  // the same as in the ball's template

    using SkillActionOf::SkillActionOf;
    Task<> ExecuteActionAsync(CancelToken token) override
    {
        TargetPosition();  // remembers it, for the target may fall while the boss waits
        // Waits for flails in the air: one that came down on this mark would look like the mark's own blow.
        co_await Until(
            [] { return std::ranges::none_of(World::FindAll<FlailDamageBox>(), &FlailDamageBox::IsFalling); }, token);
        Vec2 at = co_await Prepare(token);
        auto mark = CircleIndicator::Lay(at, row.radiusRange, WarningTime(row.warningDuration));
        co_await WindUp(mark.seconds - FLIGHT, -FLIGHT, token);  // the sound comes when the ball lands
        Throw(at, std::move(mark), token).Forget();
        co_await Play(SkillActionPhase::Backswing, token);
    }
    // Throws the ball. The mark stays until the ball lands.
    Task<> Throw(Vec2 at, [[maybe_unused]] Mark mark, CancelToken token)
    {
        auto shot = ShotAt(nullptr, "3013_projectile_skill1", 0);
        shot.goal = at;
        UseRef<Projectile> ball = Projectile::Launch(std::move(shot));
        co_await Until([&] { return !ball; }, token);
        Leave("3013_vfx_skill1", at, 0, token).Forget();
        auto burn = [this, at] { Blow(row.damageOneWaveByAttackPercent).InCircle(at, row.radiusRange); };
        InWaves(row.duration, row.timeStepWave, MarkedGround::Circle(at, row.radiusRange), burn, token).Forget();
    }
};

// The ground breaks along two bars that cross below the boss, and hurts whoever stands there.
class CollapseSkillAction : public BossSkillActionOf<CollapseSkillDataConfigItem>
{
    static constexpr float RANGE_SIZE_DAMAGE = 8, HEIGHT_SIZE_DAMAGE = 3, ANGLE_ROTATE = 45;

    using SkillActionOf::SkillActionOf;
    Task<> ExecuteActionAsync(CancelToken token) override
    {
        co_await Prepare(token);
        Vec2 at = Caster().position;
        auto mark = PlusIndicator::Lay(at, {HEIGHT_SIZE_DAMAGE, RANGE_SIZE_DAMAGE}, ANGLE_ROTATE,
                                       WarningTime(row.warningDuration));
        co_await WindUp(mark, 0, token);
        auto& broken = PoolManager::Take("3008_damage_area_skill1", at, -ANGLE_ROTATE);
        broken.Get<TriggerDamageCollapseSkill>()->Init(Blow(row.damageByAttackPercent));
        UntilItSettles(broken, std::move(mark)).Forget();
        co_await Play(SkillActionPhase::Backswing, token);
    }
    // The broken ground hurts whoever steps on it, until it has settled, even if the boss falls before.
    static Task<> UntilItSettles(UseRef<SceneObject> broken, Mark /*lies there meanwhile*/)
    {
        co_await Until([&] { return !broken; }, EntitiesManager::Instance().Life());
    }
};
}

SkillList FieldSkills()
{
    return {SKILL(SnowBall), SKILL(FireBall), SKILL(Collapse)};
}
