#pragma once

#include <benchmark/benchmark.h>

namespace Bench
{
// The game without display or sound, with no scene: once for all benchmarks that need it.
void Start();
}
