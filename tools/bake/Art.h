#pragma once

#include "tools/bake/Figures.h"
#include "tools/bake/Svg.h"

#include <set>

// All that is drawn in content/art, read once.
struct Art
{
    explicit Art(const std::string& folder);

    // A picture of the world by its file's name.
    const Svg& Thing(const std::string& name) const;

    Figures figures;
    Figures coverFigures;  // the same, and the team from behind
    std::map<std::string, Svg> things;
    std::map<std::string, ColourMap> moods;  // the colours that pieces of dungeons have in each kind of dungeon

    std::string folder;
};

// Puts things and figures together in one document, each drawn once however often it is used.
class Collage
{
public:
    explicit Collage(const Art& art) : _art(art) {}

    // Makes a version in other colours; `tint` must be different for each version.
    using Recolouring = std::function<std::string(const std::string&)>;
    // The thing's anchor, or a figure's feet, come to the origin of `transform`.
    std::string Thing(const std::string& name, const std::string& transform, const std::string& tint = "",
                      const Recolouring& recolour = {});
    std::string Figure(const std::string& id, const std::string& animation, float frame, const std::string& transform,
                       const std::string& tint = "", const Recolouring& recolour = {});

    const std::string& Definitions() const { return _definitions; }

private:
    std::string Use(const std::string& name, const std::string& transform, const Recolouring& recolour,
                    const std::function<std::string()>& draw);

    const Art& _art;
    std::set<std::string> _known;
    std::string _definitions;
};
