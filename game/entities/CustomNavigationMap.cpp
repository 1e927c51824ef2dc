#include "game/entities/CustomNavigationMap.h"

#include <queue>

namespace
{
constexpr float ROOM = 0.05f;     // between a corner and the way around it
constexpr float ASIDE = 0.01f;    // how far to put a point that was in a wall from its edge
constexpr float CELL = 3;         // width of the squares by which edges are found
constexpr float FARTHEST = 2;     // distance to the nearest valid point
constexpr float SHARPEST = 0.2f;  // limits how far ways keep from a sharp corner

bool IsLeft(Vec2 a, Vec2 b, Vec2 c)
{
    return Cross(b - a, c - a) > 0;
}
bool SegmentsCross(Vec2 a, Vec2 b, Vec2 c, Vec2 d)
{
    return IsLeft(c, d, a) != IsLeft(c, d, b) && IsLeft(a, b, c) != IsLeft(a, b, d);
}

// To the right of the way: where one can walk.
Vec2 Outwards(Vec2 from, Vec2 to)
{
    Vec2 way = (to - from).Normalized();
    return {way.y, -way.x};
}
}

void CustomNavigationMap::SetOutlines(std::vector<Polygon> outlines, bool isOpenBeyond)
{
    _edges.clear();
    _nodes.clear();
    _bounds = {};
    for (auto& outline : outlines)
        for (size_t i = 0; i < outline.size(); i++)
        {
            _bounds = _edges.empty() ? Box{outline[i], {}} : _bounds.With(outline[i]);
            _edges.push_back({outline[i], outline[(i + 1) % outline.size()]});
        }
    SortEdges();
    MeasureDepths(isOpenBeyond);
    for (auto& outline : outlines)
        AddNodes(outline);
}

// Counts first, then places.
void CustomNavigationMap::SortEdges()
{
    _columns = int(_bounds.size.x / CELL) + 1;
    _rows = int(_bounds.size.y / CELL) + 1;
    _firstOfCell.assign(size_t(_columns * _rows) + 1, 0);
    auto forEachCell = [&](auto visit)
    {
        for (uint32_t i = 0; i < _edges.size(); i++)
        {
            Cells cells = CellsOf(Box{_edges[i].from, {}}.With(_edges[i].to));
            for (int row = cells.bottom; row <= cells.top; row++)
                for (int column = cells.left; column <= cells.right; column++)
                    visit(size_t(row * _columns + column), i);
        }
    };
    forEachCell([&](size_t cell, uint32_t) { _firstOfCell[cell + 1]++; });
    for (size_t i = 1; i < _firstOfCell.size(); i++)
        _firstOfCell[i] += _firstOfCell[i - 1];
    _edgesByCell.resize(_firstOfCell.back());
    auto next = _firstOfCell;
    forEachCell([&](size_t cell, uint32_t edge) { _edgesByCell[next[cell]++] = edge; });
}

CustomNavigationMap::Cells CustomNavigationMap::CellsOf(const Box& box) const
{
    auto cell = [](float at, int count) { return std::clamp(int(std::floor(at / CELL)), 0, count - 1); };
    Vec2 from = box.min - _bounds.min, to = box.Max() - _bounds.min;
    return {cell(from.x, _columns), cell(from.y, _rows), cell(to.x, _columns), cell(to.y, _rows)};
}

std::span<const uint32_t> CustomNavigationMap::EdgesIn(int column, int row) const
{
    size_t cell = size_t(row * _columns + column);
    return {_edgesByCell.data() + _firstOfCell[cell], _edgesByCell.data() + _firstOfCell[cell + 1]};
}

