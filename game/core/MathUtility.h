#pragma once

#include "engine/base/Math.h"

namespace MathUtility
{
// A curve from `a` to `c` that bends towards `b`; t from 0 to 1.
inline Vec2 Bezier(Vec2 a, Vec2 b, Vec2 c, float t)
{
    t = Clamp01(t);
    return Lerp(Lerp(a, b, t), Lerp(b, c, t), t);
}
}
