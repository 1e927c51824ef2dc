#include "engine/drawing/Ground.h"

#include "engine/app/Time.h"
#include "engine/drawing/Camera.h"
#include "engine/drawing/GroundEdges.h"

namespace
{
constexpr float CELL = 2;        // world units
constexpr float ART_CELL = 128;  // in art pixels
constexpr float ART_PER_UNIT = ART_CELL / CELL;
constexpr float SOFT_EDGE = 1.2f / ART_CELL;  // an edge fades out over so much, or it would be jagged
constexpr int CELLS_PER_TILE = 2;

struct Kind
{
    char sign;
    const char* picture;
    int count;   // pictures that fit each other in any order
    Color side;  // of the edge's thickness, seen from the front
    Color tint = {1, 1, 1, 1};
};
constexpr Color Hex(uint32_t rgb)
{
    return {float(rgb >> 16) / 255, float(rgb >> 8 & 255) / 255, float(rgb & 255) / 255, 1};
}
constexpr Kind KINDS[] = {{'.', "", 0, {}},
                          {'~', "water", 4, {}},
                          {'s', "sand", 4, Hex(0xcfae76)},
                          {'p', "path", 4, Hex(0xa57f52)},
                          {'m', "swamp", 4, Hex(0x566f52)},
                          {'a', "ash", 4, Hex(0x655c72)},
                          {':', "stone_floor", 3, Hex(0x6f7590)},
                          {'g', "grass", 4, Hex(0x5c8f52)},
                          {'f', "grass", 4, Hex(0x43704a), Hex(0xb4ccc8)},
                          {'w', "snow", 1, Hex(0xbccbe4)},
                          {'d', "dungeon_floor", 3, Hex(0x3b3d5a)}};
constexpr size_t NOTHING = 0, WATER = 1;

// What lies below an edge, from the lowest: how far down, in which colour; none: the ground's own.
struct Band
{
    float down;
    std::optional<Color> color;
    float surf = 0;  // how far it comes and goes
};
const Band SHORE[] = {{16, Hex(0xd9f2f7).WithAlpha(0.55f), 6}, {10, Color{1, 1, 1, 0.9f}, 3}, {4, std::nullopt}};
const Band STEP[] = {{9, Hex(0x2b2140).WithAlpha(0.2f)}, {4, std::nullopt}};

size_t RankOf(char sign)
{
    for (size_t i = 0; i < std::size(KINDS); i++)
        if (KINDS[i].sign == sign)
            return i;
    return NOTHING;
}

// Which of a ground's pictures lies there: without a pattern, but always the same.
size_t Dice(int x, int y)
{
    uint32_t bits = uint32_t(x) * 73856093u ^ uint32_t(y) * 19349663u;
    bits = (bits ^ bits >> 13) * 0x5bd1e995u;
    return bits >> 16;
}

// Collects triangles of one texture, or without one. Places are counted in cells from the map's upper left, y down.
class Mesh
{
public:
    void Add(const std::vector<GroundEdge::Shape>& shapes, Vec2 cell, Color color, const Sprite::Patch& tile = {},
             float down = 0)
    {
        auto add = [&](Vec2 at, float alpha)
        {
            Vec2 onTile{float(int(cell.x) % CELLS_PER_TILE) + at.x, float(int(cell.y) % CELLS_PER_TILE) + at.y};
            Vec2 share{Clamp01(onTile.x / CELLS_PER_TILE), Clamp01(onTile.y / CELLS_PER_TILE)};
            _vertices.push_back({cell + at + Vec2{0, down / ART_CELL}, color.WithAlpha(color.a * alpha),
                                 tile.upperLeft + (tile.lowerRight - tile.upperLeft) * share});
            return int(_vertices.size()) - 1;
        };
        for (auto& shape : shapes)
        {
            int centre = add(shape.centre, 1), first = centre + 1;
            size_t count = shape.outline.size();
            for (Vec2 point : shape.outline)
                add(point, 1);
            for (size_t i = 0; i < count; i++)
            {
                Vec2 from = shape.outline[i], to = shape.outline[(i + 1) % count];
                int a = first + int(i), b = first + int((i + 1) % count);
                _indices.insert(_indices.end(), {centre, a, b});
                if (IsBorder(from.x, to.x) || IsBorder(from.y, to.y))
                    continue;
                Vec2 out = Rotate((to - from).Normalized(), -90) * SOFT_EDGE;
                int c = add(from + out, 0), d = add(to + out, 0);
                _indices.insert(_indices.end(), {a, c, d, a, d, b});
            }
        }
    }

