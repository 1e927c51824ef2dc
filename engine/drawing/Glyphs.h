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
// A glyph at a size in pixels, its rim moved outwards by `stroke` (a share of the size), the pen `shift` right of a
// whole pixel.
const Image& Get(Face face, uint32_t glyph, float size, float stroke, float shift);

// Grows when pictures went, so that whoever kept one asks anew.
int Generation();

// Before the graphics they live on end.
void ReleaseTextures();
}
