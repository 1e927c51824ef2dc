#pragma once

#include "engine/drawing/Lights.h"

// The colours of the hour in a region of the valley, as a Dusk has them. Its object stands in the middle of the region.
class RegionLight : public Component
{
public:
    std::vector<Color> colors;
    float reach = 18;  // to each side

    float Share(Vec2 place) const;  // 1 inside, 0 far outside

    FIELDS_OF(Component, colors, reach)

protected:
    void OnEnabled() override;
    void OnDisabled() override;
};

// Gives the scene's Dusk, which stands beside it, the colours of the region where the camera is. Near a border they run
// into those of the neighbour.
class WorldMapLight : public Component
{
protected:
    void OnUpdate() override;
};
