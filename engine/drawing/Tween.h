#pragma once

#include "engine/drawing/Ease.h"
#include "engine/objects/SceneObject.h"

// A running change. Settings chain: Tweens::Move(object, to, 0.3f).SetEase(Ease::OutBack).OnComplete(...).
//
// A tween starts with the call, but its callbacks never come inside that call, even for a duration of 0. It runs on
// while its object is switched off. It ends without completing when it is killed, the object is destroyed or a pool
// takes the object back. The default ease is OutQuad. Tweens run on scaled time in the world and on unscaled time on
// the interface.
class Tween
{
public:
    Tween& SetEase(Ease ease);
    Tween& SetEase(Curve curve);
    Tween& SetDelay(float seconds);                 // the change then starts from the value after the delay
    Tween& SetLoops(int count, bool yoyo = false);  // -1: for ever
    Tween& SetUnscaled(bool unscaled = true);
    Tween& OnComplete(std::function<void()> callback);
    // Starts the next tween when this one completes. Killing this one also kills the next.
    Tween& Then(std::function<Tween()> next);

    void Kill();
    void Complete();  // jumps to its end and calls back
    bool IsRunning() const;

    struct State;
    Tween() = default;
    explicit Tween(State& state);

private:
    State* Get() const;  // null when the tween is over

    State* _state = nullptr;
    uint32_t _number = 0;  // states are used again: tells this tween from others with the same state
};

namespace Tweens
{
// `to` is a place in the world, or on the canvas for the interface.
Tween Move(SceneObject& object, Vec2 to, float seconds);
Tween MoveLocal(SceneObject& object, Vec2 to, float seconds);
Tween Jump(SceneObject& object, Vec2 to, float height, float seconds);  // one arc
Tween Rotate(SceneObject& object, float byDegrees, float seconds);      // turns may be larger than 360 degrees
Tween Scale(SceneObject& object, Vec2 to, float seconds);
// Swings `vibrations` times, each time less: larger by `strength`, then smaller, and so on. `elasticity`, 0 to 1, is
// how much of the smaller swings remains.
Tween Punch(SceneObject& object, float strength, float seconds, int vibrations = 1, float elasticity = 1);
Tween Shake(SceneObject& object, float strength, float seconds);  // trembles in width and height, less and less
// All on the object that has a colour: sprite, label, image, text, group.
Tween Fade(SceneObject& object, float alpha, float seconds);
Tween Tint(SceneObject& object, Color to, float seconds);
// Passes a changing value to `set`. Ends with its owner.
Tween Value(SceneObject& owner, float from, float to, float seconds, std::function<void(float)> set);
Tween Call(SceneObject& owner, float afterSeconds, std::function<void()> callback);

void KillOf(const SceneObject& object);     // all on this object, delayed calls included
void KillBelow(const SceneObject& object);  // also those of the objects below it

// For the application.
void Run();
void Clear();
}
