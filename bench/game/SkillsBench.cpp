#include "engine/app/Application.h"
#include "engine/base/Random.h"
#include "engine/content/Templates.h"
#include "engine/drawing/Atlas.h"
#include "game/entities/EntitiesManager.h"
#include "game/entities/HeroEntity.h"
#include "game/gameplay/Arena.h"
#include "game/gameplay/GameplayDataManager.h"
#include "game/skills/SkillModel.h"

#include "bench/Bench.h"

#include <chrono>

int64_t AllocationCount();

// In the middle of 60 enemies, all five heroes of a team cast their skills every three seconds. Six teams show the
// skills of all heroes.
namespace
{
constexpr int ROUND = 180, ROUNDS = 4;  // frames
constexpr size_t TEAM = 5;
constexpr std::array HEROES{"1001", "1002", "1003", "1004", "1005", "1006", "1007", "1008", "1009",
                            "1010", "1011", "1012", "1013", "1014", "1015", "1016", "1017", "1018",
                            "1019", "1020", "1021", "1022", "1023", "1024", "1027", "1039"};

void Raise(size_t team)
{
    Bench::Start();
    Random::Seed(1);
    auto loading = SceneLoading::Start("ArenaBench");
    while (!loading->IsDone() || !GameplayDataManager::Instance().IsDataLoaded())
        Application::RunFrame(1.0 / 60);
    auto& arena = *World::Find<Arena>();
    arena.sight = 1000;
    arena.heroLevel = 12;
    arena.heroes.clear();
    for (size_t i = 0; i < TEAM; i++)
        arena.heroes.emplace_back(HEROES[(team * TEAM + i) % HEROES.size()]);
    arena.enemies = {{"2001", 24, 12}, {"2002", 12, 12}, {"2003", 12, 12}, {"2006", 12, 12}};
    auto begun = arena.Begin();
    while (!begun.IsDone())
        Application::RunFrame(1.0 / 60);
    Bench::ShowFrame();
    Atlases::FinishRequests();
    for (int i = 0; i < 2 * ROUND; i++)  // until the enemies surround the team
        Application::RunFrame(1.0 / 60);
}

void LetAllCast()
{
    for (auto* hero : EntitiesManager::Instance().Heroes())
    {
        hero->Model().RestoreHp();
        hero->StopActionByAllMeans();
        for (auto& skill : hero->Model().SkillModels())
        {
            skill->isAutoRefreshCoolDown = true;
            skill->BeginRecharge();
            for (int i = 0; i < skill->row->attackCountTrigger; i++)
                skill->CountAttack();
        }
    }
}

// The same fight runs several times. Other programs slow a frame down now and then, but hardly the same frame each
// time: so each frame counts with its quickest run, and the result is the slowest of these frames.
void CastAtOnce(benchmark::State& state)
{
    using Clock = std::chrono::steady_clock;
    constexpr size_t FRAMES = size_t(ROUND * ROUNDS);
    std::vector<double> quickest(FRAMES, 1e6);
    size_t frame = 0;
    for (auto _ : state)
    {
        if (frame == 0)
            Raise(size_t(state.range(0)));
        auto begun = Clock::now();
        if (frame % ROUND == 0)
            LetAllCast();
        Application::RunFrame(1.0 / 60);
        Bench::ShowFrame();
        double time = std::chrono::duration<double>(Clock::now() - begun).count();
        quickest[frame] = std::min(quickest[frame], time * 1000);
        frame = (frame + 1) % FRAMES;
        state.SetIterationTime(time);
    }
    state.counters["dearest ms"] = *std::ranges::max_element(quickest);
    Application::Clear();
}

// The same without drawing. A frame's allocations must not grow as the fight goes on.
void CastAtOnceLogic(benchmark::State& state)
{
    Raise(size_t(state.range(0)));
    std::vector<double> allocations;  // per frame, for each round
    double longest = 0;
    int64_t frame = 0, before = 0;
    for (auto _ : state)
    {
        if (frame++ % ROUND == 0)
        {
            if (frame > 1)
                allocations.push_back(double(AllocationCount() - before) / ROUND);
            before = AllocationCount();
            LetAllCast();
        }
        double begun = Bench::MillisecondsOfWork();
        Application::RunFrame(1.0 / 60);
        longest = std::max(longest, Bench::MillisecondsOfWork() - begun);
    }
    state.counters["longest ms"] = longest;
    state.counters["allocations first"] = allocations.front();
    state.counters["allocations last"] = allocations.back();
    Application::Clear();
}

BENCHMARK(CastAtOnce)
    ->ArgName("team")
    ->DenseRange(0, 5)
    ->Unit(benchmark::kMillisecond)
    ->UseManualTime()
    ->Iterations(5 * ROUND * ROUNDS);
BENCHMARK(CastAtOnceLogic)
    ->ArgName("team")
    ->DenseRange(0, 5)
    ->Unit(benchmark::kMicrosecond)
    ->Iterations(20 * ROUND + 1);
}
