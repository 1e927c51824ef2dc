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
    std::optional<Color> color;  // replaces the colour of the look; its opacity fades the whole text
    Insets insets;               // free room between the text and the edges

    Label() { catchesPresses = false; }

    const std::string& Text() const { return _text.Get(); }
    void SetText(LocalizedText text);

    // Shows only the first letters, for texts that appear letter by letter. Each letter has its final place from the
    // start.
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
    Vec2 Corner() const;  // the lower left corner of the text's room

    LocalizedText _text;
    mutable TextLayout _layout;
};
