/*
 * Checks the curves and point layouts against values worked out by hand, also for input outside
 * the usual range.
 */
#include "game/core/Easing.h"
#include "game/core/MathUtility.h"
#include "game/core/TransformUtility.h"

#include "tests/Common.h"

TEST(EasingTest, FollowsItsFormulasAlsoOutsideOfItsEnds)
{
    // 2 + (6 - 2) * 0.5 * 0.5 = 3. The next line shows that time isn't clamped: 2 gives 4, far
    // beyond the end.
    EXPECT_FLOAT_EQ(Easing::EaseInQuad(2, 6, 0.5f), 3);
    EXPECT_FLOAT_EQ(Easing::EaseInQuad(0, 1, 2), 4);
    // The formula is followed to the letter, so the curve starts at about 0.0005 and not exactly
    // at 0.
    EXPECT_FLOAT_EQ(Easing::EaseInOutExpo(0, 1, 0), std::exp2(-11.0f));
    EXPECT_FLOAT_EQ(Easing::EaseInOutExpo(0, 4, 0.5f), 2);
    EXPECT_FLOAT_EQ(Easing::EaseInOutExpo(0, 1, 1), 1 - std::exp2(-11.0f));
    EXPECT_NEAR(Easing::EaseInBack(0, 1, 0.42f), -0.1f, 1e-3);
    EXPECT_FLOAT_EQ(Easing::EaseInBack(3, 5, 1), 5);
}

TEST(MathUtilityTest, TheCurveIsClampedToItsEnds)
{
    Vec2 a{0, 0}, b{2, 8}, c{4, 0};
    EXPECT_EQ(MathUtility::Bezier(a, b, c, -3), a);
    // Halfway, the points weigh 0.25, 0.5 and 0.25, so y is 0.5 * 8 = 4.
    EXPECT_EQ(MathUtility::Bezier(a, b, c, 0.5f), (Vec2{2, 4}));
    EXPECT_EQ(MathUtility::Bezier(a, b, c, 7), c);
}

TEST(TransformUtilityTest, PlacesPointsCounterClockwiseFromTheRight)
{
    auto points = TransformUtility::GetPositionsAroundPoint({1, 1}, 4, 2);
    ASSERT_EQ(points.size(), 4u);
    // Four points lie 90 degrees apart at distance 2 from (1, 1).
    const Vec2 EXPECTED[] = {{3, 1}, {1, 3}, {-1, 1}, {1, -1}};
    for (size_t i = 0; i < 4; i++)
        EXPECT_LT(Distance(points[i], EXPECTED[i]), 1e-5f) << i;
    EXPECT_TRUE(TransformUtility::GetPositionsAroundPoint({1, 1}, -1, 2).empty());
}
