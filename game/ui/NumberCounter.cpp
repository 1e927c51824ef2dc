/*
 * Counts a label from one number to another in even steps, with an optional swell and tint.
 * UpdateText stops the count before it, puts scale and colour back, then starts the highlights and
 * Count side by side. The scale and colour noted in OnCreated are what each highlight returns to.
 */
#include "game/ui/NumberCounter.h"

#include "engine/drawing/Tween.h"

#include <cmath>

namespace
{
constexpr float DURATION = 0.7f;  // seconds
constexpr float STRONG_SCALE = 1.5f;
}

void NumberCounter::OnCreated()
{
    _text = Object().Get<Label>();
    _originalScale = Object().LocalScale();
    if (_text)
        _originalColor = _text->GetColor();
}

void NumberCounter::UpdateText(int64_t lastValue, int64_t newValue, std::string firstString, std::string lastString,
                               bool isScale, bool isColor)
{
    if (!_text)
        return;
    // Comes before the early return too; otherwise an older count would write over the final text.
    _count.Renew();
    if (lastValue == newValue)
        return _text->SetText(firstString + std::to_string(newValue) + lastString);
    ResetHighLight();
    if (isScale)
        HighLightScale();
    if (isColor)
        HighLightColor();
    Count(lastValue, newValue, std::move(firstString), std::move(lastString),
          CancelToken::Either(Life(), _count.Token()))
        .Forget();
}

Task<> NumberCounter::Count(int64_t value, int64_t newValue, std::string firstString, std::string lastString,
                            CancelToken token)
{
    // At least one tick a second, as the divisions below need.
    int32_t ticksInSecond = std::max(_countFPS, 1);
    double step = double(newValue - value) / (DURATION * ticksInSecond);
    // Rounds away from zero, so the step is never 0 and the loop ends. From 0 to 100 at 30 ticks a
    // second: 100 / 21 is about 4.8, so 5, and 20 steps.
    int64_t wholeStep = int64_t(step > 0 ? std::ceil(step) : std::floor(step));
    while (value != newValue)
    {
        // The last step lands exactly on the target instead of passing it.
        bool isLast = std::abs(newValue - value) <= std::abs(wholeStep);
        value = isLast ? newValue : value + wholeStep;
        _text->SetText(firstString + std::to_string(value) + lastString);
        co_await DelayUnscaled(1000 / ticksInSecond, token);
    }
}

void NumberCounter::HighLightScale()
{
    Vec2 rest = _originalScale;
    Tweens::Scale(Object(), rest * STRONG_SCALE, DURATION)
        .Then([this, rest] { return Tweens::Scale(Object(), rest, DURATION * 0.5f); });
}

void NumberCounter::HighLightColor()
{
    Tweens::Tint(Object(), _colorOnCount, DURATION)
        .Then([this] { return Tweens::Tint(Object(), _originalColor, DURATION * 0.5f); });
}

void NumberCounter::ResetHighLight()
{
    // Tweens go first, or they would overwrite the values restored below.
    Tweens::KillOf(Object());
    Object().SetLocalScale(_originalScale);
    if (_text)
        _text->SetColor(_originalColor);
}
