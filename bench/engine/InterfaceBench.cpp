/*
 * Times laying out and recording an interface of 960 pictures, and recording as many bare
 * rectangles. Both use the one shared painter, which Begin sets to the same view at the start of
 * each iteration. Only the interface creates objects, and it clears the world when it is done.
 */
#include "engine/drawing/Recording.h"
#include "engine/interface/Canvas.h"
#include "engine/interface/Image.h"
#include "engine/interface/Interface.h"
#include "engine/objects/World.h"

#include <benchmark/benchmark.h>

// A busy screen at rest, 40 panels with 24 pictures each, against the same rectangles painted one after the other.
namespace
{
constexpr int PANELS = 40, PICTURES = 24;

Recording s_recording;
// Defined after the recording it refers to, as statics of one file are initialised in order.
RecordingPainter s_painter(s_recording);

void Begin()
{
    s_painter.Begin({1920, 1080}, {0, 0, 1920, 1080});
    // One unit is one pixel, with y counted upwards: y = 200 lands at 880.
    s_painter.SetSpace({1, 0, 0, -1, 0, 1080});
}

void PaintInterface(benchmark::State& state)
{
    auto& screen = SceneObject::Create("screen");
    screen.Add<Canvas>();
    for (int p = 0; p < PANELS; p++)
    {
        auto& panel = SceneObject::Create("panel", &screen);
        // Eight panels in a row, 40 apart: panel 13 has its place at (200, 40).
        panel.Add<RectTransform>().SetPlace({float(p % 8 * 40), float(p / 8 * 40)});
        for (int i = 0; i < PICTURES; i++)
        {
            auto& picture = SceneObject::Create("picture", &panel);
            picture.Add<RectTransform>().SetPlace({float(i), float(i)});
            picture.Add<Image>();
        }
    }
    for (auto _ : state)
    {
        // Timed as well, although nothing has moved since the last iteration.
        Interface::LayOut();
        Begin();
        Interface::Paint(s_painter);
    }
    World::Clear();
}

void PaintRectangles(benchmark::State& state)
{
    for (auto _ : state)
    {
        Begin();
        for (int i = 0; i < PANELS * PICTURES; i++)
            s_painter.Rectangle({{float(i), 200}, {100, 100}}, {});
    }
}

BENCHMARK(PaintInterface)->Unit(benchmark::kMicrosecond);
BENCHMARK(PaintRectangles)->Unit(benchmark::kMicrosecond);
}
