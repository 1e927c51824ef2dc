#pragma once

#include "engine/drawing/SpriteRenderer.h"
#include "game/presentation/SpriteAnimator.h"

// Animates a sprite of the world: the one content names, else that of its own object.
class ObjectSpriteAnimator : public SpriteAnimator
{
public:
    Ref<SpriteRenderer> spriteRenderer;

    void TintColor(Color color) override;
    void ChangeFrame(int32_t frameIndex) override;
    void ClearRenderer() override;
    FIELDS_OF(SpriteAnimator, spriteRenderer)

protected:
    void ShowBetween(const SpriteRef* next, float share) override;

private:
    SpriteRenderer* Renderer();
};
