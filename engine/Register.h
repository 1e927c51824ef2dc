#pragma once

// Makes the engine's component classes known to content files, room by room. Each function stands in its room's
// Register.cpp.
void RegisterEngine();

void RegisterDrawing();
void RegisterInterface();
void RegisterPhysics();
void RegisterSound();
