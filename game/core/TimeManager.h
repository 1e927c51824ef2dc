#pragma once

#include "engine/objects/ObjectFields.h"
#include "game/core/DateTime.h"
#include "game/core/Singleton.h"
#include "game/core/TimeCounter.h"

#include <map>

// The game's clock: universal time as the server has it, whatever the device thinks. Stored times are whole seconds
// since the game's epoch, a Monday.
//
// The world map's clock also runs: it begins new days and weeks, refreshes the heroes in the pub and ends flash sales.
class TimeManager : public SceneSingleton<TimeManager>
{
public:
    DateTime Time() const;
    int64_t NowInSeconds() const;
    static int64_t ConvertToSeconds(DateTime time);
    static DateTime ConvertToDateTime(int64_t secondsFromOriginTime);
    double TotalElapsedTimeSinceStartUp() const;  // seconds

    // From now on the clock goes by the server: the device's time and so many seconds.
    void TakeServerTime(int64_t serverTimeDeltaInSeconds);
    bool HasServerTime() const { return _hasServerTime; }

    // The scene has its tables: the clock starts to run as soon as a server tells the time.
    void HandleDataLoaded();

    // The pub's heroes

    void TickRefreshGachaTimeCounter();  // goes on with the refresh that is stored
    void StartLoadRefreshGachaTime();    // begins a new one

    // Flash sales: each one's button brings the countdown it shows

    void AddNewTimeCounterFlashSale(int32_t uniquePackId, TimeCounter& counter);
    void CheckTickFlashSaleTimeCounter();  // those that came with a player level
    void StartLoadFlashSaleTime(int32_t uniquePackId);
    void CancelLoadTimeFlashSale(int32_t uniquePackId);

    FIELDS_OF(SceneSingleton, _dayResetTimeCounter, _weekResetTimeCounter, _refreshGachaTimeCounter)

protected:
    void OnEnabled() override;
    void OnDisabled() override { _onPaused.Stop(); }

private:
    Task<> Start();
    Task<> CheckAfterPause();
    Task<> BeginDay();
    Task<> BeginWeek();
    Task<> EndRefreshGacha();
    Task<> WaitForServerTime();
    void CountFromNow();
    void InitDayResetTimeCounter();
    void InitWeekResetTimeCounter();
    void CheckTickRefreshGachaTimeCounter();

    static inline int64_t s_serverTimeDeltaInSeconds = 0;  // these outlive the scene
    static inline DateTime s_startUpTime = DeviceNow();
    static inline bool s_hasSetStartUpTime = false;

    bool _hasServerTime = false;
    DateTime _timeOnTimeServerGot;
    double _realTimeOnTimeServerGot = 0;

    Ref<TimeCounter> _dayResetTimeCounter, _weekResetTimeCounter, _refreshGachaTimeCounter;
    std::map<int32_t, Ref<TimeCounter>> _flashSaleTimeCounterDictionary;
    bool _hasStarted = false, _hasStartedCheckingOnApplicationResponse = false;
    Listening _onPaused;
};
