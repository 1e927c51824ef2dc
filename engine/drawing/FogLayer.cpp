/*
 * Covers an outlined area with clouds, a haze over them and a shade beneath. OnAuthored turns the
 * outline into a border in world space; OnCreated needs it to sample the depths on a grid and to
 * place the clouds. Painting then works from these stored depths and clouds, and lowering the
 * colour's alpha from 1 to 0 dissolves the fog. Enabled layers and thinners list themselves in
 * shared lists, so that layers can leave out stray clouds over each other and thin out around
 * figures.
 */
#include "engine/drawing/FogLayer.h"

#include "engine/base/Random.h"
#include "engine/drawing/Camera.h"
#include "engine/drawing/SlowClock.h"

namespace
{
constexpr Vec2 CELL{1.625f, 1.4375f};                     // each cell holds one cloud
constexpr float MARGIN = 3;                               // clouds and shade reach beyond the area
constexpr float STEP = 1;                                 // spacing of the grid for haze and shade
constexpr float HIDDEN_DEPTH = 7;                         // farther inside the fog there is only haze, no clouds
constexpr size_t WISP = 2;                                // the picture for stray clouds outside
constexpr int32_t BELOW_ALL = -20000;                     // orders within the layer
constexpr float LEAST_SIZE = 0.6f, LONGEST_DELAY = 0.4f;  // of a dissolving cloud, as shares
constexpr float FLIGHT = 2.5f, LIGHT_REACH = 12;          // how far clouds flee; from where on all leave together

const Color HAZE{0.765f, 0.796f, 0.902f, 1}, SHADE{0.294f, 0.29f, 0.549f, 0.42f};

std::vector<const FogLayer*> s_layers;
std::vector<const FogThinner*> s_thinners;

Vec2Int CellAt(Vec2 place)
{
    return {int32_t(std::floor(place.x / CELL.x)), int32_t(std::floor(place.y / CELL.y))};
}

// A renderer of its own, because the shade belongs in another world layer than the clouds. It
// follows the fog's enabled state and bounds.
class FogShade : public WorldRenderer
{
public:
    Ref<FogLayer> fog;

    FogShade()
    {
        layer = WorldLayer::Marks;
        order = BELOW_ALL;
    }
    void Paint(Painter& painter) const override
    {
        if (fog && fog->IsEnabled())
            fog->PaintShade(painter);
    }
    Box Bounds() const override { return fog ? fog->Bounds() : Box{}; }
};

float Smooth(float from, float to, float at)
{
    // The share runs from 0 to 1 with flat ends: from 1 to 7, a value of 4 gives 0.5 and 2.5 gives
    // 0.15625.
    float t = Clamp01((at - from) / (to - from));
    return t * t * (3 - 2 * t);
}
}

// The distance to the border, positive inside and negative outside. A ray to the right of the
// point flips isInside at each side that it crosses. In a square from (0, 0) to (4, 4), the point
// (1, 2) crosses one side and gets 1, while (5, 2) crosses none and gets -1.
float FogLayer::Depth(Vec2 at) const
{
    float nearest = HUGE_VALF;
    bool isInside = false;
    for (size_t i = 0, before = _border.size() - 1; i < _border.size(); before = i++)
    {
        Vec2 a = _border[before], b = _border[i], side = b - a;
        nearest = std::min(nearest, SquaredDistance(at, NearestOnLine(a, b, at)));
        // The first test rules out level sides, so side.y isn't zero in the division.
        if ((a.y > at.y) != (b.y > at.y) && at.x < a.x + side.x * (at.y - a.y) / side.y)
            isInside = !isInside;
    }
    return isInside ? std::sqrt(nearest) : -std::sqrt(nearest);
}

void FogLayer::OnAuthored()
{
    // Fewer than three points enclose nothing. If there was no border before, it stays empty and
    // OnCreated makes no fog.
    if (outline.size() < 3)
        return;
    _border.clear();
    for (Vec2 point : outline)
        _border.push_back(Object().ToWorld(point));
    _area = {_border[0], {}};
    for (Vec2 point : _border)
        _area = _area.With(point);
    _area = _area.Grown(MARGIN);
}

