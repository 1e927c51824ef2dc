/*
 * Plays the flights of resource pictures. For the two dropped kinds Init calls Place, which sets
 * the start point and the trail, and then Drop, which reads that point, so the order matters.
 * After landing, RewardResourceVisual collects and shows its number by itself, while
 * RewardResourceHoldVisual waits for OnCollect. RequiredResourceVisual skips both steps and flies
 * straight to its target. Each path ends in OnCompletedAnimation, reached through a chain of tween
 * callbacks.
 */
#include "game/entities/RewardVisuals.h"

#include "engine/base/Random.h"
#include "game/core/LocalizationUtils.h"
#include "game/entities/NavigationManager.h"
#include "game/presentation/AudioConstants.h"
#include "game/presentation/AudioController.h"

namespace
{
constexpr float PAUSE = 0.1f, POP = 0.1f, READING = 0.5f;  // seconds
constexpr float RISE = 0.25f;                              // as a share of the widest jump
}

void DroppedVisual::Place(Vec2 position, bool isDynamic, int32_t colorIndex)
{
    Init(position);
    // The shift goes into _initialPosition alone, from which Drop measures its jump; Init has
    // already been given the unshifted point.
    if (isDynamic)
        position.y += Random::Range(-_dynamicPosRange, _dynamicPosRange);
    _initialPosition = position;
    if (!_trailRenderer)
        return;
    // An index outside the list, such as -1, leaves the trail's colours as they are.
    if (colorIndex >= 0 && size_t(colorIndex) < _colors.size())
        _trailRenderer->colors = _colors[size_t(colorIndex)];
    _trailRenderer->Object().SetActive(true);
    _trailRenderer->Clear();
}

void DroppedVisual::Drop(float rise, std::function<void()> landed)
{
    SceneObject& icon = _visualSpriteRenderer->Object();
    icon.SetLocalRotation(0);
    // RewardResourceVisual fades the icon to 0 at its end, so a further drop has to start opaque
    // again.
    _visualSpriteRenderer->SetColor(_visualSpriteRenderer->GetColor().WithAlpha(1));
    Tweens::Rotate(icon, _eulerRotate, _jumpDuration);
    float aside = Random::Range(-_maxOffsetPos, _maxOffsetPos);
    // Keeps the landing point away from the start: with offsets of 2 and 1.5, a draw of 0.5
    // becomes 2 and one of -0.5 becomes -2.
    aside += aside > 0 ? _minOffsetPos : -_minOffsetPos;
    Vec2 jump{aside, rise};
    if (NavigationManager::Existing() && !NavigationManager::IsFree(_initialPosition, _initialPosition + jump))
        jump = -jump;  // bounces off the wall
    Tweens::Jump(Object(), _initialPosition + jump, _jumpHeight, _jumpDuration)
        .SetEase(Ease::OutQuad)
        .OnComplete(std::move(landed));
}

// Owned at once

void RewardResourceVisual::Init(Vec2 position, SpriteRef sprite, std::function<int64_t()> onCollectResource,
                                bool isDynamic, int32_t colorIndex)
{
    _onCollectResource = [this, collect = std::move(onCollectResource)] { _arrived = collect(); };
    _rewardNumberText->Object().SetLocalScale({});
    _visualSpriteRenderer->sprite = std::move(sprite);
    Place(position, isDynamic, colorIndex);
    Drop(0, [this] { Tweens::Call(Object(), PAUSE, [this] { ShowNumber(); }).SetUnscaled(); });
}

void RewardResourceVisual::ShowNumber()
{
    SceneObject& icon = _visualSpriteRenderer->Object();
    Tweens::Fade(icon, 0, _fadeDuration);
    Tweens::Move(icon, icon.Position() + Vec2{0, _maxOffsetPos * RISE}, _fadeDuration);

    // The callback set in Init stores the amount in _arrived, so collecting has to come before the
    // text that shows it.
    Collect();
    _rewardNumberText->SetText(LocalizationUtils::GetArrivedLocalized(_arrived));
    SceneObject& number = _rewardNumberText->Object();
    auto vanish = [this, &number] { Tweens::Scale(number, {}, POP).OnComplete([this] { OnCompletedAnimation(); }); };
    Tweens::Scale(number, AuthoredScale(number), POP)
        .OnComplete([this, vanish] { Tweens::Call(Object(), READING, vanish); });
}

// Lies there

void RewardResourceHoldVisual::Init(Vec2 position, SpriteRef sprite, std::function<void()> onCollectResource,
                                    bool isDynamic, int32_t colorIndex, bool isGold)
{
    _onCollectResourceCallback = std::move(onCollectResource);
    _spriteAnimator->SetEnabled(isGold);
    if (isGold)
    {
        _visualSpriteRenderer->Object().SetLocalScale({1, 1});  // icons are drawn larger
        _spriteAnimator->Play(_spriteAnimation);
    }
    else
        _visualSpriteRenderer->sprite = std::move(sprite);
    Place(position, isDynamic, colorIndex);
    // Index 0 lights nothing, 1 lights the first entry, 2 the second; the others are switched off,
    // also those left on by an earlier drop.
    for (size_t i = 0; i < _vFXs.size(); i++)
        _vFXs[i]->SetActive(int32_t(i) == colorIndex - 1);
    Drop(Random::Range(-_maxOffsetPos, _maxOffsetPos),
         [this]
         {
             if (_trailRenderer)
                 _trailRenderer->Object().SetActive(false);
         });
}

void RewardResourceHoldVisual::OnCollect(Vec2 heroesCentre)
{
    Tweens::KillBelow(Object());  // the reward may still be in the air
    auto arrived = [this]
    {
        // Emptied before it is called, so a second arrival would not collect the reward again.
        if (auto collected = std::exchange(_onCollectResourceCallback, nullptr))
            collected();
        OnCompletedAnimation();
    };
    Tweens::Move(Object(), heroesCentre, Random::Range(_baseDurationCollect, 2 * _baseDurationCollect))
        .OnComplete(arrived);
}

// Into a gate

void RequiredResourceVisual::Init(Vec2 spawnPosition, Vec2 targetPosition, SpriteRef sprite)
{
    // Converted before dividing: 750 / 1000 in whole numbers would be 0 instead of 0.75 seconds.
    constexpr float FLIGHT = float(GetTimeMoveInMiliSecond()) / 1000;
    _visualSpriteRenderer->sprite = std::move(sprite);
    Init(spawnPosition + Vec2{0, Random::Range(-_dynamicPosRange, _dynamicPosRange)});
    SceneObject& icon = _visualSpriteRenderer->Object();
    icon.SetLocalRotation(0);
    Tweens::Rotate(icon, _eulerRotate, FLIGHT);
    AudioController::Instance().PlaySoundEffectAsync(AudioConstants::GENERAL_RES_IN, Use()).Forget();
    auto vanish = [this, &icon] { Tweens::Scale(icon, {}, POP).OnComplete([this] { OnCompletedAnimation(); }); };
    Tweens::Move(Object(), targetPosition, FLIGHT).SetEase(Ease::OutQuad).OnComplete(vanish);
}
