#include "engine/drawing/SpriteRenderer.h"

namespace
{
constexpr float ROOM_FOR_OUTLINE = 4;  // art pixels
}

Matrix SpriteRenderer::ToWorld(const Sprite& of) const
{
    float size = 1 / of.pixelsPerUnit;
    return Object().World() * Matrix{flip ? -size : size, 0, 0, size, 0, 0};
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

void SpriteRenderer::Describe(Fields& f)
{
    WorldRenderer::Describe(f);
    f.AddAll("sprite, flip, color, fill, outline, grey, sector, sectorFrom, blend", sprite, flip, look.color, look.fill,
             look.outline, look.grey, look.sector, look.sectorFrom, look.blend);
}
