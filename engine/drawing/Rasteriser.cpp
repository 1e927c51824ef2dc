/*
 * Paints a recording in tiles and leaves out those that look as before. Look goes through the
 * shapes, stirs each into a number for every tile it touches and notes the lowest shape that still
 * shows there; CollectChanges compares these numbers with the last picture's. Then one Band for
 * each thread goes through the same recording again and draws its own rows of tiles, with
 * PixelRows doing the work on pixels. Both passes have to count shapes alike, since a tile's
 * `lowest` is compared with the number of the shape being drawn.
 */
#include "engine/drawing/Rasteriser.h"

#include "engine/drawing/Crew.h"
#include "engine/drawing/PixelRows.h"

#include <cstring>

namespace
{
using Corner = Recording::Corner;
using Step = Recording::Step;
using Tile = Rasteriser::Tile;
using Quad = std::array<const Corner*, 4>;
using Triangle = std::array<const Corner*, 3>;

constexpr int TILE = 32;  // pixels
// Higher than the number of a shape can get, so RunsAt leaves such a tile out for all of them.
constexpr int UNCHANGED = INT_MAX;
constexpr int PIXELS_A_THREAD = 300'000;

int FirstPixel(float from)
{
    // A pixel belongs to a shape if its middle does: an edge at 2.5 gives pixel 2, one at 2.6
    // gives pixel 3. Ends are rounded in the same way and excluded, so shapes that touch neither
    // overlap nor leave a gap.
    return int(std::ceil(from - 0.5f));
}

// The visible part of a shape. Empty when a corner is NaN or infinite.
struct Frame
{
    float left, top, right, bottom;
    template<class Corners> Frame(const Corners& corners, const PixelBox& clip)
    {
        left = right = corners[0]->x;
        top = bottom = corners[0]->y;
        float nothing = 0;
        for (auto* corner : corners)
        {
            // Zero times a finite number is 0, but zero times NaN or infinity is NaN, which then
            // stays in the sum.
            nothing += (corner->x + corner->y + corner->u + corner->v) * 0;
            left = std::min(left, corner->x), right = std::max(right, corner->x);
            top = std::min(top, corner->y), bottom = std::max(bottom, corner->y);
        }
        // `left` has to come first in std::max, which returns its first argument when the
        // comparison with NaN fails.
        left = std::max(left + nothing, float(clip.x)), right = std::min(right, float(clip.x + clip.width));
        top = std::max(top, float(clip.y)), bottom = std::min(bottom, float(clip.y + clip.height));
    }
    // Written as a negation so that a NaN counts as empty.
    bool IsEmpty() const { return !(left < right && top < bottom); }
};

// Calls `shape` with each quad, and with each triangle that is not part of one.
template<class F> void ForShapes(const Recording& recording, const Step& step, F shape)
{
    const Corner* corners = recording.corners.data() + step.corner;
    const int *index = recording.indices.data() + step.index, *end = index + step.indices;
    while (index < end)
    {
        // A quad is recognised by the pattern 0, 1, 2, 0, 2, 3, which Painter::Quad uses, with its
        // four corners in a row. Indices count from the step's first corner.
        const Corner* a = corners + index[0];
        if (end - index >= 6 && index[1] == index[0] + 1 && index[2] == index[0] + 2 && index[3] == index[0] &&
            index[4] == index[2] && index[5] == index[0] + 3)
        {
            shape(Quad{a, a + 1, a + 2, a + 3});
            index += 6;
        }
        else
        {
            shape(Triangle{a, corners + index[1], corners + index[2]});
            index += 3;
        }
    }
}

const PixelTexture* TextureOf(const Step& step)
{
    return static_cast<const PixelTexture*>(step.texture);
}

// An upright picture of one colour.
bool IsPlain(const Quad& four)
{
    // With u the same along the sides and v the same along top and bottom, columns and rows of
    // texels can be worked out apart from each other.
    return Corner::AreUpright(four[0]) && four[0]->v == four[1]->v && four[1]->u == four[2]->u &&
           four[2]->v == four[3]->v && four[3]->u == four[0]->u &&
           std::ranges::all_of(four, [&](auto* corner) { return corner->color == four[0]->color; });
}
// The code in Look is compiled for triangles too and needs this, like the empty constructor of
// Cover.
bool IsPlain(const Triangle&)
{
    return false;
}

// Finds the texels of a plain picture for the middle of each pixel.
struct Texels
{
    float u, v, across, down;
    Texels(const Quad& four, const PixelTexture& texture)
    {
        // Opposite corners are enough. The halves lead from the middle of a pixel to the middle of
        // a texel: ten texels drawn from x = 4 to 14 give across = 1 and u = -4, so pixel 4 shows
        // exactly texel 0. A mirrored picture has a negative step.
        const Corner &a = *four[0], &c = *four[2];
        float width = float(texture.Width()), height = float(texture.Height());
        across = (c.u - a.u) * width / (c.x - a.x), down = (c.v - a.v) * height / (c.y - a.y);
        u = a.u * width - 0.5f + (0.5f - a.x) * across, v = a.v * height - 0.5f + (0.5f - a.y) * down;
    }
    float AtColumn(int x) const { return u + float(x) * across; }
    float AtRow(int y) const { return v + float(y) * down; }
};

// Tells where a plain picture hides everything below it.
class Cover
{
public:
    Cover(const Quad& four, const Step& step)
    {
        // A shape on a sheet hides nothing in the picture itself, the opacity of a sheet isn't
        // known at this point, and multiplying lets the colours below show through.
        if (step.sheet > 0 || step.laidOver > 0 || step.blend == Blend::Multiply)
            return;
        _isWhole = step.blend == Blend::Cover || (!step.texture && four[0]->color[3] == 255);
        // Here it depends on the texels, so Hides asks the texture about each tile.
        if (!_isWhole && step.texture && four[0]->color[3] == 255)
            _texels.emplace(four, *(_texture = TextureOf(step)));
    }
    Cover(const Triangle&, const Step&) {}
    bool Hides(const PixelBox& box) const
    {
        if (!_texels)
            return _isWhole;
        // Asks for the middles of the tile's first and last pixel. For a mirrored picture these
        // come in reverse, which IsOpaque sorts out.
        return _texture->IsOpaque({_texels->AtColumn(box.x), _texels->AtRow(box.y)},
                                  {_texels->AtColumn(box.x + box.width - 1), _texels->AtRow(box.y + box.height - 1)});
    }
    explicit operator bool() const { return _isWhole || _texels; }

private:
    bool _isWhole = false;
    const PixelTexture* _texture = nullptr;
    std::optional<Texels> _texels;
};

uint64_t Stir(uint64_t number, uint64_t more)
{
    // Multiplying carries low bits upwards, and the shift brings high ones back down. The result
    // depends on the order of the calls, as the look of a tile depends on the order of its shapes.
    number = (number ^ more) * 0x9e3779b97f4a7c15;
    return number ^ number >> 32;
}

template<class Corners> uint64_t NumberOf(const Corners& corners, uint64_t number)
{
    for (auto* corner : corners)
    {
        // A corner has to fit into these 24 bytes. What it doesn't fill stays zero, so equal
        // corners give equal numbers.
        uint64_t parts[3]{};
        std::memcpy(parts, corner, sizeof(Corner));
        for (uint64_t part : parts)
            number = Stir(number, part);
    }
    return number;
}

// Whether a quad is a parallelogram of one colour. Then the values of its first three corners also hold for the fourth.
bool IsEven(const Quad& four)
{
    // In a parallelogram the first and third corner add up to the same as the second and fourth: x
    // values of 0, 10, 12 and 2 give 0 - 10 + 12 - 2 = 0.
    auto goesOn = [&](auto value, float slack)
    { return std::abs(value(*four[0]) - value(*four[1]) + value(*four[2]) - value(*four[3])) < slack; };
    return goesOn([](auto& corner) { return corner.x; }, 0.01f) &&
           goesOn([](auto& corner) { return corner.y; }, 0.01f) &&
           goesOn([](auto& corner) { return corner.u; }, 1e-5f) &&
           goesOn([](auto& corner) { return corner.v; }, 1e-5f) &&
           std::ranges::all_of(four, [&](auto* corner) { return corner->color == four[0]->color; });
}

// A value that is known at three corners, for every pixel.
struct Plane
{
    float start, across, down;

