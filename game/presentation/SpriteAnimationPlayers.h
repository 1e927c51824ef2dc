#pragma once

#include "game/presentation/SpriteAnimator.h"

#include "engine/drawing/SpriteRenderer.h"

// Plays its animator's first animation each time its object is switched on. Content names the animator, or it stands on
// the same object or below.
class SpriteAnimationPlayer : public Component
{
public:
    Ref<SpriteAnimator> spriteAnimator;
    bool isAnimationLoop = false;
    float beginsAt = 0;  // a share of the animation, so that several are not in step

    FIELDS_OF(Component, spriteAnimator, isAnimationLoop, beginsAt)

protected:
    void OnEnabled() override;
    virtual void OnStopAnimation() = 0;  // not called for animations that loop

    SpriteAnimator& Animator();
};

// An effect that returns its object to the pool when it has played.
class SingleSpriteAnimationPlayer : public SpriteAnimationPlayer
{
protected:
    void OnStopAnimation() override { DestroySelf(); }
    virtual void DestroySelf();
};

// An effect that stays where it is and hides when it has played.
class SingleSpriteAnimationPlayerNotPool : public SpriteAnimationPlayer
{
public:
    Ref<SpriteRenderer> spriteRenderer;

    FIELDS_OF(SpriteAnimationPlayer, spriteRenderer)

protected:
    void OnEnabled() override;
    void OnStopAnimation() override { Hide(); }
    virtual void Hide();
};

// An effect in three parts: its animator's list holds the start, the part that goes on until it is stopped, and the
// end.
class SingleFullSpriteAnimationPlayer : public SingleSpriteAnimationPlayer
{
public:
    void Stop(std::function<void()> stopAction);  // calls back after the end part; at once if there is none

protected:
    void OnEnabled() override;
    void OnStopAnimation() override;
};

struct SingleFullSpriteAnimationPlayerData
{
    Ref<SingleFullSpriteAnimationPlayer> singleFullSpriteAnimationPlayer;
    bool isTheController = false;  // the end of this one counts as the end of all
    FIELDS(singleFullSpriteAnimationPlayer, isTheController)
};

// Several effects in three parts that are ended together.
class SingleFullSpriteAnimationPlayersController : public Component
{
public:
    void StopAnimation(std::function<void()> onStoppedAction);

    FIELDS_OF(Component, _controlledSingleFullSpriteAnimationPlayersData)

protected:
    void OnCreated() override;

private:
    std::vector<SingleFullSpriteAnimationPlayerData> _controlledSingleFullSpriteAnimationPlayersData;
};
