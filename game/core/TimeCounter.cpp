#include "game/core/TimeCounter.h"

#include "game/core/TimeManager.h"

using namespace std::chrono;

namespace
{
constexpr int64_t STEP = 1000, SHORT_WAIT = 100;  // milliseconds

// Ends on time, but asks the clock each second: the clock may be set, and the machine may have slept.
Task<> CountDown(int64_t endTimeInSeconds, std::function<void()> onFinishTimeRemain, CancelToken token)
{
    auto left = [endTimeInSeconds]
    {
        auto time = TimeManager::ConvertToDateTime(endTimeInSeconds) - TimeManager::Instance().Time();
        return ceil<milliseconds>(time).count();
    };
    do
        co_await DelayUnscaled(std::clamp(left(), SHORT_WAIT, STEP), token);
    while (left() > 0);
    if (onFinishTimeRemain)
        onFinishTimeRemain();
}
}

void TimeCounter::Tick(int64_t endTimeInSeconds, std::function<void()> onFinishTimeRemain)
{
    CountDown(endTimeInSeconds, std::move(onFinishTimeRemain), CancelToken::Either(Life(), _timeRemain.Token()))
        .Forget();
}
