#pragma once

#include "game/core/DateTime.h"
#include "game/core/Singleton.h"

// The game's clock: universal time as the server has it, whatever the device's clock says. Stored times are whole
// seconds since the game's epoch, a Monday.
class TimeManager : public SceneSingleton<TimeManager>
{
public:
    DateTime Time() const;
    int64_t NowInSeconds() const;
    int64_t EndOfThis(int64_t period) const;  // of this day or week, whose length is `period`
    static int64_t ConvertToSeconds(DateTime time);
    static DateTime ConvertToDateTime(int64_t secondsFromOriginTime);

    double TotalElapsedTimeSinceStartUp() const;  // seconds
    void NoteStartUp();                           // marks the start-up; only the first call counts

    // From now on the clock follows the server, whose time is the device's plus that many seconds.
    void TakeServerTime(int64_t serverTimeDeltaInSeconds);
    bool HasServerTime() const { return _hasServerTime; }

private:
    static inline int64_t s_serverTimeDeltaInSeconds = 0;  // these three outlive the scene
    static inline DateTime s_startUpTime = DeviceNow();
    static inline bool s_hasSetStartUpTime = false;

    bool _hasServerTime = false;
    DateTime _timeOnTimeServerGot;
    double _realTimeOnTimeServerGot = 0;
};
