/*
 * Turns a number of units into offsets from a gathering point, and finds the way the group faces.
 * The current positions matter only for their count and centre; the offsets are not yet moved to
 * the target.
 */
#include "game/gameplay/FormationArranger.h"

#include "engine/base/Log.h"
#include "engine/base/Random.h"

std::vector<Vec2> CircleFormationShape::GetPositions(int32_t unitCount) const
{
    std::vector<Vec2> positions;
    int32_t count = std::max(unitCount, 2);
    for (int32_t i = 0; i < count; i++)
    {
        // Spacing 4 with minimum 1 gives distances from 2 to 4; spacing 1 with minimum 3 gives
        // exactly 3.
        float distance =
            Random::Range(std::max(_spacing / 2, _minUnitsDistance), std::max(_spacing, _minUnitsDistance));
        positions.push_back(Rotate({distance, 0}, 360 * float(i) / float(count)));
    }
    return positions;
}

std::vector<Vec2> RectangleFormationShape::GetPositions(int32_t unitCount) const
{
    std::vector<Vec2> positions;
    if (_columnCount <= 0)
        return positions;
    // Rounds up: 7 units in 3 columns need 3 rows. With spacing 2 and the pivot in the middle,
    // they lie at 2, 0 and -2.
    int32_t rows = (unitCount + _columnCount - 1) / _columnCount;
    float rise = _pivotInMiddle ? std::max(float(rows - 1) * _spacing / 2, 0.0f) : 0;
    for (int32_t i = 0; i < unitCount; i++)
    {
        int32_t row = i / _columnCount, remaining = _centerUnits ? unitCount - row * _columnCount : unitCount;
        // In that example the seventh unit stands at x = 0 if centred, else at -2.
        float left = float(std::min(_columnCount, remaining) - 1) * _spacing / 2;
        positions.push_back({float(i % _columnCount) * _spacing - left, rise - float(row) * _spacing});
    }
    return positions;
}

UnitsFormationData FormationArranger::GetPositions(const std::vector<Vec2>& currentPositions,
                                                   const IFormationShape& formationShape, Vec2 targetPosition,
                                                   float rotationThreshold)
{
    if (currentPositions.empty())
    {
        Log::Warning("Cannot generate formation for an empty game object list.");
        return {};
    }
    Vec2 centre;
    for (Vec2 position : currentPositions)
        centre += position / float(currentPositions.size());
    Vec2 way = targetPosition - centre;
    float angle = way.Length() > rotationThreshold && way.x != 0 ? std::copysign(90.0f, way.x) : 0;
    return {GetAlignedPositions(int32_t(currentPositions.size()), formationShape), angle};
}
