/*
 * Changes values of scene objects over time. Each kind of change gives Start one function that
 * reads the start and one that writes a share of the way, or null where it needs none. Start fills
 * a pooled State and returns a handle that carries the state's number. Tweens::Run steps the
 * listed states, and only afterwards releases those that are over, which raises their number so
 * that old handles no longer match. Killing merely marks a state, so the list stays intact while
 * callbacks run.
 */
#include "engine/drawing/Tween.h"

#include "engine/app/Time.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "engine/base/Scratch.h"
#include "engine/drawing/Colored.h"

#include <deque>

constexpr double ROUNDING = 1e-6;  // seconds; without it, six frames of a sixtieth would be less than a tenth

// A change on the interface that goes to and fro for ever and takes at least SLOW seconds each way is drawn only
// SLOW_STEPS times a second, like what follows the SlowClock. Each step is less than a pixel, so it looks the same, but
// without a graphics card each one costs a new picture. In the world, things move farther, and something else moves
// anyway.
constexpr double SLOW = 2, SLOW_STEPS = 20;

namespace
{
// What a tween changes: its start, its end and its settings.
struct Way
{
    // Kinds that change a single number, such as Rotate, Fade and Value, keep it in x.
    Vec2 from, to;
    Color fromColor, toColor;
    float strength = 0, seconds = 0, elasticity = 0;
    int count = 0;
    Vec2 phase;
    std::function<void(float)> set;
};
using Read = void (*)(const SceneObject&, Way&);          // reads the start
using Write = void (*)(SceneObject&, const Way&, float);  // sets the value at this share of the way
}

struct Tween::State
{
    UseRef<SceneObject> owner;
    Way way;
    Read read = nullptr;
    Write write = nullptr;
    bool hasStarted = false;  // the start has been read
    std::function<void()> onComplete;
    std::function<Tween()> then;
    Tween next;
    Ease ease = Ease::OutQuad;
    Curve curve;
    double startedAt = 0, lastStepAt = -1;
    float seconds = 0, delay = 0;
    int loops = 1;
    bool isYoyo = false, isUnscaled = false, isRunning = true;
    uint32_t number = 0;

    double Now() const { return isUnscaled ? Time::UnscaledNow() : Time::ScaledNow(); }
    // A completed tween keeps its state while the one it started by `then` runs, so that its
    // handle can still kill the chain.
    bool IsOver() const { return !isRunning && !next.IsRunning(); }

    // A curve with keys takes precedence over the ease. It is stretched over the duration: a curve
    // of length 2 is read at 0.5 when the share is 0.25.
    float Eased(float share) const
    {
        return curve.keys.empty() ? ApplyEase(ease, share) : curve.At(share * curve.Length());
    }

    void Begin()
    {
        hasStarted = true;
        if (read)
            read(*owner, way);
    }

    void Set(float share)
    {
        // Reached when a delay has put off reading the start. Completing a tween during its delay
        // also passes here, so the start is read before the end is written.
        if (!hasStarted)
            Begin();
        if (write)
            write(*owner, way, Eased(share));
    }

    void Finish()
    {
        // An even number of yoyo rounds ends where it began: with 2 loops the value goes there and
        // back, so the last share is 0. An endless yoyo, with loops at -1, ends at 1 when
        // completed by hand.
        Set(isYoyo && loops % 2 == 0 ? 0 : 1);
        if (!isRunning)  // the step itself has killed the tween
            return;
        // Cleared before the callback, so that a call of Complete from inside it does nothing.
        isRunning = false;
        if (onComplete)
            onComplete();
        // The owner is checked again because the callback may have destroyed it.
        if (then && owner)
            next = then();
    }

