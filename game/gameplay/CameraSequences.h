#pragma once

#include "engine/tasks/Wait.h"
#include "game/core/ResourceData.h"
#include "game/gameplay/CameraManager.h"

ENUM(UnlockedGateType, Building = 0, Fog, SaveHero, NPCExchange)

// Takes the view from the team for a moment: to a gate that opens, a mine that grows. Meanwhile the game stands still
// and the player's fingers do nothing. Sequences come one after the other. However one ends, time goes on and the
// camera follows the team again. They wait while a window is open.
//
//     CameraSequences::Instance()
//         .PlayGateUnlockedAnimation(UnlockedGateType::Fog, price, Object().Position(), [this] { return Lift(); })
//         .Forget();
class CameraSequences : public SceneSingleton<CameraSequences>
{
public:
    using Action = std::function<void()>;
    using ActionTask = std::function<Task<>()>;

    // For sequences of others. The view is held once, whoever asks again meanwhile.
    void LockViewRegion();
    void UnlockViewRegion(bool resetAfterCinema);  // true: the camera is back at the team at once

    Task<> TranslateCameraAsync(Vec2 target, CancelToken token = {}) { return Camera().MoveToAsync(target, token); }
    Task<> ZoomOutCameraAsync(CancelToken token = {}) { return Camera().ZoomToAsync(OrthographicType::ZoomOut, token); }
    Task<> ZoomInCameraAsync(CancelToken token = {}) { return Camera().ZoomToAsync(OrthographicType::ZoomIn, token); }
    Task<> ZoomToOriginalCameraAsync(CancelToken token = {})
    {
        return Camera().ZoomToAsync(OrthographicType::Normal, token);
    }
    Task<> ZoomInDeepCameraAsync(CancelToken token = {})
    {
        return Camera().ZoomToAsync(OrthographicType::ZoomInDeep, token);
    }
    Task<> ShakeCameraAsync(CancelToken token = {}) { return Camera().ShakeAsync(ShakeType::Normal, token); }

    // Goes there and back; `before` runs first. Others wait until it is over.
    Task<> Show(Vec2 place, bool isClose, ActionTask whatHappensThere, Action before = {});

    // A gate that was just paid: the price flies there from the team, and the task ends. Then the camera goes there,
    // `actionTask` opens the gate, and the camera comes back. `actionCustomCall` runs before the camera leaves; only
    // buildings have one.
    Task<> PlayGateUnlockedAnimation(UnlockedGateType unlockedGateType, std::vector<ResourceData> requiredResources,
                                     Vec2 gatePosition, ActionTask actionTask, Action actionCustomCall = {});

    Task<> PlayUpgradeMiningVisualCameraAnimationAsync(Vec2 gatePosition, float delayOnZoomInCompleted,
                                                       Action onZoomInCompleted, Action onZoomOutBackCompleted = {});

    // A second later the camera goes there and stays; the game goes on. `callBack` runs when it has arrived.
    Task<> GoToPosition(Vec2 targetPosition, Action callBack = {});

    FIELDS_OF(SceneSingleton, _timeDelayZoomBackInMiliSecond)

protected:
    void OnDestroyed() override { LetTimeGoOn(); }

private:
    static CameraManager& Camera() { return CameraManager::Instance(); }

    Task<> DisplayUnlockFogVisualAsync(std::vector<ResourceData> requiredResources, Vec2 gatePosition);
    static Task<> LiftFog(ActionTask actionTask, CancelToken token);
    static Task<> RunAfter(int64_t milliseconds, ActionTask actionTask, CancelToken token);
    bool LetTimeGoOn();

    int32_t _timeDelayZoomBackInMiliSecond = 1000;
    bool _isViewLocked = false;
    std::shared_ptr<void> _fingersOff;  // while it is
    AsyncLock _turns;
    CancelSource _goingToPosition;
};
