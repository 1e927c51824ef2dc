#include "engine/objects/World.h"

#include <benchmark/benchmark.h>

// The cost of taking a body with ten parts from a pool and putting it back, against building it anew.
namespace
{
SceneObject& Build()
{
    auto& body = SceneObject::Create("body");
    for (int i = 0; i < 10; i++)
        SceneObject::Create("part", &body).Add<Component>();
    return body;
}

void UsedAgain(benchmark::State& state)
{
    auto& park = SceneObject::Create("park");
    auto& body = Build();
    for (auto _ : state)
    {
        body.SetParent(nullptr);
        body.SetActive(true);
        body.SetActive(false);
        body.EndUse();
        body.SetParent(&park);
    }
    World::Clear();
}

void BuiltAnew(benchmark::State& state)
{
    for (auto _ : state)
    {
        Build().Destroy();
        World::RunEndOfFrame();
    }
    World::Clear();
}
}

BENCHMARK(UsedAgain);
BENCHMARK(BuiltAnew);
