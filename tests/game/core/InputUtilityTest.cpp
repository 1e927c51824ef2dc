/*
 * Checks when a pointer counts as being over the interface, by moving it across two nested,
 * centred images and asking after each move.
 */
#include "game/core/InputUtility.h"
#include "game/core/CanvasGroupExtensions.h"

#include "tests/Play.h"

namespace
{
class TouchArea : public Component, public IIgnorePointer
{
};
}

TEST(InputUtilityTest, TapsReachTheWorldWhereNothingElseLies)
{
    Play play(R"(
object screen
    Canvas
    object area
        Rect size=(400, 400)
        Image
    object button
        Rect size=(100, 100)
        Image
)");
    auto isOver = [&](Vec2 fromCentre)
    {
        Input::Push({Input::Event::Type::Move, Interface::Size() * 0.5f + fromCentre});
        play.Frames();
        return InputUtility::IsPointerOverUIObject();
    };
    // At 150 the pointer is outside the button, which reaches 50 from the centre, but inside the
    // area, which reaches 200. Once the area ignores pointers, only the button still blocks.
    EXPECT_TRUE(isOver({150, 0}));
    play.Find("area").Add<TouchArea>();
    EXPECT_FALSE(isOver({150, 0}));
    EXPECT_TRUE(isOver({0, 0}));
    EXPECT_FALSE(isOver({500, 0}));

    CanvasGroupExtensions::SetActive(play.Find("button").Add<CanvasGroup>(), false);
    EXPECT_FALSE(isOver({0, 0}));
}
