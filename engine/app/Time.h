#pragma once

#include <cstdint>

// The frame's times, fixed at its start. Scaled time is the game's time: it stands still at scale 0. A new scale counts
// from the next frame. A long frame counts for 0.1 s, as the player sees nothing new meanwhile.
namespace Time
{
float Delta();  // scaled seconds
float UnscaledDelta();
double ScaledNow();  // seconds since the start
double UnscaledNow();
inline float Now()
{
    return float(ScaledNow());
}
double RealNow();  // read at this moment, not at the frame's start
int64_t Frame();

float Scale();
void SetScale(float scale);

int TargetFrameRate();
void SetTargetFrameRate(int framesPerSecond);

// The application calls these.
void BeginFrame(double unscaledSeconds);
void Reset();
// Makes RealNow count frames, too: then no clock cuts work short, and a run can be repeated.
void CountByFrames(bool byFrames);
bool IsCountedByFrames();
}
