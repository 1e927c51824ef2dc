#include "engine/drawing/TextLayout.h"

#include "engine/drawing/Glyphs.h"

#include <cmath>
#include <vector>

namespace
{
constexpr float LINE_HEIGHT = 1.3f;
constexpr float BASELINE = 0.35f;  // below the middle of the line, as a share of the size
constexpr float SMALLEST_FIT = 0.8f, SMALLEST = 0.5f, FIT_STEP = 0.05f;
constexpr float SMALLEST_PIXELS = 4, LARGEST_PIXELS = 300;  // glyphs are drawn no smaller and no larger
constexpr float SHIFT_STEPS = 4;                            // places of a glyph within a pixel

constexpr Color LIGHT{1, 0.9725f, 0.9176f}, INK{0.2275f, 0.1647f, 0.2902f}, DARK{0.1686f, 0.1294f, 0.251f};
constexpr float OUTLINE = 0.115f, SHADOW = 0.06f, THICKENING = 0.025f;  // shares of the size

// All glyphs of a text, drawn once. `stroke` moves their rims outwards, `drop` moves them down; both are shares of the
// size.
struct Layer
{
    float stroke, drop;
    bool isDark;  // else in the text's colour
};
std::span<const Layer> LayersOf(TextLook look)
{
    // The strokes of all letters lie below all letters, so that none cuts its neighbour.
    static constexpr Layer LIGHT_LAYERS[] = {{OUTLINE, SHADOW, true}, {OUTLINE, 0, true}, {THICKENING, 0, false}};
    static constexpr Layer TITLE_LAYERS[] = {{THICKENING, 0, false}};
    static constexpr Layer PLAIN_LAYERS[] = {{0, 0, false}};
    if (look == TextLook::Light)
        return LIGHT_LAYERS;
    return look == TextLook::Title ? std::span<const Layer>(TITLE_LAYERS) : PLAIN_LAYERS;
}

Glyphs::Face FaceOf(TextLook look)
{
    return look == TextLook::Body   ? Glyphs::Face::Body
           : look == TextLook::Bold ? Glyphs::Face::Bold
                                    : Glyphs::Face::Title;
}

// The size and colour that tags give to the text from a character on.
struct Span
{
    size_t from;
    float size;
    std::optional<Color> color;
};

struct Glyph
{
    Glyphs::Shaped shaped;
    float size;
    std::optional<Color> color;
    size_t letter;
    bool isSpace = false, endsLine = false;
    bool canBreakAfter = false;
    Vec2 at;  // in the room, once the lines are set
    float drawnSize = 0;
};

struct Line
{
    size_t from, to;  // glyphs
    float width = 0, size = 0;
};

// Scripts that are written without spaces break anywhere.
bool BreaksAnywhere(char32_t c)
{
    return (c >= 0x2E80 && c <= 0xD7FF) || (c >= 0xF900 && c <= 0xFAFF) || (c >= 0x20000 && c <= 0x3FFFF);
}

// Marks that belong to the word before them, even after a space, as in French.
bool StartsNoLine(char32_t c)
{
    constexpr std::u32string_view CLOSING =
        U"!?:;%»)]}…、。，．・：；？！ゝゞ々ー”）］｝〉》」』】ぁぃぅぇぉっゃゅょァィゥェォッャュョ";
    return CLOSING.find(c) != std::u32string_view::npos;
}

// Reads the tag that begins at `at` and returns the place behind it; none when it is plain text.
std::optional<size_t> ReadTag(std::string_view text, size_t at, std::vector<Span>& open)
{
    size_t end = text.find('>', at);
    if (end == std::string_view::npos)
        return std::nullopt;
    std::string_view tag = text.substr(at + 1, end - at - 1);
    Span next = open.back();
    if (tag == "/color" || tag == "/size")
    {
        if (open.size() > 1)
            open.pop_back();
        return end + 1;
    }
    if (tag.starts_with("color="))
    {
        next.color = ParseColor(tag.substr(6));
        if (!next.color)
            return std::nullopt;
    }
    else if (tag.starts_with("size="))
    {
        next.size = std::strtof(std::string(tag.substr(5)).c_str(), nullptr);  // ignores a unit, as in "20px"
        if (!(next.size > 0))
            return std::nullopt;
    }
    else
        return std::nullopt;
    open.push_back(next);
    return end + 1;
}

// A line without its tags, and the looks that they give.
struct PlainLine
{
    std::string text;
    std::vector<Span> spans;
};

// Reads the line that begins at `at` and returns where the next one begins, or npos at the end.
size_t ReadLine(std::string_view text, size_t at, bool hasTags, std::vector<Span>& open, PlainLine& line)
{
    line.text.clear();
    line.spans.assign(1, open.back());
    line.spans[0].from = 0;
    while (at < text.size() && text[at] != '\n')
    {
        auto after = hasTags && text[at] == '<' ? ReadTag(text, at, open) : std::nullopt;
        if (!after)
        {
            line.text += text[at++];
            continue;
        }
        at = *after;
        line.spans.push_back(open.back());
        line.spans.back().from = line.text.size();
    }
    return at < text.size() ? at + 1 : std::string_view::npos;
}
}

