/*
 * Builds navigation maps from box outlines and checks walkable points, sight lines and paths,
 * first on small layouts with known answers, then on random fields against a plain point-in-box
 * test. A path lists the points to walk to and ends with the target, but leaves out the start; an
 * empty path means there is no way. The last test checks the places that formation shapes give to
 * units.
 */
#include "engine/base/Random.h"
#include "game/entities/CustomNavigationMap.h"
#include "game/gameplay/FormationArranger.h"

#include "tests/Common.h"

namespace
{
using Polygon = CustomNavigationMap::Polygon;

// Corners run counter-clockwise with y upwards: a middle of (0, 0) and a size of (2, 2) give (-1,
// -1), (1, -1), (1, 1), (-1, 1). The direction matters, since the island test reverses it.
Polygon BoxAround(Vec2 middle, Vec2 size)
{
    Vec2 min = middle - size * 0.5f, max = middle + size * 0.5f;
    return {min, {max.x, min.y}, max, {min.x, max.y}};
}

float LengthOf(Vec2 from, const std::vector<Vec2>& path)
{
    float length = 0;
    // The exchange hands over the old point and stores the new one, so each leg starts where the
    // last ended. From (0, 0) through (3, 0) and (3, 4) this is 3 + 4 = 7; an empty path gives 0.
    for (Vec2 point : path)
        length += Distance(std::exchange(from, point), point);
    return length;
}
}

TEST(Navigation, AWayLeadsAroundABox)
{
    CustomNavigationMap map;
    map.SetOutlines({BoxAround({}, {2, 2})});
    EXPECT_EQ(map.NodesCount(), 4u);
    EXPECT_TRUE(map.CheckLOS({-3, 2}, {3, 2}));
    EXPECT_EQ(map.FindPath({-3, 2}, {3, 2}).size(), 1u);
    EXPECT_FALSE(map.CheckLOS({-3, 0}, {3, 0}));
    auto path = map.FindPath({-3, 0}, {3, 0});
    ASSERT_EQ(path.size(), 3u);
    // Path corners stand about 0.05 outside the box. The way is then roughly 2.21 + 2.1 + 2.21 =
    // 6.53, which is why a limit of 6 finds nothing.
    EXPECT_NEAR(std::abs(path[0].y), 1.05f, 0.01f);
    EXPECT_EQ(path[0].y, path[1].y);
    EXPECT_TRUE(map.FindPath({-3, 0}, {3, 0}, 6).empty());  // the way is longer than 6

    EXPECT_EQ(map.GetCloserEdgePoint({5, 5}), Vec2(5, 5));
    // A point inside but near an edge is moved to that edge. In the larger box below, the middle
    // is 4 from every edge and the result is empty, so callers must check before dereferencing.
    EXPECT_LT(Distance(*map.GetCloserEdgePoint({0.5f, 0}), {1, 0}), 0.02f);
    map.SetOutlines({BoxAround({}, {8, 8})});
    EXPECT_FALSE(map.GetCloserEdgePoint({0, 0}));  // too deep inside
    EXPECT_TRUE(map.FindPath({-9, 0}, {0, 0}).empty());
}

TEST(Navigation, NothingLeadsOffAnIsland)
{
    CustomNavigationMap map;
    Polygon shore = BoxAround({}, {10, 10}), pond = BoxAround({}, {2, 2});
    // Reversed, the shore encloses walkable ground instead of blocking it, while the pond still
    // blocks.
    std::ranges::reverse(shore);
    map.SetOutlines({shore, pond}, false);
    EXPECT_TRUE(map.PointIsValid({4, 4}));
    EXPECT_FALSE(map.PointIsValid({0, 0}));
    EXPECT_FALSE(map.PointIsValid({6, 0}));
    EXPECT_EQ(map.NodesCount(), 4u);  // the pond's corners
    EXPECT_TRUE(map.FindPath({4, 0}, {9, 0}).empty());
    EXPECT_EQ(map.FindPath({4, 0}, {-4, 0}).size(), 3u);
}

