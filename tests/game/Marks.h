#pragma once

#include "engine/objects/SceneObject.h"

#include <functional>
#include <vector>

// How a person reads marks on the ground: each a moment after it appeared, and some not at all.
class Attention
{
public:
    bool Notices(SceneObject& mark);

private:
    struct Look
    {
        UseRef<SceneObject> mark;
        double noticed;
    };
    std::vector<Look> _looks;
};

// Where bosses are about to strike, as the player reads it from the ground right now.
class Marks
{
public:
    explicit Marks(Attention& attention);

    size_t Count(Vec2 way = {}) const;  // heroes who would stand on one if all went so far
    Vec2 WayOut(Vec2 boss) const;       // for most of them, and not far from him; a unit long

private:
    void AddWhatGoesOn();
    void AddSector(Vec2 middle, float radius, float angle = 360, float degrees = 0);
    void AddBox(Vec2 from, Vec2 size, float degrees, float behind = 0);  // that share of it

    std::vector<std::function<bool(Vec2)>> _marks;
};
