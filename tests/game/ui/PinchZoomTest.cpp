/*
 * Zooms and scrolls a 1600 wide map inside an 800 wide view, first with the wheel and then with
 * fingers. Wheel events go through the input queue, while finger events are handed directly to the
 * drag handlers of the view. Zooming is animated, so the tests let time pass before they read the
 * scale. Zooming can also move the pivot of the map, which matters wherever local places are
 * compared.
 */
#include "game/ui/PinchZoom.h"

#include "tests/Play.h"

namespace
{
struct PinchZoomTest : testing::Test
{
    Play play{R"(
object screen
    Canvas
    object view
        Rect size=(800, 800)
        PinchInputDetector
        PinchableScrollRect horizontal=true ends=Clamped upperScale=(2, 2)
        object map
            Rect size=(1600, 1600)
)"};
    // Both references point into the scene, so play must stay declared above them to be built
    // first.
    PinchableScrollRect& view = play.Get<PinchableScrollRect>("view");
    SceneObject& map = play.Find("map");

    // Tells all components of the touched object in their order, as the interface does.
    void Drag(int finger, Vec2 at, void (DragHandler::*operation)(PointerEvent&) = &DragHandler::OnDrag)
    {
        PointerEvent event{.pointer = finger, .position = at};
        for (auto* handler : play.Find("view").GetAll<DragHandler>())
            (handler->*operation)(event);
    }
    void Begin(int finger, Vec2 at) { Drag(finger, at, &DragHandler::OnDragBegin); }
    void End(int finger, Vec2 at) { Drag(finger, at, &DragHandler::OnDragEnd); }
};
}

TEST_F(PinchZoomTest, TheWheelZoomsWhereThePointerIs)
{
    // Local places count from the pivot, which the zoom may move. Adding pivot times size gives
    // the place counted from the map's corner, and this can be compared before and after.
    Vec2 at{1100, 640}, before = map.ToLocal(at) + map.Get<RectTransform>()->Pivot() * 1600;
    auto wheel = [&](float notches)
    {
        Input::Push({.type = Input::Event::Type::Wheel, .position = at, .wheel = notches});
        play.Seconds(1);
    };
    wheel(1);
    EXPECT_NEAR(map.LocalScale().x, 1.25f, 0.01f);
    Vec2 after = map.ToLocal(at) + map.Get<RectTransform>()->Pivot() * 1600;
    EXPECT_LT((after - before).Length(), 1);
    // Twelve notches are far more than needed, so the scale must stop at upperScale. The 20
    // notches back must stop at 1 in the same way.
    for (int i = 0; i < 6; i++)
        wheel(2);
    EXPECT_EQ(map.LocalScale(), Vec2(2, 2));
    wheel(-20);
    EXPECT_EQ(map.LocalScale(), Vec2(1, 1));
    view.ResetContent();
    EXPECT_EQ(map.Get<RectTransform>()->Pivot(), Vec2(0.5f, 0.5f));
}

TEST_F(PinchZoomTest, TwoFingersZoomAndTheOneLeftScrollsOn)
{
    Begin(1, {900, 540});
    Drag(1, {860, 540});
    // One finger moved 40 to the left takes the map from 960 to 920.
    EXPECT_EQ(map.Position(), Vec2(920, 540));
    Begin(2, {1100, 540});
    // Two fingers already hold the map, so a third one must neither scroll nor zoom, however far
    // it goes.
    Begin(3, {960, 700});
    Vec2 still = map.Position();
    Drag(3, {500, 500});
    EXPECT_EQ(map.Position(), still);
    // The fingers go from 240 to 250 apart and the scale from 1 to about 1.5, so the zoom is much
    // stronger than the plain ratio of the distances.
    Drag(2, {1110, 540});
    play.Seconds(0.5f);
    EXPECT_NEAR(map.LocalScale().x, 1.5f, 0.02f);
    End(3, {500, 500});

    // Finger 2 stays down and takes over the scrolling from where it is. The map must follow its
    // next step of (20, 20) without a jump.
    End(1, {860, 540});
    Vec2 from = map.Position();
    Drag(2, {1130, 560});
    EXPECT_LT((map.Position() - from - Vec2(20, 20)).Length(), 0.5f);
    End(2, {1130, 560});
    EXPECT_FALSE(view.IsDragging());
}