struct TextLayout::Content
{
    std::string text;
    TextStyle style;
    Vec2 room;

    std::vector<Glyph> glyphs;
    std::vector<Line> lines;
    float fit = 1;  // the factor by which the text was made smaller
    size_t letters = 0, shownLetters = SIZE_MAX;

    // The last painted text, in pixels: kept while nothing changes.
    struct Batch
    {
        const Texture* texture;
        size_t from, count;
    };
    std::vector<Vertex> vertices;
    std::vector<Batch> batches;
    Matrix paintedAt;
    Color paintedColor, paintedTint;
    int generation = -1;
    bool isPainted = false, isAtRest = false;

    void Shape();
    void Shape(const PlainLine& line);
    void Fit();
    void Wrap(float scale, float width);
    float Width() const;
    float Height() const;
    void Place();

    void Build(const Matrix& toPixels, Color color, Color tint);
    void AddQuad(const Glyph& glyph, const Layer& layer, const Matrix& toPixels, bool isGrowing, Color color);
};

void TextLayout::Content::Shape()
{
    glyphs.clear();
    letters = 0;
    if (text.empty())
        return;
    std::vector<Span> open{{0, style.size, std::nullopt}};
    PlainLine line;
    for (size_t at = 0; at != std::string_view::npos;)
    {
        at = ReadLine(text, at, style.tags, open, line);
        Shape(line);
    }
}

void TextLayout::Content::Shape(const PlainLine& line)
{
    std::vector<Glyphs::Shaped> shaped;
    Glyphs::Shape(line.text, FaceOf(style.look), shaped);
    size_t span = 0, byte = 0;
    for (auto& s : shaped)
    {
        while (span + 1 < line.spans.size() && line.spans[span + 1].from <= s.byte)
            span++;
        while (byte < s.byte)
            NextCharacter(line.text, byte), letters++;
        size_t next = byte;
        char32_t character = NextCharacter(line.text, next);
        char32_t following = next < line.text.size() ? NextCharacter(line.text, next) : U' ';
        bool isSpace = character == U' ' || character == 0x3000;
        bool canBreak = (isSpace || BreaksAnywhere(character) || BreaksAnywhere(following)) && !StartsNoLine(following);
        glyphs.push_back({s, line.spans[span].size, line.spans[span].color, letters, isSpace, false, canBreak});
    }
    while (byte < line.text.size())
        NextCharacter(line.text, byte), letters++;
    if (shaped.empty())  // an empty line has its height, too
        glyphs.push_back({{FaceOf(style.look), 0, 0, 0, {}}, line.spans.back().size, std::nullopt, letters, true});
    glyphs.back().endsLine = true;
}

// Breaks the glyphs into lines for a size and a width. With a width of 0, lines only end where the text says so.
void TextLayout::Content::Wrap(float scale, float width)
{
    lines.clear();
    fit = scale;
    size_t from = 0, breakAt = 0;
    float x = 0;
    auto add = [&](size_t to)
    {
        Line line{from, to};
        float pen = 0;
        for (size_t i = from; i < to; i++)
        {
            pen += glyphs[i].shaped.advance * glyphs[i].size * scale;
            line.size = std::max(line.size, glyphs[i].size * scale);
            if (!glyphs[i].isSpace)
                line.width = pen;
        }
        lines.push_back(line);
        from = breakAt = to;
        x = 0;
    };
    for (size_t i = 0; i < glyphs.size(); i++)
    {
        const Glyph& glyph = glyphs[i];
        x += glyph.shaped.advance * glyph.size * scale;
        if (width > 0 && x > width && !glyph.isSpace && breakAt > from)
        {
            size_t resume = breakAt;
            add(resume);
            i = resume - 1;
            continue;
        }
        if (glyph.endsLine)
            add(i + 1);
        else if (glyph.canBreakAfter)
            breakAt = i + 1;
    }
}

