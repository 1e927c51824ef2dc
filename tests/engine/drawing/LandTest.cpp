/*
 * Checks pictures of the world by their colours: ground, fog, dusk and lamps, particles and
 * trails, and how long their textures are kept. The tests add objects as text to a scene with one
 * camera, let time pass where needed and look at the colour of a place in the world. Reading a
 * colour paints the scene as it is at that moment, so changes to objects show in the next reading.
 * Particles and textures are also examined directly.
 */
#include "engine/drawing/Atlas.h"
#include "engine/drawing/Camera.h"
#include "engine/drawing/FogLayer.h"
#include "engine/drawing/Ground.h"
#include "engine/drawing/Particles.h"
#include "engine/drawing/Trail.h"
#include "engine/drawing/Tween.h"

#include "tests/Play.h"

namespace
{
struct Land : testing::Test
{
    Play play;
    // The camera sees 4 units up and down and 4 * 16 / 9 = 7.1 to each side, so x from -3.1 to
    // 11.1 and y from -1 to 7. Places to be read must lie in there.
    Land() { play.Add("object camera at=(4, 3)\n    Camera size=4\n"); }

    // Goes from world to canvas to pixels, and cuts the fractions off. The result is a single
    // pixel, so places should keep away from borders between colours.
    Color At(Vec2 world)
    {
        Vec2 pixel = Graphics::CanvasToPixels() * Camera::Main()->WorldToCanvas(world);
        return play.Picture().At(int(pixel.x), int(pixel.y));
    }
    static float Brightness(Color color) { return (color.r + color.g + color.b) / 3; }
};

MATCHER_P(IsMostly, channel, "")
{
    // Red and green must be strictly stronger than their rivals. A tie can fall through to blue,
    // so grey and black count as blue too.
    std::string strongest = arg.r > arg.g && arg.r > arg.b ? "red" : arg.g > arg.b ? "green" : "blue";
    return strongest == channel;
}
}

TEST_F(Land, GroundsReachHalfwayToTheNextCorner)
{
    // Signs stand 2 units apart, so the second column is at x = 2 and grass gives way to water
    // halfway, at x = 1. Likewise the change between y = 0 and y = 2 comes at 1: 0.4 is still
    // green, 1.6 already blue. Five columns end at x = 8.
    play.Add("object land\n"
             "    Ground map=(ggggg, g~~~g, g~~~g, ggggg)\n");
    EXPECT_THAT(At({0.5f, 3}), IsMostly("green"));
    EXPECT_THAT(At({4, 3}), IsMostly("blue"));
    EXPECT_THAT(At({2, 3}), IsMostly("blue"));  // the corner itself
    EXPECT_THAT(At({4, 0.4f}), IsMostly("green"));
    EXPECT_THAT(At({4, 1.6f}), IsMostly("blue"));
    EXPECT_EQ(Brightness(At({9, 3})), 0);  // nothing beyond the map
    play.Add("object bad\n    Ground map=(gg, gx)\n");
    // A wrong sign must be reported exactly once, and taking the errors shows that there were no
    // others.
    EXPECT_THAT(play.TakeErrors(), testing::ElementsAre(testing::HasSubstr("no ground has the sign x")));
}

TEST_F(Land, FogHidesItsAreaUntilItIsLifted)
{
    play.Add("object land\n    Ground map=(ggggg, ggggg, ggggg, ggggg)\n");
    auto& fog = play.Add("object fog\n    FogLayer outline=((4, -4), (4, 9), (20, 9), (20, -4))\n");
    EXPECT_THAT(At({7, 3}), IsMostly("blue"));
    EXPECT_THAT(At({1, 3}), IsMostly("green"));
    // Close to the fog's edge at x = 4, where a thinner can be compared with the brightness before
    // it came.
    float cloud = Brightness(At({4.6f, 3}));
    play.Add("object somebody at=(4.4, 2)\n    FogThinner\n");
    EXPECT_LT(Brightness(At({4.6f, 3})), cloud - 0.1f);
    play.Add("object body at=(4.4, 2)\n    SpriteRenderer sprite=World[pub]\n");
    // The red is measured while the fog is there, and again after it has faded, to show that the
    // fog does not tint the body.
    float red = At({4.4f, 2.9f}).r;
    Tweens::Fade(fog, 0, 0.5f);
    play.Seconds(0.6f);
    EXPECT_THAT(At({7, 3}), IsMostly("green"));
    EXPECT_NEAR(At({4.4f, 2.9f}).r, red, 0.02f) << "whoever stands at its edge is seen as ever";
}

TEST_F(Land, LampsBrightenTheDark)
{
    play.Add("object land\n    Ground map=(wwwww, wwwww, wwwww, wwwww)\n");
    float day = Brightness(At({2, 3}));
    auto& night = play.Add("object night\n    Dusk colors=(#404040)\n");
    // #40 is 64 of 255, so about a quarter of the daylight is left.
    EXPECT_NEAR(Brightness(At({2, 3})), day / 4, 0.02f);
    auto& lamp = play.Add("object lamp at=(2, 3)\n    Lamp reach=2 flicker=0\n");
    EXPECT_GT(Brightness(At({2.2f, 3.2f})), day * 0.7f);
    // Four units from the lamp, twice its reach, the dusk must be unchanged.
    EXPECT_NEAR(Brightness(At({6, 3})), day / 4, 0.02f);
    lamp.SetActive(false);
    EXPECT_NEAR(Brightness(At({2, 3})), day / 4, 0.02f);
    // An alpha of 0 takes the dusk away altogether, and the full daylight returns.
    night.Get<IColored>()->SetColor({1, 1, 1, 0});
    EXPECT_NEAR(Brightness(At({2, 3})), day, 0.02f);
}

