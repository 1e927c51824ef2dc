/*
 * Turns world places into canvas places around a camera's object, shakes that view, and lets a rig
 * glide after a goal. Enabled cameras enter a shared list, and the first active one is the main
 * camera. The conversions and the visible area go through Centre, so a tremor moves them all
 * alike, while the object itself stays in place.
 */
#include "engine/drawing/Camera.h"

#include "engine/app/Time.h"
#include "engine/drawing/Graphics.h"
#include "engine/drawing/Tween.h"

namespace
{
constexpr float TREMORS_ACROSS = 13, TREMORS_UP = 17;  // swings a second

std::vector<Camera*> s_cameras;

// Moves a value towards `to` without a jolt and without overshooting. `speed` is kept from frame to frame.
float Follow(float from, float to, float& speed, float lag, float seconds)
{
    // The exact motion of a critically damped spring, so it does not depend on the frame rate
    // while the goal rests. With lag 0.2, distance 1, speed 0 and 0.1 seconds: stiffness 10, decay
    // 0.368, pull 1, and 0.736 of the distance is left.
    float stiffness = 2 / std::max(lag, 0.0001f), decay = std::exp(-stiffness * seconds), distance = from - to;
    float pull = (speed + stiffness * distance) * seconds;
    speed = (speed - stiffness * pull) * decay;
    return to + (distance + pull) * decay;
}
}

Camera* Camera::Main()
{
    for (auto* camera : s_cameras)
        if (camera->IsEnabled())
            return camera;
    return nullptr;
}

void Camera::KindEnabled()
{
    s_cameras.push_back(this);
}

void Camera::KindDisabled()
{
    std::erase(s_cameras, this);
}

float Camera::Aspect() const
{
    Vec2 canvas = Graphics::CanvasSize();
    return canvas.x / canvas.y;
}

Matrix Camera::ToCanvas() const
{
    Vec2 middle = Graphics::CanvasSize() * 0.5f, at = Centre();
    // `size` is half the visible height: a canvas 1080 high with size 5.4 gives 100 canvas units
    // for each world unit.
    float scale = middle.y / size;
    return {scale, 0, 0, scale, middle.x - at.x * scale, middle.y - at.y * scale};
}

Vec2 Camera::WorldToCanvas(Vec2 world) const
{
    return ToCanvas() * world;
}

Vec2 Camera::CanvasToWorld(Vec2 canvas) const
{
    return ToCanvas().Inverse() * canvas;
}

Vec2 Camera::WorldToView(Vec2 world) const
{
    Vec2 canvas = Graphics::CanvasSize();
    return WorldToCanvas(world) * Vec2{1 / canvas.x, 1 / canvas.y};
}

Vec2 Camera::ViewToWorld(Vec2 view) const
{
    return CanvasToWorld(view * Graphics::CanvasSize());
}

Box Camera::VisibleArea() const
{
    Vec2 half{size * Aspect(), size};
    return {Centre() - half, half * 2};
}

void Camera::Shake(float strength, float seconds)
{
    // Compared with what is left of the running tremor: 0.2 over 0.4 seconds is down to 0.05 after
    // half the time, so 0.1 then takes over.
    if (strength <= Trembling())
        return;
    _shakeStrength = strength;
    _shakeSeconds = seconds;
    _shakenAt = Time::UnscaledNow();
}

float Camera::Trembling() const
{
    float passed = float(Time::UnscaledNow() - _shakenAt);
    // The test also prevents a division by zero when no tremor was ever started.
    return passed < _shakeSeconds ? _shakeStrength * std::pow(1 - passed / _shakeSeconds, 2.0f) : 0;
}

// The camera's place while it trembles. It swings at two speeds, so that no two tremors look the same.
Vec2 Camera::Centre() const
{
    float turns = 2 * PI * float(Time::UnscaledNow() - _shakenAt);
    return Object().Position() + Vec2{std::sin(turns * TREMORS_ACROSS), std::sin(turns * TREMORS_UP)} * Trembling();
}

void Tremor::OnEnabled()
{
    Tweens::Call(Object(), delay,
                 [this]
                 {
                     // Looked up after the delay, so what counts is the view at the moment of the
                     // blow.
                     auto* camera = Camera::Main();
                     if (camera && camera->VisibleArea().Contains(Object().Position()))
                         camera->Shake(strength, seconds);
                 })
        .SetUnscaled();  // as the shaking itself goes by real time
}

Vec2 CameraRig::WithinLand(Vec2 place) const
{
    auto* camera = Object().GetInChildren<Camera>(true);
    if (!camera || from == to)
        return place;
    Vec2 half = camera->VisibleArea().size * 0.5f, middle = (from + to) * 0.5f;
    // Land from 0 to 20 with half a view of 8 allows 8 to 12; land smaller than the view is
    // centred.
    auto within = [](float at, float low, float high, float middle)
    { return low < high ? std::clamp(at, low, high) : middle; };
    return {within(place.x, from.x + half.x, to.x - half.x, middle.x),
            within(place.y, from.y + half.y, to.y - half.y, middle.y)};
}

void CameraRig::PlaceAt(Vec2 position)
{
    Object().SetPosition(position);
    // Otherwise the next glide would begin with the old speed.
    _speed = {};
    _goal.reset();
}

float CameraRig::Size() const
{
    auto* camera = Object().GetInChildren<Camera>(true);
    return camera ? camera->size : 0;
}

void CameraRig::SetSize(float size)
{
    // The lower limit keeps the scale in ToCanvas finite.
    if (auto* camera = Object().GetInChildren<Camera>(true))
        camera->size = std::max(size, 0.01f);
}

void CameraRig::OnLateUpdate()
{
    if (!_goal || Time::Delta() == 0)
        return;
    // Limited anew in each frame, as the camera's size may have changed since GoTo.
    Vec2 at = Object().Position(), goal = WithinLand(*_goal);
    at.x = Follow(at.x, goal.x, _speed.x, smoothness, Time::Delta());
    at.y = Follow(at.y, goal.y, _speed.y, smoothness, Time::Delta());
    Object().SetPosition(at);
}