// Boxes at random places, which may overlap. Every answer is checked against the boxes themselves.
TEST(Navigation, KnowsWhereOneCanWalk)
{
    // A fixed seed gives the same fields on every run, so a failure can be repeated.
    Random::Seed(5);
    auto anywhere = [] { return Vec2{Random::Range(-20.0f, 20.0f), Random::Range(-20.0f, 20.0f)}; };
    for (int field = 0; field < 8; field++)
    {
        std::vector<Polygon> outlines;
        std::vector<Box> boxes;
        for (int i = 0; i < 40; i++)
        {
            // Rounded, as in content, so that edges of different boxes lie on one line and pass through corners.
            Vec2 middle{std::round(anywhere().x), std::round(anywhere().y)};
            // The extra 0.5 puts edges on quarters: middle 3 with width 2.5 ends at 4.25, and so
            // does middle 2 with width 4.5.
            Vec2 size{float(Random::Range(1, 4)) * 2 + 0.5f, float(Random::Range(0, 2)) * 2 + 0.5f};
            outlines.push_back(BoxAround(middle, size));
            boxes.push_back({middle - size * 0.5f, size});
        }
        CustomNavigationMap map;
        map.SetOutlines(outlines);
        auto isFree = [&](Vec2 at) { return std::ranges::none_of(boxes, [&](auto& box) { return box.Contains(at); }); };
        for (int i = 0; i < 300; i++)
        {
            Vec2 from = anywhere(), to = anywhere();
            ASSERT_EQ(map.PointIsValid(from), isFree(from)) << from.x << " " << from.y;
            if (!isFree(from) || !isFree(to))
                continue;
            auto path = map.FindPath(from, to);
            bool isStraight = true;
            for (int step = 0; step < 200; step++)
                isStraight &= isFree(Lerp(from, to, float(step) / 200));
            // Checked one way only: samples can step over a clipped corner, so free samples do not
            // prove a straight way, but a blocked sample rules it out.
            EXPECT_TRUE(isStraight || path.size() != 1);
            Vec2 at = from;
            for (Vec2 next : path)
            {
                for (int step = 1; step < 50; step++)
                    ASSERT_TRUE(isFree(Lerp(at, next, float(step) / 50)));
                at = next;
            }
            // Two ways can be equally short, so lengths are compared and not points.
            if (!path.empty())
                EXPECT_NEAR(LengthOf(from, path), LengthOf(to, map.FindPath(to, from)), 0.01f);
        }
    }
}

TEST(Formation, PlacesLieAroundTheMiddle)
{
    auto two = CircleFormationShape(0.5f, 1.25f).GetPositions(0);  // never fewer than two
    ASSERT_EQ(two.size(), 2u);
    EXPECT_LT(Distance(two[0], {1.25f, 0}) + Distance(two[1], {-1.25f, 0}), 0.001f);
    for (Vec2 place : CircleFormationShape(4, 1.25f).GetPositions(6))
        EXPECT_TRUE(place.Length() >= 2 && place.Length() <= 4);

    using Places = std::vector<Vec2>;
    // The short second row is centred at -1 and 1 here. With the flags swapped below, the leftover
    // unit keeps the left column and the rows are centred around 0 instead.
    EXPECT_EQ(RectangleFormationShape(3, 2, true, false).GetPositions(5),
              (Places{{-2, 0}, {0, 0}, {2, 0}, {-1, -2}, {1, -2}}));
    EXPECT_EQ(RectangleFormationShape(2, 2, false, true).GetPositions(3), (Places{{-1, 1}, {1, 1}, {-1, -1}}));
    EXPECT_TRUE(RectangleFormationShape(0, 2, true, true).GetPositions(3).empty());

    auto facing = FormationArranger::GetPositions({{0, 0}, {2, 0}}, RectangleFormationShape(2, 1, true, false), {9, 0});
    // Heading along the positive x axis counts as 90 degrees, not 0.
    EXPECT_EQ(facing.facingAngle, 90);
    EXPECT_EQ(facing.unitPositions.size(), 2u);
}
