#pragma once

#include "engine/drawing/Ground.h"

// Plays the steps of whatever moves its object, as they sound on the ground there, and raises dust below the team.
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
