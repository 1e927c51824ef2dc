#pragma once

#include "engine/drawing/PixelTexture.h"

#include <array>

// The rasteriser's work on pixels: always as many of a row at once as the processor takes. On the way a pixel is
// four numbers of 16 bits, blue, green, red and alpha. Up to four pixels more than asked for are written there.
namespace PixelRows
{
constexpr uint64_t PLAIN = 0x00ff00ff00ff00ff;  // as a tint: no other colour
uint64_t Widen(std::array<uint8_t, 4> rgba);

// A place between the texels, in steps of 1/256. Outside it is the nearest texel, and for what is not a number the last
// one.
inline int InSteps(float place, int last)
{
    return int(std::max(std::min(float(last * 256), place * 256 + 0.5f), 0.0f));
}

struct Place  // between two texels of a row
{
    int texel, share;  // of the right one, of 256
};
void Stretch(const uint32_t* texels, const Place* places, int count, uint16_t* to);
void Shift(const uint32_t* texels, int share, int count, uint16_t* to);  // each pixel as large as a texel

struct Slope  // of a value along a row
{
    float start, across;
    float At(int x) const { return start + float(x) * across; }
};
// The texels along a row that crosses the texture aslant, from its pixel x on.
void Slant(const PixelTexture& texture, Slope u, Slope v, int x, int count, uint16_t* to);
void Tint(const std::array<Slope, 4>& rgba, int x, int count, uint16_t* pixels);

// Lays what is between two rows of pixels over those that are there.
struct Between
{
    const uint16_t *upper, *lower = nullptr;
    int share = 0;  // of the lower one, of 256
};
void Lay(Blend blend, const Between& rows, uint64_t tint, int count, uint32_t* to);
}
