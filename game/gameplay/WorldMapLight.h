#pragma once

#include "engine/drawing/Lights.h"

// The colours of the light in a region of the valley, as a Dusk uses them. This object stands in the middle of the
// region.
class RegionLight : public Component
{
public:
    std::vector<Color> colors;
    float reach = 18;  // units from the middle to each side

    float Share(Vec2 place) const;  // 1 inside, 0 far outside

    FIELDS_OF(Component, colors, reach)

protected:
    void OnEnabled() override;
    void OnDisabled() override;
};

// Gives the Dusk on the same object the colours of the region where the camera is. Near a border the colours of both
// regions are mixed.
class WorldMapLight : public Component
{
protected:
    void OnUpdate() override;
};
