#include "game/gameplay/CameraManager.h"

#include "game/gameplay/EntitiesManager.h"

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

void CameraManager::HandleHeroesSpawned()
{
    auto* leader = EntitiesManager::Instance().MainHeroTransform();
    if (leader == _cachedMainHeroTransform.Get())
        return;
    _cachedMainHeroTransform = leader;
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
