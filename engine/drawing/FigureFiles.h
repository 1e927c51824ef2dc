#pragma once

#include "engine/base/Json.h"
#include "engine/drawing/Skeleton.h"

#include <map>

// The content's figures.json and motions.json: who looks how, and how bodies move. The game poses its figures by them,
// and the tool that draws their parts.
class FigureFiles
{
public:
    // Of the same name, the last one counts.
    void Add(const Json& figures, const Json& motions);

    std::vector<std::string> Ids() const;  // without the entries others are only based on

    // An entry with what it takes over from those it is like.
    Json Find(const std::string& id) const;
    Skeleton SkeletonOf(const Json& entry) const;

private:
    Json Whole(const std::string& id, size_t likenesses) const;

    std::map<std::string, Json, std::less<>> _figures;
    std::map<std::string, std::shared_ptr<const Body>, std::less<>> _bodies;
};
