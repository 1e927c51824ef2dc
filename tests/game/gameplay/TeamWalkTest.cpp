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
    EXPECT_NEAR(team.Position().x, 3.2f, 0.05f);
    Steer(play, {-1, 0}, 2);
    EXPECT_NEAR(team.Position().x, -1, 0.1f);
}
