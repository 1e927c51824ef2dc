#pragma once

#include "engine/drawing/FigureFiles.h"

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
    // Adds more figures, motions and parts, which replace earlier ones of the same name. `parts` is a folder.
    void Add(const Json& figures, const Json& motions, const std::string& parts);

    std::vector<std::string> Ids() const;  // without the entries that only serve as a base for others
    const Json& Find(const std::string& id) const;

    // Draws one frame. With `emptyHanded`, everything that the figure holds is left out, and its shadow.
    std::string Compose(const std::string& id, const std::string& animation = "Idle", float frame = 0,
                        bool emptyHanded = false) const;

    // Every part once, in its colours, lit as it lies in the first frame of Idle.
    std::vector<Part> Parts(const std::string& id) const;

private:
    std::string Draw(const std::string& parts, const Json& figure, const Matrix& placed, int& clips) const;

    FigureFiles _files;
    std::map<std::string, Json> _figures;  // with what they take from others
    std::map<std::string, std::string> _parts;
};
