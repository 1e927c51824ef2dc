#include "engine/drawing/Rasteriser.h"

#include <cstring>
#include <future>
#include <thread>

namespace
{
using Corner = Recording::Corner;
using Step = Recording::Step;
using Run = Rasteriser::Run;

constexpr int TILE = 32;  // pixels
constexpr int PIXELS_A_THREAD = 300'000;
constexpr uint64_t EACH = 0x0001000100010001;  // of a pixel's four numbers

// Four pixels
using Bytes = uint8_t __attribute__((vector_size(16)));
using Numbers = uint16_t __attribute__((vector_size(32)));

int FirstPixel(float from)
{
    return int(std::ceil(from - 0.5f));
}

// Where between the texels, in 256 steps from one to the next.
int Nearest(float place)
{
    return int(std::floor(place * 256 + 0.5f));
}

uint64_t Widen(std::array<uint8_t, 4> rgba)  // to blue, green, red, alpha
{
    return uint64_t(rgba[2]) | uint64_t(rgba[1]) << 16 | uint64_t(rgba[0]) << 32 | uint64_t(rgba[3]) << 48;
}

// Newer processors take twice as much at once.
#define TWICE_AS_WIDE __attribute__((target_clones("avx2", "default")))

using Two = uint8_t __attribute__((vector_size(8)));
using TwoNumbers = uint16_t __attribute__((vector_size(16)));

// How much two neighbours count where so much of the right one is seen.
const auto WEIGHTS = []
{
    std::array<TwoNumbers, 256> all;
    for (uint16_t right = 0; right < 256; right++)
        for (int i = 0; i < 8; i++)
            all[right][i] = i < 4 ? uint16_t(256 - right) : right;
    return all;
}();

struct Place  // between two texels of a row
{
    int texel, share;  // of the right one, of 256
};

// Pixels that lie between texels of a row.
TWICE_AS_WIDE void Stretch(const uint32_t* texels, const Place* places, int count, uint16_t* to)
{
    auto weigh = [&](const Place& place)
    {
        Two two;
        std::memcpy(&two, texels + place.texel, 8);
        return __builtin_convertvector(two, TwoNumbers) * WEIGHTS[place.share];
    };
    for (int i = 0; i < count; i += 2)  // the last one may be nobody's
    {
        TwoNumbers a = weigh(places[i]), b = weigh(places[i + 1]);
        a = (__builtin_shufflevector(a, b, 0, 1, 2, 3, 8, 9, 10, 11) +
             __builtin_shufflevector(a, b, 4, 5, 6, 7, 12, 13, 14, 15) + 128) >>
            8;
        std::memcpy(to + i * 4, &a, 16);
    }
}

// The same where each pixel is as large as a texel.
TWICE_AS_WIDE void Shift(const uint32_t* texels, int share, int count, uint16_t* to)
{
    auto* from = reinterpret_cast<const uint8_t*>(texels);
    if (share == 0)
        for (int i = 0; i < count * 4; i++)
            to[i] = from[i];
    else
        for (int i = 0; i < count * 4; i++)
            to[i] = uint16_t((from[i] * (256 - share) + from[i + 4] * share + 128) >> 8);
}

// Lays pixels over those that are there: what lies between two rows of them.
struct Rows
{
    const uint16_t *upper, *lower;
    int share = 0;  // of the lower one
};
template<Blend blend> [[gnu::always_inline]] inline void LayAs(Rows rows, uint64_t tint, int count, uint32_t* to)
{
    using Longs = uint64_t __attribute__((vector_size(32)));
    auto upper = uint16_t(256 - rows.share), lower = uint16_t(rows.share);
    bool isPlain = tint == EACH * 255;
    Numbers share = reinterpret_cast<Numbers>(Longs{tint, tint, tint, tint});
    share += share >> 7;
    auto layFour = [=](int i, uint32_t* at) __attribute__((always_inline))
    {
        Numbers over, left;
        std::memcpy(&over, rows.upper + i * 4, sizeof over);
        if (lower > 0)
        {
            std::memcpy(&left, rows.lower + i * 4, sizeof left);
            over = (over * upper + left * lower + 128) >> 8;
        }
        if (!isPlain)
            over = (over * share + 128) >> 8;
        if (blend != Blend::Cover)
        {
            Bytes below;
            std::memcpy(&below, at, sizeof below);
            left = 255 - __builtin_shufflevector(over, over, 3, 3, 3, 3, 7, 7, 7, 7, 11, 11, 11, 11, 15, 15, 15, 15);
            left += left >> 7;
            if (blend == Blend::Multiply)
                left = __builtin_elementwise_min(left + over + (over >> 7), Numbers{} + 256);
            left = (__builtin_convertvector(below, Numbers) * left + 128) >> 8;
            over = blend == Blend::Multiply ? left : __builtin_elementwise_min(left + over, Numbers{} + 255);
        }
        Bytes now = __builtin_convertvector(over, Bytes);
        std::memcpy(at, &now, sizeof now);
    };
    int i = 0;
    for (; i + 4 <= count; i += 4)
        layFour(i, to + i);
    if (i == count)
        return;
    uint32_t rest[4];
    std::copy(to + i, to + count, rest);
    layFour(i, rest);
    std::copy(rest, rest + (count - i), to + i);
}

TWICE_AS_WIDE void Lay(Blend blend, const Rows& rows, uint64_t tint, int count, uint32_t* to)
{
    if (blend == Blend::Multiply)
        LayAs<Blend::Multiply>(rows, tint, count, to);
    else if (blend == Blend::Cover)
        LayAs<Blend::Cover>(rows, tint, count, to);
    else
        LayAs<Blend::Normal>(rows, tint, count, to);
}

// A value of a triangle's corners at any pixel.
struct Plane
{
    float start, across, down;

