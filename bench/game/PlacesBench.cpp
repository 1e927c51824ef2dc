/*
 * Moves the camera to and fro through a loaded scene and times each frame from the game's logic to
 * the finished picture. WalkThrough does all the work; the benchmarks below it differ only in the
 * scene and the starting point. It loads the scene, places the camera by hand, draws some frames
 * untimed and then measures. One frame number runs on through both loops, so the camera doesn't
 * jump when the timing begins.
 */
#include "engine/app/Application.h"
#include "engine/content/Templates.h"
#include "engine/drawing/Atlas.h"
#include "engine/drawing/Camera.h"
#include "engine/drawing/Graphics.h"
#include "engine/drawing/SpriteRenderer.h"

#include "bench/Bench.h"

#include <SDL.h>
#include <chrono>

// A whole frame in the places of the world, while the camera moves: all has to be drawn anew.
namespace
{
void WalkThrough(benchmark::State& state, const char* scene, Vec2 from)
{
    Bench::Start();
    auto loading = SceneLoading::Start(scene);
    while (!loading->IsDone())
        Application::RunFrame(1.0 / 60);
    auto& rig = *World::Find<CameraRig>();
    // Switched off so that the rig doesn't move the camera by itself; show places it for each
    // frame.
    rig.SetEnabled(false);
    auto* renderer = SDL_GetRenderer(SDL_GetWindowFromID(1));
    Graphics::Show(PaintWorld);
    Atlases::FinishRequests();
    auto show = [&](int frame)
    {
        // The factor falls from 120 at frame 0 to 0 at frame 120 and climbs again until frame 240.
        // Frame 150 gives 30, which is a shift of (1.5, 0.6); the greatest is (6, 2.4).
        rig.PlaceAt(from + Vec2{0.05f, 0.02f} * float(std::abs(frame % 240 - 120)));
        Application::RunFrame(1.0 / 60);
        Graphics::Show(PaintWorld);
        uint32_t pixel;
        SDL_Rect corner{0, 0, 1, 1};
        SDL_RenderReadPixels(renderer, &corner, SDL_PIXELFORMAT_RGBA32, &pixel, 4);  // waits until all is drawn
    };
    int frame = 0;
    // 120 frames lead along the whole stretch one way, and the way back passes the same places.
    while (frame < 120)  // until every picture has been loaded and drawn once
        show(frame++);
    using Clock = std::chrono::steady_clock;  // the game's own goes by frames here
    Clock::duration longest{};
    for (auto _ : state)
    {
        auto begun = Clock::now();
        show(frame++);
        longest = std::max(longest, Clock::now() - begun);
    }
    // Converted to a fraction of milliseconds, so nothing is cut off.
    state.counters["longest ms"] = std::chrono::duration<double, std::milli>(longest).count();
    Application::Clear();
}
void WalkOnTheBeach(benchmark::State& state)
{
    WalkThrough(state, "WorldMap", {54, 8});
}
void WalkInTheVillage(benchmark::State& state)
{
    WalkThrough(state, "WorldMap", {48, 57});
}
void WalkAlongTheFog(benchmark::State& state)
{
    WalkThrough(state, "WorldMap", {66, 56});
}
void WalkInTheStreet(benchmark::State& state)
{
    WalkThrough(state, "TutorialMap", {17, 18});
}
}

// Real time also counts the waiting for other threads, which this thread's processor time would
// leave out.
BENCHMARK(WalkOnTheBeach)->Unit(benchmark::kMillisecond)->UseRealTime();
BENCHMARK(WalkInTheVillage)->Unit(benchmark::kMillisecond)->UseRealTime();
BENCHMARK(WalkAlongTheFog)->Unit(benchmark::kMillisecond)->UseRealTime();
BENCHMARK(WalkInTheStreet)->Unit(benchmark::kMillisecond)->UseRealTime();
