/*
 * Runs areas that hurt. Init stores the strike and a callback and calls Begin; the detector then
 * reports whoever touches it, and he is hit if CanHit agrees and he was not hit before. The
 * animated box puts frames in between: it may show a warning first, then plays its animation while
 * OnUpdate switches the detector at the listed frames. OnDisabled wipes what belongs to one use,
 * since the pool hands the same box out again.
 */
#include "game/entities/DamageBox.h"

#include "engine/drawing/AutoTween.h"
#include "game/core/PoolManager.h"
#include "game/entities/BossEntity.h"
#include "game/entities/Effects.h"
#include "game/presentation/SpriteAnimator.h"

void DamageBox::Init(Strike strike, bool destroyWithCreator)
{
    _strike = std::move(strike);
    targetDetector->TargetEnteredAction = [this](IInteractable& target)
    {
        if (!CanHit(target.Model()) || std::ranges::find(_damagedInteractables, &target) != _damagedInteractables.end())
            return;
        // Noted before the blow lands, so that a target that enters again is refused. The list
        // lasts until OnDisabled.
        _damagedInteractables.emplace_back(target);
        HitTarget(target);
    };
    if (destroyWithCreator)
        _onCreatorDeath = _strike.by->DeathEvent.Add([this] { PoolManager::Remove(Object()); });
    // Comes last, since Begin may enable the detector at once, and the strike and the callback
    // must be in place by then.
    Begin();
}

// A box in the pool belongs to nobody.
void DamageBox::OnDisabled()
{
    _onCreatorDeath = {};
    _damagedInteractables.clear();
    _strike = {};
}

void DamageBox::HitTarget(IInteractable& target)
{
    // The direction runs from the box to the target: one that stands (3, 4) away from it gets
    // (0.6, 0.8).
    _strike.Force(target, (target.Position() - Object().Position()).Normalized());
}

// With an animation

SpriteAnimatorDamageBox& SpriteAnimatorDamageBox::Spawn(const std::string& key, Vec2 at, Strike strike,
                                                        bool destroyWithCreator, std::function<void()> finishedAction,
                                                        float durationWarning)
{
    auto* box = PoolManager::Take(key, at).Get<SpriteAnimatorDamageBox>();
    if (!box)
        throw std::runtime_error(key + " is no damage box");
    // Set before Init, because Init calls Begin, which already reads the duration of the warning.
    box->_finishedAction = std::move(finishedAction);
    box->_durationWarning = durationWarning;
    box->Init(std::move(strike), destroyWithCreator);
    return *box;
}

void SpriteAnimatorDamageBox::Describe(Fields& f)
{
    DamageBox::Describe(f);
    f.AddAll(NAMED(triggeredColliderFrames, turnOffColliderFrames, spriteAnimator, notUseSelfDestroy,
                   showWarningBeforeDamage, warningIndicator));
    // A box with a warning goes on only through this action, as Begin returns once the warning is
    // shown.
    f.Action("StartDamageWithWarning", [this] { StartDamageWithWarning(); });
}

void SpriteAnimatorDamageBox::OnEnabled()
{
    DamageBox::OnEnabled();
    spriteAnimator->ClearRenderer();
    _hasStartedDamaging = false;
}

void SpriteAnimatorDamageBox::OnDisabled()
{
    DamageBox::OnDisabled();
    _finishedAction = nullptr;
    HideWarning();
}

// The team may have come into a camp since the blow began, and not everybody around a boss has a part in his fight.
bool SpriteAnimatorDamageBox::CanHit(const EntityModel& target) const
{
    // Types are compared, not teams: an enemy's box spares enemies, but can hit a boss who is not
    // calm.
    if (!target.IsCharacter() || target.GetEntityType() == Blow().by->GetEntityType())
        return false;
    return !(target.IsHero() ? static_cast<const HeroModel&>(target).IsResting() : BossEntity::IsCalm(target));
}

void SpriteAnimatorDamageBox::Begin()
{
    if (!showWarningBeforeDamage)
        return StartDamageWithWarning();
    for (auto* tween : warningIndicator->GetAllInChildren<AutoTween>(true))
        tween->seconds = _durationWarning;
    warningIndicator->SetActive(true);
}

void SpriteAnimatorDamageBox::StartDamageWithWarning()
{
    _hasStartedDamaging = true;
    // One before the first frame, so that OnUpdate handles frame 0 too.
    _lastFrame = -1;
    PlayAnim();
}

void SpriteAnimatorDamageBox::PlayAnim()
{
    spriteAnimator->AnimationStoppedAction = [this] { OnStopAnim(); };
    spriteAnimator->Play(1, true);
    spriteAnimator->Restart();
}

// In a long frame of the game the animation may skip frames; what these switch still happens. A collider that is
// switched on stays so until the next frame, or it would touch nobody.
void SpriteAnimatorDamageBox::OnUpdate()
{
    // Catches up frame by frame. With 1 as an "on" frame, 2 as an "off" frame and the animation
    // already at 3, this update enables at 1 and returns; the next one disables at 2 and goes on
    // to 3.
    while (_hasStartedDamaging && _lastFrame < spriteAnimator->FrameIndex())
    {
        _lastFrame++;
        if (std::ranges::find(triggeredColliderFrames, _lastFrame) != triggeredColliderFrames.end())
        {
            HideWarning();
            return targetDetector->Enable();
        }
        if (std::ranges::find(turnOffColliderFrames, _lastFrame) != turnOffColliderFrames.end())
            targetDetector->Disable();
    }
}

void SpriteAnimatorDamageBox::HideWarning()
{
    if (warningIndicator)
        warningIndicator->SetActive(false);
}

void SpriteAnimatorDamageBox::OnStopAnim()
{
    // Ends each run once: a stop without a started run, or a second one, does nothing.
    if (!std::exchange(_hasStartedDamaging, false))
        return;
    if (auto finished = std::exchange(_finishedAction, nullptr))
        finished();
    if (!notUseSelfDestroy)
        PoolManager::Remove(Object());
}

// Flails

void FlailDamageBox::OnDisabled()
{
    SpriteAnimatorDamageBox::OnDisabled();
    _ground = nullptr;
}

void FlailDamageBox::Begin()
{
    bool isMarked = Blow().source == DamageSource::FromSkill;
    mark->SetActive(isMarked);
    if (isMarked)
        _ground = MarkedGround::Lay(MarkedGround::Circle(Object().Position(), targetDetector->DetectRange()));
    SpriteAnimatorDamageBox::Begin();
}

void FlailDamageBox::PlayAnim()
{
    if (!nameOfSound.empty())
        Effects::PlaySound(nameOfSound);
    SpriteAnimatorDamageBox::PlayAnim();
}
