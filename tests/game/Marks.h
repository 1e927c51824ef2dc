#pragma once

#include "game/entities/MarkedGround.h"

// How a person reads marks on the ground: each a moment after it appeared, and some not at all.
class Attention
{
public:
    Attention() = default;
    Attention(float quickest, float slowest, float overlooked)
        : _quickest(quickest), _slowest(slowest), _overlooked(overlooked)
    {
    }
    bool Notices(const MarkedGround::Marked& mark);

private:
    struct Look
    {
        std::weak_ptr<const MarkedGround::Shape> mark;
        double noticed;
    };
    std::vector<Look> _looks;
    float _quickest = 0.35f, _slowest = 0.35f;  // seconds until a mark is noticed
    float _overlooked = 0.15f;                  // share of the marks
};

// Where bosses are about to strike, as the player reads it from the ground right now.
class Marks
{
public:
    explicit Marks(Attention& attention);

    size_t Count(Vec2 way = {}) const;  // heroes who would stand on one if all went so far
    Vec2 WayOut(Vec2 boss) const;       // for most of them, and not far from him; a unit long

private:
    std::vector<MarkedGround::Marked> _marks;
};
