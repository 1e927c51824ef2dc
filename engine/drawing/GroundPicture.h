#pragma once

#include "engine/drawing/GroundTiles.h"

// The drawn land. It covers the whole view but seldom changes, so it is drawn once, piece by piece,
// and kept: where the processor draws, that halves the cost of a picture.
class GroundPicture
{
public:
    void Paint(Painter& painter, const Ground& ground);

private:
    using Cells = GroundTiles::Cells;
    struct Piece
    {
        int x, y;  // its first cell
        bool hasShore = false, hasHoles = false;
        std::shared_ptr<Texture> texture;
        float surf = 0;
    };
    bool IsAsBefore(const Ground& ground, float pixelsPerUnit);
    void ForgetBeyond(const Cells& cells);
    std::vector<Cells> MissingIn(const Ground& ground, const Cells& cells) const;
    // Draws up to `left` pieces, those in view first. Returns the cells in view that must still wait for theirs.
    Cells DrawMissing(const Ground& ground, const Cells& seen, int& left);
    void DrawShores(const Ground& ground, const Cells& seen, int left);
    void Begin(const Ground& ground, int x, int y);
    void Draw(const Ground& ground, Piece& piece);
    void Paint(Painter& painter, const Matrix& toSpace, const Ground& ground, const Piece& piece) const;

    GroundTiles _tiles;
    std::vector<Piece> _pieces;
    std::vector<std::shared_ptr<Texture>> _spare;  // of pieces that went out of sight, for the next ones
    // The map, colour and scale that the pieces were drawn with.
    std::vector<std::string> _map;
    Color _color;
    float _pixelsPerUnit = 0;
};
