#include "engine/app/Application.h"
#include "engine/app/Time.h"
#include "engine/content/Templates.h"
#include "engine/drawing/Atlas.h"
#include "engine/drawing/Camera.h"
#include "engine/drawing/Graphics.h"
#include "engine/drawing/Recording.h"
#include "engine/drawing/SpriteRenderer.h"
#include "game/entities/EntitiesManager.h"
#include "game/entities/HeroEntity.h"
#include "game/gameplay/WorldMapManager.h"

#include "bench/Bench.h"

#include <fstream>

namespace
{
using Bench::MillisecondsOfWork;

double Megabytes()
{
    long pages = 0, resident = 0;
    std::ifstream("/proc/self/statm") >> pages >> resident;
    return double(resident) * 4096 / 1e6;
}

// A hero who can't die walks through the whole valley: chunks appear, fill with life and go, and every enemy that sees
// him follows. The pictures are only recorded, because drawing ten thousand of them takes half an hour on a busy
// processor.
void WalkThroughTheValley(benchmark::State& state)
{
    Bench::Start();
    Time::CountByFrames(false);  // work that is spread over several frames needs the real clock
    auto loading = SceneLoading::Start("WorldMap");
    while (!loading->IsDone() || EntitiesManager::Instance().Heroes().empty())
        Application::RunFrame(1.0 / 60);
    auto& rig = *World::Find<CameraRig>();
    rig.SetEnabled(false);
    auto& leader = *EntitiesManager::Instance().Heroes().front();
    leader.Hero().BuffStat(StatType::HealthPoint, 1e9f, StatModifyType::BaseBonus);
    const std::vector<Vec2> way = {{54, 18},  {54, 54}, {126, 54}, {54, 54}, {54, 90},  {126, 90}, {126, 126},
                                   {54, 126}, {54, 54}, {18, 54},  {18, 18}, {18, 126}, {18, 54},  {54, 54}};
    Recording recording;
    RecordingPainter painter(recording);
    double longest = 0, most = 0;
    for (auto _ : state)
        for (size_t i = 1; i < way.size(); i++)
            for (float gone = 0, length = Distance(way[i - 1], way[i]); gone < length; gone += 4.0f / 60)
            {
                Vec2 at = Lerp(way[i - 1], way[i], gone / length);
                rig.PlaceAt(at);
                leader.PlaceAt(at);
                double begun = MillisecondsOfWork();
                Application::RunFrame(1.0 / 60);
                painter.Begin({1280, 720}, {0, 0, 1280, 720});
                painter.SetSpace(Graphics::CanvasToPixels());
                PaintWorld(painter);
                if (Atlases::AreComplete())  // in a window, pictures are loaded beside the frames
                    longest = std::max(longest, MillisecondsOfWork() - begun);
                Atlases::ReleaseUnseen();
                most = std::max(most, Megabytes());
            }
    state.counters["longest ms"] = longest;
    state.counters["most MB"] = most;
    state.counters["MB at the end"] = Megabytes();
    state.counters["enemies"] = double(EntitiesManager::Instance().EnemyModels().size());
    Application::Clear();
}
}

BENCHMARK(WalkThroughTheValley)->Unit(benchmark::kSecond)->UseRealTime()->Iterations(1);
