#pragma once

#include "engine/objects/SceneObject.h"

// Walks from place to place for ever and rests at each one: villagers at work. The animator on the same object has Idle
// and Move, in this order.
//
//     Stroll way=((0, 0), (3, 0.5)) rest=4
class Stroll : public Component
{
public:
    std::vector<Vec2> way;  // places, counted from the object's first place
    float speed = 1.3f;     // units a second
    float rest = 3;         // about so many seconds

    FIELDS_OF(Component, way, speed, rest)

protected:
    void OnStarted() override;
    void OnUpdate() override;

private:
    Vec2 _home;
    size_t _next = 0;
    float _resting = 0;
};
