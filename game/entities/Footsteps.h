#pragma once

#include "engine/drawing/Ground.h"

// Lets the steps of whoever moves its object be heard, as the ground there sounds, and raises dust below the team.
class Footsteps : public Component
{
public:
    float stride = 1.33f;  // units from step to step

    FIELDS_OF(Component, stride)

protected:
    void OnStarted() override;
    void OnUpdate() override;

private:
    void RaiseDust(std::string_view dust);

    Ref<Ground> _land;
    Vec2 _at;
    float _walked = 0;
    bool _isOdd = false;
};
