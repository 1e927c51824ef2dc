/*
 * Keeps three counters: for the end of the day, of the week and of the guests' stay. They start
 * once the tables are loaded and a connection exists, and are set again after each pause of the
 * application. Day and week renew themselves: when a counter runs out, the reset is checked and
 * the next count begins. The guests' counter doesn't; it waits for BeginGuestsStay.
 */
#include "game/gameplay/WorldTimers.h"

#include "engine/app/Application.h"
#include "engine/base/AtEnd.h"
#include "game/core/GameStateMessages.h"
#include "game/core/TimeConstant.h"
#include "game/core/TimeManager.h"
#include "game/core/TransitionedData.h"
#include "game/player/FeatureUnlockChecker.h"
#include "game/player/HeroesData.h"
#include "game/player/PlayerService.h"
#include "game/ui/NetworkChecker.h"

namespace
{
Task<> WaitForServerTime(CancelToken token)
{
    // Waits only when the server's time is missing, unlike Begin and CheckAfterPause, which ask
    // for the connection each time.
    if (!TimeManager::Instance().HasServerTime())
        co_await NetworkChecker::Instance().WaitForConnectionAsync(token);
}
}

void WorldTimers::OnCreated()
{
    for (auto* counter : {&_day, &_week, &_guestsStay})
        *counter = Object().Add<TimeCounter>();
    Application::Paused().Add(*this,
                              [this](bool isPaused)
                              {
                                  // Before the tables are loaded there is nothing to check, and
                                  // Begin will do the first count anyway.
                                  if (_hasBegun && !isPaused)
                                      CheckAfterPause().Forget();
                              });
}

void WorldTimers::HandleDataLoaded()
{
    _hasBegun = true;
    Begin().Forget();
}

Task<> WorldTimers::Begin()
{
    co_await NetworkChecker::Instance().WaitForConnectionAsync(Life());
    TimeManager::Instance().NoteStartUp();
    CountFromNow();
}

Task<> WorldTimers::CheckAfterPause()
{
    // The application may be paused and resumed several times during one wait for the connection.
    // One waiting check is enough, as it counts from the moment when the wait ends.
    if (_isChecking)
        co_return;
    _isChecking = true;
    // Clears the flag also when the wait is cancelled, or no later pause would be checked. The Ref
    // is tested because the timers may be destroyed by then.
    AtEnd done{[self = Ref(this)]
               {
                   if (self)
                       self->_isChecking = false;
               }};
    co_await NetworkChecker::Instance().WaitForConnectionAsync(Life());
    CountFromNow();
}

void WorldTimers::CountFromNow()
{
    // A day or week may have ended during the pause, so the resets are checked before the counters
    // are set to the next end.
    Singleton::Of<PlayerService>().CheckResetDaily();
    Singleton::Of<PlayerService>().CheckResetWeekly();
    CountDay();
    CountWeek();
    if (FeatureUnlockChecker::IsGachaGateUnlocked())
        CountGuestsStay();
}

// Days and weeks

void WorldTimers::CountDay()
{
    // Without this, a count that is still running would go on beside the new one.
    _day->Cancel();
    _day->Tick(TimeManager::Instance().EndOfThis(Constant::TIME_OF_A_DAY_IN_SECONDS), [this] { BeginDay().Forget(); });
}

void WorldTimers::CountWeek()
{
    _week->Cancel();
    _week->Tick(TimeManager::Instance().EndOfThis(Constant::TIME_OF_A_WEEK_IN_SECONDS),
                [this] { BeginWeek().Forget(); });
}

Task<> WorldTimers::BeginDay()
{
    co_await WaitForServerTime(Life());
    Singleton::Of<PlayerService>().CheckResetDaily();
    CountDay();
}

Task<> WorldTimers::BeginWeek()
{
    co_await WaitForServerTime(Life());
    Singleton::Of<PlayerService>().CheckResetDaily();  // a new week begins with its first day
    Singleton::Of<PlayerService>().CheckResetWeekly();
    CountWeek();
}

// The pub's guests

void WorldTimers::BeginGuestsStay()
{
    // The start is saved first, because the remaining time is then read from the same data.
    DataManager::Local<HeroesData>().SaveTimeRefreshGachaStart();
    CountGuestsStay();
}

void WorldTimers::CountGuestsStay()
{
    _guestsStay->Cancel();
    // Tick takes the moment of the end, not a duration: at 1000 with 300 seconds left it gets
    // 1300.
    _guestsStay->Tick(TimeManager::Instance().NowInSeconds() +
                          DataManager::Local<HeroesData>().GetRefreshGachaRemainingTime(),
                      [this] { EndGuestsStay().Forget(); });
}

Task<> WorldTimers::EndGuestsStay()
{
    co_await WaitForServerTime(Life());
    // The guests' next stay begins when the player has seen them. Until then this one counts as over, also after a
    // restart of the game.
    DataManager::Transitioned().IsAvailableRefreshGacha = true;
    // Sent after the flag is set, so that listeners who read the flag find the stay over.
    Messenger::Publish(GameStateChangedMessage{GameStateEventType::RefreshGachaCompleted});
}
