/*
 * Sends the same Ping to ten handlers, once directly and once through Messenger. The handlers do
 * the same addition in both, so the difference is the messenger's own cost.
 */
#include "game/core/Messenger.h"

#include <benchmark/benchmark.h>

// A message to ten handlers, against ten direct calls of std::function. It may cost twice as much.
namespace
{
constexpr int HANDLERS = 10;

struct Ping
{
    int number;
};

void DirectCalls(benchmark::State& state)
{
    int sum = 0;
    std::vector<std::function<void(const Ping&)>> handlers(HANDLERS, [&sum](const Ping& ping) { sum += ping.number; });
    for (auto _ : state)
    {
        for (auto& handler : handlers)
            handler(Ping{1});
        // Keeps the compiler from dropping the additions, whose sum is otherwise unused.
        benchmark::DoNotOptimize(sum);
    }
}

void Publishing(benchmark::State& state)
{
    int sum = 0;
    // Declared after sum, so the registries are destroyed before the variable their handlers write
    // to.
    std::vector<MessageRegistry> registries;
    for (int i = 0; i < HANDLERS; i++)
        registries.push_back(Messenger::Subscribe<Ping>([&sum](const Ping& ping) { sum += ping.number; }));
    for (auto _ : state)
    {
        Messenger::Publish(Ping{1});
        benchmark::DoNotOptimize(sum);
    }
}
}

BENCHMARK(DirectCalls);
BENCHMARK(Publishing);