TEST_F(Land, ParticlesComeAndGo)
{
    auto& fountain =
        play.Add("object fountain at=(3, 3) scale=(2, 2)\n"
                 "    Particles sprites=(Effect[star]) rate=10 burst=5 duration=1 life=(0.5, 0.5) speed=(1, 1)\n"
                 "        direction=0 spread=0 most=8\n");
    auto& particles = *fountain.Get<Particles>();
    play.Frames(2);
    EXPECT_EQ(particles.Live().size(), 5u);
    EXPECT_NEAR(particles.Live()[0].speed.x, 2, 1e-3f);  // scaled like the particles' object
    // Moved by hand to show that a particle goes on from where it is, here to the right of x = 8.
    particles.Live()[0].position = {8, 8};
    // The burst of 5 lives for 0.5 seconds and is still there. At a rate of 10, about 4 more join
    // it, which would make 9, but `most` stops at 8.
    play.Seconds(0.4f);
    EXPECT_EQ(particles.Live().size(), 8u);
    EXPECT_GT(particles.Live()[0].position.x, 8);
    // With time standing still, a whole second neither ages particles nor adds new ones.
    Time::SetScale(0);
    play.Seconds(1);
    EXPECT_EQ(particles.Live().size(), 8u);
    Time::SetScale(1);
    // After the duration of 1 second, the last particles need another 0.5 to die, so 1.6 is enough
    // for both.
    play.Seconds(1.6f);
    EXPECT_FALSE(particles.IsPlaying());
    EXPECT_TRUE(particles.Live().empty());
    // Switching the object off and on starts the effect afresh, with its burst.
    fountain.SetActive(false);
    fountain.SetActive(true);
    play.Frames(2);
    EXPECT_EQ(particles.Live().size(), 5u);
}

TEST_F(Land, ATrailFollowsAndFades)
{
    auto& comet = play.Add("object comet at=(1, 3)\n    Trail width=1 seconds=0.5 colors=(#ff0000, #ff0000)\n");
    // Ends at x = 1 + 0.25 * 11 = 3.75. The trail must therefore cover x = 3, while 4.5 is still
    // ahead of the comet.
    for (int i = 0; i < 12; i++)
    {
        comet.SetPosition({1 + 0.25f * float(i), 3});
        play.Frames();
    }
    EXPECT_THAT(At({3, 3}), IsMostly("red"));
    EXPECT_EQ(Brightness(At({4.5f, 3})), 0);
    play.Seconds(0.6f);
    EXPECT_EQ(Brightness(At({3, 3})), 0);
}

TEST_F(Land, WhatWasDrawnOnceFollowsTheMapTheColourAndTheView)
{
    auto& land =
        play.Get<Ground>(play.Add("object land\n    Ground map=(ggggggggg, ggggggggg, ggggggggg, ggggggggg)\n").Name());
    auto& camera = play.Find("camera");
    auto picture = play.Picture();
    auto later = play.Picture();  // drawn from stored pieces
    int differs = 0;
    for (size_t i = 0; i < picture.rgba.size(); i++)
        differs = std::max(differs, std::abs(picture.rgba[i] - later.rgba[i]));
    // Stored pieces may differ a little by rounding, up to 8 of 255 in a channel.
    EXPECT_LE(differs, 8);

    // The map is changed in place, without any call that tells of it. Water in columns 3 and 4, at
    // x = 6 and 8, reaches from 5 to 9.
    land.map[1] = "ggg~~gggg";
    land.map[2] = "ggg~~gggg";
    EXPECT_THAT(At({7, 3}), IsMostly("blue"));
    camera.SetPosition({9, 3});
    EXPECT_THAT(At({7, 3}), IsMostly("blue"));
    // x = 14 came into view only when the camera moved: the picture ended at 11.1 before and
    // reaches 16.1 now.
    EXPECT_THAT(At({14, 3}), IsMostly("green"));
    land.color = {1, 0, 0, 1};
    play.Picture();
    EXPECT_THAT(At({14, 3}), IsMostly("red"));
}

TEST_F(Land, EffectsStayAsLongAsTheirScene)
{
    play.Add("object mark at=(4, 3)\n    SpriteRenderer sprite=Effect[warn_circle]\n"
             "object tree at=(4, 3)\n    SpriteRenderer sprite=World[signpost]\n");
    play.Picture();
    play.Find("mark").SetActive(false);
    play.Find("tree").SetActive(false);
    auto areThere = [&]
    {
        // Both objects are hidden by now, so these frames pass without either picture being seen.
        // Many calls of ReleaseUnseen follow, so that the result does not hang on how much a
        // single one lets go.
        play.Frames(602);  // a boss's skill recharges for 9 to 14 seconds
        for (int i = 0; i < 100; i++)
            Atlases::ReleaseUnseen();
        auto* mark = Atlases::Find("Effect[warn_circle]")->versions[0].file.get();
        auto* tree = Atlases::Find("World[signpost]")->versions[0].file.get();
        return std::pair(mark->isAskedFor, tree->isAskedFor);
    };
    Atlases::ReleaseUnseen();
    // The effect is kept although nobody shows it, and the signpost is let go. Only the change of
    // scene releases the effect as well.
    EXPECT_EQ(areThere(), std::pair(true, false));
    play.LoadScene("Gallery");
    EXPECT_EQ(areThere(), std::pair(false, false));
}
