#pragma once

#include "engine/base/Fields.h"

#include <string>
#include <vector>

// A baked atlas: pictures side by side on one texture, with what the drawing must know about each. The bake tool writes
// these files into atlases/ of the game's content:
//
//     World_village.atlas      for windows up to 1080 pixels high
//     World_village@2x.atlas   the same pictures at twice the size, for larger windows and for what is drawn enlarged
//
// The keys of the pictures say nothing about the file they lie in ("World[pub]" is in World_village), and no two files
// of one size hold the same key: read all descriptions once, load pixels when one of their pictures is first needed.
//
// Art pixels are the pixels of the drawn art: 1 to a canvas unit on the interface, `pixelsPerUnit` to a world unit.
//
// Figures and painted grounds rely on these:
//
//     Figure_1001[weapon]            a figure's part, lit as at Idle 0, its anchor on the joint, in the units in which
//     Figure_1001[tool:ChopAttack]   parts are drawn (before the figure's scale); what an animation swaps in names it
//     World[grass], World[grass_2]   ground tiles of 256 x 256, opaque up to their edges
//
// and on these files, copied as they are: figures/figures.json, figures/motions.json, ground/edge_mask_1.svg, _2.svg.
struct AtlasFile
{
    // One rectangle of the texture.
    struct Frame
    {
        int32_t x = 0, y = 0, width = 0, height = 0;  // pixels of the texture, from its upper left corner
        Vec2 offset, extent;  // where it lies within the picture: lower left corner and size, in art pixels

        FIELDS(x, y, width, height, offset, extent)
    };

    struct Picture
    {
        std::string key;            // "Atlas[name]"
        Vec2 size;                  // in art pixels, before empty borders were trimmed
        Vec2 anchor;                // the point that stands at the object's place, from the lower left; may lie outside
        std::vector<float> slices;  // insets of a nine-slice picture: left, top, right, bottom; else empty
        std::vector<Vec2> lights;   // where lamps and fires glow, from the lower left
        float scale = 1;            // pixels per art pixel it is meant for; soft things are baked with fewer
        std::vector<Frame> frames;  // one, or those of an animated strip; empty for a picture on which nothing is drawn

        FIELDS(key, size, anchor, slices, lights, scale, frames)
    };

    // Recoloured copies of the whole texture lie below it, `height` pixels apart from each other: first the white one
    // (for flash, outline and shine), then the grey one. So y + height is the white twin of any frame where there are
    // both.
    bool hasWhite = false, hasGrey = false;
    int32_t width = 0, height = 0;  // of the texture without its twins
    float pixelsPerUnit = 64;       // art pixels per world unit
    std::vector<Picture> pictures;

    FIELDS(hasWhite, hasGrey, width, height, pixelsPerUnit, pictures)

    int32_t WhiteOffset() const { return height; }
    int32_t GreyOffset() const { return hasWhite ? 2 * height : height; }
    int32_t FullHeight() const { return height * (1 + hasWhite + hasGrey); }

    // Only the description, which is quick. Throws AssetError when the file is missing or broken.
    static AtlasFile Read(const std::string& path);

    // Straight (not premultiplied) RGBA, row by row from the top, ready for a texture: width x FullHeight(). Throws
    // AssetError.
    static std::vector<uint8_t> ReadPixels(const std::string& path);
    // The same, to where there is room for it, and with the twins that this description still has.
    void ReadPixels(const std::string& path, uint8_t* rgba) const;

    // The content of a file. `rgba` is width x height: the twins are made when the pixels are read.
    std::string Pack(std::vector<uint8_t> rgba) const;
};
