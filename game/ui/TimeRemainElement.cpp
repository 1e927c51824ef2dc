/*
 * Redraws a countdown on every update from its end time and the game's clock, and calls back once,
 * a second after the end.
 */
#include "game/ui/TimeRemainElement.h"

#include "game/core/LocalizationUtils.h"
#include "game/core/TimeManager.h"

namespace
{
constexpr const char* DEFAULT_NORMAL_COLOR_HEX = "#ffffff";
constexpr const char* DEFAULT_WARNING_COLOR_HEX = "#f72900";
constexpr int32_t WARNING_HOURS = 3;
constexpr int64_t SEEN = 1000;  // milliseconds for which the zero is shown

int64_t MillisecondsUntil(int64_t endTimeInSeconds)
{
    auto left = TimeManager::ConvertToDateTime(endTimeInSeconds) - TimeManager::Instance().Time();
    return std::chrono::floor<std::chrono::milliseconds>(left).count();
}
}

void TimeRemainElement::SetTimeRemain(int64_t endTimeInSeconds, TimeFormatType formatType,
                                      std::function<void()> onFinishTimeRemain)
{
    _formatType = formatType;
    _onFinishTimeRemain = std::move(onFinishTimeRemain);
    // A new end time is drawn at once; an unchanged one waits for the next update.
    if (std::exchange(_end, endTimeInSeconds) != endTimeInSeconds)
        Show();
}

void TimeRemainElement::OnUpdate()
{
    Show();
    // The callback is taken out before it is called, so it runs once and may itself start a new
    // countdown with another callback.
    if (_onFinishTimeRemain && MillisecondsUntil(_end) <= -SEEN)
        std::exchange(_onFinishTimeRemain, nullptr)();
}

void TimeRemainElement::Show()
{
    // The division cuts towards zero: 2999 ms gives 2, and everything from 999 to -999 ms gives 0.
    // The zero thus stands until the callback is due at -1000 ms.
    if (_end != 0 && _timeRemainText)
        _timeRemainText->SetText(GetTextRemain(MillisecondsUntil(_end) / 1000, _formatType));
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
