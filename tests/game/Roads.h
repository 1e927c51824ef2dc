#pragma once

#include "engine/base/Math.h"

#include <string>

// The ways through the valley, as somebody knows them who has walked there. It is in parts, and each has one pass to
// the part before it; so there is one road between any two places.
namespace Roads
{
const std::string& PartAt(Vec2 place);
bool IsOpen(Vec2 place);  // no gate on the way there is closed

float Length(Vec2 from, Vec2 to);
Vec2 Next(Vec2 from, Vec2 to);  // just behind the next pass; the goal itself when no pass lies between

// Where a team can rest: the village or a camp, whichever is nearer.
constexpr Vec2 HOME{54, 55};
Vec2 NearestRest(Vec2 from);
}
