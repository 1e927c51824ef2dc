#pragma once

#include "engine/base/Math.h"

#include <vector>

// A way in which a group can stand: offsets from the point around which it gathers.
class IFormationShape
{
public:
    virtual ~IFormationShape() = default;
    virtual std::vector<Vec2> GetPositions(int32_t unitCount) const = 0;
};

// All around, two at least. The larger the spacing, the less alike are their distances.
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

// In rows, the first one in front; the others lie below it.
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
    bool _centerUnits;    // the last row, when it is not full
    bool _pivotInMiddle;  // the point is in the middle of the block, not of its first row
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

// They face the target unless they stand nearer to it than `rotationThreshold`.
UnitsFormationData GetPositions(const std::vector<Vec2>& currentPositions, const IFormationShape& formationShape,
                                Vec2 targetPosition, float rotationThreshold = 0);

inline Vec2 RotatePointAroundPivot(Vec2 point, Vec2 pivot, float degrees)
{
    return pivot + Rotate(point - pivot, degrees);
}
}
