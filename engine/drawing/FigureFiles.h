#pragma once

#include "engine/base/Json.h"
#include "engine/drawing/Skeleton.h"

#include <map>

// The content's figures.json and motions.json: which figure has which looks, and how bodies move. Both the game and the
// tool that draws the parts pose figures with them.
class FigureFiles
{
public:
    // A later entry replaces an earlier one of the same name.
    void Add(const Json& figures, const Json& motions);

    std::vector<std::string> Ids() const;  // without the entries that only serve as a base for others ("_...")

    // The complete entry, with everything that it takes over from the entries it is "like".
    Json Find(const std::string& id) const;
    bool KnowsMotionsOf(const Json& entry) const { return _bodies.contains(entry.at("motions").get<std::string>()); }
    Skeleton SkeletonOf(const Json& entry) const;

private:
    Json Whole(const std::string& id, size_t likenesses) const;

    std::map<std::string, Json, std::less<>> _figures;
    std::map<std::string, std::shared_ptr<const Body>, std::less<>> _bodies;
};
