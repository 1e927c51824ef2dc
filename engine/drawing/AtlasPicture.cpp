/*
 * Paints a picture whose versions are frames in atlas textures, either at its own size under a
 * matrix or stretched into a box, where its ends can keep their size. Both ways choose a version
 * by the pixels that an art pixel takes on the screen, join places in the picture to places in the
 * texture as pieces, and hand them to a short-lived painter that adds outline, fill, grey and
 * shine. The white and grey twins lie below the plain picture in the same texture, so another twin
 * only means other texture coordinates. Without a version nothing is painted.
 */
#include "engine/drawing/Atlas.h"

#include <array>
#include <span>

namespace
{
using Look = Sprite::Look;

constexpr float RIM = 3;              // of an outline, in art pixels
constexpr float SHINE_WIDTH = 0.35f;  // of the band of light, as a share of the picture
constexpr float SHINE_SLANT = 0.35f;

struct Corner
{
    Vec2 at, uv;
};
// A rectangle of a texture, as it lies in the whole picture.
struct Piece
{
    // Borrowed from the version's own pointer, so a piece must not outlive that version.
    const AtlasPicture::File* file;
    std::array<Corner, 4> corners;  // from the lower left, counter-clockwise
};

Vec2 SizeOf(const AtlasPicture::File& file)
{
    return {float(file.atlas->texture->Width()), float(file.atlas->texture->Height())};
}

// Tells whether the look uses the white twin, so that a version can be chosen with this in mind. A
// shine of exactly 0 or 1 draws no band and does not count.
bool NeedsWhite(const Look& look)
{
    return look.fill.a > 0 || look.outline.a > 0 || (look.shine > 0 && look.shine < 1);
}

Piece MakePiece(const AtlasPicture::Version& version, Vec2 uvFrom, Vec2 uvTo, const std::array<Vec2, 4>& corners)
{
    // `uvFrom` and `uvTo` are shares of the frame from its lower left; the texture counts from the top.
    auto& frame = version.frame;
    Vec2 texture = SizeOf(*version.file);
    // The vertical share is turned over here: in a frame with y 10 and height 20, share 0 becomes
    // 30, the lower edge, and share 1 becomes 10, the upper one.
    Vec2 from =
        Vec2{float(frame.x) + uvFrom.x * float(frame.width), float(frame.y) + (1 - uvFrom.y) * float(frame.height)};
    Vec2 to = Vec2{float(frame.x) + uvTo.x * float(frame.width), float(frame.y) + (1 - uvTo.y) * float(frame.height)};
    from = {from.x / texture.x, from.y / texture.y};
    to = {to.x / texture.x, to.y / texture.y};
    return {version.file.get(),
            {{{corners[0], from}, {corners[1], {to.x, from.y}}, {corners[2], to}, {corners[3], {from.x, to.y}}}}};
}

// A convex outline that straight cuts make smaller.
struct Outline
{
    // A cut of a convex outline removes at least one corner and adds at most two, so it grows by
    // one at most. Four corners and two cuts give six, well within the ten places.
    std::array<Corner, 10> corners;
    size_t count = 0;

    explicit Outline(const std::array<Corner, 4>& from) : count(4)
    {
        std::copy(from.begin(), from.end(), corners.begin());
    }

    // Keeps what lies on the normal's side.
    void Cut(Vec2 through, Vec2 normal)
    {
        // The corners are rewritten during the loop, so it reads from a copy.
        Outline whole = *this;
        count = 0;
        for (size_t i = 0; i < whole.count; i++)
        {
            const Corner &a = whole.corners[i], &b = whole.corners[(i + 1) % whole.count];
            float da = Dot(a.at - through, normal), db = Dot(b.at - through, normal);
            if (da >= 0)
                corners[count++] = a;
            // The edge crosses the line, so da and db differ in sign and the divisor is not zero.
            // With da = 3 and db = -1 the new corner lies at 0.75 of the way from a to b, and its
            // texture coordinates move by the same share.
            if ((da < 0) != (db < 0))
                corners[count++] = {Lerp(a.at, b.at, da / (da - db)), Lerp(a.uv, b.uv, da / (da - db))};
        }
    }
};

class PiecePainter
{
public:
    PiecePainter(Painter& painter, const Matrix& toSpace, const Box& area, Vec2 pivot, float rim, const Look& look)
        : _painter(painter), _toSpace(toSpace), _area(area), _pivot(pivot), _rim(rim), _look(look)
    {
    }