    template<class Corners> Plane(const Corners& corners, float a, float b, float c)
    {
        Vec2 from{corners[0]->x, corners[0]->y}, first{corners[1]->x - from.x, corners[1]->y - from.y},
            second{corners[2]->x - from.x, corners[2]->y - from.y};
        // Twice the area of the triangle, with a sign. It mustn't be zero; DrawSlanted leaves such
        // shapes out beforehand.
        float area = first.x * second.y - second.x * first.y;
        across = ((b - a) * second.y - (c - a) * first.y) / area;
        down = ((c - a) * first.x - (b - a) * second.x) / area;
        // The value at the middle of pixel (0, 0). With 0, 20 and 0 at (0, 0), (10, 0) and (0,
        // 10), `across` is 2, `down` is 0 and `start` is 1.
        start = a + (0.5f - from.x) * across + (0.5f - from.y) * down;
    }
    PixelRows::Slope AtRow(int y) const { return {start + float(y) * down, across}; }
};

// The part of the picture that one thread draws: every so many rows of tiles, from the lowest shape to the highest.
class Band
{
public:
    Band(const std::vector<Tile>& tiles, int first, int every, const std::vector<PixelTexture*>& sheets)
        : _tiles(tiles), _columns((sheets[0]->Width() + TILE - 1) / TILE), _first(first), _every(every), _sheets(sheets)
    {
        size_t width = size_t(_sheets[0]->Width()) + 4;  // rows are written four pixels at a time
        // The buffers belong to the thread and only grow, so they are seldom allocated. A band
        // therefore has to be made on the thread that draws with it.
        _places.resize(std::max(_places.size(), width));
        for (auto* line : {&_line, &_lines[0], &_lines[1]})
            line->resize(_places.size() * 4);
    }
    void Draw(const Recording& recording, uint32_t ground);

private:
    struct Run  // some pixels of a row, `to` excluded
    {
        int from, to;
    };

