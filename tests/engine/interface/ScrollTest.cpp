/*
 * Tests scrolling by hand, wheel and bar, the zooming of scrolled content, and a list that shows
 * rows on demand. Each test builds a screen from a text, changes it by input or by calls, and
 * compares where things end up. The numbers rest on a screen whose centre is (960, 540) with y
 * growing upwards, so a view of 400 by 300 covers x 760 to 1160 and y 390 to 690.
 */
#include "tests/Play.h"

#include "engine/interface/Button.h"
#include "engine/interface/Interface.h"
#include "engine/interface/Label.h"
#include "engine/interface/ListView.h"
#include "engine/objects/Registry.h"

namespace
{
constexpr const char* SCROLLED = R"(
object screen
    Canvas
    object view
        Rect size=(400, 300)
        ScrollView
        object rows
            Rect anchor=FillTop fit=Height
            Column fill=true
            object a
                Rect size=(0, 250)
                Image
                Button
            object b
                Rect size=(0, 250)
            object c
                Rect size=(0, 250)
    object bar
        Rect size=(20, 300) place=(250, 0)
        Image
        ScrollBar view=view thumb=thumb
        object thumb
            Rect anchor=Fill
            Image
)";

TEST(ScrollView, FollowsTheHandAndSwingsOut)
{
    Play play(SCROLLED);
    int taps = 0;
    // The press at (960, 600) lands on this button, whose row covers y 440 to 690. As the press
    // turns into a drag, it must not count as a tap.
    play.Get<Button>("a").tapped.Add([&] { taps++; });
    auto& view = play.Get<ScrollView>("view");
    auto& rows = *view.Content();
    auto place = [&] { return rows.Place().y; };
    Input::Push({Input::Event::Type::Down, {960, 600}});
    Input::Push({Input::Event::Type::Move, {960, 700}});
    play.Frames();
    EXPECT_FLOAT_EQ(place(), 100);
    Input::Push({Input::Event::Type::Move, {960, 400}});
    play.Frames();
    EXPECT_LT(place(), -50);  // beyond its end the content follows less than the hand moves
    EXPECT_GT(place(), -200);
    EXPECT_GT(view.NormalizedPosition().y, 1);
    Input::Push({Input::Event::Type::Up, {960, 400}});
    play.Seconds(1);
    EXPECT_NEAR(place(), 0, 0.001f);
    EXPECT_EQ(taps, 0);

    play.Drag({960, 450}, {960, 550}, 0.1f);
    float released = place();
    play.Seconds(0.2f);
    EXPECT_GT(place(), released + 20);
    play.Click({960, 540});  // a touch stops the content
    float stopped = place();
    play.Seconds(0.2f);
    EXPECT_FLOAT_EQ(place(), stopped);
}

TEST(ScrollView, StopsAtItsEnds)
{
    Play play(SCROLLED);
    auto& view = play.Get<ScrollView>("view");
    view.ends = ScrollEnds::Clamped;
    // The hand moves 550, more than the 450 there are, and clamped ends allow no overshoot.
    play.Drag({960, 450}, {960, 1000}, 0.05f);
    EXPECT_FLOAT_EQ(view.Content()->Place().y, 450);
    EXPECT_FLOAT_EQ(view.NormalizedPosition().y, 0);
    Input::Push({Input::Event::Type::Wheel, {960, 540}, 1});
    play.Seconds(0.5f);
    EXPECT_FLOAT_EQ(view.Content()->Place().y, 450 - view.wheelStep);

    play.Click({1210, 675});  // the upper end of the bar
    play.Frames();
    EXPECT_FLOAT_EQ(view.Content()->Place().y, 0);
    // The thumb takes 300 / 750 of the bar's 300, which is 120, and can travel the other 180.
    // Moving it by 90 scrolls half of 450.
    play.Drag({1210, 675}, {1210, 675 - 90}, 0.1f);  // half of the way that the thumb can go
    EXPECT_FLOAT_EQ(view.Content()->Place().y, 225);

    // The one row left is lower than the view, so the offset of 225 has to go back to 0.
    play.Find("b").SetActive(false);
    play.Find("c").SetActive(false);
    play.Seconds(0.5f);
    EXPECT_FLOAT_EQ(view.Content()->Place().y, 0);
}

