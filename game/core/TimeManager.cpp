#include "game/core/TimeManager.h"

#include "engine/app/Application.h"
#include "engine/app/Time.h"
#include "engine/base/AtEnd.h"
#include "game/core/GameStateMessages.h"
#include "game/core/NetworkChecker.h"
#include "game/core/TimeConstant.h"
#include "game/core/TransitionedData.h"
#include "game/modes/FeatureUnlockChecker.h"
#include "game/player/DataMessages.h"
#include "game/player/HeroesData.h"
#include "game/player/OfferConstant.h"
#include "game/player/OfferMessages.h"
#include "game/player/PlayerService.h"
#include "game/player/ShopData.h"
#include "game/ui/WindowIds.h"
#include "game/ui/WindowNavigator.h"

using namespace std::chrono;

namespace
{
void TellThatRecruitsAreFresh()
{
    Messenger::Publish(DataUpdatedMessage{DataUpdatedType::GachaRefresh});
    Messenger::Publish(GameStateChangedMessage{GameStateEventType::RefreshGachaCompleted});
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
    return ConvertToSeconds(Time());
}

int64_t TimeManager::ConvertToSeconds(DateTime time)
{
    return duration_cast<seconds>(time - Constant::JAN1St1970).count();
}

// A damaged record may hold any number.
DateTime TimeManager::ConvertToDateTime(int64_t secondsFromOriginTime)
{
    constexpr int64_t MOST = duration_cast<seconds>(years(10'000)).count();
    return Constant::JAN1St1970 + seconds(std::clamp(secondsFromOriginTime, -MOST, MOST));
}

double TimeManager::TotalElapsedTimeSinceStartUp() const
{
    return duration<double>(Time() - s_startUpTime).count();
}

void TimeManager::TakeServerTime(int64_t serverTimeDeltaInSeconds)
{
    s_serverTimeDeltaInSeconds = serverTimeDeltaInSeconds;
    _hasServerTime = true;
    _timeOnTimeServerGot = DeviceNow() + seconds(serverTimeDeltaInSeconds);
    _realTimeOnTimeServerGot = ::Time::RealNow();
}

void TimeManager::OnEnabled()
{
    _onPaused = Application::Paused().Add(
        [this](bool isPaused)
        {
            if (_hasStarted && !isPaused)
                CheckAfterPause().Forget();
        });
}

void TimeManager::HandleDataLoaded()
{
    _hasStarted = true;
    Start().Forget();
}

Task<> TimeManager::Start()
{
    co_await NetworkChecker::Instance().WaitForConnectionAsync(Life());
    if (!std::exchange(s_hasSetStartUpTime, true))
        s_startUpTime = Time();
    auto& player = Singleton::Of<PlayerService>();
    player.CheckResetDaily();
    player.CheckResetWeekly();
    CountFromNow();
}

Task<> TimeManager::CheckAfterPause()
{
    if (_hasStartedCheckingOnApplicationResponse)
        co_return;
    _hasStartedCheckingOnApplicationResponse = true;
    AtEnd done{[self = Ref(this)]
               {
                   if (self)
                       self->_hasStartedCheckingOnApplicationResponse = false;
               }};
    co_await NetworkChecker::Instance().WaitForConnectionAsync(Life());
    Singleton::Of<PlayerService>().CheckResetDaily();
    Singleton::Of<PlayerService>().CheckResetWeekly();
    CountFromNow();
}

// The clock may have been set back, and with it the moments from which offers count.
void TimeManager::CountFromNow()
{
    InitDayResetTimeCounter();
    InitWeekResetTimeCounter();
    CheckTickRefreshGachaTimeCounter();
    for (auto& [id, counter] : _flashSaleTimeCounterDictionary)
        if (DataManager::Local<ShopData>().IsFlashSaleAvailable(id))
            StartLoadFlashSaleTime(id);
}

Task<> TimeManager::WaitForServerTime()
{
    if (!_hasServerTime)
        co_await NetworkChecker::Instance().WaitForConnectionAsync(Life());
}

// Days and weeks

void TimeManager::InitDayResetTimeCounter()
{
    int64_t now = NowInSeconds();
    _dayResetTimeCounter->Cancel();
    _dayResetTimeCounter->Tick(now - now % Constant::TIME_OF_A_DAY_IN_SECONDS + Constant::TIME_OF_A_DAY_IN_SECONDS,
                               [this] { BeginDay().Forget(); });
}

void TimeManager::InitWeekResetTimeCounter()
{
    int64_t now = NowInSeconds();
    _weekResetTimeCounter->Cancel();
    _weekResetTimeCounter->Tick(now - now % Constant::TIME_OF_A_WEEK_IN_SECONDS + Constant::TIME_OF_A_WEEK_IN_SECONDS,
                                [this] { BeginWeek().Forget(); });
}

Task<> TimeManager::BeginDay()
{
    co_await WaitForServerTime();
    Singleton::Of<PlayerService>().CheckResetDaily();
    InitDayResetTimeCounter();
}

Task<> TimeManager::BeginWeek()
{
    co_await WaitForServerTime();
    Singleton::Of<PlayerService>().CheckResetDaily();  // a new week begins with its first day
    Singleton::Of<PlayerService>().CheckResetWeekly();
    InitWeekResetTimeCounter();
}

// The pub's heroes

void TimeManager::CheckTickRefreshGachaTimeCounter()
{
    if (FeatureUnlockChecker::IsGachaGateUnlocked())
        TickRefreshGachaTimeCounter();
}

void TimeManager::TickRefreshGachaTimeCounter()
{
    _refreshGachaTimeCounter->Cancel();
    _refreshGachaTimeCounter->Tick(NowInSeconds() + DataManager::Local<HeroesData>().GetRefreshGachaRemainingTime(),
                                   [this] { EndRefreshGacha().Forget(); });
}

void TimeManager::StartLoadRefreshGachaTime()
{
    DataManager::Local<HeroesData>().SaveTimeRefreshGachaStart();
    TickRefreshGachaTimeCounter();
}

Task<> TimeManager::EndRefreshGacha()
{
    co_await WaitForServerTime();
    // The next countdown begins when he has seen them. Until then this one stays over: the next start finds it so.
    DataManager::Transitioned().IsAvailableRefreshGacha = true;
    TellThatRecruitsAreFresh();
}

// Flash sales

void TimeManager::AddNewTimeCounterFlashSale(int32_t uniquePackId, TimeCounter& counter)
{
    _flashSaleTimeCounterDictionary[uniquePackId] = &counter;
}

void TimeManager::CheckTickFlashSaleTimeCounter()
{
    for (int32_t id : Constant::LIST_STORE_PRODUCT_TYPE_FLASH_SALE_LV)
        if (FeatureUnlockChecker::IsFlashSaleUnlocked(id) && DataManager::Local<ShopData>().IsFlashSaleAvailable(id))
            StartLoadFlashSaleTime(id);
}

void TimeManager::StartLoadFlashSaleTime(int32_t uniquePackId)
{
    Ref<TimeCounter> counter = _flashSaleTimeCounterDictionary[uniquePackId];
    if (!counter)
        return;
    counter->Cancel();
    counter->Tick(NowInSeconds() + DataManager::Local<ShopData>().GetFlashSaleRemainingTime(uniquePackId),
                  [uniquePackId] { Messenger::Publish(EndFlashSaleMessage{uniquePackId}); });
}

void TimeManager::CancelLoadTimeFlashSale(int32_t uniquePackId)
{
    if (auto counter = _flashSaleTimeCounterDictionary[uniquePackId])
        counter->Dispose();
}
