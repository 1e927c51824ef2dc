#pragma once

#include "tools/bake/Art.h"
#include "tools/bake/Atlas.h"

// The atlases for each kind of art. content/art/README.md and its neighbours tell the rules.

std::vector<AtlasPlan> PlanWorld(const Art& art);
std::vector<AtlasPlan> PlanFigures(const Art& art);
std::vector<AtlasPlan> PlanInterface(const Art& art);
std::vector<AtlasPlan> PlanCovers(const Art& art);

// Pixels per art pixel in a window 1080 high: the camera shows 11 units, each with 64 art pixels.
constexpr float WORLD_SCALE = 1080 / (11 * 64.0f);
