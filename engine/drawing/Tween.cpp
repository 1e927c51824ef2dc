#include "engine/drawing/Tween.h"

#include "engine/app/Time.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "engine/drawing/Colored.h"

using Setter = std::function<void(float)>;

constexpr double ROUNDING = 1e-6;  // seconds: six frames of a sixtieth are a tenth

struct Tween::State
{
    UseRef<SceneObject> owner;
    std::function<Setter()> begin;  // reads where the change starts from
    Setter set;                     // takes the eased share of the way
    std::function<void()> onStep, onComplete;
    std::function<Tween()> then;
    Tween next;
    Ease ease = Ease::OutQuad;
    Curve curve;
    double startedAt = 0, lastStepAt = -1;
    float seconds = 0, delay = 0;
    int loops = 1;
    bool isYoyo = false, isUnscaled = false, isRunning = true;

    double Now() const { return isUnscaled ? Time::UnscaledNow() : Time::ScaledNow(); }

    float Eased(float share) const
    {
        return curve.keys.empty() ? ApplyEase(ease, share) : curve.At(share * curve.Length());
    }

    void Set(float share)
    {
        if (!set)
            set = begin();
        set(Eased(share));
        if (onStep)
            onStep();
    }

    void Finish()
    {
        Set(isYoyo && loops % 2 == 0 ? 0 : 1);
        if (!isRunning)  // killed by its own step
            return;
        isRunning = false;
        if (onComplete)
            onComplete();
        if (then && owner)
            next = then();
    }

