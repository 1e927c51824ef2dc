#pragma once

#include "engine/drawing/Trail.h"
#include "engine/drawing/Tween.h"
#include "engine/drawing/WorldLabel.h"
#include "engine/objects/ObjectFields.h"
#include "game/presentation/SpriteAnimator.h"

// Flies up from a fight and returns to its pool by itself. Whoever takes one from the pool calls its Init. If the
// visual is taken away in mid-flight it stops, but the player still gets what it brings.
class AnimatedVisual : public Component
{
public:
    float _visualHeightOffset = 0;

    virtual void Init(Vec2 spawnPosition) { Object().SetPosition(spawnPosition + Vec2{0, _visualHeightOffset}); }
    void OnCompletedAnimation();

    FIELDS_OF(Component, _visualHeightOffset)

protected:
    bool KindCreated() final;
    void KindDisabled() final;
    void OnApplicationQuit() override { Collect(); }

    void Collect();  // gives the player what it brings, at most once
    Vec2 AuthoredScale(const SceneObject& part) const;

    std::function<void()> _onCollectResource;

private:
    struct Pose
    {
        Ref<SceneObject> part;
        Vec2 place, scale;
    };
    void Remember(SceneObject& part);

    std::vector<Pose> _authored;
};

// Numbers rise also while a window stops the game.
class NumberVisual : public AnimatedVisual
{
public:
    Ref<WorldLabel> _damageText;
    float _lifeTime = 0.5f;
    Color _colorAdd;
    Ease _animationCurve = Ease::OutQuad;
    float _valueFromBeginScale = 1, _durationBeginScale = 0.1f;

    FIELDS_OF(AnimatedVisual, _damageText, _lifeTime, _colorAdd, _animationCurve, _valueFromBeginScale,
              _durationBeginScale)

protected:
    void Begin(Vec2 at, std::string text, std::optional<Color> color);
    virtual void Leave() = 0;  // when the number has popped up
};

class DamageVisual : public NumberVisual
{
public:
    Color _colorSub, _colorCrit;
    Ref<SpriteRenderer> _spriteRendererCrit;  // behind a critical number

    using NumberVisual::Init;
    void Init(Vec2 position, int32_t value, bool isCrit);  // below 0: lost, above: healed
    void InitMissedDamage(Vec2 position);

    FIELDS_OF(NumberVisual, _colorSub, _colorCrit, _spriteRendererCrit)

protected:
    void Leave() override;

private:
    void ShowCrit(bool isCrit);
};

class ExpVisual : public NumberVisual
{
public:
    using NumberVisual::Init;
    void Init(Vec2 position, int64_t number, std::function<void()> onCollectResource);

protected:
    void Leave() override;
};

// Its content says how it comes and calls OnHide then.
class KillStreakBonusVisual : public AnimatedVisual
{
public:
    Ref<WorldLabel> _contentText;
    float _lifeTime = 0.5f;

    void OnHide();
    void Describe(Fields& f) override;

protected:
    void OnEnabled() override;
};
