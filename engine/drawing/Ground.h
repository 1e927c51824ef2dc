#pragma once

#include "engine/drawing/Colored.h"
#include "engine/drawing/SpriteRenderer.h"

// The land, as a map of signs. Each sign gives a ground to a corner between the map's cells, which are two units wide;
// where grounds meet, the higher one ends in a ragged edge. From the lowest to the highest:
//
//     .  nothing    ~  water       s  sand     p  path     m  swamp    a  ash
//     :  stone      g  grass       f  woods, the dark grass below trees
//     w  snow       d  a dungeon's tiles
//
// The object's place is the map's lower left corner.
//
//     Ground map=(gggg
//                 gp:g
//                 ppgg)
class Ground : public WorldRenderer, public IColored
{
public:
    std::vector<std::string> map;  // from the top
    std::string atlas = "World";
    Color color;

    Ground();

    char SignAt(Vec2 world) const;           // of the nearest corner; '.' beyond the map
    char SignOf(int column, int row) const;  // at a corner of the map, counted from the upper left
    // The share of the ground at a place that has one of the signs, 0 to 1. The visible edges run along 0.5.
    float ShareOf(std::string_view signs, Vec2 world) const;

    Color GetColor() const override { return color; }
    void SetColor(Color value) override { color = value; }
    void Paint(Painter& painter) const override;
    Box Bounds() const override;
    void Describe(Fields& f) override;

private:
    std::shared_ptr<class GroundPicture> _picture;
};
