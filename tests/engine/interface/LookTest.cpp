/*
 * Tests what the interface looks like and how it answers the mouse. Most tests write a small
 * screen as content, take a picture and read the brightness at places given in canvas units, where
 * (960, 540) is the middle. Input is pushed as events and some time is played, so that the
 * animations are over before the next picture. The last test works on a whole scene and checks
 * that nothing is drawn anew while it rests.
 */
#include "tests/Play.h"

#include "engine/interface/Button.h"
#include "engine/interface/Canvas.h"
#include "engine/interface/DropDown.h"
#include "engine/interface/Interface.h"
#include "engine/interface/Label.h"
#include "engine/interface/Toggle.h"

namespace
{
// The picture has two thirds of the canvas's size.
int Brightness(const Screenshot& picture, Vec2 canvas)
{
    // Canvas heights count from below and picture rows from above. The red channel is enough, as
    // the tests compare shades of grey.
    return int(picture.At(int(canvas.x * 2 / 3), int((1080 - canvas.y) * 2 / 3)).r * 255 + 0.5f);
}

TEST(CanvasGroup, FadesAsOnePicture)
{
    Play play(R"(
object screen
    Canvas
    object group
        Rect size=(400, 400)
        CanvasGroup alpha=0.5
        object left
            Rect place=(-50, 0) size=(200, 200)
            Image
        object right
            Rect place=(50, 0) size=(200, 200)
            Image
)");
    Screenshot picture = play.Picture();
    // The images span 810 to 1010 and 910 to 1110, so they overlap at 960. Faded one by one, they
    // would reach 0.75 * 255 = 191 there instead of 128.
    for (float x : {840, 960, 1080})  // alone, overlapping, alone
        EXPECT_NEAR(Brightness(picture, {x, 540}), 128, 1);
    play.Get<CanvasGroup>("group").alpha = 0;
    EXPECT_EQ(Brightness(play.Picture(), {960, 540}), 0);
}

TEST(ScrollView, CutsWhatIsOutside)
{
    Play play(R"(
object screen
    Canvas
    object view
        Rect size=(200, 200)
        ScrollView
        object content
            Rect size=(600, 600)
            Image
)");
    Screenshot picture = play.Picture();
    EXPECT_EQ(Brightness(picture, {960, 540}), 255);
    // The view ends at 1060, while its content would reach 1260.
    EXPECT_EQ(Brightness(picture, {1080, 540}), 0);
}

TEST(Button, SwellsUnderTheMouseAndShrinksWithAllThatLiesOnItWhilePressed)
{
    Play play(R"(
object screen
    Canvas
    object button
        Rect size=(400, 400)
        Image
        Button
        object edge
            Rect anchor=Right size=(10, 400)
            Image
)");
    // The button ends at 1160, and the edge covers its last 10 units. 1162 is just outside until
    // the button swells.
    EXPECT_EQ(Brightness(play.Picture(), {1155, 540}), 255);
    EXPECT_EQ(Brightness(play.Picture(), {1162, 540}), 0);
    Input::Push({Input::Event::Type::Move, {960, 540}});
    play.Seconds(0.2f);
    EXPECT_EQ(Brightness(play.Picture(), {1162, 540}), 255);
    Input::Push({Input::Event::Type::Down, {960, 540}});
    play.Seconds(0.2f);
    Screenshot picture = play.Picture();
    // Pressed, the button ends between 1145 and 1155. The edge has moved inwards with it and is
    // darkened from 0xff to 0xe0 as well.
    EXPECT_EQ(Brightness(picture, {1155, 540}), 0);
    EXPECT_EQ(Brightness(picture, {1145, 540}), 0xe0);
    // The release happens outside the button and still ends the pressed state.
    Input::Push({Input::Event::Type::Up, {100, 100}});
    play.Seconds(0.2f);
    EXPECT_EQ(Brightness(play.Picture(), {1155, 540}), 255);
}

TEST(Image, ShowsTheFilledPart)
{
    Play play(R"(
object screen
    Canvas
    object bar
        Rect size=(300, 300)
        Image sprite=Interface[panel] fill=0.5
)");
    auto& image = play.Get<Image>("bar");
    const std::tuple<FillFrom, bool, bool, bool, bool> CASES[] = {
        // seen at the left, right, bottom, top
        {FillFrom::Left, true, false, true, true},
        {FillFrom::Right, false, true, true, true},
        {FillFrom::Bottom, true, true, true, false},
        {FillFrom::Top, true, true, false, true},
    };
    for (auto& [from, left, right, bottom, top] : CASES)
    {
        image.fillFrom = from;
        Screenshot picture = play.Picture();
        auto isSeen = [&](Vec2 at) { return Brightness(picture, Vec2{960, 540} + at) > 100; };
        // The bar is half filled, so its border runs through the middle. Each probe is shifted by
        // 20 into the filled half: for Left, the lower and upper probes lie at x = -20, where they
        // must be seen.
        float side = from == FillFrom::Left ? -20 : 20, level = from == FillFrom::Bottom ? -20 : 20;
        EXPECT_EQ(isSeen({-100, level}), left) << ToText(from);
        EXPECT_EQ(isSeen({100, level}), right) << ToText(from);
        EXPECT_EQ(isSeen({side, -100}), bottom) << ToText(from);
        EXPECT_EQ(isSeen({side, 100}), top) << ToText(from);
    }
}

TEST(Gallery, WorksAndRestsWhenNothingHappens)
{
    Play play;
    play.LoadScene("Gallery");
    play.Click(play.Get<DropDown>("choice").Rect().WorldBox().Centre());
    EXPECT_TRUE(play.Get<DropDown>("choice").IsOpen());
    // A click elsewhere, so that the open list isn't in the way of the next one.
    play.Click({5, 5});
    play.Click(play.Get<Toggle>("weekly").Rect().WorldBox().Centre());
    // The two exclude each other: choosing one switches the other off.
    EXPECT_FALSE(play.Get<Toggle>("daily").IsOn());
    // Lets the animations started by the clicks run out, as they would count as changes.
    play.Seconds(2);

    auto paint = [](Painter& painter) { Interface::Paint(painter); };
    for (int i = 0; i < 3; i++)  // until all pictures are loaded
    {
        Graphics::Show(paint);
        play.Seconds(0.5f);
    }
    // Show tells whether it had anything new to draw. Without a change it must not, and one
    // changed text is enough to make it draw again.
    EXPECT_FALSE(Graphics::Show(paint));
    play.Get<Label>("title").SetText("Changed");
    EXPECT_TRUE(Graphics::Show(paint));
}
}