    Plane(const std::array<const Corner*, 3>& corners, float a, float b, float c)
    {
        Vec2 from{corners[0]->x, corners[0]->y}, first{corners[1]->x - from.x, corners[1]->y - from.y},
            second{corners[2]->x - from.x, corners[2]->y - from.y};
        float area = first.x * second.y - second.x * first.y;
        across = ((b - a) * second.y - (c - a) * first.y) / area;
        down = ((c - a) * first.x - (b - a) * second.x) / area;
        start = a + (0.5f - from.x) * across + (0.5f - from.y) * down;
    }
    float At(int x, int y) const { return start + float(x) * across + float(y) * down; }
};

// The texels along a row of pixels that crosses the texture aslant.
TWICE_AS_WIDE void Slant(const PixelTexture& texture, const Plane& u, const Plane& v, int x, int y, int count,
                         uint16_t* to)
{
    const uint32_t* texels = texture.Row(0);
    int width = texture.Width(), last = (width - 1) * 256, lowest = (texture.Height() - 1) * 256;
    float across = u.At(0, y), down = v.At(0, y);
    for (int i = 0; i < count; i++)
    {
        int place = std::clamp(int((across + float(x + i) * u.across) * 256), 0, last),
            row = std::clamp(int((down + float(x + i) * v.across) * 256), 0, lowest);
        const uint32_t* upper = texels + (row >> 8) * width + (place >> 8);
        Two above, below;
        std::memcpy(&above, upper, 8);
        std::memcpy(&below, upper + width, 8);
        uint16_t share = uint16_t(row & 255);
        TwoNumbers pair = (__builtin_convertvector(above, TwoNumbers) * uint16_t(256 - share) +
                           __builtin_convertvector(below, TwoNumbers) * share + 128) >>
                          8;
        pair *= WEIGHTS[size_t(place & 255)];
        pair = (pair + __builtin_shufflevector(pair, pair, 4, 5, 6, 7, 4, 5, 6, 7) + 128) >> 8;
        std::memcpy(to + i * 4, &pair, 8);
    }
}

// Corners of several colours
void Colour(const std::array<std::optional<Plane>, 4>& colors, int x, int y, int count, uint16_t* pixels)
{
    constexpr size_t ORDER[] = {2, 1, 0, 3};
    for (int i = 0; i < count; i++)
        for (size_t k = 0; k < 4; k++)
        {
            auto share = uint16_t(std::clamp(colors[ORDER[k]]->At(x + i, y), 0.0f, 255.0f) * (256 / 255.0f) + 0.5f);
            uint16_t& part = pixels[size_t(i) * 4 + k];
            part = uint16_t((part * share + 128) >> 8);
        }
}

struct Frame
{
    float left, top, right, bottom;
    template<class Corners> Frame(const Corners& corners, const PixelBox& clip)
    {
        left = right = corners[0]->x;
        top = bottom = corners[0]->y;
        for (auto* corner : corners)
        {
            left = std::min(left, corner->x), right = std::max(right, corner->x);
            top = std::min(top, corner->y), bottom = std::max(bottom, corner->y);
        }
        left = std::max(left, float(clip.x)), right = std::min(right, float(clip.x + clip.width));
        top = std::max(top, float(clip.y)), bottom = std::min(bottom, float(clip.y + clip.height));
    }
    bool IsEmpty() const { return !(left < right && top < bottom); }
};

// Calls it for each quad, as four corners, and each other triangle.
template<class Q, class T> void ForShapes(const Recording& recording, const Step& step, Q quad, T triangle)
{
    const Corner* corners = recording.corners.data() + step.corner;
    const int *index = recording.indices.data() + step.index, *end = index + step.indices;
    while (index < end)
    {
        const Corner* a = corners + index[0];
        if (end - index >= 6 && index[1] == index[0] + 1 && index[2] == index[0] + 2 && index[3] == index[0] &&
            index[4] == index[2] && index[5] == index[0] + 3)
        {
            quad(std::array{a, a + 1, a + 2, a + 3});
            index += 6;
        }
        else
        {
            triangle(std::array{a, corners + index[1], corners + index[2]});
            index += 3;
        }
    }
}

uint64_t Stir(uint64_t number, uint64_t more)
{
    number = (number ^ more) * 0x9e3779b97f4a7c15;
    return number ^ number >> 32;
}

const PixelTexture* TextureOf(const Step& step)
{
    return static_cast<const PixelTexture*>(step.texture);
}

// Every so many rows of tiles, which one thread draws from the first step to the last.
class Band
{
public:
    Band(const Rasteriser::Runs& runs, size_t first, size_t every, const std::vector<PixelTexture*>& sheets)
        : _runs(runs), _first(first), _every(every), _sheets(sheets)
    {
        size_t width = size_t(_sheets[0]->Width()) + 4;  // four pixels at once
        _places.resize(std::max(_places.size(), width));
        for (auto* line : {&_line, &_lines[0], &_lines[1]})
            line->resize(_places.size() * 4);
    }
    void Clear(uint32_t color)
    {
        for (int y = 0; y < _sheets[0]->Height(); y++)
            Fill(*_sheets[0], y, 0, _sheets[0]->Width(), color);
    }
    void Draw(const Recording& recording, const Step& step);

private:
    void Rectangle(const std::array<const Corner*, 4>& corners, const Step& step, const PixelTexture* texture,
                   PixelTexture& into);
    void Triangle(const std::array<const Corner*, 3>& corners, const Step& step, const PixelTexture* texture,
                  PixelTexture& into);

