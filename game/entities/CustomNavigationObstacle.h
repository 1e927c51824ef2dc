#pragma once

#include "engine/drawing/Ground.h"
#include "engine/physics/Physics2D.h"
#include "game/entities/CustomNavigationMap.h"

// Outlines of obstacles for navigation maps, with room for a character's feet around them.
namespace CustomNavigationObstacle
{
// Of all the collider's pieces.
void AddOutlines(std::vector<CustomNavigationMap::Polygon>& to, const Collider2D& collider);

// The edge of the land within the box: shores, woods, and the end of the map. Outside of the box there is no land.
void AddLandsEnd(std::vector<CustomNavigationMap::Polygon>& to, const Ground& ground, const Box& within);
bool IsLand(const Ground& ground, Vec2 point);
}
