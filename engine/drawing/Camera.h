#pragma once

#include "engine/objects/SceneObject.h"

#include <optional>

// The orthographic view of the world. `size` is half the height it shows, in world units. Its position is its object's.
class Camera : public Component
{
public:
    static Camera* Main();  // the first active one

    float size = 5.5f;

    float Aspect() const;                // width by height of the canvas
    Vec2 WorldToView(Vec2 world) const;  // 0 to 1 inside the picture
    Vec2 ViewToWorld(Vec2 view) const;
    Vec2 WorldToCanvas(Vec2 world) const;
    Vec2 CanvasToWorld(Vec2 canvas) const;
    Box VisibleArea() const;  // in world units
    Matrix ToCanvas() const;  // from the world

    // The picture trembles by at most so many units, less and less, and ends exactly where it would be without. By real
    // time. Of two that meet, the stronger one counts.
    void Shake(float strength, float seconds);

    FIELDS_OF(Component, size)

protected:
    void KindEnabled() final;
    void KindDisabled() final;

private:
    Vec2 Centre() const;
    float Trembling() const;  // by so much now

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

// Moves the camera's object after its targets, late in the frame. Placing it and its size work while it is switched off
// or locked.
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

    float smoothness = 0.2f;  // seconds it lags behind
    Vec2 from, to;            // corners of the land; while it follows, nothing beyond is seen. None: all may be

    void AddTarget(Transform& transform, Vec2 influence = {1, 1}, float duration = 0, Vec2 offset = {});
    void RemoveAllTargets();
    std::span<const Target> Targets() const { return _targets; }

    Vec2 Goal() const;            // where its targets want it
    void CentreOnTargets();       // at once
    void PlaceAt(Vec2 position);  // at once
    float Size() const;
    void SetSize(float size);

    bool isFollowing = true;  // who stops comes to rest where the targets are by then
    bool isLocked = false;    // a scripted sequence holds the view

    FIELDS_OF(Component, smoothness, from, to)

protected:
    void OnLateUpdate() override;

private:
    Vec2 Middle() const;
    Vec2 WithinLand(Vec2 goal) const;

    std::vector<Target> _targets;
    Vec2 _speed;
    std::optional<Vec2> _middle;  // of its targets, as long as it followed; until it was placed elsewhere
};