// Row by row, but only the squares that the way touches.
template<class F> bool CustomNavigationMap::AnyEdgeAlong(Vec2 from, Vec2 to, F test) const
{
    if (_edges.empty())
        return false;
    if (from.y > to.y)
        std::swap(from, to);
    Cells all = CellsOf(Box{from, {}}.With(to));
    float slope = to.y > from.y ? (to.x - from.x) / (to.y - from.y) : 0;
    for (int row = all.bottom; row <= all.top; row++)
    {
        float low = _bounds.min.y + float(row) * CELL;
        Vec2 begin = low > from.y && row > all.bottom ? Vec2{from.x + slope * (low - from.y), low} : from;
        Vec2 end = low + CELL < to.y && row < all.top ? Vec2{from.x + slope * (low + CELL - from.y), low} : to;
        Cells touched = CellsOf(Box{begin, {}}.With(end));
        for (int column = touched.left; column <= touched.right; column++)
            for (uint32_t edge : EdgesIn(column, row))
                if (test(_edges[edge]))
                    return true;
    }
    return false;
}

// A little beside the square's middle: outlines tend to run through even numbers, and none may run through this point.
Vec2 CustomNavigationMap::MiddleOf(int column, int row) const
{
    return _bounds.min + Vec2{float(column) + 0.4711f, float(row) + 0.5283f} * CELL;
}

// Right of an edge that leads down there is one obstacle more, right of one that leads up one less.
void CustomNavigationMap::MeasureDepths(bool isOpenBeyond)
{
    _depthBeyond = isOpenBeyond ? 0 : 1;
    _depths.assign(size_t(_columns * _rows), _depthBeyond);
    for (auto& [from, to] : _edges)
    {
        Cells cells = CellsOf(Box{from, {}}.With(to));
        for (int row = cells.bottom; row <= cells.top; row++)
        {
            float height = MiddleOf(0, row).y;
            if ((from.y > height) == (to.y > height))
                continue;
            bool leadsDown = from.y > to.y;
            for (int column = 0; column < _columns; column++)
                if (IsLeft(from, to, MiddleOf(column, row)) == leadsDown)
                    _depths[size_t(row * _columns + column)] += leadsDown ? 1 : -1;
        }
    }
}

bool CustomNavigationMap::PointIsValid(Vec2 point) const
{
    if (_edges.empty() || !_bounds.Contains(point))
        return _depthBeyond == 0;
    // Each edge on the way from the middle of its square leads into an obstacle or out of one.
    Cells cell = CellsOf({point, {}});
    Vec2 middle = MiddleOf(cell.left, cell.bottom);
    int depth = _depths[size_t(cell.bottom * _columns + cell.left)];
    for (uint32_t i : EdgesIn(cell.left, cell.bottom))
        if (auto& [from, to] = _edges[i]; SegmentsCross(middle, point, from, to))
            depth += IsLeft(from, to, point) ? 1 : -1;
    return depth == 0;
}

bool CustomNavigationMap::CheckLOS(Vec2 from, Vec2 to) const
{
    return !AnyEdgeAlong(from, to, [&](const Edge& edge) { return SegmentsCross(from, to, edge.from, edge.to); });
}

std::optional<Vec2> CustomNavigationMap::GetCloserEdgePoint(Vec2 point) const
{
    if (PointIsValid(point))
        return point;
    std::optional<Vec2> nearest;
    float least = FARTHEST * FARTHEST;
    if (_edges.empty())
        return nearest;
    Cells around = CellsOf(Box{point, {}}.Grown(FARTHEST));
    for (int row = around.bottom; row <= around.top; row++)
        for (int column = around.left; column <= around.right; column++)
            for (uint32_t i : EdgesIn(column, row))
            {
                auto& [from, to] = _edges[i];
                Vec2 on = NearestOnLine(from, to, point);
                float distance = SquaredDistance(on, point);
                if (distance >= least)
                    continue;
                if (Vec2 outside = on + Outwards(from, to) * ASIDE; PointIsValid(outside))
                {
                    least = distance;
                    nearest = outside;
                }
            }
    return nearest;
}

