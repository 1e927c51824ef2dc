/*
 * Supplies the timing, aiming and lasting strikes that boss skills are built from. A typical skill
 * prepares, aims, lays a mark, waits in WindUp or Pounce, then strikes. Sounds and motions run
 * detached beside one awaited delay, and that delay alone decides when the blow is due. The last
 * attack speed and target position are kept between calls.
 */
#include "game/skills/enemy/BossSkillAction.h"

#include "engine/base/AtEnd.h"
#include "game/core/PoolManager.h"
#include "game/entities/CharacterAnimator.h"

namespace
{
// Negative times become no wait. A warning of 0.3 seconds with a sound lead of 0.4 gives -0.1, and
// the sound starts at once.
int64_t Milliseconds(float seconds)
{
    return int64_t(std::max(seconds, 0.0f) * 1000);
}
}

BossSkillAction::BossSkillAction(CharacterEntity& caster, std::shared_ptr<SkillModel> model)
    : SkillAction(caster, std::move(model)), _lastAttackSpeed(Caster().GetTotalStatValue(StatType::AttackSpeed))
{
}

Task<Vec2> BossSkillAction::Prepare(CancelToken token)
{
    // Read before the wait. A caller who drops the result and asks TargetPosition again afterwards
    // aims at the newer place.
    Vec2 at = TargetPosition();
    co_await Play(SkillActionPhase::Precast, token);
    co_return at;
}

Vec2 BossSkillAction::TargetPosition()
{
    if (auto* target = Target())
        _lastTargetPosition = target->Position();
    return _lastTargetPosition;
}

Vec2 BossSkillAction::AimAt(Vec2 point) const
{
    Vec2 way = WayTo(point);
    // A point straight above or below leaves him facing as he was.
    if (way.x != 0)
        Caster().faceRight = way.x > 0;
    return way;
}

float BossSkillAction::WarningTime(float usual)
{
    float now = Caster().GetTotalStatValue(StatType::AttackSpeed);
    // With a remembered speed of 1 and a speed of 1.5 now, a usual 2 seconds become 3; the next
    // call at 1.5 gives 2 again. A standstill leaves the remembered speed alone, so there is never
    // a division by zero. Call this once for each warning, because a call uses up the change.
    float before = now > 0 ? std::exchange(_lastAttackSpeed, now) : 0;  // 0: the boss is chilled to a standstill
    return before > 0 ? usual * std::max(now / before, 1.0f) : usual;
}

Task<> BossSkillAction::WindUp(Mark mark, float soundLead, CancelToken token)
{
    co_await WindUp(mark.seconds, soundLead, token);
}

Task<> BossSkillAction::WindUp(float seconds, float soundLead, CancelToken token)
{
    // A negative lead puts the sound after the end: 1 second with a lead of -0.4 sounds at 1.4
    // seconds.
    SoundAfter(seconds - soundLead, token).Forget();
    Play(SkillActionPhase::Cast, token, seconds).Forget();
    co_await Delay(Milliseconds(seconds), token);
}

Task<> BossSkillAction::Pounce(Mark mark, CancelToken token)
{
    // The motion starts early by its landing time, so that it lands on the full mark: with a mark
    // of 1.5 seconds and a landing time of 0.5, it starts after 1 second.
    StrikeAfter(mark.seconds - LandingTime(), token).Forget();
    co_await Delay(Milliseconds(mark.seconds), token);
}

Task<> BossSkillAction::StrikeAfter(float seconds, CancelToken token)
{
    co_await Delay(Milliseconds(seconds), token);
    PlaySoundSkill();
    co_await Play(SkillActionPhase::Cast, token);
}

Task<> BossSkillAction::SoundAfter(float seconds, CancelToken token)
{
    co_await Delay(Milliseconds(seconds), token);
    PlaySoundSkill();
}

Task<> BossSkillAction::Recover(CancelToken token) const
{
    co_await Until([this] { return !Animator().IsActing(); }, token);
}

Task<> BossSkillAction::InWaves(float seconds, float step, MarkedGround::Shape ground, std::function<void()> strike,
                                CancelToken token)
{
    auto marked = MarkedGround::Lay(std::move(ground));
    while (seconds > 0)
    {
        // 1 second with a step of 0.4 strikes three times, at 0, 0.4 and 0.8. A step of zero or
        // less could never use up the time, so it strikes once.
        seconds = step > 0 ? seconds - step : 0;
        strike();
        co_await Delay(Milliseconds(step), token);
    }
}

Task<> BossSkillAction::Leave(std::string key, Vec2 at, float degrees, CancelToken token)
{
    UseRef<SceneObject> left = PoolManager::Take(key, at, degrees);
    // If the effect has ended by itself, the reference is empty and nothing is removed twice. If
    // the token ends the wait, this clears the effect away.
    AtEnd takeBack{[left]
                   {
                       if (left)
                           PoolManager::Remove(*left);
                   }};
    co_await Until([&] { return !left; }, token);
}

void BossSkillAction::StrikeAlong(const Lane& lane, float factor) const
{
    Blow(factor).InBox(lane.Centre(), lane.Size(), lane.Degrees());
}
