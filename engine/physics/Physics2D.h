#pragma once

#include "engine/objects/SceneObject.h"

#include <array>
#include <vector>

// An area on a scene object that queries find and that notices others coming and going. Nothing is ever pushed. One per
// entity, on its root. The shape follows its object as it is now, scale included; its own measures stay as authored.
class Collider2D : public Component
{
public:
    Vec2 offset;

    void SetEnabled(bool enabled) override;  // off tells "exit" at once
    Box Bounds() const;                      // in the world
    Vec2 ClosestPoint(Vec2 to) const;        // the asked point itself when it lies inside
    bool Contains(Vec2 point) const;

    // The corners of its convex pieces in its object's space, and the radius around them.
    struct Piece { std::vector<Vec2> points; float radius = 0; };
    virtual void Pieces(std::vector<Piece>& to) const = 0;

    FIELDS_OF(Component, offset)

protected:
    void OnEnabled() override;
    void OnDisabled() override;
};

class CircleCollider2D : public Collider2D
{
public:
    float radius = 0.5f;
    void Pieces(std::vector<Piece>& to) const override;
    FIELDS_OF(Collider2D, radius)
};

class BoxCollider2D : public Collider2D
{
public:
    Vec2 size{1, 1};
    void Pieces(std::vector<Piece>& to) const override;
    FIELDS_OF(Collider2D, size)
};

class CapsuleCollider2D : public Collider2D
{
public:
    Vec2 size{1, 2};
    void Pieces(std::vector<Piece>& to) const override;
    FIELDS_OF(Collider2D, size)
};

// Outlines, each convex.
class PolygonCollider2D : public Collider2D
{
public:
    std::vector<std::vector<Vec2>> paths;
    void Pieces(std::vector<Piece>& to) const override;
    FIELDS_OF(Collider2D, paths)
};

// Questions about the colliders of active objects as they stand now, also at time scale 0. Answers come in order of
// creation, in a list of the caller's own. A mask has one bit a layer.
class Physics2D
{
public:
    static constexpr uint32_t DEFAULT_MASK = ~(1u << 2);

    static std::vector<Collider2D*> OverlapCircle(Vec2 centre, float radius, uint32_t mask = DEFAULT_MASK);
    static std::vector<Collider2D*> OverlapBox(Vec2 centre, Vec2 size, float degrees = 0, uint32_t mask = DEFAULT_MASK);
    static std::vector<Collider2D*> OverlapPoint(Vec2 point, uint32_t mask = DEFAULT_MASK);
    // All that a box meets on its way, also where it starts.
    static std::vector<Collider2D*> BoxCast(Vec2 centre, Vec2 size, float degrees, Vec2 direction, float distance, uint32_t mask = DEFAULT_MASK);

    // Which layers notice each other; comes with the content (physics.txt).
    static void SetLayersMeet(int a, int b, bool meet);
    static bool LayersMeet(int a, int b);
    static void LoadLayers();

    // Compares overlaps with the last step, then tells exits, then enters. Only when scaled time moved.
    static void Step();
    static void Clear();

private:
    friend class Collider2D;
    static void Added(Collider2D& collider);
    static void Removed(Collider2D& collider);  // tells its exits
};
