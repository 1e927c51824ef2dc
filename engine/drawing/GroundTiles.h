#pragma once

#include "engine/drawing/Sprite.h"

class Ground;

// Draws parts of the land: the tiles of each ground, from the lowest to the highest, and the ragged edges in which they
// end. All is counted in cells of the map from its upper left, y down.
class GroundTiles
{
public:
    static constexpr float CELL = 2;  // world units
    static constexpr char NOTHING = '.';

    struct Cells
    {
        int left = 0, top = 0, right = 0, bottom = 0;  // `right` and `bottom` are the first cells outside
    };

    static bool IsGround(char sign);
    static bool IsWater(char sign);

    // `surf` is how far the sea has come up the shores, from -1 to 1.
    void Paint(Painter& painter, const Matrix& toSpace, const Ground& ground, const Cells& part, float pixelsPerUnit,
               float surf);

    // Whether the tiles of all grounds in this part are loaded. Starts to load the missing ones.
    bool Fetch(const Ground& ground, const Cells& part, float pixelsPerUnit);

private:
    const std::vector<SpriteRef>& PicturesOf(size_t rank, const Ground& ground);
    void PaintEdges(Painter& painter, const Matrix& toSpace, size_t rank, Color tint, float surf) const;
    void PaintTiles(Painter& painter, const Matrix& toSpace, size_t rank, const Ground& ground, float pixelsPerUnit);

    std::vector<std::vector<SpriteRef>> _pictures;  // by kind of ground
};
