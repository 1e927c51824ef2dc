#pragma once

#include "engine/base/Fields.h"

// How a change begins and ends: In slowly begins, Out slowly ends.
ENUM(Ease, Linear = 0, InSine, OutSine, InOutSine, InQuad, OutQuad, InOutQuad, InCubic, OutCubic, InOutCubic, InQuart,
     OutQuart, InOutQuart, InQuint, OutQuint, InOutQuint, InExpo, OutExpo, InOutExpo, InCirc, OutCirc, InOutCirc,
     InBack, OutBack, InOutBack, InElastic, OutElastic, InOutElastic, InBounce, OutBounce, InOutBounce)
float ApplyEase(Ease ease, float t);

// A curve through points with tangents. Outside its ends it keeps their values.
struct Curve
{
    struct Key
    {
        float time = 0, value = 0, in = 0, out = 0;
        FIELDS(time, value, in, out)
    };
    std::vector<Key> keys;
    float At(float time) const;
    float Length() const { return keys.empty() ? 0 : keys.back().time; }
    FIELDS(keys)
};