    void Paint(std::span<const Piece> pieces)
    {
        if (_look.color.a <= 0 || _look.sector <= 0 || pieces.empty())
            return;
        bool fades = _look.color.a < 1 && _look.outline.a > 0;  // or the rim would shine through
        if (fades)
        {
            Vec2 rim{_rim, _rim};
            // The group's area is widened by the rim on every side, as the outline reaches that
            // far beyond the picture.
            _painter.BeginFaded(_look.color.a, _toSpace.Around({_area.min - rim, _area.size + rim * 2}));
        }
        // The outline is eight copies of the silhouette, each moved by the rim in another
        // direction, 45 degrees apart. They come before the picture, which then covers their
        // middle.
        if (_look.outline.a > 0)
            for (auto& piece : pieces)
                for (int direction = 0; direction < 8; direction++)
                    Draw(piece, WHITE, _look.outline, Blend::Normal, Rotate({_rim, 0}, float(direction) * 45));
        // The whole group is faded in EndFaded's pair of calls, so the picture goes in at full
        // opacity; otherwise its alpha would count twice.
        Color tint = fades ? _look.color.WithAlpha(1) : _look.color;
        for (auto& piece : pieces)
            PaintOne(piece, tint);
        if (fades)
            _painter.EndFaded();
    }

private:
    enum Twin { PLAIN, WHITE, GREY };

    // A partial fill is painted in two passes, which share the light: together they are as opaque as the picture
    // itself.
    void PaintOne(const Piece& piece, Color color)
    {
        // The fill is mixed in only with normal blending; with another blend the share is 0 and
        // the picture keeps its colour.
        float share = _look.blend == Blend::Normal ? Clamp01(_look.fill.a) : 0;
        bool hasWhite = piece.file->atlas->hasWhite;
        if (share == 1 && hasWhite)
            return Draw(piece, WHITE, _look.fill.WithAlpha(color.a), Blend::Normal, {});
        // With a white twin, the picture is darkened to make room for the fill that is added next:
        // at a share of 0.25 it keeps 0.75 of its colour and full alpha, and the fill brings the
        // other 0.25. Without the twin, the tint itself moves towards the fill, which can only
        // colour what the picture already shows.
        Color rest = hasWhite ? Color{color.r * (1 - share), color.g * (1 - share), color.b * (1 - share), color.a}
                              : Lerp(color, _look.fill.WithAlpha(color.a), share);
        Draw(piece, _look.grey ? GREY : PLAIN, rest, _look.blend, {});
        if (share > 0 && hasWhite)
            Draw(piece, WHITE, _look.fill.WithAlpha(share * color.a), Blend::Add, {});
        if (_look.shine > 0 && _look.shine < 1 && hasWhite)
            Shine(piece, color.a);
    }

    void Draw(const Piece& piece, Twin twin, Color color, Blend blend, Vec2 shift)
    {
        // Outline and shift work on places, while the twin is chosen by the texture coordinates
        // alone.
        Vec2 down{0, DownTo(piece, twin)};
        auto& from = piece.corners;
        if (_look.sector >= 360)
            return _painter.Quad(piece.file->atlas->texture.get(),
                                 {_toSpace * (from[0].at + shift), _toSpace * (from[1].at + shift),
                                  _toSpace * (from[2].at + shift), _toSpace * (from[3].at + shift)},
                                 {from[0].uv + down, from[1].uv + down, from[2].uv + down, from[3].uv + down}, color,
                                 blend);
        std::array<Corner, 4> corners = from;
        for (auto& corner : corners)
            corner = {corner.at + shift, corner.uv + down};
        // Two cuts leave half a circle at most, so a larger sector is drawn in two parts.
        for (float begin = 0; begin < _look.sector; begin += 180)
        {
            // A sector of 270 degrees gives the parts 0 to 180 and 180 to 270. In a part of
            // exactly 180 both cuts have the same normal, so one half remains.
            float end = std::min(begin + 180, _look.sector);
            Outline outline(corners);
            outline.Cut(_pivot, Rotate({0, -1}, _look.sectorFrom - begin));
            outline.Cut(_pivot, Rotate({0, 1}, _look.sectorFrom - end));
            Fan(piece, outline, [&](Vec2) { return color; }, blend);
        }
    }

