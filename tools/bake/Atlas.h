#pragma once

#include "tools/bake/Svg.h"

#include <string>
#include <vector>

// One picture to be drawn into an atlas, as a whole document.
struct Drawing
{
    std::string key;  // "Atlas[name]"
    std::string svg;
    Vec2 origin, size;  // the box of the picture; of all its frames for a strip
    Vec2 anchor;        // all points as in the document: from the upper left, y down
    std::vector<float> slices = {};
    std::vector<Vec2> lights = {};
    int frames = 1;
    float detail = 1;    // soft pictures need fewer pixels
    bool isCut = false;  // its box is as large as what is drawn
};

// What an atlas contains, and the sizes in which it is baked.
struct AtlasPlan
{
    struct Size
    {
        std::string suffix;
        float scale;  // pixels per art pixel
    };

    std::string name;
    std::vector<Size> sizes;
    float pixelsPerUnit = 64;
    bool hasWhite = false, hasGrey = false, hasShapes = false;
    std::vector<Drawing> drawings = {};
};

// Makes a drawing from a picture's file, with `body` in place of the file's own content.
Drawing Draw(std::string key, const Svg& picture, const std::string& body);

// All that goes into an atlas, as text: the same text gives the same files.
std::string Summary(const AtlasPlan& plan);

// Draws one size of an atlas; returns the content of its file.
std::string Bake(const AtlasPlan& plan, const AtlasPlan::Size& size);