    void Fill(PixelTexture& into, const PixelBox& box, uint32_t color);
    void Draw(const Quad& corners, const Step& step, const PixelTexture* texture, PixelTexture& into);
    void Draw(const Triangle& corners, const Step& step, const PixelTexture* texture, PixelTexture& into);
    template<class Corners>
    void DrawSlanted(const Corners& corners, const Step& step, const PixelTexture* texture, PixelTexture& into);

    void Begin(int left, int right);
    const std::vector<Run>& RunsAt(int y);  // the parts of row y where the latest shape is to be drawn
    template<class F> void ForRuns(int y, int left, int right, F draw)
    {
        for (auto& run : RunsAt(y))
            if (int from = std::max(left, run.from), to = std::min(right, run.to); from < to)
                draw(from, to - from);
    }

    const std::vector<Tile>& _tiles;
    int _columns, _first, _every;
    const std::vector<PixelTexture*>& _sheets;  // the first one is the picture
    // Shapes count from 1, and the ground is 0. `_row` is the row of tiles that `_runs` holds, or
    // -1 for none.
    int _shape = 0, _left = 0, _right = 0, _row = -1;
    static thread_local inline std::vector<Run> _runs;
    static thread_local inline std::vector<PixelRows::Place> _places;
    static thread_local inline std::vector<uint16_t> _line;
    static thread_local inline std::array<std::vector<uint16_t>, 2> _lines;
};

void Band::Begin(int left, int right)
{
    // To be called before the first RunsAt of each shape: it discards the runs of the last shape,
    // which may have shown in other tiles.
    _left = left / TILE;
    _right = std::min((right + TILE - 1) / TILE, _columns);
    _row = -1;
}

const std::vector<Band::Run>& Band::RunsAt(int y)
{
    // The runs are the same for all pixel rows of a row of tiles, so they are worked out once and
    // then reused.
    if (std::exchange(_row, y / TILE) == y / TILE)
        return _runs;
    _runs.clear();
    // Rows of tiles are dealt out in turn: of three bands, the one with `_first` 1 gets rows 1, 4,
    // 7 and so on. For the others' rows the result is empty. Tiles that are unchanged, or hidden
    // by a later shape, are skipped, and neighbours are joined into one run.
    for (int x = _left; x < _right && _row % _every == _first; x++)
        if (_tiles[size_t(_row * _columns + x)].lowest > _shape)
            continue;
        else if (!_runs.empty() && _runs.back().to == x * TILE)
            _runs.back().to += TILE;
        else
            _runs.push_back({x * TILE, (x + 1) * TILE});
    return _runs;
}

void Band::Fill(PixelTexture& into, const PixelBox& box, uint32_t color)
{
    Begin(box.x, box.x + box.width);
    for (int y = box.y; y < box.y + box.height; y++)
        ForRuns(y, box.x, box.x + box.width, [&](int x, int count) { std::fill_n(into.Row(y) + x, count, color); });
}

void Band::Draw(const Recording& recording, uint32_t ground)
{
    // Drawn as shape 0, so it is left out wherever a later shape hides the whole tile.
    Fill(*_sheets[0], {0, 0, _sheets[0]->Width(), _sheets[0]->Height()}, ground);
    for (auto& step : recording.steps)
    {
        PixelTexture& into = *_sheets[size_t(step.sheet)];
        const PixelTexture* texture = step.laidOver > 0 ? _sheets[size_t(step.laidOver)] : TextureOf(step);
        // Sheets are kept from picture to picture and may still hold old pixels.
        if (step.clears)
            Fill(into, step.clip, 0);
        ForShapes(recording, step,
                  [&](const auto& corners)
                  {
                      // Counted even if nothing of the shape is visible, exactly as in Look.
                      _shape++;
                      Draw(corners, step, texture, into);
                  });
    }
}

void Band::Draw(const Quad& corners, const Step& step, const PixelTexture* texture, PixelTexture& into)
{
    Frame frame(corners, step.clip);
    if (frame.IsEmpty())
        return;
    if (!IsPlain(corners))
    {
        // A parallelogram of one colour is drawn in one go; other quads are split along the
        // diagonal from corner 0 to corner 2.
        if (IsEven(corners))
            return DrawSlanted(corners, step, texture, into);
        Draw(Triangle{corners[0], corners[1], corners[2]}, step, texture, into);
        return Draw(Triangle{corners[0], corners[2], corners[3]}, step, texture, into);
    }
    int left = FirstPixel(frame.left), right = FirstPixel(frame.right), top = FirstPixel(frame.top),
        bottom = FirstPixel(frame.bottom);
    // The shape is so narrow that it contains no pixel's middle.
    if (left == right)
        return;
    Begin(left, right);
    uint64_t tint = PixelRows::Widen(corners[0]->color);
    if (!texture)
    {
        // The line already holds the colour, so Lay gets the plain tint. All its pixels are alike,
        // so each run can read it from the start. The four extra ones are there because Lay reads
        // in fours.
        for (int i = 0; i < right - left + 4; i++)
            std::memcpy(_line.data() + i * 4, &tint, 8);
        // With an alpha of 255 nothing from below remains, so the result is the same without
        // reading it.
        bool hidesAll = step.blend == Blend::Normal && corners[0]->color[3] == 255;
        Blend blend = hidesAll ? Blend::Cover : step.blend;
        for (int y = top; y < bottom; y++)
            ForRuns(y, left, right, [&](int x, int count)
                    { PixelRows::Lay(blend, {_line.data()}, PixelRows::PLAIN, count, into.Row(y) + x); });
        return;
    }
    // Each row of texels is stretched only once, for all pixels from the first to the last that is drawn.
    Texels texels(corners, *texture);
    int last = texture->Width() - 1, lowest = texture->Height() - 1, width = right - left;
    // In a picture drawn at its own size, all pixels lie alike between the texels, except perhaps the first and the
    // last.
    float start = texels.AtColumn(left);
    // Over the whole width the texels may drift by less than 0.02 from the pixels, and the picture
    // may reach at most one texel beyond the texture on either side.
    bool isAsLarge = std::abs(texels.across - 1) * float(width) < 0.02f && start >= -1 &&
                     start + float(width - 1) <= float(last + 1);
    auto column = [&](int x)
    {
        // Steps of exactly 256 keep the share the same for all pixels: a start of 2.25 gives 576,
        // 832 and so on, each with a share of 64. Adding up floats could make it waver.
        return isAsLarge ? std::clamp(int(std::floor(start * 256 + 0.5f)) + (x - left) * 256, 0, last * 256)
                         : PixelRows::InSteps(texels.AtColumn(x), last);
    };
    int first = 0, count = 0;         // the pixels that are drawn in this row of tiles
    int alikeFrom = 0, alikeEnd = 0;  // those among them that lie alike between the texels
    bool isCopied = false;            // whether the texels can be copied as they are
    // Which row of texels each of the two lines holds, or -1.
    std::array<int, 2> stretched;
    auto row = [&](int y)
    {
        // A row and the one below it differ in parity, so they don't displace each other. When
        // drawing moves from rows 6 and 7 to rows 7 and 8, row 7 stays and row 8 replaces row 6.
        auto& line = _lines[size_t(y % 2)];
        if (std::exchange(stretched[size_t(y % 2)], y) == y)
            return line.data();
        const uint32_t* from = texture->Row(y);
        const auto* alike = &_places[size_t(alikeFrom)];
        // From left to right, since Stretch may write one pixel too many, which the next call then
        // overwrites. Unless the picture has its own size, the last call does the whole row.
        PixelRows::Stretch(from, _places.data(), alikeFrom, line.data());
        PixelRows::Shift(from + alike->texel, alike->share, alikeEnd - alikeFrom, line.data() + alikeFrom * 4);
        PixelRows::Stretch(from, _places.data() + alikeEnd, count - alikeEnd, line.data() + alikeEnd * 4);
        return line.data();
    };
    for (int y = top; y < bottom; y++)
    {
        auto& runs = RunsAt(y);
        if (runs.empty())
        {
            // Goes on with the next row of tiles: from 40 to 63, which the loop raises to 64.
            y = (y / TILE + 1) * TILE - 1;
            continue;
        }
        if (y == top || y % TILE == 0)
        {
            // The lines begin at pixel `first`, which may be different now, so what they hold
            // can't be used any more.
            stretched = {-1, -1};
            first = std::max(left, runs.front().from);
            count = std::min(right, runs.back().to) - first;
            // One place more than there are pixels, because Stretch reads them in pairs.
            for (int i = 0; i < count + 1; i++)
            {
                int place = column(first + i);
                _places[size_t(i)] = {place >> 8, place & 255};
            }
            if (isAsLarge)
            {
                // A pixel whose place was limited to the texture's edge is no longer a whole
                // number of texels away from the middle one.
                auto isBeyond = [&, middle = count / 2](int i)
                { return column(first + middle) - column(first + i) != (middle - i) * 256; };
                alikeFrom = isBeyond(0);
                alikeEnd = count - isBeyond(count - 1);
                // Copying is right only if no neighbour is mixed in, nothing below shows and no
                // tint applies. The share between rows is checked for each row below.
                isCopied = alikeEnd - alikeFrom == count && _places[0].share == 0 && step.blend == Blend::Cover &&
                           tint == PixelRows::PLAIN;
            }
        }
        int at = PixelRows::InSteps(texels.AtRow(y), lowest);
        if (isCopied && (at & 255) == 0)
        {
            // Shifted so that adding a pixel's x leads to its texel.
            const uint32_t* from = texture->Row(at >> 8) + _places[0].texel - first;
            ForRuns(y, left, right, [&](int x, int width) { std::copy_n(from + x, width, into.Row(y) + x); });
            continue;
        }
        // With a share of 0 the second row isn't needed. This is also the case at the last row of
        // texels, so no row beyond the texture is stretched.
        const uint16_t *upper = row(at >> 8), *lower = at & 255 ? row((at >> 8) + 1) : upper;
        ForRuns(y, left, right,
                [&](int x, int count)
                {
                    int from = (x - first) * 4;
                    PixelRows::Lay(step.blend, {upper + from, lower + from, at & 255}, tint, count, into.Row(y) + x);
                });
    }
}

void Band::Draw(const Triangle& corners, const Step& step, const PixelTexture* texture, PixelTexture& into)
{
    DrawSlanted(corners, step, texture, into);
}

template<class Corners>
void Band::DrawSlanted(const Corners& corners, const Step& step, const PixelTexture* texture, PixelTexture& into)
{
    const Corner &a = *corners[0], &b = *corners[1], &c = *corners[2];
    Frame frame(corners, step.clip);
    // Too thin to show, and Plane would divide by almost zero.
    if (frame.IsEmpty() || std::abs((b.x - a.x) * (c.y - a.y) - (c.x - a.x) * (b.y - a.y)) < 1e-4f)
        return;
    bool isEven = a.color == b.color && b.color == c.color;
    std::optional<Plane> u, v;
    std::array<std::optional<Plane>, 4> colors;
    if (texture)
    {
        float width = float(texture->Width()), height = float(texture->Height());
        // In texels, less a half, because the middle of the first texel lies at 0.5.
        u.emplace(corners, a.u * width - 0.5f, b.u * width - 0.5f, c.u * width - 0.5f);
        v.emplace(corners, a.v * height - 0.5f, b.v * height - 0.5f, c.v * height - 0.5f);
    }
    for (size_t i = 0; i < 4 && !isEven; i++)
        colors[i].emplace(corners, float(a.color[i]), float(b.color[i]), float(c.color[i]));
    // If the colours differ, Tint has already multiplied them in, so Lay mustn't tint again.
    uint64_t tint = isEven ? PixelRows::Widen(a.color) : PixelRows::PLAIN;

    struct Edge  // two shapes that share an edge work out the same ends for it
    {
        const Corner *upper, *lower;
        float slope;
    };
    std::array<Edge, std::tuple_size_v<Corners>> edges;
    for (size_t i = 0; i < edges.size(); i++)
    {
        const Corner *upper = corners[i], *lower = corners[(i + 1) % edges.size()];
        // Ordered from top to bottom, so it doesn't matter in which direction a shape runs along
        // the edge.
        if (upper->y > lower->y)
            std::swap(upper, lower);
        // A level edge divides by zero here, but its slope isn't used: no row's middle can lie
        // between ends of the same height.
        edges[i] = {upper, lower, (lower->x - upper->x) / (lower->y - upper->y)};
    }

    Begin(FirstPixel(frame.left), FirstPixel(frame.right));
    for (int y = FirstPixel(frame.top); y < FirstPixel(frame.bottom); y++)
    {
        if (RunsAt(y).empty())
        {
            y = (y / TILE + 1) * TILE - 1;
            continue;
        }
        // Starts out reversed, so a row that no edge crosses fails the test below.
        float middle = float(y) + 0.5f, from = HUGE_VALF, to = -HUGE_VALF;
        // The upper end counts and the lower one doesn't, so where one edge goes on from another,
        // only one of them is used. Taking the outermost crossings is enough because triangles and
        // parallelograms are convex.
        for (auto& edge : edges)
            if (edge.upper->y <= middle && edge.lower->y > middle)
            {
                float x = edge.upper->x + edge.slope * (middle - edge.upper->y);
                from = std::min(from, x);
                to = std::max(to, x);
            }
        if (!(from < to))
            continue;
        // Keeps the ends within the clip and within the tiles that were passed to Begin.
        int left = FirstPixel(std::clamp(from, frame.left, frame.right)),
            right = FirstPixel(std::clamp(to, frame.left, frame.right));
        ForRuns(y, left, right,
                [&](int x, int count)
                {
                    if (texture)
                        PixelRows::Slant(*texture, u->AtRow(y), v->AtRow(y), x, count, _line.data());
                    else
                        std::fill_n(_line.data(), count * 4, 255);
                    if (!isEven)
                        PixelRows::Tint(
                            {colors[0]->AtRow(y), colors[1]->AtRow(y), colors[2]->AtRow(y), colors[3]->AtRow(y)}, x,
                            count, _line.data());
                    PixelRows::Lay(step.blend, {_line.data()}, tint, count, into.Row(y) + x);
                });
    }
}
}

