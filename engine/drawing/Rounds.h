#pragma once

#include "engine/drawing/Recording.h"

// Without a graphics card the processor draws a picture in tiles of 64 pixels. What stands upright takes it half as
// long as what leans, but only in a round in which nothing leans on that tile. So wide upright things, such as the land
// or the hour's colour, get a round for themselves.
class Rounds
{
public:
    explicit Rounds(Vec2Int size) : _wide(WIDE * float(size.x) * float(size.y)) {}

    // Whether a new round begins with that step; to be asked for each of them.
    bool BeginWith(const Recording& recording, const Recording::Step& step);

private:
    static constexpr float WIDE = 0.1f;  // of the picture

    float _wide, _upright = 0;  // pixels that upright things cover in this round
    bool _hasLeaning = false;
    int _sheet = 0;
};
