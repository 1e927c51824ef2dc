#pragma once

#include "engine/base/Fields.h"
#include "engine/drawing/Painter.h"

#include <memory>
#include <optional>
#include <string>
#include <string_view>

// Light, with a dark outline and shadow, is for buttons, ribbons, bars and the world. Title is for headings and numbers
// on parchment, Body for sentences, Bold for names in sentences.
ENUM(TextLook, Body = 0, Bold, Title, Light)
ENUM(TextAlign, Left = 0, Centre, Right)
ENUM(TextPlace, Top = 0, Middle, Bottom)
// What happens to a text that is too wide. Shrink makes it up to a fifth smaller, then breaks it into lines. Wrap, for
// paragraphs, breaks lines first and keeps the size as long as the height allows. None lets it stick out.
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

    // Shows only the first so many letters, for texts that appear as if typed. The letters already have their final
    // places.
    void ShowLetters(size_t count);
    size_t LetterCount() const;

    // `toSpace` leads from the room (origin lower left, y up) to the painter's space. `color` replaces the look's own
    // colour where no tag gives one. `tint` is multiplied with everything, outline and shadow too. With `fadesAsOne` a
    // transparent text fades as one picture; without, its outline fades first, which costs much less and suits texts
    // that vanish quickly.
    void Paint(Painter& painter, const Matrix& toSpace, std::optional<Color> color = {}, Color tint = {},
               bool fadesAsOne = true) const;

    // The size that a text would have. A width other than 0 is a limit, as in a room.
    static Vec2 Measure(std::string_view text, const TextStyle& style, float width = 0);

private:
    struct Content;
    std::unique_ptr<Content> _content;
};
