#include "game/core/TimeManager.h"

#include "engine/app/Time.h"
#include "game/core/Constant.h"

using namespace std::chrono;

namespace
{
DateTime DeviceNow()
{
    return floor<DateTime::duration>(system_clock::now());
}
}

DateTime TimeManager::Time() const
{
    if (!_hasServerTime)
        return DeviceNow() + seconds(s_serverTimeDeltaInSeconds);
    duration<double> passed(::Time::RealNow() - _realTimeOnTimeServerGot);
    return _timeOnTimeServerGot + duration_cast<DateTime::duration>(passed);
}

int64_t TimeManager::NowInSeconds() const
{
    return duration_cast<seconds>(Time() - Constant::JAN1St1970).count();
}

DateTime TimeManager::ConverToDateTime(int64_t secondsFromOriginTime)
{
    return Constant::JAN1St1970 + seconds(secondsFromOriginTime);
}

void TimeManager::TakeServerTime(int64_t serverTimeDeltaInSeconds)
{
    s_serverTimeDeltaInSeconds = serverTimeDeltaInSeconds;
    _hasServerTime = true;
    _timeOnTimeServerGot = DeviceNow() + seconds(serverTimeDeltaInSeconds);
    _realTimeOnTimeServerGot = ::Time::RealNow();
}
