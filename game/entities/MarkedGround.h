#pragma once

#include "engine/base/Math.h"

#include <functional>
#include <memory>
#include <vector>

// Ground where a blow is about to fall, or goes on falling. Players lead their heroes off it; by themselves these don't
// walk onto it.
namespace MarkedGround
{
// How far a point lies outside of it; less than 0 within.
using Shape = std::function<float(Vec2)>;
Shape Circle(Vec2 middle, float radius);
Shape Cone(Vec2 from, Vec2 way, float angle, float radius);  // a circle where it leads nowhere
Shape Strip(Vec2 from, Vec2 way, float width, float length);

// Marked for as long as somebody holds it.
using Marked = std::shared_ptr<const Shape>;
Marked Lay(Shape shape);
std::vector<Marked> All();

constexpr float BODY = 0.5f;            // so near to it one is touched, too
bool IsApproached(Vec2 from, Vec2 to);  // from outside, nearer than that
}
