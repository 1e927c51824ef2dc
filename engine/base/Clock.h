#pragma once

#include <atomic>
#include <chrono>

// The device's clock, which may be wrong. All code that needs the day or the hour asks this class, because runs that
// can be repeated have a clock of their own: it begins on the same morning, and only frames move it.
class Clock
{
public:
    using Moment = std::chrono::system_clock::time_point;
    static constexpr Moment MORNING =
        std::chrono::sys_days(std::chrono::March / 4 / 2026) + std::chrono::hours(8);  // a Wednesday

    static Moment Now()
    {
        Moment counted = s_counted;
        return counted == Moment() ? std::chrono::system_clock::now() : counted;
    }

    static void CountFrom(Moment start) { s_counted = start; }
    static void Pass(double seconds)  // each frame calls this
    {
        if (Moment now = s_counted; now != Moment())
            s_counted = now + std::chrono::duration_cast<Moment::duration>(std::chrono::duration<double>(seconds));
    }

private:
    static inline std::atomic<Moment> s_counted;  // none while the device's clock counts; services ask in their threads
};