    void Step()
    {
        if (!owner)
            return Stop();
        double now = Now();
        // Cuts the time to multiples of 0.05 seconds. Frames within one such step see the same
        // `now` and return below. The cut can also put `now` before startedAt; elapsed is then
        // negative and the tween waits.
        if (isUnscaled && loops < 0 && isYoyo && seconds >= SLOW)
            now = std::floor(now * SLOW_STEPS) / SLOW_STEPS;
        double elapsed = now - startedAt - delay + ROUNDING;
        if (elapsed < 0 || now == lastStepAt)
            return;
        lastStepAt = now;
        // A duration of 0 gives infinitely many rounds, so even an endless tween finishes at its
        // first step after the delay. With a longer duration the rounds stay finite and never
        // reach the limit of an endless one.
        double rounds = seconds > 0 ? elapsed / seconds : HUGE_VAL;
        if (rounds >= (loops < 0 ? HUGE_VAL : loops))
            return Finish();
        float share = float(rounds - std::floor(rounds));
        // With 0.5 seconds a round and 0.8 elapsed, rounds is 1.6 and share 0.6. Round 1 is odd,
        // so a yoyo is on its way back and stands at 0.4.
        Set(isYoyo && int64_t(rounds) % 2 == 1 ? 1 - share : share);
    }

    void Stop()
    {
        isRunning = false;
        next.Kill();
    }
};

namespace
{
// States are used again, since fights are full of tweens.
std::deque<Tween::State> s_states;
// Both point into s_states. A deque doesn't move its elements when it grows at the end, so the
// pointers hold when a callback starts a tween.
std::vector<Tween::State*> s_running, s_spare;

Tween::State& TakeState()
{
    if (s_spare.empty())
        return s_states.emplace_back();
    auto* state = s_spare.back();
    s_spare.pop_back();
    return *state;
}

// The old state is destroyed last: objects that only its callbacks held may start tweens as they end.
void Release(Tween::State& state)
{
    auto ended = std::exchange(state, {});
    // The exchange has reset the number to 0, so it is continued from the old state. Handles to
    // the ended tween then find a different number and do nothing.
    state.number = ended.number + 1;
    s_spare.push_back(&state);
}

Tween Start(SceneObject& owner, float seconds, Way way, Read read, Write write)
{
    auto& state = TakeState();
    state.owner = owner;
    state.way = std::move(way);
    state.read = read;
    state.write = write;
    state.seconds = seconds;
    state.isUnscaled = owner.GetInParents<ICanvas>(true) != nullptr;
    // Must follow isUnscaled, which decides the clock that Now reads.
    state.startedAt = state.Now();
    // The start is read at once, so what moves the object before the first step doesn't shift it.
    // SetDelay has it read again later.
    state.Begin();
    s_running.push_back(&state);
    return Tween(state);
}

template<class F> void ForEachColored(const SceneObject& object, const F& change)
{
    for (auto& component : object.Components())
        if (auto* colored = dynamic_cast<IColored*>(component.get()))
            change(*colored);
}

Color ColorOf(const SceneObject& object)
{
    auto* first = object.Get<IColored>();
    return first ? first->GetColor() : Color{};
}

// A tween started by `then` is in the list itself and is judged by its own owner.
template<class F> void ForEachOf(const F& isMeant)
{
    for (size_t i = 0; i < s_running.size(); i++)
        if (auto* state = s_running[i]; state->isRunning && state->owner && isMeant(*state->owner))
            state->Stop();
}
}

// The handle

Tween::Tween(State& state) : _state(&state), _number(state.number) {}

Tween::State* Tween::Get() const
{
    return _state && _state->number == _number ? _state : nullptr;
}

// Like the other settings, this uses the state without comparing numbers. It belongs in the chain
// right after the tween is made, not on an empty handle or one whose tween is over.
Tween& Tween::SetEase(Ease ease)
{
    _state->ease = ease;
    return *this;
}

Tween& Tween::SetEase(Curve curve)
{
    _state->curve = std::move(curve);
    return *this;
}

Tween& Tween::SetDelay(float seconds)
{
    _state->delay = seconds;
    _state->hasStarted = false;
    return *this;
}

Tween& Tween::SetLoops(int count, bool yoyo)
{
    _state->loops = count;
    _state->isYoyo = yoyo;
    return *this;
}

Tween& Tween::SetUnscaled(bool unscaled)
{
    _state->isUnscaled = unscaled;
    // The two clocks differ, so the start has to be taken anew from the chosen one.
    _state->startedAt = _state->Now();
    return *this;
}

