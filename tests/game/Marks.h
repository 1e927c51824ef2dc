#pragma once

#include "engine/base/Math.h"

#include <functional>
#include <vector>

// Where bosses are about to strike, as the player reads it from the ground right now.
class Marks
{
public:
    Marks();

    size_t Count(Vec2 way = {}) const;  // heroes who would stand on one if all went so far
    Vec2 WayOut(Vec2 boss) const;       // for most of them, and not far from him; a unit long

private:
    std::vector<std::function<bool(Vec2)>> _marks;
};
