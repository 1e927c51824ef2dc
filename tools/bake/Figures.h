#pragma once

#include "engine/base/Json.h"
#include "engine/base/Math.h"

#include <map>
#include <set>
#include <string>
#include <vector>

// Puts figures together from their parts, as content/art/figures/README.md tells. Coordinates are those of the files:
// the origin between the feet, y down.
class Figures
{
public:
    // A slot's picture in the slot's own space: its joint is the origin.
    struct Part
    {
        std::string name;  // the slot, or "slot:animation" for what only that animation shows
        std::string svg;   // without a document around it
    };

    // figures.json, motions.json and parts/ of a folder.
    explicit Figures(const std::string& folder);
    // More figures of the same format: "motions" and "figures" in one file, and parts that come before the others.
    void Add(const std::string& path, const std::string& parts);

    std::vector<std::string> Ids() const;  // without the entries others are only based on
    const Json& Find(const std::string& id) const;

    // One frame, or without what the figure holds.
    std::string Compose(const std::string& id, const std::string& animation = "Idle", float frame = 0,
                        bool emptyHanded = false) const;

    // Every part once, in its colours, lit as it lies in the first frame of Idle.
    std::vector<Part> Parts(const std::string& id) const;

private:
    Json Merged(const std::string& id, size_t likenesses = 0) const;
    std::string Draw(const std::string& parts, const Json& figure, const Matrix& placed, int& clips) const;

    std::map<std::string, Json> _figures;  // with what they take from others
    Json _entries, _motions;
    std::map<std::string, std::string> _parts;
};
