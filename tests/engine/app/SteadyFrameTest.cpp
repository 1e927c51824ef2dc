/*
 * Plays a scene of ground, a labelled house, smoke, a panel and twenty turning heroes, and counts
 * the allocations of its later frames. Play advances the scene, then world and interface are
 * painted into one Recording that is reused from frame to frame. The count means something only
 * once the earlier runs have brought pictures and buffers to a steady state.
 */
#include "tests/Allocations.h"
#include "tests/Play.h"

#include "engine/drawing/Atlas.h"
#include "engine/drawing/Figure.h"
#include "engine/drawing/Recording.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/drawing/Tween.h"
#include "engine/interface/Interface.h"

// A frame in which nothing new happens must not allocate memory, as steady allocations make a game stutter.
TEST(SteadyFrame, AsksForNoMemory)
{
    Play play(
        "object camera\n    Camera size=5.5\n    CameraRig\n"
        "object land at=(-12, -8)\n    Ground map=(gggggggggggg ggggpppppggg gggppssppggg ggggg~~ggggg ggggg~~ggggg)\n"
        "object house at=(-4, 1)\n    SpriteRenderer sprite=World[pub]\n"
        "    object name at=(0, 4)\n        WorldLabel text=\"A house of many rooms\"\n"
        "object smoke at=(-3, 4)\n    Particles sprites=(Effect[smoke_puff]) rate=20 life=(1, 1)\n"
        "object screen\n    Canvas\n    object panel\n        Image sprite=Interface[panel]\n"
        "        object text\n            Label text=\"Some words on a panel\"\n");
    std::vector<SpriteRenderer*> heroes;
    for (int i = 0; i < 20; i++)
    {
        auto& hero = SceneObject::Create("hero");
        hero.SetPosition({float(i % 10) - 5, float(i / 10) - 2});
        heroes.push_back(&hero.Add<SpriteRenderer>());
        Tweens::Rotate(hero, 360, 1).SetLoops(-1);
    }
    auto figure = Assets::Get<Figure>("1001");
    auto* walk = figure->Find("Move");
    std::vector<SpriteRef> poses;
    for (int i = 0; i < walk->length; i++)
        poses.emplace_back(figure->Pose(*walk, i));

    Recording recording;
    RecordingPainter painter(recording);
    auto run = [&](int frames)
    {
        for (int frame = 0; frame < frames; frame++)
        {
            for (auto* hero : heroes)
            {
                // The remainder leads from the last pose back to the first: with 10 poses, frame 9
                // shows pose 9 mixed half and half with pose 0.
                hero->sprite = poses[size_t(frame) % poses.size()];
                hero->SetBlend(poses[size_t(frame + 1) % poses.size()], 0.5f);
            }
            play.Frames();
            painter.Begin({1280, 720}, {0, 0, 1280, 720});
            painter.SetSpace(Graphics::CanvasToPixels());
            PaintWorld(painter);
            painter.SetSpace(Graphics::CanvasToPixels());
            Interface::Paint(painter);
        }
    };
    // The order matters: two frames ask for what the scene needs, the requests are finished, and
    // 200 more frames take up the first-time work that would otherwise be counted below.
    run(2);
    Atlases::FinishRequests();
    run(200);
    // More than 800 corners, ten quads for each of twenty heroes, show that something was painted;
    // an empty recording would pass the count too.
    EXPECT_GT(recording.corners.size(), 20u * 10 * 4);
    int64_t before = AllocationCount();
    run(100);
    EXPECT_EQ(AllocationCount() - before, 0);
}
