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

// Takes the camera's object softly to its goal, late in each frame. PlaceAt and SetSize also work while the rig is
// switched off.
class CameraRig : public Component
{
public:
    float smoothness = 0.2f;  // seconds that the view lags behind its goal
    Vec2 from, to;            // corners of the land that the view stays within; equal corners: no limit

    void GoTo(Vec2 goal) { _goal = goal; }
    void PlaceAt(Vec2 position);        // at once; the goal is given up
    Vec2 WithinLand(Vec2 place) const;  // the nearest place from which the camera sees only the land
    float Size() const;
    void SetSize(float size);

    FIELDS_OF(Component, smoothness, from, to)

protected:
    void OnLateUpdate() override;

private:
    std::optional<Vec2> _goal;
    Vec2 _speed;
};
