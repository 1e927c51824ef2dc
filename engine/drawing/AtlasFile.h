#pragma once

#include "engine/base/Fields.h"

#include <string>
#include <vector>

// A baked atlas: pictures side by side on one texture, with what the drawing must know about each. The bake tool writes
// these files into atlases/ of the game's content:
//
//     World_village.atlas         for windows up to 1080 pixels high
//     World_village@small.atlas   the same pictures with two thirds of the width and height, for windows up to 720
//     World_village@2x.atlas      twice the width and height, for larger windows and for what is drawn enlarged
//
// A picture lies in a file of its family: "World[pub]" is in World_village, and each figure is a family of its own. No
// two files of one size hold the same key.
//
// Art pixels are the pixels of the drawn art: 1 to a canvas unit on the interface, `pixelsPerUnit` to a world unit.
//
// Figures and painted grounds rely on these pictures; parts of figures keep the size in which they were drawn, before
// the figure's scale:
//
//     Figure_1001[weapon]            a part of a figure, lit as in the first frame of Idle, its anchor on the joint
//     Figure_1001[tool:ChopAttack]   the part that only this animation shows in the slot "tool"
//     World[grass], World[grass_2]   ground tiles of 256 x 256, opaque up to their edges
//
// and on these files, which are copied as they are: figures/figures.json, figures/motions.json, ground/edge_mask_1.svg,
// _2.svg.
//
// Cards of small computers take no texture wider or higher than PLAIN_TEXTURE pixels. All files but those for larger
// windows keep to it, and such a card does without the others.
struct AtlasFile
{
    static constexpr int PLAIN_TEXTURE = 4096;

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
        // Of things in the world: rows of cells from the top, with a # where most of the cell is drawn on.
        std::vector<std::string> shape;

        static constexpr float CELL = 16;  // art pixels

        FIELDS(key, size, anchor, slices, lights, scale, frames, shape)
    };

    // Recoloured copies of the whole texture follow below it: a white one (for flash, outline and shine), then a grey
    // one. A frame's twins lie WhiteOffset() and GreyOffset() pixels below the frame.
    bool hasWhite = false, hasGrey = false;
    int32_t width = 0, height = 0;  // of the texture without its twins
    float pixelsPerUnit = 64;       // art pixels per world unit
    std::vector<Picture> pictures;

    FIELDS(hasWhite, hasGrey, width, height, pixelsPerUnit, pictures)

    int32_t WhiteOffset() const { return height; }
    int32_t GreyOffset() const { return hasWhite ? 2 * height : height; }
    int32_t FullHeight() const { return height * (1 + hasWhite + hasGrey); }

    static std::string_view FamilyOf(std::string_view name);  // of a picture or a file

    // Only the description, which is quick. Throws AssetError when the file is missing or broken.
    static AtlasFile Read(const std::string& path);

    // Straight (not premultiplied) RGBA, row by row from the top, ready for a texture: width x FullHeight(). Throws
    // AssetError.
    static std::vector<uint8_t> ReadPixels(const std::string& path);
    // Writes the pixels to `rgba`, which must have room for them, with the twins that this description asks for.
    void ReadPixels(const std::string& path, uint8_t* rgba) const;

    // The content of a file. `rgba` is width x height: the twins are made when the pixels are read.
    std::string Pack(std::vector<uint8_t> rgba) const;
};
