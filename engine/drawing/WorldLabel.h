#pragma once

#include "engine/content/Localization.h"
#include "engine/drawing/Colored.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/drawing/TextLayout.h"

// A text in the world: names, hints, floating numbers. It lies around its object's place as it is aligned, and turns
// and grows with it.
//
//     WorldLabel text=Entity/pub look=Light size=28      # 64 to a world unit, like all art
class WorldLabel : public WorldRenderer, public IColored
{
public:
    TextStyle style{.look = TextLook::Light, .align = TextAlign::Centre};
    std::optional<Color> color;  // in place of the look's own; its opacity is that of the whole text
    float width = 0;             // lines break at this width, in art pixels; 0: they never do

    WorldLabel() { layer = WorldLayer::Labels; }

    const std::string& Text() const { return _text.Get(); }
    void SetText(LocalizedText text) { _text = std::move(text); }

    void Paint(Painter& painter) const override;
    Box Bounds() const override;
    Color GetColor() const override { return color.value_or(TextStyle::ColorOf(style.look)); }
    void SetColor(Color value) override { color = value; }
    void Describe(Fields& f) override;

private:
    const TextLayout& Layout() const;
    Matrix ToWorld() const;

    LocalizedText _text;
    mutable TextLayout _layout;
};
