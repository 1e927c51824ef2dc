#pragma once

#include "engine/tasks/Wait.h"
#include "game/core/ResourceData.h"
#include "game/gameplay/CameraManager.h"

ENUM(UnlockedGateType, Building = 0, Fog, SaveHero, NPCExchange)

// Takes the camera from the team for a moment, to a gate that opens or a mine that grows. Meanwhile the game is paused
// and the player's touches do nothing. Sequences run one after the other, and wait while a window is open. However a
// sequence ends, time goes on and the camera follows the team again.
//
//     CameraSequences::Instance()
//         .PlayGateUnlockedAnimation(UnlockedGateType::Fog, price, Object().Position(), [this] { return Lift(); })
//         .Forget();
class CameraSequences : public SceneSingleton<CameraSequences>
{
public:
    using Action = std::function<void()>;
    using ActionTask = std::function<Task<>()>;

    // For sequences in other classes. Locking a view that is locked does nothing, and one unlock is enough.
    void LockViewRegion();
    void UnlockViewRegion(bool resetAfterCinema);  // true: the view is at the team at once, and soon as wide as usual

    // Moves the camera to `place` and back; `before` runs first. Other sequences wait until this one is over.
    Task<> Show(Vec2 place, bool isClose, ActionTask whatHappensThere, Action before = {});

    // For a gate that was just paid. The price flies from the team to the gate, and with that the task ends. Then the
    // camera goes there, `actionTask` opens the gate, and the camera comes back. `actionCustomCall` runs before the
    // camera leaves.
    Task<> PlayGateUnlockedAnimation(UnlockedGateType unlockedGateType, std::vector<ResourceData> requiredResources,
                                     Vec2 gatePosition, ActionTask actionTask, Action actionCustomCall = {});

    Task<> PlayUpgradeMiningVisualCameraAnimationAsync(Vec2 gatePosition, float delayOnZoomInCompleted,
                                                       Action onZoomInCompleted, Action onZoomOutBackCompleted = {});

    // After a second the camera moves to the target and stays there, while the game goes on. `callBack` runs on
    // arrival.
    Task<> GoToPosition(Vec2 targetPosition, Action callBack = {});

    FIELDS_OF(SceneSingleton, _timeDelayZoomBackInMiliSecond)

protected:
    void OnDestroyed() override { LetTimeGoOn(); }

private:
    static CameraManager& Camera() { return CameraManager::Instance(); }

    Task<> DisplayUnlockFogVisualAsync(std::vector<ResourceData> requiredResources, Vec2 gatePosition);
    static Task<> RunAfter(int64_t milliseconds, ActionTask actionTask, CancelToken token);
    bool LetTimeGoOn();

    int32_t _timeDelayZoomBackInMiliSecond = 1000;
    std::shared_ptr<void> _fingersOff;  // held while the view is locked
    CancelSource _goingToPosition;
};
