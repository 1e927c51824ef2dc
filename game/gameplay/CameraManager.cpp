#include "game/gameplay/CameraManager.h"

#include "engine/app/Time.h"
#include "engine/base/Random.h"
#include "game/core/Easing.h"
#include "game/core/ScreenUtility.h"
#include "game/gameplay/EntitiesManager.h"
#include "game/gameplay/TeamMessages.h"

namespace
{
constexpr float BOSS_NEAR = 11, BOSS_FAR = 16;  // beside the team: all the room he needs, and none
constexpr Vec2 BOSS_ROOM{3, 2.5f};              // beside him, and below his feet: there are buttons
constexpr float BOSS_HEADROOM = 1.7f;           // above his head: his bar, and the upper edge of the screen
constexpr Vec2 FARTHEST_FROM_TEAM{5, 4};        // it is still what the player steers
constexpr float BOSS_FAREWELL = 3;              // seconds until he has fallen to pieces
constexpr float BOSS_PACE = 2.5f;               // a share of the way in a second
}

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

void CameraManager::OnUpdate()
{
    if (!_cameraFollowedTargetTransform)
        return;
    if (auto room = RoomForBoss())
    {
        _roomForBoss = *room;
        _roomUntil = Time::ScaledNow() + BOSS_FAREWELL;
    }
    else if (Time::ScaledNow() > _roomUntil)
        _roomForBoss = {};
    auto& aside = Rig().aside;
    aside += (_roomForBoss - aside) * (1 - std::exp(-BOSS_PACE * Time::Delta()));
}

// So far the view has to move aside to show the nearest of them. It is wider than high: who is as far above or below is
// farther out of sight, and to look for him in vain would only push the team to the edge.
std::optional<Vec2> CameraManager::RoomForBoss() const
{
    auto* camera = Camera::Main();
    if (!camera)
        return std::nullopt;
    Vec2 team = _cameraFollowedTargetTransform->Position(), half = camera->VisibleArea().size * 0.5f;
    const EnemyModel* boss = nullptr;
    float distance = BOSS_FAR;
    for (auto& enemy : EntitiesManager::Instance().EnemyModels())
        if (enemy->GetEntityType() == EntityType::Boss && enemy->isActive)
        {
            Vec2 way = enemy->position - team;
            float far = Vec2{way.x, way.y * half.x / half.y}.Length();
            if (far >= distance)
                continue;
            boss = enemy.get();
            distance = far;
        }
    if (!boss)
        return std::nullopt;
    Vec2 from = boss->position - team - BOSS_ROOM,
         to = boss->position - team + Vec2{BOSS_ROOM.x, boss->height + BOSS_HEADROOM};
    auto outside = [](float from, float to, float half)
    { return std::max(to - half, 0.0f) + std::min(from + half, 0.0f); };
    Vec2 room{outside(from.x, to.x, half.x), outside(from.y, to.y, half.y)};
    float share = Clamp01((BOSS_FAR - distance) / (BOSS_FAR - BOSS_NEAR));
    return Vec2{std::clamp(room.x, -FARTHEST_FROM_TEAM.x, FARTHEST_FROM_TEAM.x),
                std::clamp(room.y, -FARTHEST_FROM_TEAM.y, FARTHEST_FROM_TEAM.y)} *
           share;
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
