/*
 * Times 10,000 conditions that stay false, tested once per iteration, first through plain
 * functions and then by waiting tasks. Waiting starts the tasks through the function it is given;
 * then each iteration moves the clock and lets the waiting tasks be tested.
 */
#include "engine/app/Time.h"

#include <benchmark/benchmark.h>

// A frame's test of tasks that go on waiting, against a loop over as many std::function. It may cost four times as
// much.
namespace
{
constexpr int COUNT = 10000;

struct Thing
{
    bool isReady = false;
};

void Functions(benchmark::State& state)
{
    std::vector<Thing> things(COUNT);
    std::vector<std::function<bool()>> functions;
    // The vector doesn't grow any more, so the captured references stay valid.
    for (auto& thing : things)
        functions.push_back([&thing] { return thing.isReady; });
    for (auto _ : state)
    {
        int ready = 0;
        for (auto& function : functions)
            ready += function();
        benchmark::DoNotOptimize(ready);
    }
}

Task<> WaitForTime(CancelToken token)
{
    co_await Delay(1'000'000'000, token);
}
Task<> WaitForThing(Thing& thing, CancelToken token)
{
    co_await Until([&] { return thing.isReady; }, token);
}

template<class F> void Waiting(benchmark::State& state, F start)
{
    std::vector<Thing> things(COUNT);
    std::vector<CancelSource> sources(COUNT);
    // Each token listens to two sources, some of them shared: task 7 has the sources 7 and 3.
    for (size_t i = 0; i < COUNT; i++)
        start(things[i], CancelToken::Either(sources[i].Token(), sources[i / 2].Token()));
    for (auto _ : state)
    {
        Time::BeginFrame(0.001);
        Tasks::RunWaiting();
    }
    // The tasks refer to the things above, so they have to be gone before the vector is destroyed.
    Tasks::UnwindAll();
    Time::Reset();
}

void WaitingForTime(benchmark::State& state)
{
    Waiting(state, [](Thing&, CancelToken token) { WaitForTime(token).Forget(); });
}

void WaitingForConditions(benchmark::State& state)
{
    Waiting(state, [](Thing& thing, CancelToken token) { WaitForThing(thing, token).Forget(); });
}
}

BENCHMARK(Functions)->Unit(benchmark::kMicrosecond);
BENCHMARK(WaitingForTime)->Unit(benchmark::kMicrosecond);
BENCHMARK(WaitingForConditions)->Unit(benchmark::kMicrosecond);
