#pragma once

#include "engine/drawing/Ease.h"
#include "engine/objects/SceneObject.h"

// A running change. Settings chain: Tweens::Move(object, to, 0.3f).SetEase(Ease::OutBack).OnComplete(...). A tween
// starts with the call, its callbacks never come inside it, also for duration 0. It runs on while its object is
// switched off and ends without completing when the object goes, its use ends, or it is killed. Default ease: OutQuad.
// In the world tweens go by scaled time, on the canvas by unscaled time.
class Tween
{
public:
    Tween& SetEase(Ease ease);
    Tween& SetEase(Curve curve);
    Tween& SetDelay(float seconds);                 // it then starts from what it finds after the delay
    Tween& SetLoops(int count, bool yoyo = false);  // -1: for ever
    Tween& SetUnscaled(bool unscaled = true);
    Tween& OnComplete(std::function<void()> callback);
    // Starts the next one when this one completes. Both count as one: what kills this one kills the next.
    Tween& Then(std::function<Tween()> next);

    void Kill();
    void Complete();  // jumps to its end and calls back
    bool IsRunning() const;

    struct State;
    Tween() = default;
    explicit Tween(State& state);

private:
    State* Get() const;  // none once it is over

    State* _state = nullptr;
    uint32_t _number = 0;  // a state serves one tween after the other
};

namespace Tweens
{
// World places for objects of the world, canvas places for the interface.
Tween Move(SceneObject& object, Vec2 to, float seconds);
Tween MoveLocal(SceneObject& object, Vec2 to, float seconds);
Tween Jump(SceneObject& object, Vec2 to, float height, float seconds);  // one arc
Tween Rotate(SceneObject& object, float byDegrees, float seconds);      // may be more than a turn
Tween Scale(SceneObject& object, Vec2 to, float seconds);
// Swells by `strength` and comes back, so many times to and fro; `elasticity` 0 to 1 is how far it also shrinks.
Tween Punch(SceneObject& object, float strength, float seconds, int vibrations = 1, float elasticity = 1);
Tween Shake(SceneObject& object, float strength, float seconds);  // trembles in width and height, less and less
// All on the object that has a colour: sprite, label, image, text, group.
Tween Fade(SceneObject& object, float alpha, float seconds);
Tween Tint(SceneObject& object, Color to, float seconds);
// Any value; lives and dies with `owner`.
Tween Value(SceneObject& owner, float from, float to, float seconds, std::function<void(float)> set);
Tween Call(SceneObject& owner, float afterSeconds, std::function<void()> callback);

void KillOf(const SceneObject& object);     // all on this object, delayed calls included
void KillBelow(const SceneObject& object);  // also those on its children

// The application's side.
void Run();
void Clear();
}
