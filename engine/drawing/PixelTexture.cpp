#include "engine/drawing/PixelTexture.h"

#include <cstring>
#include <new>

// Fresh memory is empty already, and what nobody writes to takes none.
PixelTexture::PixelTexture(int width, int height)
    : _width(width), _height(height),
      _pixels(static_cast<uint32_t*>(std::calloc(size_t(width) * size_t(height + 1) + 4, sizeof(uint32_t))))
{
    if (!_pixels)
        throw std::bad_alloc();
}

void PixelTexture::Upload(int x, int y, int width, int height, const uint8_t* rgba)
{
    for (int row = 0; row < height; row++, rgba += size_t(width) * 4)
    {
        uint32_t* to = Row(y + row) + x;
        std::memcpy(to, rgba, size_t(width) * 4);
        for (int i = 0; i < width; i++)
            to[i] = Premultiply(to[i]);
    }
    HasChanged();
}
