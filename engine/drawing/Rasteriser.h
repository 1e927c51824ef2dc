#pragma once

#include "engine/drawing/PixelTexture.h"
#include "engine/drawing/Recording.h"

// Draws with the processor, where there is no graphics card: only what differs from the picture before, and nothing
// that lies hidden below something else.
class Rasteriser
{
public:
    static constexpr uint32_t BLACK = 0xff000000, NOTHING = 0;

    // On the same texture each time, or after all was forgotten. Answers where it drew.
    const std::vector<PixelBox>& Draw(const Recording& recording, PixelTexture& into, uint32_t ground = BLACK);
    void Forget() { _tiles.clear(); }  // what the picture before was like

    struct Tile
    {
        uint64_t content = 1;  // all that is seen there, as one number
        int lowest = 0;        // shape that is drawn there: 0 is the ground, the recording's first one 1
    };

private:
    void Look(const Recording& recording);
    void CollectChanges();

    Vec2Int _size;
    int _columns = 0;
    std::vector<Tile> _tiles, _before;
    std::vector<PixelBox> _changed;
    std::vector<std::unique_ptr<PixelTexture>> _sheets;  // for what fades as a whole
};
