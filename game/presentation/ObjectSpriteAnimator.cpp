/*
 * Shows the frames of a sprite animation on a sprite renderer in the world. The renderer is looked
 * up when first needed and then kept; without one the overrides do nothing.
 */
#include "game/presentation/ObjectSpriteAnimator.h"

SpriteRenderer* ObjectSpriteAnimator::Renderer()
{
    if (!spriteRenderer)
        spriteRenderer = Object().Get<SpriteRenderer>();
    return spriteRenderer.Get();
}

void ObjectSpriteAnimator::TintColor(Color color)
{
    if (auto* renderer = Renderer())
        renderer->look.fill = color;
}

void ObjectSpriteAnimator::ChangeFrame(int32_t frameIndex)
{
    auto* renderer = Renderer();
    const SpriteRef* frame = CurrentAnimation() ? CurrentAnimation()->GetFrame(frameIndex) : nullptr;
    if (!renderer || !frame)
        return;
    // A missing frame has returned above, so the last sprite stays visible. The blend is reset
    // because it belonged to the frame before.
    renderer->sprite = *frame;
    renderer->SetBlend({}, 0);
}

void ObjectSpriteAnimator::ClearRenderer()
{
    if (auto* renderer = Renderer())
        renderer->sprite = {};
}

void ObjectSpriteAnimator::ShowBetween(const SpriteRef* next, float share)
{
    if (auto* renderer = Renderer(); renderer && next)
        renderer->SetBlend(*next, share);
}