float TextLayout::Content::Width() const
{
    float width = 0;
    for (auto& line : lines)
        width = std::max(width, line.width);
    return width;
}

float TextLayout::Content::Height() const
{
    float height = 0;
    for (auto& line : lines)
        height += line.size * LINE_HEIGHT;
    return height;
}

void TextLayout::Content::Fit()
{
    Wrap(1, 0);
    if (lines.empty() || style.fit == TextFit::None)
        return;
    // The free space above the first and below the last line may lie outside.
    auto height = [&] { return Height() - (lines.front().size + lines.back().size) * (LINE_HEIGHT - 1) / 2; };
    auto scaleToFit = [&]
    { return std::min(room.x > 0 ? room.x / Width() : INFINITY, room.y > 0 ? room.y / height() : INFINITY); };
    constexpr float ALL_BUT = 0.9999f;
    float scale = scaleToFit();
    if (scale >= ALL_BUT)
        return;
    if (style.fit == TextFit::Shrink && scale >= SMALLEST_FIT)
        return Wrap(scale, 0);
    for (scale = 1; scale > SMALLEST; scale -= FIT_STEP)
    {
        Wrap(scale, room.x);
        if (scaleToFit() >= ALL_BUT)
            return;
    }
}

// Places the glyphs, from the room's lower left. A room of 0 has its lower left at the origin.
void TextLayout::Content::Place()
{
    float share = float(style.align) / 2, fromTop = float(style.place) / 2;
    float top = room.y - (room.y - Height()) * fromTop;
    for (auto& line : lines)
    {
        float x = (room.x - line.width) * share;
        float baseline = top - line.size * (LINE_HEIGHT / 2 + BASELINE);
        for (size_t i = line.from; i < line.to; i++)
        {
            Glyph& glyph = glyphs[i];
            glyph.drawnSize = glyph.size * fit;
            glyph.at = Vec2{x, baseline} + glyph.shaped.offset * glyph.drawnSize;
            x += glyph.shaped.advance * glyph.drawnSize;
        }
        top -= line.size * LINE_HEIGHT;
    }
}

void TextLayout::Content::Build(const Matrix& toPixels, Color color, Color tint)
{
    if (isPainted && isAtRest && toPixels == paintedAt && color == paintedColor && tint == paintedTint &&
        generation == Glyphs::Generation())
        return;

    // A text at rest stands on whole pixels, as sharp as can be; one that moves or grows does so smoothly, and is not
    // drawn anew for each size on the way.
    isAtRest = !isPainted || toPixels == paintedAt;
    bool isGrowing = !isAtRest && std::abs(toPixels.Determinant() / paintedAt.Determinant() - 1) > 0.001f;
    isPainted = true;
    paintedAt = toPixels;
    paintedColor = color;
    paintedTint = tint;
    generation = Glyphs::Generation();
    vertices.clear();
    batches.clear();
    Color dark = DARK * tint;
    dark.a *= tint.a * tint.a;  // it would shine through the letters
    for (auto& layer : LayersOf(style.look))
        for (auto& glyph : glyphs)
            if (glyph.letter < shownLetters)
                AddQuad(glyph, layer, toPixels, isGrowing, layer.isDark ? dark : glyph.color.value_or(color) * tint);
}

