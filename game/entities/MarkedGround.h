#pragma once

#include "engine/base/Math.h"

#include <functional>
#include <memory>
#include <vector>

// Ground that a blow is about to hit, or keeps hitting. Heroes walk there only when the player leads them.
namespace MarkedGround
{
// A point's distance from the shape; below 0 inside.
using Shape = std::function<float(Vec2)>;
Shape Circle(Vec2 middle, float radius);
Shape Cone(Vec2 from, Vec2 way, float angle, float radius);  // `way` is (0, 0): a circle
Shape Strip(Vec2 from, Vec2 way, float width, float length);

// The ground stays marked while somebody holds this.
using Marked = std::shared_ptr<const Shape>;
Marked Lay(Shape shape);
std::vector<Marked> All();
float AreaIn(Box place, const std::function<float(Vec2)>& share);  // marked square units, as far as each place counts

constexpr float BODY = 0.5f;            // units: a body so close to the shape is hit, too
bool IsApproached(Vec2 from, Vec2 to);  // from outside to nearer than BODY
}
