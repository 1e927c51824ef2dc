#pragma once

#include "engine/drawing/WorldRenderer.h"

// Beside a giant's sprite: shows the heroes who fight behind him.
class TeamShowsThrough : public WorldRenderer
{
public:
    void Paint(Painter& painter) const override;
    Box Bounds() const override;
};
