#pragma once

#include "engine/drawing/Camera.h"
#include "game/core/Singleton.h"

enum class HeroesControllingType : int32_t;

// Percent of the size at the start.
ENUM(OrthographicType, ZoomInDeep = 65, ZoomIn = 80, Normal = 100, ZoomOut = 125, ZoomOutDeep = 140)
// Hundredths of a unit.
ENUM(ShakeType, Normal = 50, Hard = 200)

// Stands before the scene's camera rig. On the way it shows what lies before the team. Otherwise the picture stands
// still, and goes along only with a fight that would leave it or hide behind the interface. A sequence may take it
// elsewhere, and gives it back.
// While a boss is near, the picture is wider. When he fights it goes to him and the team, and stands still even if they
// are steered.
class CameraManager : public SceneSingleton<CameraManager>
{
public:
    void HandleDataLoaded(Transform& cameraFollowedTargetTransform);
    void HandleHeroesSpawned();
    void HandleHeroDied();
    void HandleHeroesControllingStatusUpdated(HeroesControllingType type);

    void TriggerFollowTarget();  // the team is in the middle at once
    void TriggerUpdate() { TriggerFollowTarget(); }
    void StopFollowTarget() { Rig().isFollowing = false; }

    // While a sequence holds the view nothing else moves it, and no part of the map that is shown goes.
    void LockCameraView() { Rig().isLocked = true; }
    void UnlockCameraView(bool resetAfterCinema);  // to the team, as if no sequence had been
    bool IsCameraViewLocked() { return Rig().isLocked; }

    // Moves of a sequence. They go by real time, as the game stands still meanwhile. A cancelled one leaves the camera
    // where it is.
    Task<> MoveToAsync(Vec2 moveToPosition, CancelToken token = {});
    Task<> ZoomToAsync(OrthographicType orthographicType, CancelToken token = {});
    Task<> ShakeAsync(ShakeType shakeType, CancelToken token = {});
    Task<> MoveBackToHeroesGroupAsync(CancelToken token = {});

    FIELDS_OF(SceneSingleton, _cameraVisualTranslateDuration, _cameraVisualShakeDuration,
              _cameraVisualShakeDelayBetween, _cameraVisualZoomSpeed)

protected:
    void OnCreated() override;
    void OnUpdate() override;

private:
    struct Cast;

    CameraRig& Rig();
    void GoBackToTeam();  // at once
    void LookAtTeam();
    Vec2 WhereToLook(Vec2 view, Vec2 team, const Cast& cast);
    Vec2 WayAhead(Vec2 team) const;
    void Widen(float factor);
    float OriginalSize();

    // Seconds
    float _cameraVisualTranslateDuration = 0.8f;
    float _cameraVisualShakeDuration = 0.5f, _cameraVisualShakeDelayBetween = 0.05f;

    float _cameraVisualZoomSpeed = 4;     // of its size, a second
    float _originalOrthographicSize = 0;  // known before the first zoom
    Ref<CameraRig> _rig;
    UseRef<Transform> _cachedMainHeroTransform;
    Ref<Transform> _cameraFollowedTargetTransform;
    Ref<Transform> _view;  // in its middle; the rig follows it
    Vec2 _team;            // where the followed target was
    bool _isSteered = true;
    bool _isAtRest = false;  // before a boss who fights
};