Tween& Tween::OnComplete(std::function<void()> callback)
{
    _state->onComplete = std::move(callback);
    return *this;
}

Tween& Tween::Then(std::function<Tween()> next)
{
    _state->then = std::move(next);
    return *this;
}

void Tween::Kill()
{
    if (auto* state = Get())
        state->Stop();
}

// The callback runs inside this call, not in the next Run. A tween that has already completed is
// left alone, and so is the one that followed it.
void Tween::Complete()
{
    if (auto* state = Get(); state && state->isRunning && state->owner)
        state->Finish();
}

// After completion the answer comes from the following tween. With the owner gone it is false at
// once, even before Run has stopped the tween.
bool Tween::IsRunning() const
{
    auto* state = Get();
    return state && (state->isRunning ? bool(state->owner) : state->next.IsRunning());
}

// Kinds of change

Tween Tweens::Move(SceneObject& object, Vec2 to, float seconds)
{
    return Start(
        object, seconds, {.to = to}, [](auto& o, Way& way) { way.from = o.Position(); },
        [](auto& o, auto& way, float share) { o.SetPosition(Lerp(way.from, way.to, share)); });
}

Tween Tweens::MoveLocal(SceneObject& object, Vec2 to, float seconds)
{
    return Start(
        object, seconds, {.to = to}, [](auto& o, Way& way) { way.from = o.LocalPosition(); },
        [](auto& o, auto& way, float share) { o.SetLocalPosition(Lerp(way.from, way.to, share)); });
}

// The added arc is 0 at both ends and `height` at share 0.5. With a height of 2 it is 1.5 at a
// quarter of the way.
Tween Tweens::Jump(SceneObject& object, Vec2 to, float height, float seconds)
{
    return Start(
        object, seconds, {.to = to, .strength = height}, [](auto& o, Way& way) { way.from = o.Position(); },
        [](auto& o, auto& way, float share)
        { o.SetPosition(Lerp(way.from, way.to, share) + Vec2{0, 4 * way.strength * share * (1 - share)}); });
}

Tween Tweens::Rotate(SceneObject& object, float byDegrees, float seconds)
{
    return Start(
        object, seconds, {.strength = byDegrees}, [](auto& o, Way& way) { way.from.x = o.LocalRotation(); },
        [](auto& o, auto& way, float share) { o.SetLocalRotation(way.from.x + way.strength * share); });
}

Tween Tweens::Scale(SceneObject& object, Vec2 to, float seconds)
{
    return Start(
        object, seconds, {.to = to}, [](auto& o, Way& way) { way.from = o.LocalScale(); },
        [](auto& o, auto& way, float share) { o.SetLocalScale(Lerp(way.from, way.to, share)); });
}

// With strength 0.2, 2 vibrations and elasticity 0.5, a scale of 1 reaches 1.2 at share 0.25. The
// second swing has half the strength and points down, and elasticity halves it again: 0.95 at
// share 0.75. At least one vibration is needed, since the count is a divisor.
Tween Tweens::Punch(SceneObject& object, float strength, float seconds, int vibrations, float elasticity)
{
    return Start(
        object, seconds, {.strength = strength, .elasticity = elasticity, .count = std::max(vibrations, 1)},
        [](auto& o, Way& way) { way.from = o.LocalScale(); },
        [](auto& o, auto& way, float share)
        {
            float count = float(way.count);
            float swing = std::min(std::floor(share * count), count - 1);  // each swing is weaker than the last one
            float size = std::sin(PI * share * count) * (1 - swing / count) * way.strength;
            size *= size < 0 ? way.elasticity : 1;
            // The end is set to the exact start, so no rounding of the sine remains in the scale.
            o.SetLocalScale(share < 1 ? way.from * (1 + size) : way.from);
        });
}

