#pragma once

#include <chrono>

// The device's clock, which may be wrong. All code that needs the day or the hour asks this class, so that tests can
// set the time.
class Clock
{
public:
    using Moment = std::chrono::system_clock::time_point;

    static Moment Now() { return std::chrono::system_clock::now() + s_ahead; }
    static void Set(Moment now) { s_ahead += now - Now(); }  // before anything runs; the clock goes on from there

private:
    static inline std::chrono::system_clock::duration s_ahead{};
};
