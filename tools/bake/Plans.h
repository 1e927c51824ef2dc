#pragma once

#include "tools/bake/Art.h"
#include "tools/bake/Atlas.h"

// The atlases for each kind of art. content/art/README.md and its neighbours tell the rules.

std::vector<AtlasPlan> PlanWorld(const Art& art);
std::vector<AtlasPlan> PlanFigures(const Art& art);
std::vector<AtlasPlan> PlanInterface(const Art& art);
std::vector<AtlasPlan> PlanCovers(const Art& art);

// The camera shows 11 units of 64 art pixels from top to bottom.
constexpr float WORLD_SCALE = 1080 / (11 * 64.0f);
