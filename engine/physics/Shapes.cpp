/*
 * Turns colliders and asked areas into points for Box2D's distance test, which tells whether two
 * shapes touch or where one is closest to a point. All points lie in one array; a piece names a
 * range of points, and a shape a range of pieces. A shape therefore only means something to the
 * store that made it, until Clear or ForgetFrom drops its pieces.
 */
#include "engine/physics/Shapes.h"

namespace
{
// The first point replaces both start values. Without points, low stays above high, and BoundsOf
// gives a box without size at the shape's position.
constexpr Vec2 NOWHERE{1e30f, 1e30f};

Box BoundsOf(Vec2 at, Vec2 low, Vec2 high)
{
    return low.x <= high.x ? Box{at + low, high - low} : Box{at, {}};
}
}

void Shapes::AddPoint(Vec2 point, float radius, Vec2& low, Vec2& high)
{
    _points.emplace_back(point.x, point.y);
    low = {std::min(low.x, point.x - radius), std::min(low.y, point.y - radius)};
    high = {std::max(high.x, point.x + radius), std::max(high.y, point.y + radius)};
}

Shapes::Shape Shapes::Add(const Collider2D& collider)
{
    const Matrix& world = collider.Object().World();
    // A radius can't be stretched unevenly, so it takes the larger scale: radius 0.5 at scale (1,
    // 3) becomes 1.5.
    float scale = std::sqrt(std::max(world.a * world.a + world.b * world.b, world.c * world.c + world.d * world.d));
    Vec2 at{world.x, world.y}, low = NOWHERE, high = -NOWHERE;
    auto first = uint32_t(_pieces.size());
    collider.Pieces(_local);
    for (auto& piece : _local)
    {
        if (piece.points.empty())
            continue;
        float radius = piece.radius * scale;
        _pieces.push_back({uint32_t(_points.size()), uint32_t(piece.points.size()), radius});
        for (Vec2 point : piece.points)
            AddPoint(world.Direction(point), radius, low, high);
    }
    return {at, BoundsOf(at, low, high), first, uint32_t(_pieces.size())};
}

Shapes::Shape Shapes::Add(Vec2 at, std::span<const Vec2> points, float radius)
{
    Vec2 low = NOWHERE, high = -NOWHERE;
    auto first = uint32_t(_pieces.size());
    _pieces.push_back({uint32_t(_points.size()), uint32_t(points.size()), radius});
    for (Vec2 point : points)
        AddPoint(point, radius, low, high);
    return {at, BoundsOf(at, low, high), first, first + 1};
}

void Shapes::Clear()
{
    _points.clear();
    _pieces.clear();
}

void Shapes::ForgetFrom(const Shape& shape)
{
    // A shape without pieces that was added last has nothing to drop, and no piece to read the
    // start of its points from.
    if (shape.first == _pieces.size())
        return;
    _points.resize(_pieces[shape.first].first);
    _pieces.resize(shape.first);
}

b2DistanceOutput Shapes::Distance(const Piece& a, const Piece& b, Vec2 from) const
{
    b2DistanceInput input;
    input.proxyA.Set(&_points[a.first], int32(a.count), a.radius);
    input.proxyB.Set(&_points[b.first], int32(b.count), b.radius);
    input.transformA.SetIdentity();
    input.transformB.SetIdentity();
    // The points were already turned and scaled when added, so only the way between the two
    // positions is left to apply. With useRadii, overlapping radii give a distance of 0.
    input.transformB.p.Set(from.x, from.y);
    input.useRadii = true;
    b2SimplexCache cache;
    cache.count = 0;
    b2DistanceOutput output;
    b2Distance(&output, &cache, &input);
    return output;
}

bool Shapes::Touch(const Shape& a, const Shape& b) const
{
    Vec2 from = b.at - a.at;
    for (uint32_t i = a.first; i < a.end; i++)
        for (uint32_t j = b.first; j < b.end; j++)
        {
            const Piece &one = _pieces[i], &other = _pieces[j];
            if (one.count == 1 && other.count == 1)  // most shapes are circles, so this case is worth a shortcut
            {
                b2Vec2 way = _points[other.first] - _points[one.first] + b2Vec2(from.x, from.y);
                float reach = one.radius + other.radius;
                // Comparing squares saves the root. Radii 1 and 2 at a distance of 3 give 9 <= 9,
                // so merely meeting counts as touching.
                if (way.LengthSquared() <= reach * reach)
                    return true;
            }
            else if (Distance(one, other, from).distance == 0)
                return true;
        }
    return false;
}

Vec2 Shapes::ClosestPoint(const Shape& shape, const Shape& point) const
{
    Vec2 closest = shape.at;
    float nearest = NOWHERE.x;
    for (uint32_t i = shape.first; i < shape.end; i++)
    {
        // Only the first piece of `point` is looked at, so it must be a shape made from a single
        // point.
        auto output = Distance(_pieces[i], _pieces[point.first], point.at - shape.at);
        if (output.distance == 0)
            return point.at;
        if (output.distance < nearest)
        {
            nearest = output.distance;
            // The result is measured from the shape's position, which has to be added again.
            closest = shape.at + Vec2{output.pointA.x, output.pointA.y};
        }
    }
    return closest;
}
