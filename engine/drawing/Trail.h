#pragma once

#include "engine/drawing/SpriteRenderer.h"

// A ribbon behind its object as it moves.
class Trail : public WorldRenderer
{
public:
    float seconds = 0.3f;                                         // how long a place is remembered
    float width = 0.3f;                                           // at the object; it ends in a point
    std::vector<Color> colors = {Color{}, Color{}.WithAlpha(0)};  // from the object to the end
    bool isGlowing = false;

    void Clear() { _places.clear(); }

    void Paint(Painter& painter) const override;
    Box Bounds() const override;
    FIELDS_OF(WorldRenderer, seconds, width, colors, isGlowing)

protected:
    void OnEnabled() override { Clear(); }
    void OnSwitched() override { Clear(); }
    void OnLateUpdate() override;

private:
    struct Place
    {
        Vec2 position;
        float age = 0;
    };
    std::vector<Place> _places;  // the latest last
};
