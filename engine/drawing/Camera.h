#pragma once

#include "engine/objects/SceneObject.h"

#include <optional>

// The orthographic view of the world, around the place of its object. `size` is half the height that it shows, in world
// units.
class Camera : public Component
{
public:
    static Camera* Main();  // the first active one

    float size = 5.5f;

    float Aspect() const;                // the canvas's width divided by its height
    Vec2 WorldToView(Vec2 world) const;  // 0 to 1 inside the picture
    Vec2 ViewToWorld(Vec2 view) const;
    Vec2 WorldToCanvas(Vec2 world) const;
    Vec2 CanvasToWorld(Vec2 canvas) const;
    Box VisibleArea() const;  // in world units
    Matrix ToCanvas() const;  // turns world units into canvas units

    // Makes the picture tremble by at most `strength` units, less and less, for so many seconds of real time. A weaker
    // tremor does not replace a stronger one. At its end the picture is where it would be without the tremor.
    void Shake(float strength, float seconds);

    FIELDS_OF(Component, size)

protected:
    void KindEnabled() final;
    void KindDisabled() final;

private:
    Vec2 Centre() const;
    float Trembling() const;  // the tremor's present strength

    float _shakeStrength = 0, _shakeSeconds = 0;
    double _shakenAt = 0;
};

// Makes the picture tremble when its object appears within it: for heavy blows.
class Tremor : public Component
{
public:
    float strength = 0.2f, seconds = 0.4f, delay = 0;

    FIELDS_OF(Component, strength, seconds, delay)

protected:
    void OnEnabled() override;
};

// Makes the camera's object follow its targets, late in each frame. PlaceAt and SetSize also work while the rig is
// switched off or locked.
class CameraRig : public Component
{
public:
    struct Target
    {
        Ref<Transform> transform;
        Vec2 influence{1, 1}, offset;
        float duration = 0;  // seconds over which a new target gains its influence
        float since = 0;
    };

    float smoothness = 0.2f;  // seconds that the view lags behind its targets
    Vec2 from, to;            // corners of the land that a following view stays within; equal corners: no limit

    void AddTarget(Transform& transform, Vec2 influence = {1, 1}, float duration = 0, Vec2 offset = {});
    void RemoveAllTargets();
    std::span<const Target> Targets() const { return _targets; }

    Vec2 Goal() const;            // the place to which the targets draw the camera
    void CentreOnTargets();       // moves there at once
    void PlaceAt(Vec2 position);  // moves there at once
    float Size() const;
    void SetSize(float size);

    bool isFollowing = true;  // when switched off, the camera comes to rest where its targets are at that moment
    bool isLocked = false;    // a scripted sequence holds the view

    FIELDS_OF(Component, smoothness, from, to)

protected:
    void OnLateUpdate() override;

private:
    Vec2 Middle() const;
    Vec2 WithinLand(Vec2 goal) const;

    std::vector<Target> _targets;
    Vec2 _speed;
    std::optional<Vec2> _middle;  // of the targets, when the camera last followed them; empty after PlaceAt
};
