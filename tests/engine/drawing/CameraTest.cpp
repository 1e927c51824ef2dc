/*
 * Checks how a Camera converts between world, view and canvas, and how a CameraRig moves it within
 * its limits. The expected numbers follow from the camera's position, its size and the window's
 * aspect.
 */
#include "tests/Play.h"

#include "engine/drawing/Camera.h"

namespace
{
void ExpectNear(Vec2 a, Vec2 b, float within = 0.001f)
{
    EXPECT_NEAR(a.x, b.x, within);
    EXPECT_NEAR(a.y, b.y, within);
}
}

TEST(Camera, LeadsFromTheWorldToTheCanvasAndBack)
{
    Play play("object camera at=(10, 20)\n    Camera size=5\n");
    auto& camera = play.Get<Camera>();
    ExpectNear(camera.WorldToCanvas({10, 20}), {960, 540});
    ExpectNear(camera.WorldToView({10, 25}), {0.5f, 1});
    // Size is half the visible height, so the lower right corner of the view lies 5 * 16 / 9 =
    // 8.89 to the right and 5 below, at y = 15.
    ExpectNear(camera.ViewToWorld({1, 0}), {10 + 5 * 16.0f / 9, 15});
    camera.Object().SetPosition({0, 0});  // takes effect at once
    ExpectNear(camera.CanvasToWorld({960, 1080}), {0, 5});
    Graphics::Resize({1440, 600});
    EXPECT_FLOAT_EQ(camera.Aspect(), 2.4f);
    EXPECT_FLOAT_EQ(camera.VisibleArea().size.x, 24);
}

TEST(CameraRig, GoesSoftlyToItsGoalAndShowsOnlyTheLand)
{
    Play play("object rig\n    Camera size=5\n    CameraRig from=(-20, -20) to=(20, 20)\n");
    auto& rig = play.Get<CameraRig>();
    auto& at = rig.Object();
    rig.GoTo({4, 2});
    play.Frames(2);
    EXPECT_LT(at.Position().x, 1);
    play.Seconds(1);
    ExpectNear(at.Position(), {4, 2}, 0.01f);
    rig.GoTo({4, 30});
    play.Seconds(1);
    // The land ends at y = 20 and half the view is 5 high, so the middle stops at 15.
    ExpectNear(at.Position(), {4, 15}, 0.01f);

    rig.PlaceAt({1, 1});
    rig.SetSize(7);
    play.Seconds(0.5f);
    ExpectNear(at.Position(), {1, 1});
    EXPECT_EQ(rig.Size(), 7);
}
