/*
 * Ends an effect's picture: listeners hear first, then it shrinks and goes to PoolManager after
 * destroyDuration.
 */
#include "game/entities/StatusEffectVFX.h"

#include "engine/drawing/Tween.h"
#include "game/core/PoolManager.h"

void StatusEffectVFX::Finish()
{
    destroyedEventCaller.Raise();
    Tweens::Scale(Object(), {}, SHRINKING).SetEase(Ease::InQuad);
    Tweens::Call(Object(), destroyDuration, [this] { PoolManager::Remove(Object()); });
}