// Only corners that stick out into walkable ground: no shortest way touches a hollow one.
void CustomNavigationMap::AddNodes(const Polygon& outline)
{
    for (size_t i = 0, count = outline.size(); i < count; i++)
    {
        Vec2 before = outline[(i + count - 1) % count], at = outline[i], after = outline[(i + 1) % count];
        if (!IsLeft(before, at, after))
            continue;
        Vec2 in = Outwards(before, at), out = Outwards(at, after);
        Vec2 position = at + (in + out) * (ROOM / std::max(1 + Dot(in, out), SHARPEST));
        if (PointIsValid(position))
            _nodes.push_back({position, (before - at).Normalized(), (after - at).Normalized()});
    }
}

// Allows for a small error: ways along a wall don't run quite parallel to it.
bool CustomNavigationMap::PathNode::IsPassedBy(Vec2 way) const
{
    float left = Cross(way, before), right = Cross(way, after);
    return std::min(left, right) >= -2 * ROOM || std::max(left, right) <= 2 * ROOM;
}

const std::vector<uint32_t>& CustomNavigationMap::LinksOf(uint32_t node)
{
    PathNode& from = _nodes[node];
    if (std::exchange(from.isLinked, true))
        return from.links;
    for (uint32_t i = 0; i < _nodes.size(); i++)
    {
        Vec2 way = _nodes[i].position - from.position;
        if (i != node && from.IsPassedBy(way) && _nodes[i].IsPassedBy(way) &&
            CheckLOS(from.position, _nodes[i].position))
            from.links.push_back(i);
    }
    return from.links;
}

// The search for the shortest way. It always goes on from the corner with the shortest possible way over it.
struct CustomNavigationMap::AStar
{
    static constexpr uint32_t START = UINT32_MAX;
    using Item = std::pair<float, uint32_t>;  // the least length of a whole way over the node, and the node
    using Heap = std::priority_queue<Item, std::vector<Item>, std::greater<>>;

    CustomNavigationMap& map;
    Vec2 goal;
    float longest;
    Heap open;

    void Reach(uint32_t index, uint32_t parent, float cost)
    {
        PathNode& node = map._nodes[index];
        float whole = cost + Distance(node.position, goal);
        if (whole > longest || (node.search == map._search && (node.isClosed || node.gCost <= cost)))
            return;
        node.search = map._search;
        node.parent = parent;
        node.gCost = cost;
        node.isClosed = false;
        open.push({whole, index});
    }

    std::vector<Vec2> PathOver(uint32_t last) const
    {
        std::vector<Vec2> path{goal};
        for (uint32_t i = last; i != START; i = map._nodes[i].parent)
            path.push_back(map._nodes[i].position);
        std::ranges::reverse(path);
        return path;
    }

    std::vector<Vec2> CalculatePath(Vec2 from)
    {
        for (uint32_t i = 0; i < map._nodes.size(); i++)
            if (Vec2 at = map._nodes[i].position; map._nodes[i].IsPassedBy(at - from) && map.CheckLOS(from, at))
                Reach(i, START, Distance(from, at));
        while (!open.empty())
        {
            uint32_t current = open.top().second;
            open.pop();
            if (std::exchange(map._nodes[current].isClosed, true))
                continue;
            Vec2 at = map._nodes[current].position;
            if (map.CheckLOS(at, goal))
                return PathOver(current);
            for (uint32_t next : map.LinksOf(current))
                Reach(next, current, map._nodes[current].gCost + Distance(at, map._nodes[next].position));
        }
        return {};
    }
};

std::vector<Vec2> CustomNavigationMap::FindPath(Vec2 from, Vec2 to, float longest)
{
    auto goal = GetCloserEdgePoint(to);
    if (!goal)
        return {};
    from = GetCloserEdgePoint(from).value_or(from);
    if (CheckLOS(from, *goal))
        return {*goal};
    _search++;
    return AStar{*this, *goal, longest, {}}.CalculatePath(from);
}
