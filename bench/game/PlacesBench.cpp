#include "engine/app/Application.h"
#include "engine/app/Time.h"
#include "engine/content/Templates.h"
#include "engine/drawing/Atlas.h"
#include "engine/drawing/Graphics.h"
#include "engine/drawing/SpriteRenderer.h"
#include "game/gameplay/TeamWalk.h"

#include "bench/Bench.h"

#include <SDL.h>

// A whole frame in the places of the world, while the camera moves: all has to be drawn anew.
namespace
{
void WalkThrough(benchmark::State& state, const char* scene, Vec2 from)
{
    Bench::Start();
    auto loading = SceneLoading::Start(scene);
    while (!loading->IsDone())
        Application::RunFrame(1.0 / 60);
    auto& team = World::Find<TeamWalk>()->Object();
    auto* renderer = SDL_GetRenderer(SDL_GetWindowFromID(1));
    Graphics::Show(PaintWorld);
    Atlases::FinishRequests();
    int frame = 0;
    double longest = 0;
    for (auto _ : state)
    {
        double begun = Time::RealNow();
        team.SetPosition(from + Vec2{0.05f, 0.02f} * float(std::abs(frame++ % 240 - 120)));
        Application::RunFrame(1.0 / 60);
        Graphics::Show(PaintWorld);
        uint32_t pixel;
        SDL_Rect corner{0, 0, 1, 1};
        SDL_RenderReadPixels(renderer, &corner, SDL_PIXELFORMAT_RGBA32, &pixel, 4);  // waits until all is drawn
        if (frame > 120)  // by then everything has been seen once
            longest = std::max(longest, Time::RealNow() - begun);
    }
    state.counters["longest ms"] = longest * 1000;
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

BENCHMARK(WalkOnTheBeach)->Unit(benchmark::kMillisecond)->UseRealTime();
BENCHMARK(WalkInTheVillage)->Unit(benchmark::kMillisecond)->UseRealTime();
BENCHMARK(WalkAlongTheFog)->Unit(benchmark::kMillisecond)->UseRealTime();
BENCHMARK(WalkInTheStreet)->Unit(benchmark::kMillisecond)->UseRealTime();
