/*
 * Pushes raw stick events into a play and then measures where the team, its hero and the camera
 * have come to. The local Steer sends Down, Move and Up and lets the play run after each, so the
 * positions are read once the stick is free. One test builds a small land with a wall and a river,
 * while the others load game scenes and compare against land boxes or the positions of houses.
 */
#include "game/gameplay/TeamWalk.h"

#include "engine/drawing/Camera.h"
#include "engine/drawing/SpriteRenderer.h"
#include "tests/Play.h"

namespace
{
// The stick is held to one side for a while.
void Steer(Play& play, Vec2 way, float seconds)
{
    Input::Push({Input::Event::Type::Down, {300, 300}});
    play.Frames();
    // The place of the Down event is the stick's middle and the offset gives the direction: way
    // {0, 1} moves the finger from {300, 300} to {300, 400}.
    Input::Push({Input::Event::Type::Move, Vec2{300, 300} + way * 100});
    play.Seconds(seconds);
    Input::Push({Input::Event::Type::Up, Vec2{300, 300} + way * 100});
    play.Frames();
}
}

TEST(TeamWalk, TheStickLeadsTheHeroesAndTheCamera)
{
    for (const char* scene : {"WorldMap", "TutorialMap"})
    {
        Play play;
        play.LoadScene(scene);
        play.Frames(2);
        auto& team = play.Get<TeamWalk>().Object();
        auto& hero = play.Find("1001");
        auto& camera = play.Get<Camera>().Object();
        Vec2 start = team.Position();
        EXPECT_LT(Distance(camera.Position(), start), 0.5f) << scene;

        Steer(play, {0, 1}, 1);
        EXPECT_NEAR(Distance(team.Position(), start + Vec2{0, 4}), 0, 0.3f) << scene;
        Steer(play, {1, 0}, 0.3f);
        EXPECT_TRUE(hero.Get<SpriteRenderer>()->flip) << scene;
        // The hero and the camera trail behind the team, so they get a second to catch up before
        // the narrow limit of 0.1 applies.
        play.Seconds(1);
        EXPECT_LT(Distance(hero.Position(), team.Position()), 0.1f) << scene;
        EXPECT_LT(Distance(camera.Position(), team.Position()), 0.1f) << scene;
    }
}

TEST(TeamWalk, WallsAndWaterEndTheWay)
{
    Play play("object camera\n"
              "    Camera\n"
              "object land at=(-10, -10)\n"
              "    Ground map=(gggg~gggggg\n"
              "        gggg~gggggg\n"
              "        gggg~gggggg\n"
              "        gggg~gggggg\n"
              "        gggg~gggggg\n"
              "        gggg~gggggg\n"
              "        gggg~gggggg)\n"
              "use wall at=(4, -4)\n"
              "    BoxCollider2D size=(1, 10)\n"
              "use team at=(1, -4)\n"
              "object screen\n"
              "    Canvas\n"
              "    InputManager joystick=joystick\n"
              "    use joystick\n");
    auto& team = play.Find("team");
    Steer(play, {1, 0}, 2);
    // The wall is 1 wide around x = 4, so its near face is at 3.5 and the team stops 0.3 before
    // it.
    EXPECT_NEAR(team.Position().x, 3.2f, 0.05f);
    Steer(play, {-1, 0}, 2);
    // Map signs lie 2 units apart: the river in column 4 is centred on -10 + 4 * 2 = -2, which
    // puts its near edge at -1.
    EXPECT_NEAR(team.Position().x, -1, 0.1f);
}

// Wherever the stick points, and for however long.
TEST(TeamWalk, NobodyLeavesTheLand)
{
    struct Place
    {
        const char* scene;
        Box land;
    };
    for (auto& [scene, land] : {Place{"WorldMap", {{36, 0}, {36, 72}}}, Place{"TutorialMap", {{4, -2}, {28, 46}}}})
    {
        Play play;
        play.LoadScene(scene);
        auto& team = play.Get<TeamWalk>().Object();
        Box drawn = play.Get<Ground>().Bounds().Grown(0.01f);
        auto& camera = play.Get<Camera>();
        // At this speed a leg of 3 seconds can cover 36 units, enough to press the team against
        // the land's edges.
        play.Get<TeamWalk>().speed = 12;
        Vec2 reached = team.Position();
        for (float way : {90, 90, 0, 90, 180, 250, 180, 80, 0, 300, 340, 90, 200, 270, 180, 270, 0, 270, 180})
        {
            Steer(play, Rotate({1, 0}, way), 3);
            Vec2 at = team.Position();
            EXPECT_TRUE(land.Contains(at)) << scene << " " << at.x << " " << at.y;
            Box seen = camera.VisibleArea();
            EXPECT_TRUE(drawn.Contains(seen.min) && drawn.Contains(seen.Max())) << scene;
            reached.y = std::max(reached.y, at.y);
        }
        EXPECT_GT(reached.y, land.Centre().y) << scene;  // the way north is open
    }
}

TEST(TeamWalk, HousesStandInTheWay)
{
    Play play;
    play.LoadScene("WorldMap");
    auto& team = play.Get<TeamWalk>().Object();
    for (const char* house : {"Pub", "StorageFirst", "GuardianStatue"})
    {
        Vec2 door = play.Find(house).Position();
        team.SetPosition(door - Vec2{0, 1.5f});
        Steer(play, {0, 1}, 2);
        EXPECT_NEAR(team.Position().y, door.y - 0.3f, 0.1f) << house;
    }
}
