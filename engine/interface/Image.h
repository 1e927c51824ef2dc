#pragma once

#include "engine/drawing/Sprite.h"
#include "engine/interface/Element.h"

// Where the shown part of a half-filled picture lies.
ENUM(FillFrom, Left = 0, Right, Bottom, Top, Clockwise)

// How a picture lies in its rectangle: stretched to its shape, whole and in its own shape, or covering all of it,
// standing on the lower edge and cut where it is larger.
ENUM(Aspect, Stretch = 0, Inside, Cover)

// Shows a picture, stretched into its rectangle: an icon, a panel in nine slices, a figure. Without a sprite it is a
// plain area of its colour.
class Image : public Graphic
{
public:
    const SpriteRef& GetSprite() const { return _sprite; }
    void SetSprite(SpriteRef sprite);
    void SetNativeSize();  // as large as its picture was drawn

    // Shows what lies so much of the way between its sprite and the next one of an animation; 0: just its sprite.
    void SetBlend(const SpriteRef& next, float share);

    // Shown in place of its own sprite as long as it is set: for states of a widget.
    void SetStandIn(SpriteRef sprite) { _standIn = std::move(sprite); }

    Color color;
    Aspect aspect = Aspect::Stretch;
    float fill = 1;  // 0 to 1: how much of it is shown; a nine-slice picture gets shorter instead of being cut
    FillFrom fillFrom = FillFrom::Left;
    float grey = 0;           // 0 to 1
    Color flash{1, 1, 1, 0};  // blends towards this colour by its alpha
    Color outline{1, 1, 1, 0};
    Blend blend = Blend::Normal;

    Color GetColor() const override { return color; }
    void SetColor(Color to) override { color = to; }
    Vec2 ContentSize(float width) const override;
    void Paint(Painter& painter, const Appearance& appearance) override;
    void Describe(Fields& f) override;

private:
    void PaintSprite(const Sprite& sprite, Painter& painter, const Box& box, const Sprite::Look& look) const;

    SpriteRef _sprite, _standIn, _next;
    float _share = 0;
};
