#pragma once

#include "engine/drawing/Camera.h"
#include "game/core/Singleton.h"

enum class HeroesControllingType : int32_t;

// Percent of the camera's size at the start.
ENUM(OrthographicType, ZoomInDeep = 65, ZoomIn = 80, Normal = 100, ZoomOut = 125, ZoomOutDeep = 140)
// Hundredths of a unit.
ENUM(ShakeType, Normal = 50, Hard = 200)

// Moves the scene's camera rig. While the player steers the team, it is in the middle of the picture. Otherwise the
// picture stands still, unless a fight, or the team after one, would leave it or hide behind the interface. A sequence
// may move the view elsewhere, and gives it back at its end.
//
// While a boss is near, the picture is wider. When he fights, the view goes to him and the team and stays there until
// the player steers the team.
class CameraManager : public SceneSingleton<CameraManager>
{
public:
    void HandleDataLoaded(Transform& cameraFollowedTargetTransform);
    void HandleHeroesSpawned();
    void HandleHeroesControllingStatusUpdated(HeroesControllingType type);

    void TriggerFollowTarget();  // puts the team in the middle at once

    // While a sequence holds the view, nothing else moves it, and the parts of the map that it shows stay.
    void LockCameraView() { _isLocked = true; }
    // `resetAfterCinema` returns to the team as if there had been no sequence.
    void UnlockCameraView(bool resetAfterCinema);
    bool IsCameraViewLocked() const { return _isLocked; }

    // Moves for sequences. They go by real time, because the game stands still meanwhile. A cancelled move leaves the
    // camera where it is.
    Task<> MoveToAsync(Vec2 moveToPosition, CancelToken token = {});
    Task<> ZoomToAsync(OrthographicType orthographicType, CancelToken token = {});
    Task<> ShakeAsync(ShakeType shakeType, CancelToken token = {});
    Task<> MoveBackToHeroesGroupAsync(CancelToken token = {});

    FIELDS_OF(SceneSingleton, _cameraVisualTranslateDuration, _cameraVisualShakeDuration,
              _cameraVisualShakeDelayBetween, _cameraVisualZoomSpeed)

protected:
    void OnUpdate() override;

private:
    struct Cast;

    CameraRig& Rig();
    void GoBackToTeam();  // moves there at once
    void LookAtTeam();
    Vec2 WhereToLook(Vec2 view, Vec2 team, const Cast& cast);
    void Widen(float factor);
    float OriginalSize();

    // Seconds
    float _cameraVisualTranslateDuration = 0.8f;
    float _cameraVisualShakeDuration = 0.5f, _cameraVisualShakeDelayBetween = 0.05f;

    float _cameraVisualZoomSpeed = 4;     // units of the camera's size, a second
    float _originalOrthographicSize = 0;  // set before the first zoom
    Ref<CameraRig> _rig;
    Ref<Transform> _cameraFollowedTargetTransform;
    Vec2 _view;  // the middle of the view that the rig goes to
    Vec2 _team;  // the place of the followed target in the last frame
    bool _isLocked = false;
    bool _isSteered = true;
    bool _isAtRest = false;  // whether the view rests in a boss fight
};
