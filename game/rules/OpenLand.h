#pragma once

#include "engine/content/Notation.h"
#include "game/entities/CustomNavigationMap.h"

class Collider2D;
class SceneObject;

// The land of a scene, and where a team gets on foot: not over water, nor through woods and walls. All fogs are lifted.
class OpenLand
{
public:
    explicit OpenLand(const std::vector<ContentLine>& scene);

    static std::vector<Collider2D*> WallsOf(const SceneObject& area);  // works while the area is off
    void AddWalls(const SceneObject& area);

    void WalkFrom(Vec2 start);                       // to every place that can be reached
    bool IsReached(Vec2 place, float within) const;  // or anything that far to its sides

private:
    static constexpr float STEP = 0.5f;  // units

    size_t CellAt(Vec2 place) const;

    std::vector<CustomNavigationMap::Polygon> _outlines;
    Box _bounds;
    int _columns = 0, _rows = 0;
    std::vector<bool> _isReached;  // cells of a step, row by row
};
