/*
 * Checks that a ShyLabel becomes invisible where it would overlap a button on the canvas, and that
 * it stays visible while the game's time stands still.
 */
#include "engine/drawing/Camera.h"
#include "engine/drawing/WorldLabel.h"

#include "tests/Play.h"

TEST(ShyLabel, GivesWayToButtonsAndNotToWindowsThatPauseTheGame)
{
    Play play("object camera\n    Camera\n"
              "object name\n    WorldLabel text=Entity/guardian_statue\n    ShyLabel\n"
              "object buttons\n    Canvas\n    use ui_button\n        Rect anchor=BottomLeft size=(200, 100)\n");
    auto opacity = [&](Vec2 place)
    {
        // Canvas coordinates are turned into world ones, and half a second lets the opacity
        // settle.
        play.Find("name").SetPosition(Camera::Main()->CanvasToWorld(place));
        play.Seconds(0.5f);
        return play.Get<WorldLabel>("name").GetColor().a;
    };
    EXPECT_EQ(opacity({960, 540}), 1);
    EXPECT_EQ(opacity({250, 50}), 0) << "its beginning lies behind the button";
    EXPECT_EQ(opacity({960, 540}), 1);
    Time::SetScale(0);
    EXPECT_EQ(opacity({250, 50}), 1);
}
