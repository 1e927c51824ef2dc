#pragma once

#include "engine/drawing/Sprite.h"
#include "engine/drawing/WorldRenderer.h"

// Shows a sprite at its object's place.
class SpriteRenderer : public WorldRenderer, public IColored
{
public:
    SpriteRef sprite;
    Sprite::Look look;
    bool flip = false;
    float sway = 0;  // in the wind: how far it leans, as a share of its height

    // Shows what lies between the animation's present frame and the next one, so that motion is smooth at any frame
    // rate.
    void SetBlend(const SpriteRef& next, float share) { _next = next, _share = share; }

    void Paint(Painter& painter) const override;
    Box Bounds() const override;
    bool Covers(Vec2 point) const;  // something is drawn there
    Color GetColor() const override { return look.color; }
    void SetColor(Color color) override { look.color = color; }
    void Describe(Fields& f) override;

private:
    Matrix ToWorld(const Sprite& of) const;

    SpriteRef _next;
    float _share = 0;
};
