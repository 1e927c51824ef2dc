#pragma once

#include "engine/base/Math.h"

#include <string>

// The roads through the valley. The valley consists of parts, and each part has one pass to the part before it, so
// there is exactly one road between any two places.
namespace Roads
{
const std::string& PartAt(Vec2 place);
bool IsOpen(Vec2 place);  // the fog over the place has been lifted

float Length(Vec2 from, Vec2 to);
Vec2 Next(Vec2 from, Vec2 to);  // just behind the next pass, or `to` when no pass lies between

// Places where a team can rest: the village or a camp, whichever is nearer.
constexpr Vec2 HOME{54, 55};
Vec2 NearestRest(Vec2 from);
}
