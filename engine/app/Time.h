#pragma once

#include <cstdint>

// The frame's times, fixed at its start. Scaled time is the game's: it stands still at scale 0. A changed scale counts
// from the next frame.
namespace Time
{
float Delta();  // scaled, at most 0.1 s
float UnscaledDelta();
double ScaledNow();  // since the start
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

// The application's side.
void BeginFrame(double unscaledSeconds);
void Reset();
// RealNow, too, then goes by frames: no clock cuts work short, and a run can be repeated.
void CountByFrames(bool byFrames);
bool IsCountedByFrames();
}
