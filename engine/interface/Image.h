#pragma once

#include "engine/drawing/Sprite.h"
#include "engine/interface/Element.h"

// The side at which a partly filled picture begins.
ENUM(FillFrom, Left = 0, Right, Bottom, Top, Clockwise)

// How a picture fills its rectangle: stretched to the rectangle's shape; whole, in its own shape; or in its own shape
// over the whole rectangle, standing on the lower edge, with the rest cut off.
ENUM(Aspect, Stretch = 0, Inside, Cover)

// Shows a picture, stretched into its rectangle: an icon, a panel in nine slices, a figure. Without a sprite it is a
// plain area of its colour.
class Image : public Graphic
{
public:
    const SpriteRef& GetSprite() const { return _sprite; }
    void SetSprite(SpriteRef sprite);
    void SetNativeSize();  // takes the size in which the picture was drawn

    // Blends the sprite into the next one of an animation. `share` says how far; 0 shows only the sprite.
    void SetBlend(const SpriteRef& next, float share);

    // Replaces the image's own sprite for as long as it is set: for states of a widget.
    void SetStandIn(SpriteRef sprite) { _standIn = std::move(sprite); }

    Color color;
    Aspect aspect = Aspect::Stretch;
    float fill = 1;  // the share that is shown, 0 to 1; a nine-slice picture gets shorter instead of being cut
    FillFrom fillFrom = FillFrom::Left;
    float grey = 0;           // 0 to 1
    Color flash{1, 1, 1, 0};  // blended into the picture by its alpha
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
