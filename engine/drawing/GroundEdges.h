#pragma once

#include "engine/base/Math.h"

#include <array>
#include <vector>

// How a ground ends within a cell: ragged outlines, read from the content's ground/edge_mask_1.svg and _2.svg. The two
// take turns like the squares of a chessboard.
struct GroundEdge
{
    // One closed part; y down, the cell from 0 to 1. All of it can be seen from `centre`, so that triangles from there
    // fill it.
    struct Shape
    {
        std::vector<Vec2> outline;
        Vec2 centre;
    };
    // By the corners that are covered: upper left 1, upper right 2, lower right 4, lower left 8.
    std::array<std::vector<Shape>, 16> shapes;

    static const GroundEdge& Get(int number);
};