    void Paint(Painter& painter, const Matrix& toWorld, const Texture* texture)
    {
        for (auto& vertex : _vertices)
            vertex.position = toWorld * vertex.position;
        if (!_indices.empty())
            painter.Triangles(texture, _vertices, _indices);
        _vertices.clear();
        _indices.clear();
    }

private:
    static bool IsBorder(float from, float to) { return from == to && (from == 0 || from == 1); }

    std::vector<Vertex> _vertices;
    std::vector<int> _indices;
};

// Half a pixel less on each side, or the neighbours in the atlas would shine through.
Sprite::Patch Trimmed(Sprite::Patch patch)
{
    if (!patch.texture)
        return patch;
    Vec2 half{0.5f / float(patch.texture->Width()), 0.5f / float(patch.texture->Height())};
    return {patch.texture, patch.upperLeft + half, patch.lowerRight - half};
}
}

char Ground::SignOf(int column, int row) const
{
    bool isOnMap = row >= 0 && size_t(row) < map.size() && column >= 0 && size_t(column) < map[size_t(row)].size();
    return isOnMap ? map[size_t(row)][size_t(column)] : KINDS[NOTHING].sign;
}

void Ground::Describe(Fields& f)
{
    WorldRenderer::Describe(f);
    f.AddAll("map, atlas, color", map, atlas, color);
    if (f.IsReading() && f.Scope())
        for (auto& row : map)
            for (char sign : row)
                if (sign != KINDS[NOTHING].sign && RankOf(sign) == NOTHING)
                    f.Scope()->Report(fmt::format("map: no ground has the sign {}", sign));
}

Box Ground::Bounds() const
{
    size_t width = 1;
    for (auto& row : map)
        width = std::max(width, row.size());
    return Object().World().Around({{}, Vec2{float(width) - 1, std::max(float(map.size()) - 1, 0.0f)} * CELL});
}

char Ground::SignAt(Vec2 world) const
{
    Vec2 at = Object().ToLocal(world) / CELL;
    return SignOf(int(std::round(at.x)), int(map.size()) - 1 - int(std::round(at.y)));
}

float Ground::ShareOf(std::string_view signs, Vec2 world) const
{
    Vec2 at = Object().ToLocal(world) / CELL;
    at.y = float(map.size()) - 1 - at.y;
    Vec2 corner{std::floor(at.x), std::floor(at.y)}, within = at - corner;
    auto is = [&](int x, int y)
    { return float(signs.find(SignOf(int(corner.x) + x, int(corner.y) + y)) != signs.npos); };
    return Lerp(Lerp(is(0, 0), is(1, 0), within.x), Lerp(is(0, 1), is(1, 1), within.x), within.y);
}

