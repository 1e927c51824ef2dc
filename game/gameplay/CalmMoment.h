#pragma once

#include <functional>

// Waits until the player has nothing else to do or to look at: the team rests, its last fight is over, and no window
// is open.
class CalmMoment
{
public:
    // Then this happens; the latest one counts.
    void Await(std::function<void()> happen) { _happen = std::move(happen); }

    void NotWithin(double seconds);  // of the game's time from now

    void Update();

private:
    std::function<void()> _happen;
    double _calmFrom = 0;  // on the game's clock
};