// Finds out what each tile shows. A shape that hides a whole tile removes everything that was there before.
void Rasteriser::Look(const Recording& recording)
{
    // Has to rise in step with `_shape` in Band.
    int rows = (_size.y + TILE - 1) / TILE, shape = 0;
    _tiles.assign(size_t(_columns) * size_t(rows), {});
    for (auto& step : recording.steps)
    {
        // The version of the texture is part of the number, so new content repaints the tiles that
        // show it. A sheet needs no version, since the shapes on it are stirred into the same
        // tiles.
        uint64_t kind = Stir(uint64_t(step.sheet) << 16 | uint64_t(step.laidOver) << 8 | uint64_t(step.blend),
                             step.texture ? step.texture->Version() : 0);
        kind = Stir(kind, uint64_t(step.clip.x) << 32 | uint64_t(step.clip.y));  // its edge may cross a tile
        kind = Stir(kind, uint64_t(step.clip.width) << 32 | uint64_t(step.clip.height));
        ForShapes(recording, step,
                  [&](const auto& corners)
                  {
                      shape++;
                      Frame frame(corners, step.clip);
                      if (frame.IsEmpty())
                          return;
                      uint64_t number = NumberOf(corners, kind);
                      std::optional<Cover> cover;
                      int left = FirstPixel(frame.left), right = FirstPixel(frame.right), top = FirstPixel(frame.top),
                          bottom = FirstPixel(frame.bottom);
                      // Only a shape at least as large as a tile can hide one, so the others
                      // needn't be examined.
                      if (right - left >= TILE && bottom - top >= TILE && IsPlain(corners))
                          cover.emplace(corners, step);
                      for (int y = top / TILE; y < std::min((bottom + TILE - 1) / TILE, rows); y++)
                          for (int x = left / TILE; x < std::min((right + TILE - 1) / TILE, _columns); x++)
                          {
                              Tile& tile = _tiles[size_t(y * _columns + x)];
                              // Tiles at the right and lower edge are cut off: in a picture 100
                              // pixels wide, the last one starts at 96 and has 4.
                              PixelBox box{x * TILE, y * TILE, std::min(TILE, _size.x - x * TILE),
                                           std::min(TILE, _size.y - y * TILE)};
                              // The number starts afresh, so changes below the hiding shape no
                              // longer cause the tile to be painted. The shape itself is stirred
                              // in afterwards.
                              if (cover && *cover && box.x >= left && box.y >= top && box.x + box.width <= right &&
                                  box.y + box.height <= bottom && cover->Hides(box))
                                  tile = {1, shape};
                              tile.content = Stir(tile.content, number);
                          }
                  });
    }
}