void TextLayout::Content::AddQuad(const Glyph& glyph, const Layer& layer, const Matrix& toPixels, bool isGrowing,
                                  Color color)
{
    float size = glyph.drawnSize * std::sqrt(std::abs(toPixels.Determinant()));
    if (isGrowing)
        size = std::exp2(std::ceil(std::log2(size) * 4) / 4);
    size = std::clamp(size, SMALLEST_PIXELS, LARGEST_PIXELS);

    Vec2 pen = toPixels * glyph.at;
    float shift = 0;
    bool isUpright = toPixels.b == 0 && toPixels.c == 0 && toPixels.a > 0;
    if (isUpright && isAtRest)
    {
        float steps = std::round(pen.x * SHIFT_STEPS);
        pen = {std::floor(steps / SHIFT_STEPS), std::round(pen.y)};
        shift = steps / SHIFT_STEPS - pen.x;
    }
    pen += toPixels.Direction({0, -layer.drop * glyph.drawnSize});
    const Glyphs::Image& image = Glyphs::Get(glyph.shaped.face, glyph.shaped.glyph, size, layer.stroke, shift);
    if (!image.texture)
        return;
    float pixel = glyph.drawnSize / size;  // the size of a drawn pixel, in the text's units
    auto corner = [&](float x, float y)
    {
        Vec2 inPicture = image.min + image.size * Vec2{x, y};
        Vec2 uv = image.uvMin + (image.uvMax - image.uvMin) * Vec2{x, y};
        vertices.push_back({pen + toPixels.Direction(Vec2{inPicture.x, -inPicture.y} * pixel), color, uv});
    };
    if (batches.empty() || batches.back().texture != image.texture)
        batches.push_back({image.texture, vertices.size(), 0});
    batches.back().count += 4;
    corner(0, 1);
    corner(1, 1);
    corner(1, 0);
    corner(0, 0);
}

TextLayout::TextLayout() : _content(std::make_unique<Content>()) {}
TextLayout::TextLayout(TextLayout&&) noexcept = default;
TextLayout& TextLayout::operator=(TextLayout&&) noexcept = default;
TextLayout::~TextLayout() = default;

Color TextStyle::ColorOf(TextLook look)
{
    return look == TextLook::Light ? LIGHT : INK;
}

void TextLayout::Set(std::string_view text, const TextStyle& style, Vec2 room)
{
    Content& c = *_content;
    bool sameGlyphs = c.text == text && c.style == style;
    if (sameGlyphs && c.room == room)
        return;
    c.text = text;
    c.style = style;
    c.room = room;
    if (!sameGlyphs)
        c.Shape();
    c.Fit();
    c.Place();
    c.generation = -1;
}

Vec2 TextLayout::Size() const
{
    return {_content->Width(), _content->Height()};
}
int TextLayout::LineCount() const
{
    return int(_content->lines.size());
}

Box TextLayout::Bounds() const
{
    const Content& c = *_content;
    if (c.lines.empty())
        return {};
    float rim = c.style.size * (OUTLINE + SHADOW);
    Vec2 size = Size();
    Vec2 min{(c.room.x - size.x) * float(c.style.align) / 2, (c.room.y - size.y) * (1 - float(c.style.place) / 2)};
    return {min - Vec2{rim, rim}, size + Vec2{rim, rim} * 2};
}

void TextLayout::ShowLetters(size_t count)
{
    if (_content->shownLetters != count)
        _content->generation = -1;
    _content->shownLetters = count;
}

size_t TextLayout::LetterCount() const
{
    return _content->letters;
}

Vec2 TextLayout::Measure(std::string_view text, const TextStyle& style, float width)
{
    TextLayout layout;
    TextStyle fitting = style;
    if (width <= 0)
        fitting.fit = TextFit::None;
    layout.Set(text, fitting, {width, 0});
    return layout.Size();
}

void TextLayout::Paint(Painter& painter, const Matrix& toSpace, std::optional<Color> color, Color tint,
                       bool fadesAsOne) const
{
    Content& c = *_content;
    const Matrix space = painter.Space();
    const Matrix toPixels = space * toSpace;
    float alpha = tint.a * (color ? color->a : 1);
    if (alpha <= 0 || c.glyphs.empty() || toPixels.Determinant() == 0)
        return;
    // Such a text fades as one picture, else the outline would shine through the letters.
    bool isFaded = fadesAsOne && alpha < 1 && LayersOf(c.style.look).size() > 1;
    tint.a = isFaded ? 1 : alpha;
    c.Build(toPixels, color.value_or(TextStyle::ColorOf(c.style.look)).WithAlpha(1), tint);

    static std::vector<int> indices;
    for (int i = int(indices.size()) / 6 * 4; i < int(c.vertices.size()); i += 4)
        indices.insert(indices.end(), {i, i + 1, i + 2, i, i + 2, i + 3});
    if (isFaded)
        painter.BeginFaded(alpha, toSpace.Around(Bounds()));
    painter.SetSpace({});
    for (auto& batch : c.batches)
        painter.Triangles(batch.texture, std::span(c.vertices).subspan(batch.from, batch.count),
                          std::span(indices).first(batch.count / 4 * 6));
    painter.SetSpace(space);
    if (isFaded)
        painter.EndFaded();
}
