#pragma once

#include "engine/drawing/Ground.h"

// Lets the steps of whoever moves its object be heard, as the ground there sounds.
class Footsteps : public Component
{
public:
    float stride = 1.33f;  // units from step to step

    FIELDS_OF(Component, stride)

protected:
    void OnStarted() override;
    void OnUpdate() override;

private:
    Ref<Ground> _land;
    Vec2 _at;
    float _walked = 0;
};
