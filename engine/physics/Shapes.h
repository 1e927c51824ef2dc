#pragma once

#include "engine/physics/Physics2D.h"

#include <box2d/b2_distance.h>

#include <span>

// Shapes as they stand in the world, kept in one place so that thousands a frame cost no memory of their own. Points
// are measured from their shape's position: far from the origin, touching would be misjudged.
class Shapes
{
public:
    struct Shape
    {
        Vec2 at;
        Box bounds;
        uint32_t first, end;  // its pieces
    };

    Shape Add(const Collider2D& collider);
    Shape Add(Vec2 at, std::span<const Vec2> points, float radius);
    void Clear();
    void ForgetFrom(const Shape& shape);  // it and all that came later

    bool Touch(const Shape& a, const Shape& b) const;
    Vec2 ClosestPoint(const Shape& shape, const Shape& point) const;  // the point itself when it lies inside

private:
    struct Piece
    {
        uint32_t first, count;
        float radius;
    };
    void AddPoint(Vec2 point, float radius, Vec2& low, Vec2& high);
    b2DistanceOutput Distance(const Piece& a, const Piece& b, Vec2 from) const;

    std::vector<b2Vec2> _points;
    std::vector<Piece> _pieces;
    std::vector<Collider2D::Piece> _local;
};