    const std::vector<Run>& RunsAt(int y) const
    {
        static const std::vector<Run> NONE;
        size_t row = size_t(y / TILE);
        return row % _every == _first ? _runs[row] : NONE;
    }
    template<class F> void ForRuns(int y, int left, int right, F draw) const
    {
        for (auto& run : RunsAt(y))
            if (int from = std::max(left, run.from), to = std::min(right, run.to); from < to)
                draw(from, to - from);
    }
    void Fill(PixelTexture& into, int y, int left, int right, uint32_t color) const
    {
        ForRuns(y, left, right, [&](int x, int count) { std::fill_n(into.Row(y) + x, count, color); });
    }

    const Rasteriser::Runs& _runs;
    size_t _first, _every;
    const std::vector<PixelTexture*>& _sheets;  // the first one is the picture
    static thread_local inline std::vector<Place> _places;
    static thread_local inline std::vector<uint16_t> _line;
    static thread_local inline std::array<std::vector<uint16_t>, 2> _lines;
};

void Band::Draw(const Recording& recording, const Step& step)
{
    PixelTexture& into = *_sheets[size_t(step.sheet)];
    if (step.clears)
    {
        for (int y = step.clip.y; y < step.clip.y + step.clip.height; y++)
            Fill(into, y, step.clip.x, step.clip.x + step.clip.width, 0);
        return;
    }
    const PixelTexture* texture = step.laidOver > 0 ? _sheets[size_t(step.laidOver)] : TextureOf(step);
    auto triangle = [&](const std::array<const Corner*, 3>& corners) { Triangle(corners, step, texture, into); };
    ForShapes(
        recording, step,
        [&](const auto& four)
        {
            bool isPlain = Corner::AreUpright(four[0]) && four[0]->v == four[1]->v && four[1]->u == four[2]->u &&
                           four[2]->v == four[3]->v && four[3]->u == four[0]->u &&
                           std::ranges::all_of(four, [&](auto* corner) { return corner->color == four[0]->color; });
            if (isPlain)
                return Rectangle(four, step, texture, into);
            triangle({four[0], four[1], four[2]});
            triangle({four[0], four[2], four[3]});
        },
        triangle);
}

void Band::Rectangle(const std::array<const Corner*, 4>& corners, const Step& step, const PixelTexture* texture,
                     PixelTexture& into)
{
    Frame frame(corners, step.clip);
    int left = FirstPixel(frame.left), right = FirstPixel(frame.right), top = FirstPixel(frame.top),
        bottom = FirstPixel(frame.bottom);
    if (left >= right || top >= bottom)
        return;
    uint64_t tint = Widen(corners[0]->color);
    if (!texture)
    {
        for (int i = 0; i < right - left + 4; i++)
            std::memcpy(_line.data() + i * 4, &tint, 8);
        for (int y = top; y < bottom; y++)
            ForRuns(y, left, right,
                    [&](int x, int count) { Lay(step.blend, {_line.data()}, EACH * 255, count, into.Row(y) + x); });
        return;
    }
    // Texels at the middle of the first pixel, and from there to the next.
    const Corner &a = *corners[0], &c = *corners[2];
    float width = float(texture->Width()), height = float(texture->Height());
    float across = (c.u - a.u) * width / (c.x - a.x), down = (c.v - a.v) * height / (c.y - a.y);
    float u = a.u * width - 0.5f + (float(left) + 0.5f - a.x) * across,
          v = a.v * height - 0.5f + (float(top) + 0.5f - a.y) * down;
    // Each row of texels is stretched only once, for all pixels from the first to the last that is drawn.
    bool isAsLarge = std::abs(across - 1) * float(right - left) < 0.02f;
    int start = Nearest(u);
    int last = (texture->Width() - 1) * 256, lowest = (texture->Height() - 1) * 256, first = 0, count = 0;
    const std::vector<Run>* runs = nullptr;
    std::array<int, 2> stretched{-1, -1};
    auto row = [&](int y)
    {
        auto& line = _lines[size_t(y % 2)];
        if (std::exchange(stretched[size_t(y % 2)], y) == y)
            return line.data();
        const uint32_t* texels = texture->Row(y);
        int begin = isAsLarge && count > 2 ? 1 : count, end = isAsLarge && count > 2 ? count - 1 : count;
        Stretch(texels, _places.data(), begin, line.data());
        if (begin < end)
        {
            Shift(texels + _places[1].texel, _places[1].share, end - begin, line.data() + 4);
            Stretch(texels, _places.data() + end, 1, line.data() + end * 4);
        }
        return line.data();
    };
    for (int y = top; y < bottom; y++)
    {
        if (auto* now = &RunsAt(y); std::exchange(runs, now) != now || y % TILE == 0)
        {
            stretched = {-1, -1};
            first = now->empty() ? right : std::max(left, now->front().from);
            count = now->empty() ? 0 : std::min(right, now->back().to) - first;
            for (int i = 0; i < count + 1; i++)
            {
                int from = first - left + i, place = isAsLarge ? start + from * 256 : Nearest(u + float(from) * across);
                place = std::clamp(place, 0, last);
                _places[size_t(i)] = {place >> 8, place & 255};
            }
        }
        if (count <= 0)
            continue;
        int at = std::clamp(Nearest(v + float(y - top) * down), 0, lowest);
        const uint16_t *upper = row(at >> 8), *lower = at & 255 ? row((at >> 8) + 1) : upper;
        ForRuns(y, left, right,
                [&](int x, int count)
                {
                    int from = (x - first) * 4;
                    Lay(step.blend, {upper + from, lower + from, at & 255}, tint, count, into.Row(y) + x);
                });
    }
}

void Band::Triangle(const std::array<const Corner*, 3>& corners, const Step& step, const PixelTexture* texture,
                    PixelTexture& into)
{
    Frame frame(corners, step.clip);
    if (frame.IsEmpty())
        return;
    const Corner &a = *corners[0], &b = *corners[1], &c = *corners[2];
    if (std::abs((b.x - a.x) * (c.y - a.y) - (c.x - a.x) * (b.y - a.y)) < 1e-4f)
        return;
    bool isEven = a.color == b.color && b.color == c.color;
    std::optional<Plane> u, v;
    std::array<std::optional<Plane>, 4> colors;
    if (texture)
    {
        float width = float(texture->Width()), height = float(texture->Height());
        u.emplace(corners, a.u * width - 0.5f, b.u * width - 0.5f, c.u * width - 0.5f);
        v.emplace(corners, a.v * height - 0.5f, b.v * height - 0.5f, c.v * height - 0.5f);
    }
    for (size_t i = 0; i < 4 && !isEven; i++)
        colors[i].emplace(corners, float(a.color[i]), float(b.color[i]), float(c.color[i]));
    uint64_t tint = isEven ? Widen(a.color) : EACH * 255;

    for (int y = FirstPixel(frame.top); y < FirstPixel(frame.bottom); y++)
    {
        float middle = float(y) + 0.5f, from = HUGE_VALF, to = -HUGE_VALF;
        for (size_t i = 0; i < 3; i++)  // neighbours find the same ends along the edge that they share
        {
            const Corner *upper = corners[i], *lower = corners[(i + 1) % 3];
            if (upper->y > lower->y)
                std::swap(upper, lower);
            if (upper->y > middle || lower->y <= middle)
                continue;
            float x = upper->x + (lower->x - upper->x) * ((middle - upper->y) / (lower->y - upper->y));
            from = std::min(from, x);
            to = std::max(to, x);
        }
        if (!(from < to))
            continue;
        int left = std::max(FirstPixel(from), FirstPixel(frame.left)),
            right = std::min(FirstPixel(to), FirstPixel(frame.right));
        ForRuns(y, left, right,
                [&](int x, int count)
                {
                    if (texture)
                        Slant(*texture, *u, *v, x, y, count, _line.data());
                    else
                        std::fill_n(_line.data(), count * 4, 255);
                    if (!isEven)
                        Colour(colors, x, y, count, _line.data());
                    Lay(step.blend, {_line.data()}, tint, count, into.Row(y) + x);
                });
    }
}
}

