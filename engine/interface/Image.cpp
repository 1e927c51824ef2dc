/*
 * Paints a sprite, or a plain area when none is set, into the object's rectangle. Paint first
 * shapes the box by the aspect, then shortens it for a partial fill, clips what sticks out and
 * hands the result to PaintSprite, which may blend in the next sprite. Setting a sprite makes the
 * layout stale only if the rectangle has a fit.
 */
#include "engine/interface/Image.h"

namespace
{
bool HasSlices(const Sprite& sprite)
{
    auto& s = sprite.slices;
    return s.left + s.top + s.right + s.bottom > 0;
}

Box Shaped(const Box& box, Vec2 picture, Aspect aspect)
{
    // A 100 by 50 picture in a 200 by 200 box gives 2 and 4. Inside takes 2 and becomes 200 by 100
    // in the middle; Cover takes 4 and becomes 400 by 200, with 100 sticking out on each side.
    float across = box.size.x / std::max(1.0f, picture.x), up = box.size.y / std::max(1.0f, picture.y);
    if (aspect == Aspect::Cover)
    {
        Vec2 size = picture * std::max(across, up);
        return {{box.Centre().x - size.x / 2, box.min.y}, size};
    }
    Vec2 size = picture * std::min(across, up);
    return {box.Centre() - size * 0.5f, size};
}

bool IsAcross(FillFrom from)
{
    return from == FillFrom::Left || from == FillFrom::Right;
}

Box FilledPart(Box box, FillFrom from, float share)
{
    Vec2 part = IsAcross(from) ? Vec2{box.size.x * share, box.size.y} : Vec2{box.size.x, box.size.y * share};
    // These two sides keep their edge, so the start moves instead: 30% of a box from 0 to 100
    // leaves 70 to 100 for Right.
    if (from == FillFrom::Right || from == FillFrom::Top)
        box.min += box.size - part;
    box.size = part;
    return box;
}

// The share of the box that the ends of a nine-slice picture take.
float ShareOfEnds(const Sprite& sprite, const Box& box, FillFrom from)
{
    auto& s = sprite.slices;
    float ends = IsAcross(from) ? (s.left + s.right) / box.size.x : (s.top + s.bottom) / box.size.y;
    return std::min(ends, 1.0f);
}
}

void Image::SetSprite(SpriteRef sprite)
{
    _sprite = std::move(sprite);
    if (Rect().GetFit() != Fit::None)
        Rect().MarkStale();
}

void Image::SetBlend(const SpriteRef& next, float share)
{
    if (share > 0 && !(next == _next))
        _next = next;
    _share = share;
}

void Image::SetNativeSize()
{
    if (const auto* sprite = _sprite.Get())
        Rect().SetSize(sprite->size);
}

Vec2 Image::ContentSize(float) const
{
    const auto* sprite = _sprite.Get();
    if (!sprite)
        return {};
    auto& s = sprite->slices;
    // The middle of a nine-slice picture can shrink to nothing, so it asks only for room for its
    // ends.
    return HasSlices(*sprite) ? Vec2{s.left + s.right, s.top + s.bottom} : sprite->size;
}

void Image::PaintSprite(const Sprite& sprite, Painter& painter, const Box& box, const Sprite::Look& look) const
{
    const auto* next = _share > 0 && !_standIn ? _next.Get() : nullptr;
    if (!next)
        return sprite.PaintInto(painter, box, 1, look);
    Vec2 scale{box.size.x / std::max(1.0f, sprite.size.x), box.size.y / std::max(1.0f, sprite.size.y)};
    sprite.PaintBetween(*next, _share, painter, Matrix::Place(box.min + sprite.anchor * scale, 0, scale), look);
}

void Image::Paint(Painter& painter, const Appearance& appearance)
{
    Box box = Rect().LocalBox();
    Sprite::Look look;
    look.color = color * appearance.tint;
    float shown = Clamp01(fill);
    if (look.color.a <= 0 || shown <= 0)
        return;
    const SpriteRef& ref = _standIn ? _standIn : _sprite;
    if (!ref)
        return painter.Rectangle(shown < 1 && fillFrom != FillFrom::Clockwise ? FilledPart(box, fillFrom, shown) : box,
                                 look.color);
    const auto* sprite = ref.Get();
    // A reference that is set but yields no sprite paints nothing, not a plain area.
    if (!sprite)
        return;

    // Keeps the unshaped rectangle, because Cover makes the box larger than what may be seen.
    Box seen = box;
    if (aspect != Aspect::Stretch)
        box = Shaped(box, sprite->size, aspect);
    bool isCut = aspect == Aspect::Cover;
    if (shown < 1 && fillFrom == FillFrom::Clockwise)
        look.sector = 360 * shown;
    else if (shown < 1)
    {
        // A nine-slice picture keeps its round ends as long as there is room for both.
        seen = FilledPart(isCut ? seen : box, fillFrom, shown);
        // With ends of 20 and 20 in a box of 100, a fill of 0.7 paints the picture 70 wide with
        // both ends whole. A fill of 0.2 paints it 40 wide, the least it can be, and the clip
        // shows 20 of that.
        if (HasSlices(*sprite))
            box = FilledPart(box, fillFrom, std::max(shown, ShareOfEnds(*sprite, box, fillFrom)));
        isCut = true;
    }
    if (isCut)
        painter.PushClip(seen);

    look.fill = flash;
    look.outline = outline;
    look.blend = blend;
    look.shine = appearance.shine;
    float greyness = Clamp01(std::max(grey, appearance.grey));
    look.grey = greyness >= 1;
    PaintSprite(*sprite, painter, box, look);
    // Partial grey is a grey copy over the coloured picture: at 0.3 an opaque picture shows 70%
    // colour and 30% grey.
    if (greyness > 0 && greyness < 1)
    {
        look.grey = true;
        look.color.a *= greyness;
        PaintSprite(*sprite, painter, box, look);
    }
    if (isCut)
        painter.PopClip();
}

void Image::Describe(Fields& f)
{
    f.AddAll(NAMED(_sprite, color, aspect, fill, fillFrom, grey, flash, outline, blend, catchesPresses));
}
