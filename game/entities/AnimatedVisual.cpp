/*
 * Runs the numbers and banners that pop up in a fight and go back to their pool. A number goes
 * from Init through Begin, which scales it up, to Leave, which moves it, fades or shrinks it and
 * ends in OnCompletedAnimation. Tweens change the object's pose, so KindCreated records it once
 * and KindDisabled puts it back for the next use. KindDisabled also pays out a waiting reward,
 * whether or not the flight was finished.
 */
#include "game/entities/AnimatedVisual.h"

#include "engine/base/Random.h"
#include "game/core/LocalizationUtils.h"
#include "game/core/LocalizeKeys.h"
#include "game/core/PoolManager.h"

namespace
{
constexpr float FADE = 0.2f, VANISH = 0.1f;  // seconds
constexpr float DRIFT = 1, RISE = 1;         // world units
constexpr float CRIT_SIZE = 1.5f;            // of an ordinary number
}

void AnimatedVisual::OnCompletedAnimation()
{
    PoolManager::Remove(Object());
}

bool AnimatedVisual::KindCreated()
{
    Remember(Object());
    return true;
}

void AnimatedVisual::Remember(SceneObject& part)
{
    _authored.push_back({part, part.LocalPosition(), part.LocalScale()});
    for (auto& child : part.Children())
        Remember(*child);
}

void AnimatedVisual::Collect()
{
    // Emptied before the call, so a later or nested Collect finds nothing and cannot pay twice.
    if (auto collect = std::exchange(_onCollectResource, nullptr))
        collect();
}

void AnimatedVisual::KindDisabled()
{
    // Killed first, or a running tween would change the pose after it is restored.
    Tweens::KillBelow(Object());
    for (auto& [part, place, scale] : _authored)
    {
        if (!part)
            continue;
        // The root's own place is left alone, as Init sets it anew.
        if (part != &Object())
            part->SetLocalPosition(place);
        part->SetLocalScale(scale);
    }
    Collect();
}

Vec2 AnimatedVisual::AuthoredScale(const SceneObject& part) const
{
    // The part must be one that Remember recorded, since the result is dereferenced directly.
    return std::ranges::find_if(_authored, [&](auto& pose) { return pose.part == &part; })->scale;
}

// Numbers

void NumberVisual::Begin(Vec2 at, std::string text, std::optional<Color> color)
{
    Tweens::KillBelow(Object());
    _damageText->SetText(std::move(text));
    if (color)
        _damageText->SetColor(*color);
    AnimatedVisual::Init(at);
    Object().SetLocalScale({_valueFromBeginScale, _valueFromBeginScale});
    Tweens::Scale(Object(), AuthoredScale(Object()), _durationBeginScale)
        .SetEase(_animationCurve)
        .SetUnscaled()
        .OnComplete([this] { Leave(); });
}

void DamageVisual::ShowCrit(bool isCrit)
{
    float size = isCrit ? CRIT_SIZE : 1;
    _damageText->Object().SetLocalScale({size, size});
    if (!_spriteRendererCrit)
        return;
    _spriteRendererCrit->Object().SetActive(isCrit);
    _spriteRendererCrit->SetColor(_colorSub);
}

void DamageVisual::Init(Vec2 position, int32_t value, bool isCrit)
{
    // Widened before abs, since the lowest int32 has no positive counterpart. -25 reads 25 in the
    // colour for losses or crits; +25 takes the colour for gains even with isCrit set.
    Begin(position, fmt::format("{}", std::abs(int64_t(value))),
          value > 0 ? _colorAdd
          : isCrit  ? _colorCrit
                    : _colorSub);
    ShowCrit(isCrit);
}

void DamageVisual::InitMissedDamage(Vec2 position)
{
    Begin(position, LocalizationUtils::GetGeneralLocalized(LocalizeKeys::MISS), Color{});
    ShowCrit(false);
}

void DamageVisual::Leave()
{
    Vec2 drift{Random::Range(-DRIFT, DRIFT), Random::Range(-DRIFT, DRIFT)};
    Tweens::Move(Object(), Object().Position() + drift, _lifeTime).SetUnscaled();
    auto fade = [this]
    {
        if (_spriteRendererCrit)
            Tweens::Fade(_spriteRendererCrit->Object(), 0, FADE).SetUnscaled();
        Tweens::Fade(_damageText->Object(), 0, FADE).SetUnscaled().OnComplete([this] { OnCompletedAnimation(); });
    };
    // With _lifeTime 0.5 the fade starts at 0.25 and ends at 0.45 seconds, so the return to the
    // pool cuts the move short.
    Tweens::Call(Object(), _lifeTime / 2, fade).SetUnscaled();
}

void ExpVisual::Init(Vec2 position, int64_t number, std::function<void()> onCollectResource)
{
    _onCollectResource = std::move(onCollectResource);
    // Below 1 the text is empty, but the flight still runs and delivers the callback at its end.
    if (number >= 1)
        Begin(position, fmt::format("EXP {}", number), _colorAdd);
    else
        Begin(position, "", {});
}

void ExpVisual::Leave()
{
    Tweens::Move(Object(), Object().Position() + Vec2{0, RISE}, _lifeTime).SetUnscaled();
    auto shrink = [this]
    { Tweens::Scale(Object(), {}, FADE).SetUnscaled().OnComplete([this] { OnCompletedAnimation(); }); };
    Tweens::Call(Object(), _lifeTime / 2, shrink).SetUnscaled();
}

// The banner of a streak

void KillStreakBonusVisual::Describe(Fields& f)
{
    AnimatedVisual::Describe(f);
    f.AddAll(NAMED(_contentText, _lifeTime));
    f.Action("OnHide", [this] { OnHide(); });
}

void KillStreakBonusVisual::OnEnabled()
{
    _contentText->SetText(LocalizationUtils::GetDungeonGameplayLocalized(LocalizeKeys::KILL_STREAK_BONUS));
}

void KillStreakBonusVisual::OnHide()
{
    auto shrink = [this] { Tweens::Scale(Object(), {}, VANISH).OnComplete([this] { OnCompletedAnimation(); }); };
    // Not unscaled, unlike the numbers, so it waits along with a paused game.
    Tweens::Call(Object(), _lifeTime, shrink);
}