const std::vector<PixelBox>& Rasteriser::DrawChanges(const Recording& recording, PixelTexture& into)
{
    int columns = (into.Width() + TILE - 1) / TILE, rows = (into.Height() + TILE - 1) / TILE;
    std::swap(_tiles, _before);
    _tiles.assign(size_t(columns) * size_t(rows), 1);
    for (auto& step : recording.steps)
    {
        uint64_t kind = Stir(uint64_t(step.sheet) << 16 | uint64_t(step.laidOver) << 8 | uint64_t(step.blend),
                             step.texture ? TextureOf(step)->Version() : 0);
        auto add = [&](const auto& corners)
        {
            Frame frame(corners, step.clip);
            if (frame.IsEmpty())
                return;
            uint64_t shape = kind;
            for (auto* corner : corners)
            {
                uint64_t parts[3]{};
                std::memcpy(parts, corner, sizeof(Corner));
                for (uint64_t part : parts)
                    shape = Stir(shape, part);
            }
            shape = Stir(shape, uint64_t(step.clip.x) << 32 | uint64_t(step.clip.y));  // a cut edge may lie in a tile
            shape = Stir(shape, uint64_t(step.clip.width) << 32 | uint64_t(step.clip.height));
            int last = std::min(int(frame.right) / TILE, columns - 1);
            for (int y = int(frame.top) / TILE; y <= std::min(int(frame.bottom) / TILE, rows - 1); y++)
                for (int x = int(frame.left) / TILE; x <= last; x++)
                {
                    uint64_t& tile = _tiles[size_t(y * columns + x)];
                    tile = Stir(tile, shape);
                }
        };
        ForShapes(recording, step, add, add);
    }
    _changed.clear();
    ClearRuns(rows);
    for (int y = 0; y < rows; y++)
        for (int x = 0; x < columns; x++)
        {
            size_t tile = size_t(y * columns + x);
            if (_before.size() == _tiles.size() && _before[tile] == _tiles[tile])
                continue;
            auto& runs = _runs[size_t(y)];
            int from = x * TILE, to = std::min(from + TILE, into.Width());
            if (!runs.empty() && runs.back().to == from)
                runs.back().to = to;
            else
                runs.push_back({from, to});
        }
    for (int y = 0; y < rows; y++)
        for (auto& run : _runs[size_t(y)])
            _changed.push_back({run.from, y * TILE, run.to - run.from, std::min(TILE, into.Height() - y * TILE)});
    Draw(recording, into, true);
    return _changed;
}