    // A slanted band of light, strongest in its middle.
    void Shine(const Piece& piece, float alpha)
    {
        // The band's middle travels from `reach` before the picture to `reach` behind it. For an
        // area of 100 x 100 at the origin, width is 35 and reach 70, so the middle goes from -70
        // to 170 and is at 50 when shine is 0.5.
        float width = _area.size.x * SHINE_WIDTH, reach = width + _area.size.y * SHINE_SLANT;
        Vec2 middle{Lerp(_area.min.x - reach, _area.Max().x + reach, _look.shine), _area.Centre().y};
        Vec2 across = Vec2{1, -SHINE_SLANT}.Normalized();
        std::array<Corner, 4> corners = piece.corners;
        for (auto& corner : corners)
            corner.uv.y += DownTo(piece, WHITE);
        // The halves are drawn apart because colours are only known at corners. A cut along the
        // middle puts corners where the light peaks at 0.7 of alpha, and from there it falls
        // evenly to 0 at the band's edge; one shape across both halves would miss the peak.
        for (float side : {-1.0f, 1.0f})
        {
            Outline outline(corners);
            outline.Cut(middle, across * side);
            outline.Cut(middle + across * (side * width), across * -side);
            Fan(
                piece, outline, [&](Vec2 at)
                { return Color{1, 1, 1, alpha * 0.7f * (1 - std::abs(Dot(at - middle, across)) / width)}; },
                Blend::Add);
        }
    }

    // How far down the twin lies, as a share of the texture's height. Plain comes first, then
    // white, then grey: with height 100 grey starts 200 lower, or 100 if there is no white. A
    // missing twin gives 0, so the plain picture is drawn in its place.
    static float DownTo(const Piece& piece, Twin twin)
    {
        auto& file = *piece.file;
        int height = file.about.height;
        if (twin == WHITE && file.atlas->hasWhite)
            return float(height) / SizeOf(file).y;
        if (twin == GREY && file.atlas->hasGrey)
            return float(file.atlas->hasWhite ? 2 * height : height) / SizeOf(file).y;
        return 0;
    }

    template<class F> void Fan(const Piece& piece, const Outline& outline, F colorAt, Blend blend)
    {
        // Triangles around corner 0, which fill the outline because it is convex. An outline of n
        // corners takes the first (n - 2) * 3 indices; the table is long enough for ten corners.
        static constexpr int INDICES[] = {0, 1, 2, 0, 2, 3, 0, 3, 4, 0, 4, 5, 0, 5, 6, 0, 6, 7, 0, 7, 8, 0, 8, 9};
        if (outline.count < 3)
            return;
        std::array<Vertex, 10> vertices;
        for (size_t i = 0; i < outline.count; i++)
            vertices[i] = {_toSpace * outline.corners[i].at, colorAt(outline.corners[i].at), outline.corners[i].uv};
        _painter.Triangles(piece.file->atlas->texture.get(), std::span(vertices).first(outline.count),
                           std::span(INDICES).first((outline.count - 2) * 3), blend);
    }

    Painter& _painter;
    // This and the look are only references. The callers build the painter and call Paint in one
    // expression, which keeps even a temporary matrix alive long enough; a stored painter would
    // need its arguments to live on.
    const Matrix& _toSpace;
    Box _area;
    Vec2 _pivot;
    float _rim;
    const Look& _look;
};

std::array<Vec2, 4> CornersOf(Vec2 min, Vec2 max)
{
    return {{min, {max.x, min.y}, max, {min.x, max.y}}};
}

// Maps a place along the art to its place in a stretched picture whose ends keep their size.
struct Stretch
{
    float art, before, after;  // the whole and its ends, in art pixels
    float from, length, scale;

    float operator()(float at) const
    {
        // Ends that do not fit are shrunk together until they fill the length. With ends of 10 and
        // 10 and scale 2 they need 40; in a length of 30 the size becomes 1.5 and the middle
        // vanishes.
        float ends = before + after, size = ends * scale > length ? length / ends : scale;
        if (at <= before)
            return from + at * size;
        if (at >= art - after)
            return from + length - (art - at) * size;
        // The middle takes what the ends leave. For art 100, ends of 10, scale 2 and length 200,
        // place 50 goes to 20 + 40 * 160 / 80 = 100. If the ends take up all the art, the tests
        // above catch each place, so there is no division by zero.
        return from + before * size + (at - before) * (length - ends * size) / (art - ends);
    }
};
}

void AtlasPicture::Paint(Painter& painter, const Matrix& toSpace, const Look& look) const
{
    // The root of the determinant is the matrix's mean scale, so a picture stretched by 4 and 1
    // counts as enlarged by 2. The absolute value lets mirrored pictures through.
    auto* version =
        Choose(painter.PixelsPerUnit() * std::sqrt(std::abs(toSpace.Determinant())), NeedsWhite(look), look.grey);
    if (!version)
        return;
    // Places are counted from the anchor, which is why the pivot of a sector is the origin below.
    Vec2 corner = version->frame.offset - anchor, extent = version->frame.extent;
    Piece piece = MakePiece(*version, {0, 0}, {1, 1}, CornersOf(corner, corner + extent));
    PiecePainter(painter, toSpace, {corner, extent}, {}, RIM, look).Paint({&piece, 1});
}