// The random phases keep objects shaken together from trembling alike, and the factor 1.3 keeps
// width and height out of step. The ease is linear because the angle follows the share: the
// default one would slow the trembling towards the end.
Tween Tweens::Shake(SceneObject& object, float strength, float seconds)
{
    return Start(
               object, seconds, {.strength = strength, .seconds = seconds},
               [](auto& o, Way& way)
               {
                   way.from = o.LocalScale();
                   way.phase = {Random::Range(0.0f, 2 * PI), Random::Range(0.0f, 2 * PI)};
               },
               [](auto& o, auto& way, float share)
               {
                   constexpr float SPEED = 50;  // radians a second: about eight times to and fro
                   float angle = share * way.seconds * SPEED;
                   Vec2 offset{std::sin(way.phase.x + angle), std::cos(way.phase.y + angle * 1.3f)};
                   o.SetLocalScale(share < 1 ? way.from + offset * (way.strength * (1 - share)) : way.from);
               })
        .SetEase(Ease::Linear);
}

// The start is the opacity of the first coloured component, and all of them get the same opacity
// from then on. Each keeps its own red, green and blue.
Tween Tweens::Fade(SceneObject& object, float alpha, float seconds)
{
    return Start(
        object, seconds, {.to = {alpha, 0}}, [](auto& o, Way& way) { way.from.x = ColorOf(o).a; },
        [](auto& o, auto& way, float share)
        {
            float now = Lerp(way.from.x, way.to.x, share);
            ForEachColored(o, [&](IColored& colored) { colored.SetColor(colored.GetColor().WithAlpha(now)); });
        });
}

Tween Tweens::Tint(SceneObject& object, Color to, float seconds)
{
    return Start(
        object, seconds, {.toColor = to}, [](auto& o, Way& way) { way.fromColor = ColorOf(o); },
        [](auto& o, auto& way, float share)
        {
            Color now = Lerp(way.fromColor, way.toColor, share);
            ForEachColored(o, [&](IColored& colored) { colored.SetColor(now); });
        });
}

Tween Tweens::Value(SceneObject& owner, float from, float to, float seconds, std::function<void(float)> set)
{
    return Start(owner, seconds, {.from = {from, 0}, .to = {to, 0}, .set = std::move(set)}, nullptr,
                 [](auto&, auto& way, float share) { way.set(Lerp(way.from.x, way.to.x, share)); });
}

// Nothing is read or written; only the clock and the completion count. Even after 0 seconds the
// callback waits for a step in Run.
Tween Tweens::Call(SceneObject& owner, float afterSeconds, std::function<void()> callback)
{
    return Start(owner, afterSeconds, {}, nullptr, nullptr).OnComplete(std::move(callback));
}

void Tweens::KillOf(const SceneObject& object)
{
    ForEachOf([&](const SceneObject& owner) { return &owner == &object; });
}

void Tweens::KillBelow(const SceneObject& object)
{
    ForEachOf([&](const SceneObject& owner) { return owner.IsBelow(object); });
}

void Tweens::Run()
{
    // The count is taken beforehand, so tweens started by callbacks get their first step in the
    // next Run. The size is checked as well, since a callback may clear the list.
    for (size_t i = 0, count = s_running.size(); i < count && i < s_running.size(); i++)
    {
        auto& state = *s_running[i];
        if (!state.isRunning)
            continue;
        try
        {
            state.Step();
        }
        catch (const Cancelled&)
        {
            state.Stop();
        }
        catch (const std::exception& error)
        {
            Log::Error("A tween of \"{}\": {}", state.owner ? state.owner->Name() : "", error.what());
            // Stopped after the error, or it could throw again every frame.
            state.Stop();
        }
    }

    Scratch<Tween::State*> ended;
    for (auto* state : s_running)
        if (state->IsOver())
            ended.push_back(state);
    if (ended.empty())
        return;
    // Has to come before the release, which resets a state to running, so that IsOver would no
    // longer find it. Releasing also destroys callbacks, which may start tweens and so add to
    // s_running; that is why the loop goes over a separate list.
    std::erase_if(s_running, [](auto* state) { return state->IsOver(); });
    for (auto* state : ended)
        Release(*state);
}

void Tweens::Clear()
{
    // Destroying the callbacks may start new tweens. They land in the emptied list, and the outer
    // loop repeats until none are left.
    while (!s_running.empty())
        for (auto* state : std::exchange(s_running, {}))
            Release(*state);
}