void FogLayer::OnCreated()
{
    if (_border.empty())
        return;
    Object().Add<FogShade>().fog = *this;
    order -= int32_t(_area.Centre().y);  // of two neighbours the lower one lies in front
    // One point more than the whole steps need, plus the one at 0, so the grid reaches past the
    // far edge: a width of 10.5 gives 12 points, 0 to 11. Rows are stored from the top down, as
    // PaintSoftly reads them.
    _columns = int(_area.size.x / STEP) + 2;
    for (int y = int(_area.size.y / STEP) + 1; y >= 0; y--)
        for (int x = 0; x < _columns; x++)
            _depths.push_back(Depth(_area.min + Vec2{float(x), float(y)} * STEP));

    // All layers share one grid, so that each cell belongs to one of them.
    Vec2Int first = CellAt(_area.min), last = CellAt(_area.Max());
    for (int i = 0; i < 3; i++)
        _pictures[i] = SpriteRef(fmt::format("World[cloud_{}]", i + 1));
    // Clouds are painted in the order in which they are made, so lower ones cover those above.
    for (int y = last.y; y >= first.y; y--)
        for (int x = first.x; x <= last.x; x++)
        {
            // Every other row is shifted by half a cell, so the clouds don't stand in columns. For
            // negative odd rows y % 2 is -1, which counts as well.
            Vec2 at = Vec2{float(x) + (y % 2 ? 0.5f : 0), float(y)} * CELL;
            float depth = Depth(at);
            // Stray clouds lie at most one cell's width outside the border, in about three of ten
            // cells if the shares are evenly spread.
            bool isWisp = depth <= 0 && depth > -CELL.x && Random::ShareAt(x, y, 1) < 0.3f;
            if ((depth <= 0 && !isWisp) || depth > HIDDEN_DEPTH)
                continue;
            // The factor 1.99 gives picture 0 or 1 even for a share of 1, so picture 2 is left to
            // the stray clouds.
            Cloud cloud{.at = at + Vec2{Random::ShareAt(x, y, 2) - 0.5f, Random::ShareAt(x, y, 3) - 0.5f} * 0.4f,
                        .size = Lerp(0.95f, 1.15f, Random::ShareAt(x, y, 4)),
                        .delay = Random::ShareAt(x, y, 5) * LONGEST_DELAY,
                        .phase = Random::ShareAt(x, y, 6) * 2 * PI,
                        .picture = isWisp ? WISP : size_t(Random::ShareAt(x, y, 7) * 1.99f)};
            _clouds.push_back(cloud);
        }
}

void FogLayer::FleeFrom(Vec2 light)
{
    // Replaces the random delays, so that the fog opens from the light outwards. A cloud 6 units
    // away waits 6 / 12 * 0.4 = 0.2; from 12 units on all wait 0.4.
    for (auto& cloud : _clouds)
    {
        Vec2 way = cloud.at - light;
        cloud.flight = way.Normalized() * FLIGHT;
        cloud.delay = std::min(way.Length() / LIGHT_REACH, 1.0f) * LONGEST_DELAY;
    }
}

void FogLayer::OnEnabled()
{
    s_layers.push_back(this);
}

void FogLayer::OnDisabled()
{
    std::erase(s_layers, this);
}

// Paints the picture as dense as the depths say: transparent at the depth `from`, opaque at `to`.
void FogLayer::PaintSoftly(Painter& painter, std::shared_ptr<Texture>& picture, Color color, float from, float to,
                           Vec2 shift) const
{
    int rows = int(_depths.size()) / _columns;
    // The picture is made once, white with the density as alpha, and tinted when painted. The
    // depths `from` and `to` therefore shape it only on the first call for each picture.
    if (!picture)
    {
        std::vector<uint8_t> pixels(_depths.size() * 4, 255);
        for (size_t i = 0; i < _depths.size(); i++)
            pixels[i * 4 + 3] = uint8_t(Smooth(from, to, _depths[i]) * 255 + 0.5f);
        picture = Texture::Create(_columns, rows);
        picture->Upload(0, 0, _columns, rows, pixels.data());
    }
    // Only the part in view that isn't clear, with a border of one point.
    Vec2 origin = _area.min + shift;
    Box seen = (Camera::Main() ? Camera::Main()->VisibleArea() : _area).Grown(STEP);
    std::optional<Box> dense;
    // Turns an index into a grid point with y up. With 4 columns and 3 rows, index 5 is x = 1 and
    // y = 3 - 1 - 1 = 1.
    for (int i = 0; i < int(_depths.size()); i++)
        if (Vec2 point{float(i % _columns), float(rows - 1 - i / _columns)};
            _depths[size_t(i)] > from && seen.Contains(origin + point * STEP))
            dense = dense ? dense->With(point) : Box{point, {}};
    if (!dense)
        return;
    // The extra point lets the edge fade out to clear, and the cut keeps the quad within the
    // picture.
    Box part = dense->Grown(1).Common({{}, {float(_columns - 1), float(rows - 1)}});
    auto place = [&](Vec2 point) { return origin + point * STEP; };
    // Each pixel's middle lies on its point.
    auto uv = [&](Vec2 point) { return Vec2{(point.x + 0.5f) / float(_columns), 1 - (point.y + 0.5f) / float(rows)}; };
    Vec2 a = part.min, c = part.Max(), b{c.x, a.y}, d{a.x, c.y};
    painter.Quad(picture.get(), {place(a), place(b), place(c), place(d)}, {uv(a), uv(b), uv(c), uv(d)}, color);
}

