/*
 * Stores a start time in Play and derives from it, at each paint, the share of the run that has
 * passed; before and after the run the appearance is left unchanged.
 */
#include "engine/interface/Shine.h"

#include "engine/app/Time.h"

void Shine::Play()
{
    _startedAt = Time::UnscaledNow();
}

void Shine::OnEnabled()
{
    if (playsAtOnce)
        Play();
}

bool Shine::BeginPaint(Painter&, Appearance& appearance)
{
    float share = float(Time::UnscaledNow() - _startedAt) / std::max(duration, 0.01f);
    if (_startedAt >= 0 && share < 1)
        appearance.shine = share;
    return true;
}

void Shine::Describe(Fields& f)
{
    f.AddAll(NAMED(duration, playsAtOnce));
    f.Action("Play", [this] { Play(); });
}
