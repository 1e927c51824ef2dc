#include "game/core/TimeCounter.h"

#include "game/core/TimeManager.h"

namespace
{
constexpr int64_t STEP = 1000, SHORT_WAIT = 100;  // milliseconds

Task<> CountDown(int64_t endTimeInSeconds, std::function<void()> onFinishTimeRemain, CancelToken token)
{
    if (TimeManager::ConverToDateTime(endTimeInSeconds) - TimeManager::Instance().Time() >= std::chrono::seconds(1))
    {
        while (TimeManager::Instance().NowInSeconds() < endTimeInSeconds)
            co_await DelayUnscaled(STEP, token);
        co_await DelayUnscaled(STEP, token);  // never early, whatever the clocks round away
    }
    else
        co_await DelayUnscaled(SHORT_WAIT, token);
    if (onFinishTimeRemain)
        onFinishTimeRemain();
}
}

void TimeCounter::Tick(int64_t endTimeInSeconds, std::function<void()> onFinishTimeRemain)
{
    CountDown(endTimeInSeconds, std::move(onFinishTimeRemain), CancelToken::Either(Life(), _timeRemain.Token()))
        .Forget();
}
