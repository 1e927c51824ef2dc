/*
 * Draws a sprite at its object's place and leans it in the wind. Paint, Bounds and Covers all go
 * through ToWorld, so flip and sway count in each of them.
 */
#include "engine/drawing/SpriteRenderer.h"

#include "engine/drawing/SlowClock.h"

namespace
{
constexpr float ROOM_FOR_OUTLINE = 4;  // art pixels

// The wind's strength at a place, from -1 to 1. It moves over the land from the left.
float Wind(Vec2 at)
{
    double way = SlowClock() * 1.4 - at.x * 0.25 + at.y * 0.1;
    // The weights add up to 1, which keeps the sum in its range.
    return float(0.65 * std::sin(way) + 0.35 * std::sin(way * 2.3 + at.x));
}
}

Matrix SpriteRenderer::ToWorld(const Sprite& of) const
{
    float size = 1 / of.pixelsPerUnit, lean = sway == 0 ? 0 : sway * Wind(Object().Position());
    // The lean moves x in proportion to height, so the anchor stays put. With a sway of 0.1 and a
    // wind of 1, a point 64 art pixels up moves 0.1 units at 64 pixels a unit.
    return Object().World() * Matrix{flip ? -size : size, 0, lean * size, size, 0, 0};
}

void SpriteRenderer::Paint(Painter& painter) const
{
    const Sprite* now = sprite.Get();
    if (!now || look.color.a <= 0)
        return;
    const Sprite* next = _share > 0 ? _next.Get() : nullptr;
    if (next)
        now->PaintBetween(*next, _share, painter, ToWorld(*now), look);
    else
        now->Paint(painter, ToWorld(*now), look);
}

Box SpriteRenderer::Bounds() const
{
    const Sprite* now = sprite.Get();
    if (!now)
        return {Object().Position(), {}};
    float room = look.outline.a > 0 ? ROOM_FOR_OUTLINE : 0;
    return ToWorld(*now).Around(now->Reach().Grown(room));
}

bool SpriteRenderer::Covers(Vec2 point) const
{
    const Sprite* now = sprite.Get();
    return now && now->Covers(ToWorld(*now).Inverse() * point);
}

void SpriteRenderer::Describe(Fields& f)
{
    WorldRenderer::Describe(f);
    f.AddAll(NAMED(sprite, flip, sway, look.color, look.fill, look.outline, look.grey, look.sector, look.sectorFrom,
                   look.blend));
}
