/*
 * Answers which ground lies at a place and leaves the drawing to a GroundPicture. Signs belong to
 * the corners between cells; map rows count from the top while y points up, so lookups turn the
 * row around.
 */
#include "engine/drawing/Ground.h"

#include "engine/drawing/GroundPicture.h"

namespace
{
constexpr float CELL = GroundTiles::CELL;
}

Ground::Ground() : _picture(std::make_shared<GroundPicture>())
{
    layer = WorldLayer::Ground;
}

char Ground::SignOf(int column, int row) const
{
    bool isOnMap = row >= 0 && size_t(row) < map.size() && column >= 0 && size_t(column) < map[size_t(row)].size();
    return isOnMap ? map[size_t(row)][size_t(column)] : GroundTiles::NOTHING;
}

void Ground::Describe(Fields& f)
{
    WorldRenderer::Describe(f);
    f.AddAll(NAMED(map, atlas, color));
    // Mistakes are only reported; the map stays as it was read, and SignOf copes with rows of
    // different lengths.
    if (f.IsReading() && f.Scope())
        for (auto& row : map)
        {
            if (row.size() != map[0].size())
                f.Scope()->Report(fmt::format("map: this row is not as long as the first: {}", row));
            for (char sign : row)
                if (!GroundTiles::IsGround(sign))
                    f.Scope()->Report(fmt::format("map: no ground has the sign {}", sign));
        }
}

Box Ground::Bounds() const
{
    size_t width = 1;
    for (auto& row : map)
        width = std::max(width, row.size());
    // Corners are counted, not cells: 4 signs span 3 cells. An empty map gives a box without
    // extent.
    return Object().World().Around({{}, Vec2{float(width) - 1, std::max(float(map.size()) - 1, 0.0f)} * CELL});
}

char Ground::SignAt(Vec2 world) const
{
    Vec2 at = Object().ToLocal(world) / CELL;
    // In a map of 3 rows, the local place (3.2, 0.4) is (1.6, 0.2) in cells: column 2, row 3 - 1 -
    // 0 = 2, the lowest.
    return SignOf(int(std::round(at.x)), int(map.size()) - 1 - int(std::round(at.y)));
}

float Ground::ShareOf(std::string_view signs, Vec2 world) const
{
    Vec2 at = Object().ToLocal(world) / CELL;
    at.y = float(map.size()) - 1 - at.y;
    Vec2 corner{std::floor(at.x), std::floor(at.y)}, within = at - corner;
    auto is = [&](int x, int y)
    { return float(signs.find(SignOf(int(corner.x) + x, int(corner.y) + y)) != signs.npos); };
    // Blends the four corners around the place. Halfway between a corner that has one of the signs
    // and one that doesn't, the share is 0.5.
    return Lerp(Lerp(is(0, 0), is(1, 0), within.x), Lerp(is(0, 1), is(1, 1), within.x), within.y);
}

void Ground::Paint(Painter& painter) const
{
    _picture->Paint(painter, *this);
}
