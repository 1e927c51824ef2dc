#pragma once

#include "engine/base/Math.h"

// Without a graphics card the processor draws. Its driver, Mesa's llvmpipe, can be helped; with a card all this does
// nothing.
namespace SoftwareDriver
{
// Each thread more makes the picture come sooner, but costs all of them time. So there are as many as the display's
// size needs; to be told before there is a context.
void ChooseThreads(Vec2Int display);
void Find();  // once there is a context to draw in
bool IsThere();

// What was drawn so far is a round of its own: see Rounds. Waits for it, as each round that is still being drawn keeps
// its own memory.
void EndRound();

// The driver compiles each way of drawing when it is first used, with a library of 50 MB that then lies idle. What was
// read of its code leaves the memory, and would be read again.
void ForgetCompiler();
}
