#include "tests/Play.h"

#include "engine/interface/Button.h"
#include "engine/interface/Canvas.h"

namespace
{
// The picture is two thirds of the canvas in size.
int Brightness(const Screenshot& picture, Vec2 canvas)
{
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
    EXPECT_EQ(Brightness(picture, {1080, 540}), 0);
}

TEST(Button, ShrinksWithAllThatLiesOnItWhilePressed)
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
    EXPECT_EQ(Brightness(play.Picture(), {1155, 540}), 255);
    Input::Push({Input::Event::Type::Down, {960, 540}});
    play.Seconds(0.2f);
    Screenshot picture = play.Picture();
    EXPECT_EQ(Brightness(picture, {1155, 540}), 0);
    EXPECT_EQ(Brightness(picture, {1145, 540}), 0xe0);
    Input::Push({Input::Event::Type::Up, {100, 100}});
    play.Seconds(0.2f);
    EXPECT_EQ(Brightness(play.Picture(), {1155, 540}), 255);
}
}
