#pragma once

#include "engine/drawing/Ground.h"
#include "engine/physics/Physics2D.h"
#include "game/entities/CustomNavigationMap.h"

// The outlines of what stands in the way, for navigation maps: room for a character's feet lies around it.
namespace CustomNavigationObstacle
{
// Of all its pieces.
void AddOutlines(std::vector<CustomNavigationMap::Polygon>& to, const Collider2D& collider);

// Where the land ends, as far as the box reaches: shores, woods, and nothing at all. Outside the box counts as no land.
void AddLandsEnd(std::vector<CustomNavigationMap::Polygon>& to, const Ground& ground, const Box& within);
bool IsLand(const Ground& ground, Vec2 point);
}
