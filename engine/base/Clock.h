#pragma once

#include <chrono>

// The device's clock, right or wrong. Who wants to know the day or the hour asks here, so that tests can set it.
class Clock
{
public:
    using Moment = std::chrono::system_clock::time_point;

    static Moment Now() { return std::chrono::system_clock::now() + s_ahead; }
    static void Set(Moment now) { s_ahead += now - Now(); }  // before anything runs; it goes on from there

private:
    static inline std::chrono::system_clock::duration s_ahead{};
};
