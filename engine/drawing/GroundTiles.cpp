/*
 * Turns the signs at the map's corners into triangles, one ground after the other from the lowest
 * rank up. Paint first fills the shared list s_cells. For each ground that occurs there,
 * PaintEdges then lays down the coloured fronts, and PaintTiles puts the ground itself over them.
 * Both collect their triangles in the shared s_mesh, which is emptied whenever it is painted, so
 * each must paint its last triangles before the other begins. Fetch looks for the grounds in the
 * same way, but only gets their tiles loaded.
 */
#include "engine/drawing/GroundTiles.h"

#include "engine/base/Random.h"
#include "engine/drawing/Ground.h"
#include "engine/drawing/GroundEdges.h"

namespace
{
constexpr float ART_CELL = 128;  // in art pixels
constexpr float ART_PER_UNIT = ART_CELL / GroundTiles::CELL;
constexpr float SOFT_EDGE = 1.2f / ART_CELL;  // width in which an edge fades out, so that it isn't jagged
constexpr int CELLS_PER_TILE = 2;

struct Kind
{
    char sign;
    const char* picture;
    int count;   // pictures that fit each other in any order
    Color side;  // colour of the edge's front
    Color tint = {1, 1, 1, 1};
};
constexpr Color Hex(uint32_t rgb)
{
    return {float(rgb >> 16) / 255, float(rgb >> 8 & 255) / 255, float(rgb & 255) / 255, 1};
}
// A ground's place in this table is its rank: higher ones are painted later, over the lower ones.
// BARE and WATER are places in it too, so they must move along with their rows. No count may
// exceed 4, the room that PaintTiles has for patches.
constexpr Kind KINDS[] = {{GroundTiles::NOTHING, "", 0, {}},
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
constexpr size_t BARE = 0, WATER = 1;
constexpr size_t WHOLE = 15;  // all corners of a cell

// A band that is drawn below an edge. Bands are listed from the lowest; without a colour, a band has the ground's own.
struct Band
{
    // In art pixels: 16 of them are an eighth of a cell.
    float down;
    std::optional<Color> color;
    float surf = 0;  // how far the band moves with the sea
};
// With a surf from -1 to 1, the first band reaches down 10 to 22 pixels and the second 7 to 13, so
// they keep their order above the fixed 4.
const Band SHORE[] = {{16, Hex(0xd9f2f7).WithAlpha(0.55f), 6}, {10, Color{1, 1, 1, 0.9f}, 3}, {4, std::nullopt}};
const Band STEP[] = {{9, Hex(0x2b2140).WithAlpha(0.2f)}, {4, std::nullopt}};

size_t RankOf(char sign)
{
    for (size_t i = 0; i < std::size(KINDS); i++)
        if (KINDS[i].sign == sign)
            return i;
    // Unknown signs count as bare, so nothing is drawn for them.
    return BARE;
}

// Picks one of a ground's pictures for a tile.
size_t Dice(int x, int y)
{
    return Random::BitsAt(x, y) >> 16;
}

// Collects triangles and paints them in one call, with one texture or none.
class Mesh
{
public:
    void Add(const std::vector<GroundEdge::Shape>& shapes, Vec2 cell, Color color, const Sprite::Patch& tile = {},
             float down = 0)
    {
        auto add = [&](Vec2 at, float alpha)
        { return AddCorner(cell, at + Vec2{0, down / ART_CELL}, at, color.WithAlpha(color.a * alpha), tile); };
        for (auto& shape : shapes)
        {
            // The triangles form a fan around the centre. `first` holds only because the outline's
            // points are added right after it.
            int centre = add(shape.centre, 1), first = centre + 1;
            size_t count = shape.outline.size();
            for (Vec2 point : shape.outline)
                add(point, 1);
            for (size_t i = 0; i < count; i++)
            {
                Vec2 from = shape.outline[i], to = shape.outline[(i + 1) % count];
                int a = first + int(i), b = first + int((i + 1) % count);
                _indices.insert(_indices.end(), {centre, a, b});
                // On the cell's border the ground goes on in the next cell, so a fade there would
                // draw a seam.
                if (IsBorder(from.x, to.x) || IsBorder(from.y, to.y))
                    continue;
                // The turn is the same for each side, so which way the outline runs decides
                // whether this points outward.
                Vec2 out = Rotate((to - from).Normalized(), -90) * SOFT_EDGE;
                int c = add(from + out, 0), d = add(to + out, 0);
                _indices.insert(_indices.end(), {a, c, d, a, d, b});
            }
        }
    }

    // A fully covered cell has no edge of its own, so two triangles without any fade will do.
    void AddWhole(Vec2 cell, Color color, const Sprite::Patch& tile)
    {
        int first = int(_vertices.size());
        for (Vec2 at : {Vec2{0, 0}, {1, 0}, {1, 1}, {0, 1}})
            AddCorner(cell, at, at, color, tile);
        for (int corner : {0, 1, 2, 0, 2, 3})
            _indices.push_back(first + corner);
    }

    void Paint(Painter& painter, const Matrix& toSpace, const Texture* texture)
    {
        // The vertices are changed in place, which is fine as they are dropped below.
        for (auto& vertex : _vertices)
            vertex.position = toSpace * vertex.position;
        if (!_indices.empty())
            painter.Triangles(texture, _vertices, _indices);
        _vertices.clear();
        _indices.clear();
    }

private:
    int AddCorner(Vec2 cell, Vec2 at, Vec2 inCell, Color color, const Sprite::Patch& tile)
    {
        // A tile spans 2 by 2 cells. In column 5, a point at 0.25 lies at 1.25 on the tile, which
        // is a share of 0.625. Faded corners can lie slightly outside the tile, hence the
        // clamping.
        Vec2 onTile{float(int(cell.x) % CELLS_PER_TILE) + inCell.x, float(int(cell.y) % CELLS_PER_TILE) + inCell.y};
        Vec2 share{Clamp01(onTile.x / CELLS_PER_TILE), Clamp01(onTile.y / CELLS_PER_TILE)};
        _vertices.push_back({cell + at, color, tile.upperLeft + (tile.lowerRight - tile.upperLeft) * share});
        return int(_vertices.size()) - 1;
    }
    static bool IsBorder(float from, float to) { return from == to && (from == 0 || from == 1); }

    std::vector<Vertex> _vertices;
    std::vector<int> _indices;
};
Mesh s_mesh;

// Half a pixel less on each side, or the neighbours in the atlas would shine through.
Sprite::Patch Trimmed(Sprite::Patch patch)
{
    if (!patch.texture)
        return patch;
    Vec2 half{0.5f / float(patch.texture->Width()), 0.5f / float(patch.texture->Height())};
    return {patch.texture, patch.upperLeft + half, patch.lowerRight - half};
}

// Each lies between four corners of the map.
struct Cell
{
    Vec2 at;
    // In the order of the bits in GroundEdge::shapes: upper left, upper right, lower right, lower
    // left.
    std::array<size_t, 4> ranks;
    const GroundEdge* edge;

    // The corners that have this ground or a higher one; 0 when none of them has this very ground.
    size_t Covered(size_t rank) const
    {
        // Higher corners count too, so that a ground continues beneath the ragged edge of the
        // next. With the ranks 2, 3, 1, 2, rank 2 covers 1 + 2 + 8 = 11, rank 3 covers 2, and rank
        // 4 gets 0 as it isn't there.
        if (std::find(ranks.begin(), ranks.end(), rank) == ranks.end())
            return 0;
        size_t corners = 0;
        for (size_t i = 0; i < 4; i++)
            corners |= size_t(ranks[i] >= rank) << i;
        return corners;
    }
    bool IsAtWater(size_t rank) const  // whether the next lower ground is water
    {
        // Finds the highest rank below this one. With water, sand and path in a cell, the sand has
        // a shore, but the path has a plain step down to the sand.
        size_t next = BARE;
        for (size_t other : ranks)
            next = other < rank ? std::max(next, other) : next;
        return next == WATER;
    }
};
std::vector<Cell> s_cells;  // the cells that are being drawn
}

bool GroundTiles::IsGround(char sign)
{
    // RankOf gives BARE for unknown signs as well, so the sign for nothing needs its own check.
    return sign == NOTHING || RankOf(sign) != BARE;
}

bool GroundTiles::IsWater(char sign)
{
    return sign == KINDS[WATER].sign;
}

void GroundTiles::Paint(Painter& painter, const Matrix& toSpace, const Ground& ground, const Cells& part,
                        float pixelsPerUnit, float surf)
{
    s_cells.clear();
    std::array<bool, std::size(KINDS)> isHere{};
    for (int y = part.top; y < part.bottom; y++)
        for (int x = part.left; x < part.right; x++)
        {
            auto rank = [&](int dx, int dy) { return RankOf(ground.SignOf(x + dx, y + dy)); };
            auto& cell = s_cells.emplace_back(Cell{
                {float(x), float(y)}, {rank(0, 0), rank(1, 0), rank(1, 1), rank(0, 1)}, &GroundEdge::Get((x + y) % 2)});
            for (size_t corner : cell.ranks)
                isHere[corner] = true;
        }
    for (size_t rank = WATER; rank < std::size(KINDS); rank++)
    {
        if (!isHere[rank])
            continue;
        // Water is the lowest ground that is drawn, so it has no front. For the others the front
        // comes first, as the tiles must cover all but its lower rim.
        if (rank > WATER)
            PaintEdges(painter, toSpace, rank, ground.color, surf);
        PaintTiles(painter, toSpace, rank, ground, pixelsPerUnit);
    }
}

const std::vector<SpriteRef>& GroundTiles::PicturesOf(size_t rank, const Ground& ground)
{
    _pictures.resize(std::size(KINDS));
    auto& kind = KINDS[rank];
    // Starts at what is already there, so the list is filled only once. The names run "water",
    // "water_2", "water_3" and so on.
    for (int i = int(_pictures[rank].size()); i < kind.count; i++)
        _pictures[rank].emplace_back(
            fmt::format("{}[{}{}]", ground.atlas, kind.picture, i ? fmt::format("_{}", i + 1) : ""));
    return _pictures[rank];
}

bool GroundTiles::Fetch(const Ground& ground, const Cells& part, float pixelsPerUnit)
{
    std::array<bool, std::size(KINDS)> isHere{};
    // Up to and including `right` and `bottom`, because the last cells have their far corners
    // there.
    for (int y = part.top; y <= part.bottom; y++)
        for (int x = part.left; x <= part.right; x++)
            isHere[RankOf(ground.SignOf(x, y))] = true;
    // There is no early return, so that every tile is asked for at once. A picture without a
    // sprite doesn't count as missing, or the answer could stay false.
    bool areThere = true;
    for (size_t rank = WATER; rank < std::size(KINDS); rank++)
        if (isHere[rank])
            for (auto& picture : PicturesOf(rank, ground))
                if (const Sprite* sprite = picture.Get())
                    areThere &= sprite->FindPatch(pixelsPerUnit / ART_PER_UNIT).isFinal;
    return areThere;
}

// The step down to the next ground, seen from the front.
void GroundTiles::PaintEdges(Painter& painter, const Matrix& toSpace, size_t rank, Color tint, float surf) const
{
    // Band by band across all cells, because bands hang down into the cells below, where a low
    // band would otherwise cover a neighbour's higher one. SHORE is the longer list; cells with a
    // plain step sit out its last round.
    for (size_t i = 0; i < std::size(SHORE); i++)
        for (auto& cell : s_cells)
            if (size_t covered = cell.Covered(rank); covered != 0 && covered != WHOLE)
            {
                std::span<const Band> bands = cell.IsAtWater(rank) ? std::span<const Band>(SHORE) : STEP;
                if (i < bands.size())
                    s_mesh.Add(cell.edge->shapes[covered], cell.at, bands[i].color.value_or(KINDS[rank].side) * tint,
                               {}, bands[i].down + bands[i].surf * surf);
            }
    s_mesh.Paint(painter, toSpace, nullptr);
}

void GroundTiles::PaintTiles(Painter& painter, const Matrix& toSpace, size_t rank, const Ground& ground,
                             float pixelsPerUnit)
{
    auto& pictures = PicturesOf(rank, ground);
    std::array<Sprite::Patch, 4> patches;
    for (size_t i = 0; i < pictures.size(); i++)
        if (const Sprite* picture = pictures[i].Get())
            patches[i] = Trimmed(picture->FindPatch(pixelsPerUnit / ART_PER_UNIT));
    const Texture* texture = nullptr;
    // Whole cells go first, so the soft rims of the others end up over them.
    for (bool isWhole : {true, false})
        for (auto& cell : s_cells)
        {
            size_t covered = cell.Covered(rank);
            if (covered == 0 || (covered == WHOLE) != isWhole)
                continue;
            // The four cells of a tile must get the same picture: columns 4 and 5 both give 2.
            int x = int(cell.at.x) / CELLS_PER_TILE, y = int(cell.at.y) / CELLS_PER_TILE;
            auto& patch = patches[Dice(x, y) % pictures.size()];
            if (!patch.texture)
                continue;
            // Paints what was collected with the previous texture before switching. At the first
            // tile the mesh is still empty, so nothing is painted.
            if (patch.texture != texture)
                s_mesh.Paint(painter, toSpace, std::exchange(texture, patch.texture));
            Color color = ground.color * KINDS[rank].tint;
            isWhole ? s_mesh.AddWhole(cell.at, color, patch)
                    : s_mesh.Add(cell.edge->shapes[covered], cell.at, color, patch);
        }
    s_mesh.Paint(painter, toSpace, texture);
}
