#pragma once

#include "engine/drawing/PixelTexture.h"
#include "engine/drawing/Recording.h"

// Draws with the processor, where there is no graphics card: only what differs from the picture before.
class Rasteriser
{
public:
    struct Run  // of pixels in a row
    {
        int from, to;
    };
    using Runs = std::vector<std::vector<Run>>;  // for each row of tiles

    // On the same texture each time. Answers what it drew anew.
    const std::vector<PixelBox>& DrawChanges(const Recording& recording, PixelTexture& into);
    // All of it, on a texture that is empty before: black, or with nothing there.
    void DrawAll(const Recording& recording, PixelTexture& into, bool isOpaque);
    void Forget() { _tiles.clear(); }  // what the picture before was like

private:
    void ClearRuns(int rows);
    void Draw(const Recording& recording, PixelTexture& into, bool isOpaque);

    std::vector<uint64_t> _tiles, _before;  // all that is drawn on each, as one number
    Runs _runs;                             // that are drawn
    std::vector<PixelBox> _changed;
    std::vector<std::unique_ptr<PixelTexture>> _sheets;  // for what fades as a whole
};