void Ground::Paint(Painter& painter) const
{
    if (map.size() < 2)
        return;
    Matrix toWorld = Object().World() * Matrix{CELL, 0, 0, -CELL, 0, float(map.size() - 1) * CELL};
    int height = int(map.size()) - 1, width = int(map.front().size()) - 1;
    int left = 0, top = 0, right = width, bottom = height;
    if (auto* camera = Camera::Main())
    {
        Box seen = toWorld.Inverse().Around(camera->VisibleArea());
        left = std::max(left, int(std::floor(seen.min.x))), right = std::min(right, int(std::ceil(seen.Max().x)));
        top = std::max(top, int(std::floor(seen.min.y)) - 1), bottom = std::min(bottom, int(std::ceil(seen.Max().y)));
    }

    struct Cell
    {
        Vec2 at;
        std::array<size_t, 4> ranks;
        const GroundEdge* edge;
        // The corners with that ground or a higher one; none where it has no corner of its own.
        size_t Covered(size_t rank) const
        {
            if (std::find(ranks.begin(), ranks.end(), rank) == ranks.end())
                return 0;
            size_t corners = 0;
            for (size_t i = 0; i < 4; i++)
                corners |= size_t(ranks[i] >= rank) << i;
            return corners;
        }
        bool IsAtWater(size_t rank) const  // water is what lies next below that ground
        {
            size_t next = NOTHING;
            for (size_t other : ranks)
                next = other < rank ? std::max(next, other) : next;
            return next == WATER;
        }
    };
    static std::vector<Cell> cells;
    cells.clear();
    std::array<bool, std::size(KINDS)> isHere{};
    for (int y = top; y < bottom; y++)
        for (int x = left; x < right; x++)
        {
            auto rank = [&](int dx, int dy)
            {
                auto& row = map[size_t(y + dy)];
                return size_t(x + dx) < row.size() ? RankOf(row[size_t(x + dx)]) : NOTHING;
            };
            cells.push_back({{float(x), float(y)},
                             {rank(0, 0), rank(1, 0), rank(1, 1), rank(0, 1)},
                             &GroundEdge::Get((x + y) % 2)});
            for (size_t corner : cells.back().ranks)
                isHere[corner] = true;
        }

    float surf = std::sin(Time::Now() * 0.9f);
    static Mesh mesh;
    _tiles.resize(std::size(KINDS));
    for (size_t rank = WATER; rank < std::size(KINDS); rank++)
    {
        if (!isHere[rank])
            continue;
        // The step down to the next ground, seen from the front.
        for (size_t band = 0; band < std::size(SHORE) && rank > WATER; band++)
            for (auto& cell : cells)
                if (size_t covered = cell.Covered(rank); covered != 0 && covered != 15)
                {
                    std::span<const Band> bands = cell.IsAtWater(rank) ? std::span<const Band>(SHORE) : STEP;
                    if (band < bands.size())
                        mesh.Add(cell.edge->shapes[covered], cell.at,
                                 bands[band].color.value_or(KINDS[rank].side) * color, {},
                                 bands[band].down + bands[band].surf * surf);
                }
        mesh.Paint(painter, toWorld, nullptr);

        auto& kind = KINDS[rank];
        auto& tiles = _tiles[rank];
        for (int i = int(tiles.size()); i < kind.count; i++)
            tiles.emplace_back(fmt::format("{}[{}{}]", atlas, kind.picture, i ? fmt::format("_{}", i + 1) : ""));
        std::array<Sprite::Patch, 4> patches;
        for (size_t i = 0; i < tiles.size(); i++)
            if (const Sprite* tile = tiles[i].Get())
                patches[i] = Trimmed(tile->FindPatch(painter.PixelsPerUnit() / ART_PER_UNIT));
        const Texture* texture = nullptr;
        for (auto& cell : cells)
        {
            size_t covered = cell.Covered(rank);
            if (covered == 0)
                continue;
            int x = int(cell.at.x) / CELLS_PER_TILE, y = int(cell.at.y) / CELLS_PER_TILE;
            auto& patch = patches[Dice(x, y) % tiles.size()];
            if (!patch.texture)
                continue;
            if (patch.texture != texture)
                mesh.Paint(painter, toWorld, std::exchange(texture, patch.texture));
            mesh.Add(cell.edge->shapes[covered], cell.at, color * kind.tint, patch);
        }
        mesh.Paint(painter, toWorld, texture);
    }
}
