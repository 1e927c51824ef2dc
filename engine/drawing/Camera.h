#pragma once

#include "engine/objects/SceneObject.h"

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

    FIELDS_OF(Component, size)

protected:
    void KindEnabled() final;
    void KindDisabled() final;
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

    float smoothness = 0.12f;  // seconds it lags behind
    Vec2 from, to;             // corners of the land; while it follows, nothing beyond is seen. None: all may be

    void AddTarget(Transform& transform, Vec2 influence = {1, 1}, float duration = 0, Vec2 offset = {});
    void RemoveTarget(const Transform& transform);
    void RemoveAllTargets();
    std::span<const Target> Targets() const { return _targets; }

    void CentreOnTargets();       // at once
    void PlaceAt(Vec2 position);  // at once
    float Size() const;
    void SetSize(float size);

    bool isFollowing = true;
    bool isLocked = false;  // a scripted sequence holds the view

    FIELDS_OF(Component, smoothness, from, to)

protected:
    void OnLateUpdate() override;

private:
    Vec2 Goal() const;

    std::vector<Target> _targets;
    Vec2 _speed;
};
