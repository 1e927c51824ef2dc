/*
 * Keeps a list of shapes, each a function that gives a point's distance from marked ground, and
 * answers questions about those still held. The list owns none of them: Lay returns the owning
 * pointer, and a shape stops counting when its last holder lets go. Expired entries are skipped
 * when read and removed at the next Lay.
 */
#include "game/entities/MarkedGround.h"

#include <algorithm>

namespace
{
std::vector<std::weak_ptr<const MarkedGround::Shape>> s_all;
}

MarkedGround::Shape MarkedGround::Circle(Vec2 middle, float radius)
{
    return [=](Vec2 point) { return Distance(point, middle) - radius; };
}

MarkedGround::Shape MarkedGround::Cone(Vec2 from, Vec2 way, float angle, float radius)
{
    Vec2 side = Rotate({1, 0}, angle / 2);
    return [=, circle = Circle(from, radius)](Vec2 point)
    {
        float along = Dot(point - from, way), beside = std::abs(Cross(way, point - from));
        // Below 0 between the two edges. For a right angle, a point 1 along and 1 beside gives
        // 0.71 - 0.71 = 0: it lies on an edge.
        return std::max(circle(point), beside * side.x - along * side.y);
    };
}

MarkedGround::Shape MarkedGround::Strip(Vec2 from, Vec2 way, float width, float length)
{
    return [=](Vec2 point)
    {
        float along = Dot(point - from, way), beside = std::abs(Cross(way, point - from));
        // These are units only if `way` has length 1. Width 2 and length 5: a point 1 along and
        // 1.5 beside gives 0.5, outside.
        return std::max({-along, along - length, beside - width / 2});
    };
}

MarkedGround::Marked MarkedGround::Lay(Shape shape)
{
    std::erase_if(s_all, [](auto& one) { return one.expired(); });
    auto marked = std::make_shared<const Shape>(std::move(shape));
    s_all.push_back(marked);
    return marked;
}

std::vector<MarkedGround::Marked> MarkedGround::All()
{
    std::vector<Marked> all;
    for (auto& one : s_all)
        if (auto marked = one.lock())
            all.push_back(std::move(marked));
    return all;
}

float MarkedGround::AreaIn(Box place, const std::function<float(Vec2)>& share)
{
    constexpr float STEP = 0.5f;  // units between the points that are looked at
    float area = 0;
    // A shape whose distance from the centre is at least half the box's diagonal can't reach into
    // it. Ground under two shapes counts twice.
    for (auto& one : s_all)
        if (auto marked = one.lock(); marked && (*marked)(place.Centre()) < place.size.Length() / 2)
            for (Vec2 at = place.min; at.y <= place.Max().y; at.y += STEP)
                for (at.x = place.min.x; at.x <= place.Max().x; at.x += STEP)
                    if ((*marked)(at) < 0)
                        area += STEP * STEP * share(at);
    return area;
}

bool MarkedGround::IsApproached(Vec2 from, Vec2 to)
{
    return std::ranges::any_of(s_all,
                               [&](auto& one)
                               {
                                   auto marked = one.lock();
                                   if (!marked)
                                       return false;
                                   float before = (*marked)(from), after = (*marked)(to);
                                   // Leaving marked ground doesn't count, nor does moving away
                                   // near its edge: from 0.3 to 0.4 is false, from 0.3 to 0.2
                                   // true.
                                   return before > 0 && after < std::min(before, BODY);
                               });
}
