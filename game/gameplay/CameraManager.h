#pragma once

#include "engine/drawing/Camera.h"
#include "game/core/Messages.h"
#include "game/core/Singleton.h"

// Percent of the size at the start.
ENUM(OrthographicType, ZoomInDeep = 65, ZoomIn = 80, Normal = 100, ZoomOut = 125, ZoomOutDeep = 140)
// Hundredths of a unit.
ENUM(ShakeType, Normal = 50, Hard = 200)

// Stands before the scene's camera rig: it follows the team while that is steered, and shows other places when a
// sequence asks for them. Sequences run while the game stands still.
class CameraManager : public SceneSingleton<CameraManager>
{
public:
    virtual void HandleDataLoaded(Transform& cameraFollowedTargetTransform);
    void HandleHeroesSpawned();
    void HandleHeroDied();
    void HandleHeroesControlingStatusUpdated(HeroesControllingType type);
    void TriggerFollowTarget();
    void StopFollowTarget() { Rig().isFollowing = false; }

    virtual void LockCameraView() { Rig().isLocked = true; }
    virtual void UnlockCameraView(bool /*isReset*/) { Rig().isLocked = false; }

protected:
    CameraRig& Rig();

private:
    Ref<CameraRig> _rig;
    Ref<Transform> _cachedMainHeroTransform, _cameraFollowedTargetTransform;
};
