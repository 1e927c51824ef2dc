#pragma once

#include "engine/drawing/Painter.h"

#include <cstdint>
#include <string_view>
#include <vector>

// The font faces of the game's texts, and pictures of their glyphs in shared textures. Only text layouts use it.
namespace Glyphs
{
enum class Face : uint8_t { Title, Body, Bold, Fallback, Symbols, COUNT };

// Lengths are shares of the text size; y is up.
struct Shaped
{
    Face face;
    uint32_t glyph;
    uint32_t byte;  // where its first character stands in the text
    float advance;
    Vec2 offset;
};
// Appends the glyphs of a line. Characters that the face lacks come from a face that has them.
void Shape(std::string_view line, Face face, std::vector<Shaped>& to);

struct Image
{
    const Texture* texture;  // none for a blank
    Vec2 uvMin, uvMax;
    Vec2 min, size;  // in pixels from the pen, y down
};
// The picture of a glyph at a size in pixels. `stroke` moves its rim outwards, as a share of the size; `shift` is the
// pen's place within a pixel, 0 to 1.
const Image& Get(Face face, uint32_t glyph, float size, float stroke, float shift);

// Grows whenever glyphs were dropped: pictures from before must then be asked for again.
int Generation();

// To be called before the graphics stop, since the textures live there.
void ReleaseTextures();
}
