#include "game/entities/DamageBox.h"

#include "engine/drawing/AutoTween.h"
#include "game/core/PoolManager.h"
#include "game/entities/Effects.h"
#include "game/presentation/SpriteAnimator.h"

SpriteAnimatorDamageBox& SpriteAnimatorDamageBox::Spawn(const std::string& key, Vec2 at, Strike strike,
                                                        bool destroyWithCreator, std::function<void()> finishedAction,
                                                        float durationWarning)
{
    auto* box = PoolManager::Take(key, at).Get<SpriteAnimatorDamageBox>();
    if (!box)
        throw std::runtime_error(key + " is no damage box");
    box->Init(std::move(strike), destroyWithCreator, std::move(finishedAction), durationWarning);
    return *box;
}

void SpriteAnimatorDamageBox::Describe(Fields& f)
{
    Component::Describe(f);
    f.AddAll(NAMED(triggeredColliderFrames, turnOffColliderFrames, spriteAnimator, targetDetector, notUseSelfDestroy,
                   showWarningBeforeDamage, warningIndicator));
    f.Action("StartDamageWithWarning", [this] { StartDamageWithWarning(); });
}

void SpriteAnimatorDamageBox::OnEnabled()
{
    spriteAnimator->ClearRenderer();
    targetDetector->Disable();
    _hasStartedDamaging = false;
}

// Back in the pool it serves nobody any more.
void SpriteAnimatorDamageBox::OnDisabled()
{
    _onCreatorDeath = {};
    _finishedAction = nullptr;
    _damagedInteractables.clear();
    _strike = {};
    HideWarning();
}

void SpriteAnimatorDamageBox::Init(Strike strike, bool destroyWithCreator, std::function<void()> finishedAction,
                                   float durationWarning)
{
    _strike = std::move(strike);
    _finishedAction = std::move(finishedAction);
    targetDetector->TargetEnteredAction = [this](IInteractable& target)
    {
        if (target.Model().GetEntityType() == _strike.by->GetEntityType() || !target.Model().IsCharacter() ||
            std::ranges::find(_damagedInteractables, &target) != _damagedInteractables.end())
            return;
        _damagedInteractables.emplace_back(target);
        HitTarget(target);
    };
    if (destroyWithCreator)
        _onCreatorDeath = _strike.by->DeathEvent.Add([this](DamageSource) { PoolManager::Remove(Object()); });
    if (!showWarningBeforeDamage)
        return StartDamageWithWarning();
    for (auto* tween : warningIndicator->GetAllInChildren<AutoTween>(true))
        tween->seconds = durationWarning;
    warningIndicator->SetActive(true);
}

void SpriteAnimatorDamageBox::StartDamageWithWarning()
{
    _hasStartedDamaging = true;
    _lastFrame = -1;
    PlayAnim();
}

void SpriteAnimatorDamageBox::PlayAnim()
{
    spriteAnimator->AnimationStoppedAction = [this] { OnStopAnim(); };
    spriteAnimator->Play(1, true);
    spriteAnimator->Restart();
}

// A long frame of the game may skip frames of the animation; what they switch still happens. What is switched on stays
// so until the next one, or nobody would notice it.
void SpriteAnimatorDamageBox::OnUpdate()
{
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

void SpriteAnimatorDamageBox::HitTarget(IInteractable& target)
{
    Vec2 from = Object().Position();
    _strike.Force(target, (target.Position() - from).Normalized());
}

void SpriteAnimatorDamageBox::OnStopAnim()
{
    if (!std::exchange(_hasStartedDamaging, false))
        return;
    if (auto finished = std::exchange(_finishedAction, nullptr))
        finished();
    if (!notUseSelfDestroy)
        PoolManager::Remove(Object());
}

// Flails

void FlailDamageBox::PlayAnim()
{
    if (!nameOfSound.empty())
        Effects::PlaySound(nameOfSound);
    SpriteAnimatorDamageBox::PlayAnim();
}
