#include "game/entities/CustomNavigationObstacle.h"

#include "engine/drawing/GroundTiles.h"

namespace
{
using Polygon = CustomNavigationMap::Polygon;

constexpr float GIRTH = 0.25f;  // of a character's feet
constexpr int ROUND = 8;        // corners of a round obstacle's outline
constexpr float SHORE = 0.35f;  // how far the land reaches towards the next square without any
constexpr const char* NO_LAND = "~f.";

// The tightest outline around the points, counter-clockwise.
Polygon HullOf(std::vector<Vec2> points)
{
    std::ranges::sort(points, {}, [](Vec2 point) { return std::pair(point.x, point.y); });
    Polygon hull;
    auto add = [&hull](Vec2 point, size_t kept)
    {
        while (hull.size() > kept && Cross(hull.back() - hull[hull.size() - 2], point - hull.back()) <= 0)
            hull.pop_back();
        hull.push_back(point);
    };
    for (Vec2 point : points)  // the lower side, to the right
        add(point, 1);
    size_t lower = hull.size();
    for (size_t i = points.size() - 1; i-- > 0;)  // and the upper side, back
        add(points[i], lower);
    hull.pop_back();
    return hull;
}

// Drops the last point if the outline goes straight on there.
void AddPoint(Polygon& outline, Vec2 point)
{
    size_t count = outline.size();
    if (count > 1 && std::abs(Cross(outline[count - 1] - outline[count - 2], point - outline[count - 1])) < 0.01f)
        outline.pop_back();
    outline.push_back(point);
}

// The land's map around a box. The edge of the land runs between a square with land and its neighbour without.
struct LandMap
{
    const Ground& ground;
    int left, bottom, columns, rows;

    LandMap(const Ground& map, const Box& within) : ground(map)
    {
        Vec2 from = ground.Object().ToLocal(within.min) / GroundTiles::CELL;
        left = int(std::floor(from.x));
        bottom = int(std::floor(from.y));
        columns = int(within.size.x / GroundTiles::CELL) + 2;
        rows = int(within.size.y / GroundTiles::CELL) + 2;
    }

    bool IsLand(int x, int y) const
    {
        if (x <= 0 || y <= 0 || x >= columns || y >= rows)
            return false;
        char sign = ground.SignOf(left + x, int(ground.map.size()) - 1 - (bottom + y));
        return std::string_view(NO_LAND).find(sign) == std::string_view::npos;
    }

    // A square's sides count from below, counter-clockwise. Both squares at a side give it the same number.
    size_t Side(int x, int y, int side) const
    {
        int right = side == 1, up = side == 2;
        return size_t(((y + up) * (columns + 1) + x + right) * 2 + side % 2);
    }
    Vec2 PointOn(size_t side) const
    {
        int corner = int(side / 2), x = corner % (columns + 1), y = corner / (columns + 1);
        Vec2 from{float(x), float(y)}, way = side % 2 ? Vec2{0, 1} : Vec2{1, 0};
        Vec2 at = from + way * (IsLand(x, y) ? SHORE : 1 - SHORE);
        return ground.Object().ToWorld((at + Vec2{float(left), float(bottom)}) * GroundTiles::CELL);
    }
};
}

void CustomNavigationObstacle::AddOutlines(std::vector<Polygon>& to, const Collider2D& collider)
{
    std::vector<Collider2D::Piece> pieces;
    collider.Pieces(pieces);
    Vec2 scale = collider.Object().WorldScale();
    for (auto& piece : pieces)
    {
        // Adds room on all sides. Things with corners keep them.
        bool isRound = piece.radius > 0;
        int corners = isRound ? ROUND : 4;
        float reach = (piece.radius * std::max(std::abs(scale.x), std::abs(scale.y)) + GIRTH) /
                      std::cos(PI / float(isRound ? ROUND : 4));
        std::vector<Vec2> points;
        for (Vec2 point : piece.points)
            for (int i = 0; i < corners; i++)
                points.push_back(collider.Object().ToWorld(point) +
                                 Rotate({reach, 0}, 360 * (float(i) + 0.5f) / float(corners)));
        if (!points.empty())
            to.push_back(HullOf(std::move(points)));
    }
}

bool CustomNavigationObstacle::IsLand(const Ground& ground, Vec2 point)
{
    return ground.ShareOf(NO_LAND, point) < SHORE;
}

// Follows the edge of the land from square to square: it enters each on one side and leaves it on another.
void CustomNavigationObstacle::AddLandsEnd(std::vector<Polygon>& to, const Ground& ground, const Box& within)
{
    constexpr size_t NONE = SIZE_MAX;
    LandMap map(ground, within);
    std::vector<size_t> next(size_t((map.columns + 1) * (map.rows + 1) * 2 + 2), NONE);
    for (int y = 0; y < map.rows; y++)
        for (int x = 0; x < map.columns; x++)
        {
            bool isLand[] = {map.IsLand(x, y), map.IsLand(x + 1, y), map.IsLand(x + 1, y + 1), map.IsLand(x, y + 1)};
            for (int first = 0; first < 4; first++)
            {
                if (!isLand[first] || isLand[(first + 3) % 4])
                    continue;
                int last = first;
                while (isLand[(last + 1) % 4])
                    last++;
                next[map.Side(x, y, (first + 3) % 4)] = map.Side(x, y, last % 4);
            }
        }
    for (size_t start = 0; start < next.size(); start++)
    {
        Polygon outline;
        for (size_t side = start; next[side] != NONE;)
        {
            AddPoint(outline, map.PointOn(side));
            side = std::exchange(next[side], NONE);
        }
        if (outline.size() > 2)
            to.push_back(std::move(outline));
    }
}