TEST(ScrollView, CanBeZoomedAroundAPoint)
{
    Play play(R"(
object screen
    Canvas
    object view
        Rect size=(400, 400)
        ScrollView horizontal=true
        object map
            Rect anchor=BottomLeft size=(800, 800)
            object house
                Rect anchor=BottomLeft place=(300, 200) size=(10, 10)
)");
    auto& view = play.Get<ScrollView>();
    auto& map = *view.Content();
    auto& house = play.Find("house");
    play.Frames();
    // The point is the house in the map's own coordinates, counted from the map's pivot. Shifting
    // the pivot by it and the position by the same way cancel each other out, so the map stays
    // where it is and then scales around the house.
    Vec2 before = house.Position(), point = map.Object().ToLocal(before);
    map.SetPivot(map.Pivot() + Vec2{point.x / map.Size().x, point.y / map.Size().y});
    map.Object().SetLocalPosition(map.Object().LocalPosition() + point);
    Interface::LayOut();
    EXPECT_LT(Distance(house.Position(), before), 0.01f);
    map.Object().SetLocalScale({2, 2});
    EXPECT_LT(Distance(house.Position(), before), 0.01f);
    EXPECT_FLOAT_EQ(view.VisibleShare().x, 0.25f);
    view.SetNormalizedPosition({1, 0});
    play.Frames(3);
    // The doubled map is 1600 wide. At its right and lower ends its right edge meets the view's at
    // 1160, and its lower edge lies at 340.
    EXPECT_EQ(map.WorldBox(), (Box{{1160 - 1600, 340}, {1600, 1600}}));
}

class Numbers : public Component, public ListSource
{
public:
    int32_t count = 100;
    int made = 0;

    int32_t RowCount(ListView&) override { return count; }
    float RowSize(ListView&, int32_t) override { return 90; }
    ListRow& ShowRow(ListView& list, int32_t row) override
    {
        // The text is set at each call, so it is also right for a row object that showed another
        // number before.
        ListRow& shown = list.TakeRow("number");
        shown.Object().Get<Label>()->SetText(std::to_string(row));
        return shown;
    }
};

TEST(ListView, HoldsOnlyTheRowsInView)
{
    Play play(R"(
object screen
    Canvas
    object list
        Rect size=(400, 300)
        ListView spacing=10
)");
    Templates::Add("object number\n    Rect\n    ListRow\n    Label\n");
    auto& list = play.Get<ListView>();
    auto& source = play.Find("screen").Add<Numbers>();
    auto text = [&](int32_t row)
    {
        auto* shown = list.VisibleRow(row);
        return shown ? shown->Object().Get<Label>()->Text() : "";
    };
    list.SetSource(source);
    list.Reload();
    EXPECT_EQ(text(0), "0");
    EXPECT_EQ(list.VisibleRow(0)->Object().Get<RectTransform>()->WorldBox(), (Box{{760, 600}, {400, 90}}));
    EXPECT_EQ(list.VisibleRow(4), nullptr);

    // A row of 90 and the spacing of 10 make a step of 100, so row 50 begins at 5000.
    list.JumpTo(50);
    EXPECT_FLOAT_EQ(list.Position(), 5000);
    EXPECT_EQ(text(50), "50");
    EXPECT_EQ(text(0), "");
    EXPECT_LE(list.Content()->Object().Children().size(), 5u);
    auto* pressed = list.VisibleRow(51);
    list.Reload(list.Share());
    EXPECT_EQ(list.VisibleRow(51), pressed) << "a finger may be on it";
    // While the pointer is down on row 51, even a jump to the end must leave this row object in
    // place. The same jump after the release does reach the end.
    Input::Push({Input::Event::Type::Down, pressed->Object().Get<RectTransform>()->WorldBox().Centre()});
    play.Frames();
    list.JumpTo(99, 0.3f);
    play.Seconds(0.4f);
    EXPECT_EQ(list.VisibleRow(51), pressed);
    Input::Push({Input::Event::Type::Up, {}});
    play.Frames();
    list.JumpTo(99, 0.3f);
    play.Seconds(0.4f);
    EXPECT_FLOAT_EQ(list.Share(), 1);
    EXPECT_EQ(text(99), "99");

    source.count = 2;  // fewer rows than fit into the view
    // Two rows take 2 * 90 + 10 = 190 of 300, so the old share of 1 must still give position 0.
    list.Reload(list.Share());
    EXPECT_FLOAT_EQ(list.Position(), 0);
    EXPECT_EQ(text(1), "1");
    source.count = 0;
    list.Reload();
    EXPECT_EQ(text(0), "");
    Templates::Reload();
}
}
