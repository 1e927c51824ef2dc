/*
 * Starts an animator when its object is switched on and decides what follows when the animation
 * ends: back to the pool, hidden, or on to the next part. The end arrives through the animator's
 * AnimationStoppedAction, which its Stop calls too, so the order of setting the action, stopping
 * and playing matters.
 */
#include "game/presentation/SpriteAnimationPlayers.h"

#include "game/core/PoolManager.h"

namespace
{
constexpr size_t LOOP = 1, END = 2;  // in the animator's list, which begins with the start
}

SpriteAnimator& SpriteAnimationPlayer::Animator()
{
    if (!spriteAnimator)
        spriteAnimator = Object().GetInChildren<SpriteAnimator>(true);
    if (!spriteAnimator)
        throw std::runtime_error("it has no animator to play");
    return *spriteAnimator;
}

void SpriteAnimationPlayer::OnEnabled()
{
    SpriteAnimator& animator = Animator();
    // Cleared before Stop, which would otherwise call the action of the last play and end the
    // effect as it begins. Stop in turn is needed because Play doesn't restart an animation that
    // is still playing.
    animator.AnimationStoppedAction = nullptr;
    animator.Stop();  // a pooled effect may have been taken back while it played
    if (!isAnimationLoop)
        animator.AnimationStoppedAction = [this] { OnStopAnimation(); };
    animator.Play(1, !isAnimationLoop);
    // Must follow Play, which sets the animation and the rate that this relies on.
    if (beginsAt > 0)
        animator.SetAnimationNormalizedTime(beginsAt);
}

void SingleSpriteAnimationPlayer::DestroySelf()
{
    Object().SetParent(nullptr);
    PoolManager::Remove(Object());
}

void SingleSpriteAnimationPlayerNotPool::OnEnabled()
{
    if (!spriteRenderer)
        spriteRenderer = Animator().Object().Get<SpriteRenderer>();
    // Hide has switched the renderer off after the last play.
    if (spriteRenderer)
        spriteRenderer->SetEnabled(true);
    SpriteAnimationPlayer::OnEnabled();
}

void SingleSpriteAnimationPlayerNotPool::Hide()
{
    if (spriteRenderer)
        spriteRenderer->SetEnabled(false);
}

// Doesn't use the base version: the start part has to end and report it even if isAnimationLoop is
// set.
void SingleFullSpriteAnimationPlayer::OnEnabled()
{
    SpriteAnimator& animator = Animator();
    animator.AnimationStoppedAction = nullptr;
    animator.Stop();
    animator.AnimationStoppedAction = [this] { OnStopAnimation(); };
    animator.Play(1, true);
}

// Follows the start part. Without isAnimationLoop the middle part plays once, ends here again and
// is started anew, so it goes on either way.
void SingleFullSpriteAnimationPlayer::OnStopAnimation()
{
    SpriteAnimator& animator = Animator();
    if (animator.animations.size() > LOOP)
        animator.Play(animator.animations[LOOP]->Name(), 1, !isAnimationLoop);
}

void SingleFullSpriteAnimationPlayer::Stop(std::function<void()> stopAction)
{
    SpriteAnimator& animator = Animator();
    if (animator.animations.size() > END)
    {
        // Replaces the action that would lead back to the middle part.
        animator.AnimationStoppedAction = std::move(stopAction);
        animator.Play(animator.animations[END]->Name(), 1, true);
    }
    else if (stopAction)
        stopAction();
}

void SingleFullSpriteAnimationPlayersController::OnCreated()
{
    auto& players = _controlledSingleFullSpriteAnimationPlayersData;
    // With no controller marked, StopAnimation would never call back.
    if (!players.empty() &&
        std::none_of(players.begin(), players.end(), [](auto& data) { return data.isTheController; }))
        players.front().isTheController = true;
}

void SingleFullSpriteAnimationPlayersController::StopAnimation(std::function<void()> onStoppedAction)
{
    for (auto& data : std::vector(_controlledSingleFullSpriteAnimationPlayersData))  // the end may destroy this
        if (data.singleFullSpriteAnimationPlayer)
            data.singleFullSpriteAnimationPlayer->Stop(data.isTheController ? onStoppedAction : nullptr);
}
