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
    ExpectNear(camera.ViewToWorld({1, 0}), {10 + 5 * 16.0f / 9, 15});
    camera.Object().SetPosition({0, 0});  // takes effect at once
    ExpectNear(camera.CanvasToWorld({960, 1080}), {0, 5});
    Graphics::Resize({1440, 600});
    EXPECT_FLOAT_EQ(camera.Aspect(), 2.4f);
    EXPECT_FLOAT_EQ(camera.VisibleArea().size.x, 24);
}

TEST(CameraRig, FollowsItsTargetsUnlessSwitchedOffOrLocked)
{
    Play play("object rig\n    Camera size=5\n    CameraRig\nobject a at=(4, 2)\nobject b at=(8, 10)\n");
    auto& rig = play.Get<CameraRig>();
    auto& at = rig.Object();
    rig.AddTarget(play.Find("a"));
    play.Seconds(1);
    ExpectNear(at.Position(), {4, 2}, 0.01f);

    rig.AddTarget(play.Find("b"), {1, 0}, 1);  // gains its influence within a second, and only sideways
    play.Seconds(0.5f);
    EXPECT_LT(at.Position().x, 5.5f);
    play.Seconds(2);
    ExpectNear(at.Position(), {6, 2}, 0.01f);

    rig.isLocked = true;
    play.Find("a").SetPosition({0, 0});
    play.Seconds(1);
    ExpectNear(at.Position(), {6, 2}, 0.01f);
    rig.PlaceAt({1, 1});
    rig.SetSize(7);
    ExpectNear(at.Position(), {1, 1});
    EXPECT_EQ(rig.Size(), 7);
    rig.isLocked = false;

    play.Find("b").Destroy();
    play.Frames(2);
    rig.isFollowing = false;
    rig.CentreOnTargets();
    ExpectNear(at.Position(), {0, 0});
}
