#pragma once

#include "game/core/Singleton.h"
#include "game/core/TimeCounter.h"

#include <map>

// Begins days and weeks, and ends the stay of the pub's guests and flash sales, while the world map is open.
class WorldTimers : public SceneSingleton<WorldTimers>
{
public:
    // The scene has its tables: the timers run as soon as a server tells the time.
    void HandleDataLoaded();

    void BeginGuestsStay();  // new ones have just come

    void CountDownFlashSale(int32_t packId);
    void ForgetFlashSale(int32_t packId);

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
    std::map<int32_t, Ref<TimeCounter>> _flashSales;
    bool _hasBegun = false, _isChecking = false;
};
