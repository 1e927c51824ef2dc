#pragma once

#include <functional>

// Waits until the player has nothing else to do or to look at: the team rests, its last fight is over, and no window is
// open.
class CalmMoment
{
public:
    // Calls `happen` once at the next calm moment. A new call replaces an earlier one.
    void Await(std::function<void()> happen) { _happen = std::move(happen); }

    void Update();

private:
    std::function<void()> _happen;
    double _calmFrom = 0;  // game time in seconds
};
