#pragma once

#include "engine/content/Localization.h"
#include "engine/drawing/TextLayout.h"
#include "engine/interface/Element.h"

// A text in its rectangle.
//
//     Label text=General/claim look=Light size=38 align=Centre
class Label : public Graphic
{
public:
    TextStyle style;
    std::optional<Color> color;  // in place of the look's own; its opacity is that of the whole text
    Insets insets;               // room to leave at the edges

    Label() { catchesPresses = false; }

    const std::string& Text() const { return _text.Get(); }
    void SetText(LocalizedText text);

    // For texts that are typed letter by letter; the others keep their places.
    void ShowLetters(size_t count) { _layout.ShowLetters(count); }
    size_t LetterCount() const { return Layout().LetterCount(); }

    Color GetColor() const override { return color.value_or(TextStyle::ColorOf(style.look)); }
    void SetColor(Color to) override { color = to; }
    Vec2 ContentSize(float width) const override;
    Box PaintedBox() const override;
    void Paint(Painter& painter, const Appearance& appearance) override;
    void Describe(Fields& f) override;

private:
    const TextLayout& Layout() const;
    Vec2 Corner() const;  // lower left of the text's room

    LocalizedText _text;
    mutable TextLayout _layout;
};
