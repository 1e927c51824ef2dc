#pragma once

#include "engine/app/Time.h"

// The game's time for what moves a little all the time: light, wind, clouds. It goes on 20 times a second. Nobody sees
// more, but without a graphics card each step costs a new picture.
inline double SlowClock(double now = Time::ScaledNow())
{
    return std::floor(now * 20) / 20;
}
