#pragma once

#include "engine/base/Fields.h"
#include "engine/drawing/Painter.h"

#include <memory>
#include <optional>
#include <string>
#include <string_view>

// Light lies with a dark outline and shadow on buttons, ribbons, bars and the world. Title is for headings and numbers
// on parchment, Body for sentences, Bold for names among them.
ENUM(TextLook, Body = 0, Bold, Title, Light)
ENUM(TextAlign, Left = 0, Centre, Right)
ENUM(TextPlace, Top = 0, Middle, Bottom)
// For texts that are too wide. Shrink: gets smaller by up to a fifth, then wraps. Wrap: for paragraphs, keeps its
// size as long as the height allows. None: goes on over the edge.
ENUM(TextFit, Shrink = 0, Wrap, None)

struct TextStyle
{
    TextLook look = TextLook::Body;
    float size = 28;  // of the letters, in units of the space it is drawn in; lines are 1.3 apart
    TextAlign align = TextAlign::Left;
    TextPlace place = TextPlace::Middle;
    TextFit fit = TextFit::Shrink;
    bool tags = true;  // <color=#rrggbb>, <color=red>, <size=24px>, each ended by </color> and </size>

    bool operator==(const TextStyle&) const = default;
    FIELDS(look, size, align, place, fit, tags)

    static Color ColorOf(TextLook look);
};

// A text ready to be drawn: shaped, fitted into its room and kept until it changes. It is sharp at every size.
class TextLayout
{
public:
    TextLayout();
    TextLayout(TextLayout&&) noexcept;
    TextLayout& operator=(TextLayout&&) noexcept;
    ~TextLayout();

    // Costs nothing while all stays the same, so it may be called each frame. A room of 0 sets no limit: the text then
    // lies around the origin as it is aligned.
    void Set(std::string_view text, const TextStyle& style, Vec2 room = {});

    Vec2 Size() const;  // of the widest line and of all lines, as fitted
    int LineCount() const;
    Box Bounds() const;  // all that is drawn, outlines too, from the room's lower left corner

    // Shows only so many letters, for texts that are typed; the others keep their places.
    void ShowLetters(size_t count);
    size_t LetterCount() const;

    // `toSpace` leads from the room (origin lower left, y up) to the painter's space. `color` takes the place of the
    // look's own where no tag says otherwise; `tint` multiplies all, outline and shadow too, and fades it as one
    // picture. What is only seen for a moment need not: then its outline fades first, at a fraction of the cost.
    void Paint(Painter& painter, const Matrix& toSpace, std::optional<Color> color = {}, Color tint = {},
               bool fadesAsOne = true) const;

    // How large a text would be; with a width it is fitted into that.
    static Vec2 Measure(std::string_view text, const TextStyle& style, float width = 0);

private:
    struct Content;
    std::unique_ptr<Content> _content;
};
