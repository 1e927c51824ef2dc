/*
 * Shows something dying: Show copies its sprite or plays its motion, then fades the object to
 * nothing and returns it to PoolManager. The tweens run on after Show has returned, and their
 * completion is what ends the visual.
 */
#include "game/entities/Fallen.h"

#include "engine/drawing/SpriteRenderer.h"
#include "engine/drawing/Tween.h"
#include "game/core/PoolManager.h"
#include "game/presentation/SpriteAnimator.h"

void FelledTree::Show(const SpriteRenderer& tree, bool toTheRight)
{
    constexpr float FALL = 84;  // degrees
    auto* picture = Object().Get<SpriteRenderer>();
    picture->sprite = tree.sprite;
    picture->flip = tree.flip;
    picture->look.color.a = tree.look.color.a;  // who felled it may stand behind it
    Object().SetLocalScale(tree.Object().WorldScale());
    Tweens::Rotate(Object(), toTheRight ? -FALL : FALL, fallDuration).SetEase(Ease::InCubic);
    Tweens::Fade(Object(), 0, fadeDuration)
        .SetDelay(fallDuration)
        .OnComplete([this] { PoolManager::Remove(Object()); });
}

void Fallen::Show(const Asset<SpriteAnimation>& motion, bool faceRight)
{
    auto* animator = Object().GetInChildren<SpriteAnimator>();
    Object().GetInChildren<SpriteRenderer>()->flip = faceRight;
    // An earlier fade may have left it at 0.
    Object().Get<WorldGroup>()->alpha = 1;
    animator->AnimationStoppedAction = nullptr;
    animator->Play(motion, 1, true);
    animator->Restart();
    float length = motion->GetAnimationDurationInSeconds();
    // The fade ends together with the motion: one of 1 second begins to fade at 0.65. A motion
    // shorter than the fade gets no delay.
    Tweens::Fade(Object(), 0, fadeDuration)
        .SetDelay(std::max(length - fadeDuration, 0.0f))
        .OnComplete([this] { PoolManager::Remove(Object()); });
}
