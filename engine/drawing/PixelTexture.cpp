/*
 * Stores the pixels that the rasteriser reads and writes, and answers whether a part of them is
 * opaque. Upload premultiplies what it is given and raises the version. The answers about opacity
 * are kept for blocks of 16 by 16 texels until the version is a different one.
 */
#include "engine/drawing/PixelTexture.h"

#include <cstring>
#include <new>

namespace
{
constexpr int BLOCK = 16;
}

// calloc gives empty memory, and pages that nobody writes to take no space.
PixelTexture::PixelTexture(int width, int height)
    : _width(width), _height(height),
      _pixels(
          static_cast<uint32_t*>(std::calloc(size_t(width) * size_t(std::max(height, 1) + 1) + 4, sizeof(uint32_t))))
{
    if (!_pixels)
        throw std::bad_alloc();
}

void PixelTexture::Upload(int x, int y, int width, int height, const uint8_t* rgba)
{
    for (int row = 0; row < height && width > 0; row++, rgba += size_t(width) * 4)
    {
        // Nothing is clipped here: the rectangle has to lie inside the texture.
        uint32_t* to = Row(y + row) + x;
        std::memmove(to, rgba, size_t(width) * 4);  // `rgba` may be the texture's own memory
        for (int i = 0; i < width; i++)
            to[i] = Premultiply(to[i]);
    }
    HasChanged();
}

bool PixelTexture::IsOpaque(Vec2 from, Vec2 to) const
{
    auto block = [](float texel, int length)
    { return int(std::max(std::min(float(length - 1), texel), 0.0f)) / BLOCK; };
    // One texel is added because drawing mixes in the right and lower neighbours: a place of 15.2
    // also reads texel 16, which is in the next block.
    int left = block(std::min(from.x, to.x), _width), right = block(std::max(from.x, to.x) + 1, _width);
    int top = block(std::min(from.y, to.y), _height), bottom = block(std::max(from.y, to.y) + 1, _height);
    for (int row = top; row <= bottom; row++)
        for (int column = left; column <= right; column++)
            if (!IsOpaqueBlock(column, row))
                return false;
    return true;
}

bool PixelTexture::IsOpaqueBlock(int column, int row) const
{
    int columns = (_width + BLOCK - 1) / BLOCK, rows = (_height + BLOCK - 1) / BLOCK;
    // Stores the new version while comparing the old one. Versions start at 1 and `_seenVersion`
    // at 0, so the first question sets up the blocks.
    if (std::exchange(_seenVersion, Version()) != Version())
        _blocks.assign(size_t(columns) * size_t(rows), Opacity::Unknown);
    if (_blocks.empty())
        return false;
    Opacity& block = _blocks[size_t(row) * size_t(columns) + size_t(column)];
    if (block != Opacity::Unknown)
        return block == Opacity::Opaque;
    // The alpha bits survive only if all texels of the block have an alpha of 255.
    uint32_t common = 0xff000000;
    for (int y = row * BLOCK; y < std::min((row + 1) * BLOCK, _height); y++)
        for (int x = column * BLOCK; x < std::min((column + 1) * BLOCK, _width); x++)
            common &= Row(y)[x];
    block = common == 0xff000000 ? Opacity::Opaque : Opacity::Open;
    return block == Opacity::Opaque;
}
