#pragma once

#include "engine/objects/SceneObject.h"

namespace TransformUtility
{
// Places on a circle of radius `space`, at equal distances; the first is on the right, the others follow counter-
// clockwise.
inline std::vector<Vec2> GetPositionsAroundPoint(Vec2 centre, int32_t numberOfPositions, float space)
{
    std::vector<Vec2> positions;
    for (int32_t i = 0; i < numberOfPositions; i++)
        positions.push_back(centre + Rotate({space, 0}, 360.0f * float(i) / float(numberOfPositions)));
    return positions;
}

// Turns positions in the object's space into positions in the world.
inline std::vector<Vec2> ToWorld(const Transform& from, std::vector<Vec2> positions)
{
    for (Vec2& position : positions)
        position = from.ToWorld(position);
    return positions;
}
}
