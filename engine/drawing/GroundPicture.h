#pragma once

#include "engine/drawing/GroundTiles.h"

// What has been drawn of the land. It covers the whole view but seldom changes, so it is drawn once, piece by piece,
// and kept: where the processor draws, that halves the cost of a picture.
class GroundPicture
{
public:
    void Paint(Painter& painter, const Ground& ground);

private:
    struct Piece
    {
        int x, y;  // its first cell
        bool hasShore = false, hasHoles = false;
        std::shared_ptr<Texture> texture;
        float surf = 0;
    };
    bool IsAsBefore(const Ground& ground, float pixelsPerUnit);
    void Begin(const Ground& ground, int x, int y);
    void Draw(const Ground& ground, Piece& piece);
    void Paint(Painter& painter, const Matrix& toSpace, const Ground& ground, const Piece& piece) const;

    GroundTiles _tiles;
    std::vector<Piece> _pieces;
    std::vector<std::shared_ptr<Texture>> _spare;  // of pieces that went out of sight, for the next ones
    // What they show.
    std::vector<std::string> _map;
    Color _color;
    float _pixelsPerUnit = 0;
};
