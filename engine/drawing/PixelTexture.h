#pragma once

#include "engine/drawing/Painter.h"

#include <cstdlib>

// A texture that the processor draws with: premultiplied BGRA, as windows want it.
class PixelTexture : public Texture
{
public:
    PixelTexture(int width, int height);

    int Width() const override { return _width; }
    int Height() const override { return _height; }
    void Upload(int x, int y, int width, int height, const uint8_t* rgba) override;

    // From RGBA. Red and blue at once, then green; x / 255 is rounded as (x + 128 + (x + 128) / 256) / 256.
    static uint32_t Premultiply(uint32_t pixel)
    {
        uint32_t alpha = pixel >> 24;
        uint32_t outer = (pixel & 0xff00ff) * alpha + 0x800080, green = (pixel >> 8 & 0xff) * alpha + 0x80;
        outer = (outer + (outer >> 8 & 0xff00ff)) >> 8 & 0xff00ff;
        green = (green + (green >> 8)) >> 8;
        return alpha << 24 | outer << 16 | green << 8 | outer >> 16;
    }

    // Reading one row and one pixel beyond the end is allowed.
    uint32_t* Row(int y) { return _pixels.get() + size_t(y) * size_t(_width); }
    const uint32_t* Row(int y) const { return _pixels.get() + size_t(y) * size_t(_width); }
    using Texture::HasChanged;  // to be called after writing there

    // Whether nothing shines through between two places, in texels.
    bool IsOpaque(Vec2 from, Vec2 to) const;

private:
    struct Free
    {
        void operator()(void* memory) const { std::free(memory); }
    };
    bool IsOpaqueBlock(int column, int row) const;

    int _width, _height;
    std::unique_ptr<uint32_t[], Free> _pixels;
    // The opacity of each block of texels, worked out when it is first asked for.
    enum class Opacity : uint8_t { Unknown, Opaque, Open };
    mutable std::vector<Opacity> _blocks;
    mutable uint64_t _seenVersion = 0;
};
