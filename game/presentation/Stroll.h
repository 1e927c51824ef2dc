#pragma once

#include "engine/objects/SceneObject.h"

// Walks from place to place and rests at each, for ever: villagers at work. The animator beside it holds Idle and Move.
//
//     Stroll way=((0, 0), (3, 0.5)) rest=4
class Stroll : public Component
{
public:
    std::vector<Vec2> way;  // from where its object was put
    float speed = 1.3f;     // units a second
    float rest = 3;         // seconds, about

    FIELDS_OF(Component, way, speed, rest)

protected:
    void OnStarted() override;
    void OnUpdate() override;

private:
    Vec2 _home;
    size_t _next = 0;
    float _resting = 0;
};
