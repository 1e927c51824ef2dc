#pragma once

#include "engine/drawing/PixelTexture.h"
#include "engine/drawing/Recording.h"

// Draws with the processor, where there is no graphics card: only what differs from the picture before, and nothing
// that lies hidden below something else.
class Rasteriser
{
public:
    static constexpr uint32_t BLACK = 0xff000000, NOTHING = 0;

    // Draws on the texture that has the last picture; after Forget on any. Returns the parts that have changed.
    const std::vector<PixelBox>& Draw(const Recording& recording, PixelTexture& into, uint32_t ground = BLACK);
    void Forget() { _tiles.clear(); }  // draws everything next time

    struct Tile
    {
        uint64_t content = 1;  // a hash of everything visible on the tile
        int lowest = 0;        // the lowest shape to be drawn there; 0 is the background, 1 the recording's first shape
    };

private:
    void Look(const Recording& recording);
    void CollectChanges();

    Vec2Int _size;
    int _columns = 0;
    std::vector<Tile> _tiles, _before;
    std::vector<PixelBox> _changed;
    std::vector<std::unique_ptr<PixelTexture>> _sheets;  // for groups that fade as a whole, one for each level
};
