/*
 * Builds a crowd of animated figures and times their updates and their painting into a recording,
 * without a window. Each benchmark makes its own Crowd, whose constructor sets the folders and the
 * providers before it asks for the animation, and whose destructor clears the world for the next
 * one. Frame moves the clock and runs the objects; BeginPainting sets up the painter before
 * anything is painted.
 */
#include "engine/app/Time.h"
#include "engine/base/Files.h"
#include "engine/drawing/Figure.h"
#include "engine/drawing/Recording.h"
#include "engine/objects/World.h"
#include "game/presentation/ObjectSpriteAnimator.h"

#include <benchmark/benchmark.h>

#include <filesystem>

// 300 figures that walk: what their animations cost in a frame, and how long it takes to paint them, against plain
// rectangles of the same number as their parts.
namespace
{
constexpr int COUNT = 300, PARTS = 14;

// Provided for every sprite name, so that no picture has to be loaded: one square of 9 by 9 in its
// own space.
class Plain : public Sprite
{
public:
    void Paint(Painter& painter, const Matrix& toSpace, const Look& look) const override
    {
        painter.Quad(nullptr, {toSpace * Vec2{0, 0}, toSpace * Vec2{9, 0}, toSpace * Vec2{9, 9}, toSpace * Vec2{0, 9}},
                     {}, look.color);
    }
    void PaintInto(Painter&, const Box&, float, const Look&) const override {}
};

struct Crowd
{
    // Declared before the painter, which is given a reference to it in its initialiser.
    Recording recording;
    RecordingPainter painter{recording};

    Crowd()
    {
        // Linux keeps a link to the running program here. The content is looked for beside it, so
        // the working directory doesn't matter.
        auto program = std::filesystem::read_symlink("/proc/self/exe");
        Files::SetFolders(Files::DataFolder(), program.parent_path() / "content");
        Assets::Provide<Sprite>([](const std::string&) { return std::make_shared<Plain>(); });
        Figure::Provide();
        SpriteAnimation::Provide();
        auto walk = Assets::Get<SpriteAnimation>("Move_1001");
        for (int i = 0; i < COUNT; i++)
        {
            auto& object = SceneObject::Create("figure");
            // Twenty figures in a row: figure 45 stands at (5, 2).
            object.SetPosition({float(i % 20), float(i / 20)});
            object.Add<SpriteRenderer>();
            object.Add<ObjectSpriteAnimator>().Play(walk);
        }
        // One frame in advance, so that the work of the objects' first frame isn't timed.
        Frame();
    }
    ~Crowd() { World::Clear(); }

    void Frame()
    {
        Time::BeginFrame(1.0 / 60);
        World::RunFirstFrames();
        World::RunUpdates();
    }
    void BeginPainting()
    {
        painter.Begin({1920, 1080}, {0, 0, 1920, 1080});
        // 64 pixels to a unit, with y counted from the bottom: (1, 1) lands at (64, 1016).
        painter.SetSpace({64, 0, 0, -64, 0, 1080});
    }
};

void AnimateFigures(benchmark::State& state)
{
    Crowd crowd;
    for (auto _ : state)
        crowd.Frame();
}

void PaintFigures(benchmark::State& state)
{
    Crowd crowd;
    // Collected once before the loop, so that only the painting is timed.
    auto figures = World::FindAll<SpriteRenderer>();
    for (auto _ : state)
    {
        crowd.BeginPainting();
        for (auto* figure : figures)
            figure->Paint(crowd.painter);
    }
}

void PaintPlainParts(benchmark::State& state)
{
    Crowd crowd;
    Plain part;
    for (auto _ : state)
    {
        crowd.BeginPainting();
        for (int i = 0; i < COUNT * PARTS; i++)
            part.Paint(crowd.painter, {1, 0, 0, 1, float(i % 20), float(i % 15)}, {});
    }
}

BENCHMARK(AnimateFigures)->Unit(benchmark::kMicrosecond);
BENCHMARK(PaintFigures)->Unit(benchmark::kMicrosecond);
BENCHMARK(PaintPlainParts)->Unit(benchmark::kMicrosecond);
}
