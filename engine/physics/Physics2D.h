#pragma once

#include "engine/base/Scratch.h"
#include "engine/objects/SceneObject.h"

#include <optional>
#include <string_view>
#include <vector>

// An area on a scene object. Queries find it, and components on its object are told when other colliders enter and
// leave it; a collider that is switched off leaves at once. Colliders never push each other. Each entity has one, on
// its top object. The shape follows the object's place, turn and scale.
class Collider2D : public Component
{
public:
    Vec2 offset;

    Box Bounds() const;                // in the world
    Vec2 ClosestPoint(Vec2 to) const;  // the asked point itself when it lies inside
    bool Contains(Vec2 point) const;

    // Its convex pieces: their corners in its object's space, and the radius around them.
    struct Piece
    {
        std::vector<Vec2> points;
        float radius = 0;
    };
    virtual void Pieces(std::vector<Piece>& to) const = 0;  // writes over `to`
    // The greatest distance of any part from the object's place, before scaling. This alone rules out most colliders in
    // a query.
    virtual float Reach() const = 0;

    FIELDS_OF(Component, offset)

protected:
    void KindEnabled() final;
    void KindDisabled() final;
    void OnSwitched() final;

private:
    friend class Physics2D;
    static inline uint64_t s_created = 0;
    const uint64_t _order = ++s_created;
    uint32_t _listing = 0;  // another number each time it is switched on; 0 while it is off
};

class CircleCollider2D : public Collider2D
{
public:
    float radius = 0.5f;
    void Pieces(std::vector<Piece>& to) const override;
    float Reach() const override { return offset.Length() + radius; }
    FIELDS_OF(Collider2D, radius)
};

class BoxCollider2D : public Collider2D
{
public:
    Vec2 size{1, 1};
    void Pieces(std::vector<Piece>& to) const override;
    float Reach() const override { return offset.Length() + size.Length() / 2; }
    FIELDS_OF(Collider2D, size)
};

// The axis is parallel to the longer side.
class CapsuleCollider2D : public Collider2D
{
public:
    Vec2 size{1, 2};
    void Pieces(std::vector<Piece>& to) const override;
    float Reach() const override { return offset.Length() + size.Length() / 2; }
    FIELDS_OF(Collider2D, size)
};

// One or more convex outlines.
class PolygonCollider2D : public Collider2D
{
public:
    std::vector<std::vector<Vec2>> paths;
    void Pieces(std::vector<Piece>& to) const override;
    float Reach() const override;
    FIELDS_OF(Collider2D, paths)
};

// Questions about the colliders of active objects as they stand now, also at time scale 0. Answers come in order of
// creation, in a list of the caller's own. A mask has one bit a layer.
class Physics2D
{
public:
    static constexpr uint32_t DEFAULT_MASK = ~(1u << 2);
    using Colliders = Scratch<Collider2D*>;

    static Colliders OverlapCircle(Vec2 centre, float radius, uint32_t mask = DEFAULT_MASK);
    static Colliders OverlapBox(Vec2 centre, Vec2 size, float degrees = 0, uint32_t mask = DEFAULT_MASK);
    static Colliders OverlapPoint(Vec2 point, uint32_t mask = DEFAULT_MASK);
    // All that a box meets on its way, also where it starts.
    static Colliders BoxCast(Vec2 centre, Vec2 size, float degrees, Vec2 direction, float distance,
                             uint32_t mask = DEFAULT_MASK);

    // Reads the names of the layers and which layers notice each other from the content's physics.txt. Until then all
    // do.
    static void LoadLayers(std::vector<std::string>* problems = nullptr);  // mistakes go there, or to the log
    static std::optional<int> FindLayer(std::string_view name);            // by name, or by its number as text
    static void SetLayersMeet(int a, int b, bool meet);
    static bool LayersMeet(int a, int b);

    // Compares overlaps with the last step, then tells exits, then enters. Does nothing while scaled time stands still.
    static void Step();
    static void Clear();

private:
    friend class Collider2D;
    class Triggers;
};
