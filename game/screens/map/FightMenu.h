#pragma once

#include "engine/interface/Canvas.h"

// A part of the interface that grows thin while a boss fights, as his marks lie on the ground below it, and leaves
// while somebody has the stage alone.
class FightMenu : public CanvasGroup
{
public:
    float thin = 0.35f;

    FIELDS_OF(CanvasGroup, thin)

protected:
    void OnUpdate() override;
};