// Tiles that look as in the last picture are not drawn.
void Rasteriser::CollectChanges()
{
    _changed.clear();
    for (int i = 0; i < int(_tiles.size()); i++)
    {
        // Only `lowest` is overwritten for unchanged tiles; `content` has to stay for the
        // comparison with the next picture.
        auto& tile = _tiles[size_t(i)];
        int x = i % _columns * TILE, y = i / _columns * TILE, width = std::min(TILE, _size.x - x);
        if (_before.size() == _tiles.size() && _before[size_t(i)].content == tile.content)
            tile.lowest = UNCHANGED;
        else if (!_changed.empty() && _changed.back().y == y && _changed.back().x + _changed.back().width == x)
            _changed.back().width += width;
        else
            _changed.push_back({x, y, width, std::min(TILE, _size.y - y)});
    }
}

const std::vector<PixelBox>& Rasteriser::Draw(const Recording& recording, PixelTexture& into, uint32_t ground)
{
    _size = {into.Width(), into.Height()};
    _columns = (_size.x + TILE - 1) / TILE;
    // The last picture's tiles become those to compare with. `into` must still hold that picture,
    // because unchanged tiles aren't painted again.
    std::swap(_tiles, _before);
    Look(recording);
    CollectChanges();
    // Returns before HasChanged, so the version stays the same too.
    if (_changed.empty())
        return _changed;

    // Shared by all rasterisers, like the crew below, so only one picture can be drawn at a time.
    static std::vector<PixelTexture*> sheets;
    sheets.assign(1, &into);
    // Sheet 0 is the picture, and the others have to appear first in the order 1, 2, 3: a sheet is
    // added when its number equals the count so far.
    for (auto& step : recording.steps)
        if (size_t sheet = size_t(step.sheet); sheet == sheets.size())
        {
            _sheets.resize(std::max(_sheets.size(), sheet));
            auto& own = _sheets[sheet - 1];
            // As large as the picture, so that the same tiles apply to all sheets.
            if (!own || own->Width() != _size.x || own->Height() != _size.y)
                own = std::make_unique<PixelTexture>(_size.x, _size.y);
            sheets.push_back(own.get());
        }
    int pixels = 0;
    for (auto& box : _changed)
        pixels += box.width * box.height;
    // The system may answer 0 if it doesn't know.
    static const int cores = std::max(int(std::thread::hardware_concurrency()), 1);  // asks the system's files
    // 650'000 changed pixels get two threads; a small change is drawn by one.
    int threads = std::clamp(pixels / PIXELS_A_THREAD, 1, cores);
    static Crew crew;
    // Each band writes only to its own rows of tiles, so the threads need no lock for the pixels.
    auto draw = [&](int first) { Band(_tiles, first, threads, sheets).Draw(recording, ground); };
    crew.Do(threads, std::ref(draw));
    // A new version makes pictures that show this texture repaint the tiles it is in.
    into.HasChanged();
    return _changed;
}