void AtlasPicture::PaintInto(Painter& painter, const Box& box, float scale, const Look& look) const
{
    bool isSliced = slices.left + slices.right + slices.top + slices.bottom > 0;
    Vec2 stretched{box.size.x / size.x, box.size.y / size.y};
    auto* version = Choose(painter.PixelsPerUnit() * (isSliced ? scale : std::max(stretched.x, stretched.y)),
                           NeedsWhite(look), look.grey);
    if (!version)
        return;
    auto& frame = version->frame;
    Vec2 first = frame.offset, last = frame.offset + frame.extent;
    Stretch x{size.x, slices.left, slices.right, box.min.x, box.size.x, scale};
    Stretch y{size.y, slices.bottom, slices.top, box.min.y, box.size.y, scale};
    if (!isSliced)
        x.scale = stretched.x, y.scale = stretched.y;
    // The frame may be trimmed, so the slice lines are kept within it. If it starts at 12 and the
    // left end is 10 wide, the line moves to 12 and the left column becomes empty.
    const float xs[] = {first.x, std::clamp(x.before, first.x, last.x), std::clamp(size.x - x.after, first.x, last.x),
                        last.x};
    const float ys[] = {first.y, std::clamp(y.before, first.y, last.y), std::clamp(size.y - y.after, first.y, last.y),
                        last.y};

    std::array<Piece, 9> pieces;
    size_t count = 0;
    for (int row = 0; row < 3; row++)
        for (int column = 0; column < 3; column++)
        {
            Vec2 from{xs[column], ys[row]}, to{xs[column + 1], ys[row + 1]};
            // Empty cells are left out. An unsliced picture has ends of 0, so its outer rows and
            // columns fall away and a single piece is left when the frame lies within the picture.
            if (to.x <= from.x || to.y <= from.y)
                continue;
            auto share = [&](Vec2 at)
            { return Vec2{(at.x - first.x) / frame.extent.x, (at.y - first.y) / frame.extent.y}; };
            pieces[count++] =
                MakePiece(*version, share(from), share(to), CornersOf({x(from.x), y(from.y)}, {x(to.x), y(to.y)}));
        }
    PiecePainter(painter, {}, box, box.Centre(), RIM * scale, look).Paint(std::span(pieces).first(count));
}

Sprite::Patch AtlasPicture::FindPatch(float pixelsPerArtPixel) const
{
    auto* version = Choose(pixelsPerArtPixel);
    if (!version)
        return {};
    auto& frame = version->frame;
    Vec2 pixels{float(frame.width) / frame.extent.x, float(frame.height) / frame.extent.y};
    Vec2 whole = size * pixels, trimmed = frame.offset * pixels;
    Vec2 texture = SizeOf(*version->file);
    // The corner of the untrimmed picture, which may lie outside the frame. With frame.y 50,
    // frame.height 160, 2 pixels per art pixel, a lower margin of 10 and a size of 100, the top is
    // 50 + 160 + 20 - 200 = 30, so 20 pixels above the frame.
    Vec2 left{float(frame.x) - trimmed.x, float(frame.y) + float(frame.height) + trimmed.y - whole.y};
    return {version->file->atlas->texture.get(),
            {left.x / texture.x, left.y / texture.y},
            {(left.x + whole.x) / texture.x, (left.y + whole.y) / texture.y},
            std::ranges::none_of(versions, [](auto& v) { return v.file->isAskedFor && !v.file->atlas; })};
}

bool AtlasPicture::Covers(Vec2 point) const
{
    if (shape.empty())
        return Sprite::Covers(point);
    // From a point around the anchor, y upwards, to a cell of the shape, whose row 0 is at the
    // top.
    Vec2 at = Vec2{point.x + anchor.x, size.y - point.y - anchor.y} / AtlasFile::Picture::CELL;
    // The signs are tested before the casts, as a negative float has no defined value as a size_t.
    // The first row's length stands for all, so no row may be shorter.
    return at.x >= 0 && at.y >= 0 && at.y < float(shape.size()) && at.x < float(shape[0].size()) &&
           shape[size_t(at.y)][size_t(at.x)] == '#';
}
