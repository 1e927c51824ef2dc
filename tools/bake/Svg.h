#pragma once

#include "engine/base/Json.h"
#include "engine/base/Math.h"

#include <functional>
#include <map>
#include <string>
#include <string_view>
#include <vector>

// A drawn picture as its text: its size and notes from the root element, and what stands inside. Pictures are put
// together and recoloured as texts; only the finished ones are drawn.
struct Svg
{
    std::string path;
    Vec2 origin, size;  // the viewBox
    std::string body;
    std::string style;  // the root element's stroke attributes, which the content needs

    std::string key;                   // data-sprite
    std::vector<float> slices;         // data-slice
    std::vector<float> anchor;         // data-anchor
    std::vector<float> lights;         // data-light
    int frames = 1;                    // data-frames
    float detail = 1;                  // data-detail
    std::vector<std::string> colours;  // data-tint

    static Svg Load(const std::string& path);
};

// A whole document.
std::string Document(Vec2 origin, Vec2 size, std::string_view body);

// The attributes inside a tag.
std::map<std::string, std::string, std::less<>> Attributes(std::string_view tag);

// Replaces "<name .../>" and "<name ...>inside</name>".
std::string
ReplaceElements(std::string_view text, std::string_view name,
                const std::function<std::string(std::string_view attributes, std::string_view inside)>& with);

// Recolour replaces every colour like "#7fb069".
using ColourMap = std::map<std::string, std::string, std::less<>>;
std::string Recolour(std::string_view text, const std::function<std::string(std::string_view)>& colour);
std::string Recolour(std::string_view text, const ColourMap& colours);

// With a prefix before each id, so that pictures can stand in one document.
std::string WithOwnIds(std::string_view text, std::string_view prefix);

std::vector<float> Numbers(std::string_view text);

struct Rgb
{
    int r, g, b;
    static Rgb Parse(std::string_view colour);
    std::string Text() const;
};
Rgb Mix(Rgb from, Rgb to, double share);
