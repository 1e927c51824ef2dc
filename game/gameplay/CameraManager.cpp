#include "game/gameplay/CameraManager.h"

#include "engine/app/Time.h"
#include "engine/base/Random.h"
#include "game/core/Easing.h"
#include "game/core/ScreenUtility.h"
#include "game/gameplay/EntitiesManager.h"
#include "game/gameplay/TeamMessages.h"

CameraRig& CameraManager::Rig()
{
    if (!_rig)
        _rig = World::Find<CameraRig>();
    return *_rig;
}

void CameraManager::HandleDataLoaded(Transform& target)
{
    _cameraFollowedTargetTransform = target;
    TriggerFollowTarget();
}

void CameraManager::TriggerFollowTarget()
{
    if (!_cameraFollowedTargetTransform)
        return;
    Rig().RemoveAllTargets();
    Rig().AddTarget(*_cameraFollowedTargetTransform);
    Rig().CentreOnTargets();
    Rig().isFollowing = true;
}

// The picture does not jump because a fallen leader came back to the others.
void CameraManager::HandleHeroesSpawned()
{
    auto* leader = EntitiesManager::Instance().MainHeroTransform();
    if (leader == _cachedMainHeroTransform.Get())
        return;
    bool isWithOthers = _cachedMainHeroTransform && !ScreenUtility::IsPositionOffScreen(leader->Position());
    _cachedMainHeroTransform = leader;
    if (!isWithOthers)
        TriggerFollowTarget();
}

void CameraManager::HandleHeroDied()
{
    _cachedMainHeroTransform = EntitiesManager::Instance().MainHeroTransform();
    if (!_cachedMainHeroTransform)
        StopFollowTarget();
}

void CameraManager::HandleHeroesControlingStatusUpdated(HeroesControllingType type)
{
    Rig().isFollowing = type == HeroesControllingType::MoveInGroup;
}

// Sequences

void CameraManager::UnlockCameraView(bool resetAfterCinema)
{
    Rig().isLocked = false;
    if (!resetAfterCinema)
        return;
    Rig().SetSize(OriginalSize());
    TriggerFollowTarget();
}

float CameraManager::OriginalSize()
{
    if (_originalOrthographicSize == 0)
        _originalOrthographicSize = Rig().Size();
    return _originalOrthographicSize;
}

Task<> CameraManager::MoveToAsync(Vec2 to, CancelToken token)
{
    token = CancelToken::Either(token, Life());
    Vec2 from = Rig().Object().Position();
    for (float elapsed = 0; elapsed <= _cameraVisualTranslateDuration;)
    {
        elapsed += Time::UnscaledDelta();
        float share = _cameraVisualTranslateDuration > 0 ? Clamp01(elapsed / _cameraVisualTranslateDuration) : 1;
        Rig().PlaceAt(Lerp(from, to, Clamp01(Easing::EaseInOutExpo(0, 1, share))));
        co_await NextFrame(token);
    }
    Rig().PlaceAt(to);
}

Task<> CameraManager::MoveBackToHeroesGroupAsync(CancelToken token)
{
    return MoveToAsync(Rig().Goal(), std::move(token));
}

Task<> CameraManager::ZoomToAsync(OrthographicType type, CancelToken token)
{
    token = CancelToken::Either(token, Life());
    float target = OriginalSize() * float(type) / 100;
    while (Rig().Size() != target)
    {
        float step = Time::UnscaledDelta() * _cameraVisualZoomSpeed, left = target - Rig().Size();
        Rig().SetSize(std::abs(left) <= step ? target : Rig().Size() + std::copysign(step, left));
        co_await NextFrame(token);
    }
}

Task<> CameraManager::ShakeAsync(ShakeType type, CancelToken token)
{
    token = CancelToken::Either(token, Life());
    Vec2 from = Rig().Object().Position();
    float reach = float(type) / 100;
    for (float elapsed = 0; elapsed <= _cameraVisualShakeDuration; elapsed += _cameraVisualShakeDelayBetween)
    {
        float x = Random::Range(-reach, reach), y = Random::Range(-reach, reach);
        Rig().PlaceAt(from + Vec2{x, y});
        co_await DelayUnscaled(int64_t(_cameraVisualShakeDelayBetween * 1000), token);
    }
    Rig().PlaceAt(from);
}
