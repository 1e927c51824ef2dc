/*
 * Keeps the game's clocks, which move only when BeginFrame is called. It sets both deltas, adds
 * them to the running sums and counts the frame, so the times stay the same until the next call;
 * only RealNow can read a clock in between. The sums are doubles, so that small steps still count
 * after a long run.
 */
#include "engine/app/Time.h"

#include "engine/base/Clock.h"

#include <algorithm>
#include <chrono>

namespace
{
const auto s_start = std::chrono::steady_clock::now();
double s_delta = 0, s_unscaledDelta = 0, s_now = 0, s_unscaledNow = 0;
float s_scale = 1;
int64_t s_frame = 0;
int s_targetFrameRate = 60;
bool s_countsByFrames = false;
}

float Time::Delta()
{
    return float(s_delta);
}
float Time::UnscaledDelta()
{
    return float(s_unscaledDelta);
}
double Time::ScaledNow()
{
    return s_now;
}
double Time::UnscaledNow()
{
    return s_unscaledNow;
}
int64_t Time::Frame()
{
    return s_frame;
}
float Time::Scale()
{
    return s_scale;
}
void Time::SetScale(float scale)
{
    // A negative scale becomes 0, so the game's time can stand still but never run backwards.
    s_scale = std::max(scale, 0.0f);
}
int Time::TargetFrameRate()
{
    return s_targetFrameRate;
}
void Time::SetTargetFrameRate(int framesPerSecond)
{
    s_targetFrameRate = std::clamp(framesPerSecond, 1, 1000);
}

double Time::RealNow()
{
    // The frames' sum stands still within a frame. The other branch counts from the program's
    // start, which Reset doesn't change.
    if (s_countsByFrames)
        return s_unscaledNow;
    return std::chrono::duration<double>(std::chrono::steady_clock::now() - s_start).count();
}

bool Time::IsCountedByFrames()
{
    return s_countsByFrames;
}

void Time::CountByFrames(bool byFrames)
{
    s_countsByFrames = byFrames;
}

void Time::BeginFrame(double unscaledSeconds)
{
    s_unscaledDelta = unscaledSeconds;
    // At scale 0.5, a frame of 0.02 s adds 0.01 to s_now and 0.02 to s_unscaledNow.
    s_delta = unscaledSeconds * s_scale;
    s_now += s_delta;
    s_unscaledNow += s_unscaledDelta;
    s_frame++;
    // Unscaled, so a counted time of day goes on while the game is paused at scale 0.
    Clock::Pass(unscaledSeconds);
}

void Time::Reset()
{
    s_delta = s_unscaledDelta = s_now = s_unscaledNow = 0;
    s_scale = 1;
    s_frame = 0;
    s_targetFrameRate = 60;
    s_countsByFrames = false;
}
