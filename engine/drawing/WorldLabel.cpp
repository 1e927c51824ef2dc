#include "engine/drawing/WorldLabel.h"

namespace
{
constexpr float PIXELS_PER_UNIT = 64;
}

const TextLayout& WorldLabel::Layout() const
{
    _layout.Set(_text.Get(), style, {width, 0});
    return _layout;
}

// From the text's own units, which are art pixels.
Matrix WorldLabel::ToWorld() const
{
    return Object().World() * Matrix::Place({}, 0, Vec2{1, 1} / PIXELS_PER_UNIT);
}

// Labels don't fade as one picture. Those that fade are the damage numbers, dozens at a time, and that would cost as
// much as all the rest of the frame.
void WorldLabel::Paint(Painter& painter) const
{
    Layout().Paint(painter, ToWorld(), color, {}, false);
}
Box WorldLabel::Bounds() const
{
    return ToWorld().Around(Layout().Bounds());
}

void WorldLabel::Describe(Fields& f)
{
    WorldRenderer::Describe(f);
    f.AddAll(NAMED(_text, color, width));
    style.Describe(f);
}