void Rasteriser::ClearRuns(int rows)
{
    _runs.resize(size_t(rows));
    for (auto& runs : _runs)
        runs.clear();
}

void Rasteriser::DrawAll(const Recording& recording, PixelTexture& into, bool isOpaque)
{
    ClearRuns((into.Height() + TILE - 1) / TILE);
    for (auto& runs : _runs)
        runs.push_back({0, into.Width()});
    Draw(recording, into, isOpaque);
}

void Rasteriser::Draw(const Recording& recording, PixelTexture& into, bool isOpaque)
{
    static std::vector<PixelTexture*> sheets;
    sheets.assign(1, &into);
    for (auto& step : recording.steps)
        if (size_t sheet = size_t(step.sheet); sheet == sheets.size())
        {
            _sheets.resize(std::max(_sheets.size(), sheet));
            auto& own = _sheets[sheet - 1];
            if (!own || own->Width() != into.Width() || own->Height() != into.Height())
                own = std::make_unique<PixelTexture>(into.Width(), into.Height());
            sheets.push_back(own.get());
        }
    int pixels = 0;
    for (auto& runs : _runs)
        for (auto& run : runs)
            pixels += (run.to - run.from) * TILE;
    size_t threads = size_t(std::clamp(pixels / PIXELS_A_THREAD, 1, int(std::thread::hardware_concurrency())));
    auto draw = [&](size_t first)
    {
        Band band(_runs, first, threads, sheets);
        band.Clear(isOpaque ? 0xff000000 : 0);
        for (auto& step : recording.steps)
            band.Draw(recording, step);
    };
    std::vector<std::future<void>> others;
    for (size_t i = 1; i < threads; i++)
        others.push_back(std::async(std::launch::async, draw, i));
    draw(0);
    for (auto& other : others)
        other.get();
    into.HasChanged();
}
