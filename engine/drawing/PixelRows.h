#pragma once

#include "engine/drawing/PixelTexture.h"

#include <array>

// The rasteriser's work on pixels. Each function handles as many pixels of a row at once as the processor can. In
// between, a pixel is four numbers of 16 bits: blue, green, red and alpha. Buffers for these need room for four pixels
// more than asked for.
namespace PixelRows
{
constexpr uint64_t PLAIN = 0x00ff00ff00ff00ff;  // the tint that changes nothing
uint64_t Widen(std::array<uint8_t, 4> rgba);

// Turns a place between texels into steps of 1/256. A place outside becomes that of the nearest texel, NaN that of the
// last one.
inline int InSteps(float place, int last)
{
    return int(std::max(std::min(float(last * 256), place * 256 + 0.5f), 0.0f));
}

struct Place  // between two texels of a row
{
    int texel, share;  // the left texel, and the share of the right one, of 256
};
void Stretch(const uint32_t* texels, const Place* places, int count, uint16_t* to);
void Shift(const uint32_t* texels, int share, int count, uint16_t* to);  // for pictures drawn at their own size

struct Slope  // how a value changes along a row
{
    float start, across;
    float At(int x) const { return start + float(x) * across; }
};
// The texels along a row that crosses the texture aslant, from its pixel x on.
void Slant(const PixelTexture& texture, Slope u, Slope v, int x, int count, uint16_t* to);
void Tint(const std::array<Slope, 4>& rgba, int x, int count, uint16_t* pixels);

// Two rows of stretched texels; the pixels to be drawn lie between them.
struct Between
{
    const uint16_t *upper, *lower = nullptr;
    int share = 0;  // of the lower one, of 256
};
void Lay(Blend blend, const Between& rows, uint64_t tint, int count, uint32_t* to);
}
