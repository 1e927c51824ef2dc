/*
 * Maps a share of time to a share of change, and evaluates curves through keys. ApplyEase relies
 * on the order of the Ease values: after Linear they come in groups of three, and EaseIn holds the
 * one formula from which a group is made.
 */
#include "engine/drawing/Ease.h"

namespace
{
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

// The "in" curve of each family; "out" is the same curve turned round, "in-out" joins both.
float EaseIn(Ease family, float t)
{
    switch (family)
    {
    case Ease::InSine:
        return 1 - std::cos(t * PI / 2);
    case Ease::InQuad:
        return t * t;
    case Ease::InCubic:
        return t * t * t;
    case Ease::InQuart:
        return t * t * t * t;
    case Ease::InQuint:
        return t * t * t * t * t;
    case Ease::InExpo:
        return std::exp2(10 * (t - 1));
    case Ease::InCirc:
        return 1 - std::sqrt(1 - t * t);
    case Ease::InBack:
        return t * t * (2.70158f * t - 1.70158f);
    case Ease::InElastic:
        return -std::exp2(10 * (t - 1)) * std::sin((t - 1.075f) * 2 * PI / 0.3f);
    default:
        return 1 - BounceOut(1 - t);
    }
}
}

float ApplyEase(Ease ease, float t)
{
    // The ends are exact this way; InExpo's formula would begin at 2^-10 instead of 0. Values
    // outside 0 to 1 come back unclamped.
    if (ease == Ease::Linear || t <= 0 || t >= 1)
        return t;
    // OutQuad is 5, so its kind is 4 % 3 = 1 and its family 4, InQuad. At t = 0.25 it gives 1 -
    // 0.75 * 0.75 = 0.4375.
    int kind = (int(ease) - 1) % 3;  // In, Out, InOut
    auto family = Ease(int(ease) - kind);
    switch (kind)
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
    // The keys must be sorted by time. Then a.time <= time < b.time, so the span is above zero
    // even when two keys share a time. Tangents are slopes, hence the factor span.
    const Key &a = after[-1], &b = *after;
    float span = b.time - a.time, t = (time - a.time) / span, t2 = t * t, t3 = t2 * t;
    return (2 * t3 - 3 * t2 + 1) * a.value + (t3 - 2 * t2 + t) * span * a.out + (3 * t2 - 2 * t3) * b.value +
           (t3 - t2) * span * b.in;
}
