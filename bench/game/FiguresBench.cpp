/*
 * Times figures in the started game: a frame of its logic, and the painting of the world into a
 * recording. Raise builds the scene and draws it once, so that the atlases are there before the
 * timing, and both benchmarks that use it clear the application afterwards. The plain rectangles
 * need only a painter.
 */
#include "engine/app/Application.h"
#include "engine/drawing/Atlas.h"
#include "engine/drawing/Camera.h"
#include "engine/drawing/Graphics.h"
#include "engine/drawing/Recording.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/drawing/Tween.h"
#include "engine/objects/World.h"
#include "engine/physics/Physics2D.h"
#include "game/presentation/ObjectSpriteAnimator.h"

#include "bench/Bench.h"

// 300 walking figures with colliders: the cost of a frame's logic and of painting the figures, against as many plain
// rectangles as the figures have parts.
namespace
{
constexpr int FIGURES = 300;

void Raise()
{
    Bench::Start();
    SceneObject::Create("camera").Add<Camera>();
    // Comes after Start, which loads the layers again on later calls. Neighbours in a row are 0.7
    // apart with a radius of 0.4 each, so their circles overlap.
    Physics2D::SetLayersMeet(0, 0, true);
    for (int i = 0; i < FIGURES; i++)
    {
        auto& object = SceneObject::Create("figure");
        // Rows of 25 figures: figure 60 is in column 10 and row 2, at (-1.4, -3.4).
        object.SetPosition({float(i % 25) * 0.7f - 8.4f, float(i / 25) * 0.8f - 5});
        object.Add<CircleCollider2D>().radius = 0.4f;
        Tweens::Move(object, object.Position() + Vec2{1, 0}, 1).SetLoops(-1);
        auto& renderer = object.Add<SpriteRenderer>();
        auto& animator = object.Add<ObjectSpriteAnimator>();
        animator.spriteRenderer = renderer;
        animator.Play(Assets::Get<SpriteAnimation>(i % 2 ? "Move_1001" : "Move_2002"));
    }
    Application::RunFrame(1.0 / 60);
    Graphics::Show(PaintWorld);
    Atlases::FinishRequests();
}

void AnimateFigures(benchmark::State& state)
{
    Raise();
    for (auto _ : state)
        Application::RunFrame(1.0 / 60);
    Application::Clear();
}

void PaintFigures(benchmark::State& state)
{
    Raise();
    Recording recording;
    RecordingPainter painter(recording);
    for (auto _ : state)
    {
        painter.Begin({1280, 720}, {0, 0, 1280, 720});
        PaintWorld(painter);
    }
    // A quad has four corners, so 3,000 corners count as 750 quads.
    state.counters["quads"] = double(recording.corners.size()) / 4;
    Application::Clear();
}

void PaintPlainParts(benchmark::State& state)
{
    Recording recording;
    RecordingPainter painter(recording);
    for (auto _ : state)
    {
        painter.Begin({1280, 720}, {0, 0, 1280, 720});
        // 300 * 25 / 2 = 3,750 rectangles, or 12.5 for a figure; multiplying first keeps the half.
        // The furthest places are x = 995 and y = 596, so all of them lie inside the picture.
        for (int i = 0; i < FIGURES * 25 / 2; i++)
            painter.Rectangle({{float(i % 200) * 5, float(i % 150) * 4}, {9, 9}}, {});
    }
}

BENCHMARK(AnimateFigures)->Unit(benchmark::kMicrosecond);
BENCHMARK(PaintFigures)->Unit(benchmark::kMicrosecond);
BENCHMARK(PaintPlainParts)->Unit(benchmark::kMicrosecond);
}
