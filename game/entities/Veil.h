#pragma once

#include "engine/base/Math.h"

// Makes what stands before a hero thinner: the player sees his team also behind a tree.
class Veil
{
public:
    float Update(Vec2 feet, Vec2 size);  // of its picture; answers how opaque it is now

private:
    float _opacity = 1;
};
