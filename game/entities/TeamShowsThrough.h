#pragma once

#include "engine/drawing/WorldRenderer.h"

// Beside the sprite of a giant: the heroes who fight behind him are seen all the same.
class TeamShowsThrough : public WorldRenderer
{
public:
    void Paint(Painter& painter) const override;
    Box Bounds() const override;
};
