/*
 * Keeps the game's clock. TakeServerTime notes the server's time together with the running real
 * time, and Time adds what has passed since then; the other methods build on Time or convert to
 * and from seconds since the epoch.
 */
#include "game/core/TimeManager.h"

#include "engine/app/Time.h"
#include "game/core/TimeConstant.h"

using namespace std::chrono;

DateTime TimeManager::Time() const
{
    // Until this instance hears from the server, the device's clock is shifted by the last known
    // difference, which may come from an earlier scene.
    if (!_hasServerTime)
        return DeviceNow() + seconds(s_serverTimeDeltaInSeconds);
    duration<double> passed(::Time::RealNow() - _realTimeOnTimeServerGot);
    return _timeOnTimeServerGot + duration_cast<DateTime::duration>(passed);
}

int64_t TimeManager::NowInSeconds() const
{
    return ConvertToSeconds(Time());
}

// The game's epoch is a Monday at midnight.
int64_t TimeManager::EndOfThis(int64_t period) const
{
    int64_t now = NowInSeconds();
    // With a period of 86400, 90000 gives 172800. A time exactly on a boundary gives the next one:
    // 86400 also leads to 172800.
    return now - now % period + period;
}

int64_t TimeManager::ConvertToSeconds(DateTime time)
{
    return duration_cast<seconds>(time - Constant::JAN1St1970).count();
}

// Times from damaged saved games may be any number, so they are kept within ten thousand years.
DateTime TimeManager::ConvertToDateTime(int64_t secondsFromOriginTime)
{
    constexpr int64_t MOST = duration_cast<seconds>(years(10'000)).count();
    return Constant::JAN1St1970 + seconds(std::clamp(secondsFromOriginTime, -MOST, MOST));
}

double TimeManager::TotalElapsedTimeSinceStartUp() const
{
    return duration<double>(Time() - s_startUpTime).count();
}

void TimeManager::NoteStartUp()
{
    if (!std::exchange(s_hasSetStartUpTime, true))
        s_startUpTime = Time();
}

void TimeManager::TakeServerTime(int64_t serverTimeDeltaInSeconds)
{
    s_serverTimeDeltaInSeconds = serverTimeDeltaInSeconds;
    _hasServerTime = true;
    _timeOnTimeServerGot = DeviceNow() + seconds(serverTimeDeltaInSeconds);
    _realTimeOnTimeServerGot = ::Time::RealNow();
}
