/*
 * Draws a text inside its rectangle and lays it out on demand: painting, the painted box and the
 * letter count go through Layout(), which first hands over the current text, style and room, so a
 * changed style needs no notice.
 */
#include "engine/interface/Label.h"

void Label::SetText(LocalizedText text)
{
    bool isSame = text.Get() == _text.Get();
    _text = std::move(text);
    if (!isSame && Rect().GetFit() != Fit::None)
        Rect().MarkStale();
}

Vec2 Label::ContentSize(float width) const
{
    float room = width - insets.Size().x;
    Vec2 size = TextLayout::Measure(_text.Get(), style);
    // Insets of 10 on both sides and a width of 300 leave 280; a wider text is measured again for
    // its height there.
    if (size.x > room && style.fit != TextFit::None)
        size = {std::min(size.x, room), TextLayout::Measure(_text.Get(), style, room).y};
    return size + insets.Size();
}

const TextLayout& Label::Layout() const
{
    _layout.Set(_text.Get(), style, Rect().Size() - insets.Size());
    return _layout;
}

Vec2 Label::Corner() const
{
    return Rect().LocalBox().min + Vec2{insets.left, insets.bottom};
}

Box Label::PaintedBox() const
{
    Box bounds = Layout().Bounds();
    return {Corner() + bounds.min, bounds.size};
}

void Label::Paint(Painter& painter, const Appearance& appearance)
{
    Color tint = appearance.tint;
    tint.a *= appearance.textAlpha;
    Layout().Paint(painter, Matrix::Place(Corner(), 0, {1, 1}), color, tint);
}

void Label::Describe(Fields& f)
{
    f.AddAll(NAMED(_text, color, insets, catchesPresses));
    style.Describe(f);
}
