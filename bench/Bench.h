#pragma once

#include <benchmark/benchmark.h>

namespace Bench
{
// The game without display or sound, with no scene: once for all benchmarks that need it.
void Start();

void ShowFrame();  // the whole picture, until it is drawn

// Of this thread alone: whatever else the machine does is left out.
double MillisecondsOfWork();
}