    void Step()
    {
        if (!owner)
            return Stop();
        double now = Now(), elapsed = now - startedAt - delay + ROUNDING;
        if (elapsed < 0 || now == lastStepAt)
            return;
        lastStepAt = now;
        double rounds = seconds > 0 ? elapsed / seconds : HUGE_VAL;
        if (rounds >= (loops < 0 ? HUGE_VAL : loops))
            return Finish();
        float share = float(rounds - std::floor(rounds));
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
std::vector<std::shared_ptr<Tween::State>> s_running;

float BounceOut(float t)
{
    constexpr float K = 7.5625f, D = 2.75f;
    if (t < 1 / D)
        return K * t * t;
    if (t < 2 / D)
        return K * (t - 1.5f / D) * (t - 1.5f / D) + 0.75f;
    if (t < 2.5f / D)
        return K * (t - 2.25f / D) * (t - 2.25f / D) + 0.9375f;
    return K * (t - 2.625f / D) * (t - 2.625f / D) + 0.984375f;
}

// The "in" curve of each family; the others are made of it by turning it round. In the order of Ease.
float EaseIn(int family, float t)
{
    switch (family)
    {
    case 0:
        return 1 - std::cos(t * PI / 2);
    case 1:
        return t * t;
    case 2:
        return t * t * t;
    case 3:
        return t * t * t * t;
    case 4:
        return t * t * t * t * t;
    case 5:
        return std::exp2(10 * (t - 1));
    case 6:
        return 1 - std::sqrt(1 - t * t);
    case 7:
        return t * t * (2.70158f * t - 1.70158f);
    case 8:
        return -std::exp2(10 * (t - 1)) * std::sin((t - 1.075f) * 2 * PI / 0.3f);
    default:
        return 1 - BounceOut(1 - t);
    }
}

Tween Start(SceneObject& owner, float seconds, std::function<Setter()> begin)
{
    auto state = std::make_shared<Tween::State>();
    state->owner = owner;
    state->seconds = seconds;
    state->isUnscaled = owner.GetInParents<ICanvas>(true) != nullptr;
    state->startedAt = state->Now();
    state->set = begin();
    state->begin = std::move(begin);
    s_running.push_back(state);
    return Tween(std::move(state));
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

template<class F> void ForEachOf(const F& isMeant)
{
    for (size_t i = 0; i < s_running.size(); i++)
        if (auto state = s_running[i]; state->isRunning && state->owner && isMeant(*state->owner))
            state->Stop();
}
}

float ApplyEase(Ease ease, float t)
{
    if (ease == Ease::Linear || t <= 0 || t >= 1)
        return t;
    int family = (int(ease) - 1) / 3;
    switch ((int(ease) - 1) % 3)
    {
    case 0:
        return EaseIn(family, t);
    case 1:
        return 1 - EaseIn(family, 1 - t);
    default:
        return t < 0.5f ? EaseIn(family, 2 * t) / 2 : 1 - EaseIn(family, 2 - 2 * t) / 2;
    }
}

float Curve::At(float time) const
{
    if (keys.empty())
        return 0;
    auto after = std::upper_bound(keys.begin(), keys.end(), time, [](float t, const Key& key) { return t < key.time; });
    if (after == keys.begin())
        return keys.front().value;
    if (after == keys.end())
        return keys.back().value;
    const Key &a = after[-1], &b = *after;
    float span = b.time - a.time, t = (time - a.time) / span, t2 = t * t, t3 = t2 * t;
    return (2 * t3 - 3 * t2 + 1) * a.value + (t3 - 2 * t2 + t) * span * a.out + (3 * t2 - 2 * t3) * b.value +
           (t3 - t2) * span * b.in;
}

// The handle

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
    _state->set = nullptr;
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
    _state->startedAt = _state->Now();
    return *this;
}

Tween& Tween::OnStep(std::function<void()> callback)
{
    _state->onStep = std::move(callback);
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
    if (_state)
        _state->Stop();
}

void Tween::Complete()
{
    if (auto state = _state; state && state->isRunning && state->owner)
        state->Finish();
}

bool Tween::IsRunning() const
{
    return _state && (_state->isRunning ? bool(_state->owner) : _state->next.IsRunning());
}

// What can be changed

Tween Tweens::Move(SceneObject& object, Vec2 to, float seconds)
{
    return Start(object, seconds,
                 [&object, to]
                 {
                     return [&object, to, from = object.Position()](float share)
                     { object.SetPosition(Lerp(from, to, share)); };
                 });
}

Tween Tweens::MoveLocal(SceneObject& object, Vec2 to, float seconds)
{
    return Start(object, seconds,
                 [&object, to]
                 {
                     return [&object, to, from = object.LocalPosition()](float share)
                     { object.SetLocalPosition(Lerp(from, to, share)); };
                 });
}

Tween Tweens::Jump(SceneObject& object, Vec2 to, float height, float seconds)
{
    return Start(object, seconds,
                 [&object, to, height]
                 {
                     return [&object, to, height, from = object.Position()](float share)
                     { object.SetPosition(Lerp(from, to, share) + Vec2{0, 4 * height * share * (1 - share)}); };
                 });
}

Tween Tweens::Rotate(SceneObject& object, float byDegrees, float seconds)
{
    return Start(object, seconds,
                 [&object, byDegrees]
                 {
                     return [&object, byDegrees, from = object.LocalRotation()](float share)
                     { object.SetLocalRotation(from + byDegrees * share); };
                 });
}

Tween Tweens::Scale(SceneObject& object, Vec2 to, float seconds)
{
    return Start(object, seconds,
                 [&object, to]
                 {
                     return [&object, to, from = object.LocalScale()](float share)
                     { object.SetLocalScale(Lerp(from, to, share)); };
                 });
}

Tween Tweens::Punch(SceneObject& object, float strength, float seconds, int vibrations, float elasticity)
{
    return Start(object, seconds,
                 [&object, strength, count = std::max(vibrations, 1), elasticity]
                 {
                     return [&object, strength, count, elasticity, from = object.LocalScale()](float share)
                     {
                         float swing = std::min(std::floor(share * float(count)),
                                                float(count - 1));  // each one weaker, to the other side
                         float size = std::sin(PI * share * float(count)) * (1 - swing / float(count)) * strength;
                         size *= size < 0 ? elasticity : 1;
                         object.SetLocalScale(share < 1 ? from * (1 + size) : from);
                     };
                 });
}

Tween Tweens::Shake(SceneObject& object, float strength, float seconds)
{
    constexpr float SPEED = 50;  // radians a second: about eight times to and fro
    return Start(object, seconds,
                 [&object, strength, seconds]
                 {
                     Vec2 phase{Random::Range(0.0f, 2 * PI), Random::Range(0.0f, 2 * PI)};
                     return [&object, strength, seconds, phase, from = object.LocalScale()](float share)
                     {
                         float angle = share * seconds * SPEED;
                         Vec2 offset{std::sin(phase.x + angle), std::cos(phase.y + angle * 1.3f)};
                         object.SetLocalScale(share < 1 ? from + offset * (strength * (1 - share)) : from);
                     };
                 })
        .SetEase(Ease::Linear);
}

Tween Tweens::Fade(SceneObject& object, float alpha, float seconds)
{
    return Start(object, seconds,
                 [&object, alpha]
                 {
                     return [&object, alpha, from = ColorOf(object).a](float share)
                     {
                         ForEachColored(object, [&](IColored& colored)
                                        { colored.SetColor(colored.GetColor().WithAlpha(Lerp(from, alpha, share))); });
                     };
                 });
}

Tween Tweens::Tint(SceneObject& object, Color to, float seconds)
{
    return Start(object, seconds,
                 [&object, to]
                 {
                     return [&object, to, from = ColorOf(object)](float share)
                     { ForEachColored(object, [&](IColored& colored) { colored.SetColor(Lerp(from, to, share)); }); };
                 });
}

Tween Tweens::Value(SceneObject& owner, float from, float to, float seconds, std::function<void(float)> set)
{
    return Start(owner, seconds,
                 [from, to, set = std::move(set)] { return [=](float share) { set(Lerp(from, to, share)); }; });
}

Tween Tweens::Call(SceneObject& owner, float afterSeconds, std::function<void()> callback)
{
    return Start(owner, afterSeconds, [] { return [](float) {}; }).OnComplete(std::move(callback));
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
    for (size_t i = 0, count = s_running.size(); i < count && i < s_running.size(); i++)
    {
        auto state = s_running[i];  // its callbacks may start others
        if (!state->isRunning)
            continue;
        try
        {
            state->Step();
        }
        catch (const Cancelled&)
        {
            state->Stop();
        }
        catch (const std::exception& error)
        {
            Log::Error("A tween of \"{}\": {}", state->owner ? state->owner->Name() : "", error.what());
            state->Stop();
        }
    }

    // What their callbacks held may start others when it goes: so it goes last.
    std::vector<std::shared_ptr<Tween::State>> ended;
    std::copy_if(s_running.begin(), s_running.end(), std::back_inserter(ended),
                 [](auto& state) { return !state->isRunning; });
    if (!ended.empty())
        std::erase_if(s_running, [](auto& state) { return !state->isRunning; });
}

void Tweens::Clear()
{
    s_running.clear();
}
