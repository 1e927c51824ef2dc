#include "game/entities/Fallen.h"

#include "engine/drawing/SpriteRenderer.h"
#include "engine/drawing/Tween.h"
#include "game/core/PoolManager.h"
#include "game/presentation/SpriteAnimator.h"

void Fallen::Show(const std::string& figure, bool faceRight)
{
    auto* animator = Object().GetInChildren<SpriteAnimator>();
    Object().GetInChildren<SpriteRenderer>()->flip = faceRight;
    Object().Get<WorldGroup>()->alpha = 1;
    auto motion = Assets::Get<SpriteAnimation>("Die_" + figure);
    animator->AnimationStoppedAction = nullptr;
    animator->Play(motion, 1, true);
    animator->Restart();
    float length = motion->GetAnimationDurationInSeconds();
    Tweens::Fade(Object(), 0, fadeDuration)
        .SetDelay(std::max(length - fadeDuration, 0.0f))
        .OnComplete([this] { PoolManager::Remove(Object()); });
}
