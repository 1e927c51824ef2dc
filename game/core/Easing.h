#pragma once

#include <cmath>

// Curves for motions that the game drives itself, frame by frame. `value` is the progress, 0 to 1; it is not clamped.
namespace Easing
{
inline float EaseInQuad(float start, float end, float value)
{
    return start + (end - start) * value * value;
}

// Misses both ends by a thousandth of the way, so the caller sets the last place itself.
inline float EaseInOutExpo(float start, float end, float value)
{
    float half = (end - start) / 2, u = 2 * value - 1;
    return u < 0 ? start + half * std::exp2(10 * u) : start + half * (2 - std::exp2(-10 * u));
}

// Moves back by a tenth of the way before it sets off.
inline float EaseInBack(float start, float end, float value)
{
    return start + (end - start) * value * value * (2.70158f * value - 1.70158f);
}
}
