#pragma once

#include "game/entities/MarkedGround.h"

// How a person notices marks on the ground: a moment after they appear, and some not at all.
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

// The ground that bosses are about to strike, as far as the player has noticed its marks.
class Marks
{
public:
    explicit Marks(Attention& attention);

    size_t Count(Vec2 way = {}) const;  // heroes who would stand on a mark if the team moved that way
    Vec2 WayOut(Vec2 boss) const;       // out of most marks, but not far from the boss; a unit long

private:
    std::vector<MarkedGround::Marked> _marks;
};
