#pragma once

#include "engine/base/Math.h"

#include <vector>

// A way in which a group can stand: offsets from the point where it gathers.
class IFormationShape
{
public:
    virtual ~IFormationShape() = default;
    virtual std::vector<Vec2> GetPositions(int32_t unitCount) const = 0;
};

// Places all around the point, two at least. The larger the spacing, the more their distances differ.
class CircleFormationShape : public IFormationShape
{
public:
    CircleFormationShape(float spacing, float minUnitsDistance) : _spacing(spacing), _minUnitsDistance(minUnitsDistance)
    {
    }
    std::vector<Vec2> GetPositions(int32_t unitCount) const override;

private:
    float _spacing, _minUnitsDistance;
};

// Places in rows. The first row is in front; the others lie below it.
class RectangleFormationShape : public IFormationShape
{
public:
    RectangleFormationShape(int32_t columnCount, float spacing, bool centerUnits, bool pivotInMiddle)
        : _columnCount(columnCount), _spacing(spacing), _centerUnits(centerUnits), _pivotInMiddle(pivotInMiddle)
    {
    }
    std::vector<Vec2> GetPositions(int32_t unitCount) const override;

private:
    int32_t _columnCount;
    float _spacing;
    bool _centerUnits;    // centres the last row when it is not full
    bool _pivotInMiddle;  // the point is the middle of the whole block, else the middle of its first row
};

struct UnitsFormationData
{
    std::vector<Vec2> unitPositions;
    float facingAngle = 0;  // 90 to the right, -90 to the left
};

namespace FormationArranger
{
inline std::vector<Vec2> GetAlignedPositions(int32_t unitCount, const IFormationShape& formationShape)
{
    return formationShape.GetPositions(unitCount);
}

// The group faces the target, unless its middle is within `rotationThreshold` of it.
UnitsFormationData GetPositions(const std::vector<Vec2>& currentPositions, const IFormationShape& formationShape,
                                Vec2 targetPosition, float rotationThreshold = 0);

inline Vec2 RotatePointAroundPivot(Vec2 point, Vec2 pivot, float degrees)
{
    return pivot + Rotate(point - pivot, degrees);
}
}
