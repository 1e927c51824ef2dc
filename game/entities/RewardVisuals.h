#pragma once

#include "game/entities/AnimatedVisual.h"

// A reward that drops: its icon turns in the air and leaves a trail in its rarity's colour.
class DroppedVisual : public AnimatedVisual
{
public:
    Ref<SpriteRenderer> _visualSpriteRenderer;
    float _jumpHeight = 3, _jumpDuration = 1;
    float _maxOffsetPos = 2, _minOffsetPos = 1.5f;  // how far it jumps
    float _eulerRotate = 360;
    float _dynamicPosRange = 0.3f;
    Ref<Trail> _trailRenderer;
    std::vector<std::vector<Color>> _colors;  // of the trail, by rarity

    FIELDS_OF(AnimatedVisual, _visualSpriteRenderer, _jumpHeight, _jumpDuration, _maxOffsetPos, _minOffsetPos,
              _eulerRotate, _dynamicPosRange, _trailRenderer, _colors)

protected:
    void Place(Vec2 position, bool isDynamic, int32_t colorIndex);
    void Drop(float rise, std::function<void()> landed);

private:
    Vec2 _initialPosition;
};

// A reward that the player owns at once: it lands, shows its number and vanishes.
class RewardResourceVisual : public DroppedVisual
{
public:
    Ref<WorldLabel> _rewardNumberText;
    float _fadeDuration = 0.2f;

    using DroppedVisual::Init;
    // `onCollectResource` answers how much arrived: others may fill the stores while this reward falls.
    void Init(Vec2 position, SpriteRef sprite, std::function<int64_t()> onCollectResource, bool isDynamic,
              int32_t colorIndex);

    FIELDS_OF(DroppedVisual, _rewardNumberText, _fadeDuration)

private:
    void ShowNumber();

    int64_t _arrived = 0;
};

// A reward that lies on the ground until the heroes collect it.
class RewardResourceHoldVisual : public DroppedVisual
{
public:
    std::vector<Ref<SceneObject>> _vFXs;  // lights for each rarity above the common one
    Ref<SpriteAnimator> _spriteAnimator;
    Asset<SpriteAnimation> _spriteAnimation;  // the turning coin
    float _baseDurationCollect = 0.2f;

    using DroppedVisual::Init;
    void Init(Vec2 position, SpriteRef sprite, std::function<void()> onCollectResource, bool isDynamic,
              int32_t colorIndex, bool isGold);
    void OnCollect(Vec2 heroesCentre);  // flies to the heroes, who own it then

    FIELDS_OF(DroppedVisual, _vFXs, _spriteAnimator, _spriteAnimation, _baseDurationCollect)

protected:
    void OnDisabled() override { _spriteAnimator->Stop(); }

private:
    std::function<void()> _onCollectResourceCallback;
};

// Flies from the team into a gate that is being paid.
class RequiredResourceVisual : public AnimatedVisual
{
public:
    Ref<SpriteRenderer> _visualSpriteRenderer;
    float _eulerRotate = 360;
    float _dynamicPosRange = 0.1f;

    using AnimatedVisual::Init;
    void Init(Vec2 spawnPosition, Vec2 targetPosition, SpriteRef sprite);
    static constexpr int32_t GetTimeMoveInMiliSecond() { return 750; }

    FIELDS_OF(AnimatedVisual, _visualSpriteRenderer, _eulerRotate, _dynamicPosRange)
};
