/*
 * Sets an object to its starting look and then runs one tween for each value that has a goal. Play
 * stops the former run, applies `from`, starts the tweens with common timing and lets the last one
 * raise `finished`. Stop kills and forgets them; this matters on destruction too, as the
 * completion callback holds `this`.
 */
#include "engine/drawing/AutoTween.h"

#include "engine/drawing/Colored.h"

void AutoTween::Describe(Fields& f)
{
    f.AddAll(NAMED(from, to, seconds, delay, ease, curve, loops, yoyo, unscaled, finished));
    f.Action("Play", [this] { Play(); });
    f.Action("Stop", [this] { Stop(); });
}

void AutoTween::Play()
{
    Stop();
    SceneObject& object = Object();
    if (from.at)
        object.SetLocalPosition(*from.at);
    if (from.scale)
        object.SetLocalScale(*from.scale);
    if (from.turn)
        object.SetLocalRotation(*from.turn);
    for (auto& component : object.Components())
        if (auto* colored = dynamic_cast<IColored*>(component.get()))
        {
            // The colour goes first, as it brings an alpha of its own that `from.alpha` then
            // replaces.
            if (from.color)
                colored->SetColor(*from.color);
            if (from.alpha)
                colored->SetColor(colored->GetColor().WithAlpha(*from.alpha));
        }

    auto start = [&](Tween tween)
    {
        tween.SetEase(ease).SetDelay(delay).SetLoops(loops, yoyo);
        if (!curve.keys.empty())
            tween.SetEase(curve);
        if (unscaled)
            tween.SetUnscaled(*unscaled);
        _running.push_back(std::move(tween));
    };
    if (to.at)
        start(Tweens::MoveLocal(object, *to.at, seconds));
    if (to.scale)
        start(Tweens::Scale(object, *to.scale, seconds));
    // Rotate gets the difference, measured after `from.turn` was applied: from 30 to 90 it is 60.
    if (to.turn)
        start(Tweens::Rotate(object, *to.turn - object.LocalRotation(), seconds));
    if (to.color)
        start(Tweens::Tint(object, *to.color, seconds));
    if (to.alpha)
        start(Tweens::Fade(object, *to.alpha, seconds));
    if (_running.empty())
        start(Tweens::Call(object, seconds, nullptr));  // only a pause before the end
    // One callback is enough, since the tweens share duration, delay and loops. The list can't be
    // empty here.
    _running.back().OnComplete([this] { finished.Raise(); });
}

void AutoTween::Stop()
{
    for (auto& tween : _running)
        tween.Kill();
    _running.clear();
}