void FogLayer::PaintShade(Painter& painter) const
{
    // The shade begins 2 units outside the border, is full half a unit inside, and lies 0.6 lower
    // than the fog.
    if (color.a > 0)
        PaintSoftly(painter, _shade, SHADE * color, -2, 0.5f, {0, -0.6f});
}

void FogLayer::Paint(Painter& painter) const
{
    if (_clouds.empty() || color.a <= 0)
        return;
    auto isElsewhere = [this](Vec2 at)
    {
        return std::any_of(s_layers.begin(), s_layers.end(),
                           [&](auto* other) { return other != this && other->Covers(at); });
    };
    // A cloud is judged by its middle, so the view is widened to keep those whose edge still
    // shows.
    Box seen = Camera::Main() ? Camera::Main()->VisibleArea().Grown(MARGIN) : _area;
    float now = float(SlowClock()), gone = 1 - color.a;
    for (auto& cloud : _clouds)
    {
        const Sprite* picture = seen.Contains(cloud.at) ? _pictures[cloud.picture].Get() : nullptr;
        // Each cloud dissolves over 0.6 of the whole time, after its delay. At an alpha of 0.3,
        // gone is 0.7: a cloud without delay has vanished, and one with a delay of 0.4 has half
        // left. The latest ends just when the alpha reaches 0.
        float left = 1 - Clamp01((gone - cloud.delay) / (1 - LONGEST_DELAY));
        bool isWisp = cloud.picture == WISP;
        if (!picture || left <= 0 || (isWisp && isElsewhere(cloud.at)))
            continue;
        Vec2 drift{std::sin(now * 0.25f + cloud.phase) * 0.25f, std::sin(now * 0.4f + cloud.phase * 2) * 0.08f};
        float size = cloud.size * Lerp(LEAST_SIZE, 1, left) / picture->pixelsPerUnit;
        bool isMirrored = cloud.phase > PI;
        // While it dissolves, a cloud fades, shrinks to 0.6 of its size and moves along its
        // flight. Stray clouds are at most half as dense.
        picture->Paint(
            painter, Matrix::Place(cloud.at + drift + cloud.flight * (1 - left), 0, {isMirrored ? -size : size, size}),
            {.color = color.WithAlpha(FogThinner::DensityAt(cloud.at) * (isWisp ? left / 2 : left))});
    }
    // Painted last, over the clouds. It is densest at the depth beyond which OnCreated places no
    // clouds, so their absence doesn't show.
    PaintSoftly(painter, _haze, HAZE * color, 1, HIDDEN_DEPTH, {});
}

void FogThinner::OnEnabled()
{
    s_thinners.push_back(this);
}

void FogThinner::OnDisabled()
{
    std::erase(s_thinners, this);
}

float FogThinner::DensityAt(Vec2 place)
{
    // The middle of the clear space lies above the figure's feet. A cloud reaches over two units to each side, and
    // several overlap.
    constexpr float MIDDLE = 0.9f, CLEAR = 2.2f, DENSE = 4;
    // The thinner that clears the most decides, and without any the fog stays dense. A place 3.1
    // units from the middle is halfway between 2.2 and 4 and gets 0.5.
    float density = 1;
    for (auto* figure : s_thinners)
        density =
            std::min(density, Smooth(CLEAR, DENSE, Distance(place, figure->Object().Position() + Vec2{0, MIDDLE})));
    return density;
}
