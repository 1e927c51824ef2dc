#include "game/ui/TimeRemainElement.h"

#include "game/core/LocalizationUtils.h"
#include "game/core/TimeManager.h"

namespace
{
constexpr const char* DEFAULT_NORMAL_COLOR_HEX = "#ffffff";
constexpr const char* DEFAULT_WARNING_COLOR_HEX = "#f72900";
constexpr int32_t WARNING_HOURS = 3;
constexpr int64_t STEP = 1000, SHORT_WAIT = 100;  // milliseconds

int64_t MillisecondsUntil(int64_t endTimeInSeconds)
{
    auto left = TimeManager::ConvertToDateTime(endTimeInSeconds) - TimeManager::Instance().Time();
    return std::chrono::floor<std::chrono::milliseconds>(left).count();
}

int64_t SecondsUntil(int64_t endTimeInSeconds)
{
    return MillisecondsUntil(endTimeInSeconds) / STEP;
}
}

void TimeRemainElement::SetTimeRemain(int64_t endTimeInSeconds, TimeFormatType formatType,
                                      std::function<void()> onFinishTimeRemain)
{
    Cancel();
    CountDown(endTimeInSeconds, formatType, std::move(onFinishTimeRemain),
              CancelToken::Either(Life(), _timeRemain.Token()))
        .Forget();
}

Task<> TimeRemainElement::CountDown(int64_t endTimeInSeconds, TimeFormatType formatType,
                                    std::function<void()> onFinishTimeRemain, CancelToken token)
{
    int64_t left = SecondsUntil(endTimeInSeconds);
    ShowTime(left, formatType);
    if (left >= 1)
    {
        while (TimeManager::Instance().NowInSeconds() < endTimeInSeconds)
        {
            // Wakes up at each new second, so that none is left out.
            co_await DelayUnscaled(MillisecondsUntil(endTimeInSeconds) % STEP + 1, token);
            ShowTime(SecondsUntil(endTimeInSeconds), formatType);
        }
        ShowTime(0, formatType);
        co_await DelayUnscaled(STEP, token);
    }
    else
        co_await DelayUnscaled(SHORT_WAIT, token);
    if (onFinishTimeRemain)
        onFinishTimeRemain();
}

void TimeRemainElement::ShowTime(int64_t seconds, TimeFormatType formatType)
{
    if (_timeRemainText)
        _timeRemainText->SetText(GetTextRemain(seconds, formatType));
}

std::string TimeRemainElement::GetTextRemain(int64_t seconds, TimeFormatType formatType) const
{
    auto [text, isWarning] = TimeUtility::FormatTimeDuration(seconds, formatType, WARNING_HOURS);
    std::string color = isWarning ? DEFAULT_WARNING_COLOR_HEX : DEFAULT_NORMAL_COLOR_HEX;
    if (_useCustomColor)
    {
        color = isWarning ? _warningColorHex : _normalColorHex;
        if (color.empty())
            color = isWarning ? "red" : "green";
    }
    text = "<color=" + color + ">" + text + "</color>";
    return _formatKey.empty() ? text : LocalizationUtils::GetGeneralLocalized(_formatKey, text, _textTitleColor);
}

void TimeRemainElement::SetAlpha(float alpha)
{
    if (!_timeRemainText)
        return;
    Color color = _timeRemainText->GetColor();
    color.a = alpha;
    _timeRemainText->SetColor(color);
}
