#pragma once

#include <benchmark/benchmark.h>

namespace Bench
{
// Starts the game without a display, sound or scene. Only the first call does so; every benchmark may make it.
void Start();

void ShowFrame();  // draws the whole picture, and waits until it is done

// The processor time of this thread alone, so that other work on the machine doesn't count.
double MillisecondsOfWork();
}
