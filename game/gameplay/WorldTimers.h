#pragma once

#include "game/core/Singleton.h"
#include "game/core/TimeCounter.h"

// While the world map is open: begins new days and weeks, and ends the stay of the pub's guests.
class WorldTimers : public SceneSingleton<WorldTimers>
{
public:
    // Called when the scene has its tables. The timers start as soon as a server tells the time.
    void HandleDataLoaded();

    void BeginGuestsStay();  // new guests have just come

protected:
    void OnCreated() override;

private:
    Task<> Begin();
    Task<> CheckAfterPause();
    void CountFromNow();

    void CountDay();
    void CountWeek();
    Task<> BeginDay();
    Task<> BeginWeek();

    void CountGuestsStay();
    Task<> EndGuestsStay();

    Ref<TimeCounter> _day, _week, _guestsStay;
    bool _hasBegun = false, _isChecking = false;
};
