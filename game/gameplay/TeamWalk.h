#pragma once

#include "engine/drawing/Ground.h"

// Moves the team by the scene's joystick; the camera goes with it. The heroes, who stand below its object, follow in
// the loose formation in which they are authored. Their animators hold Idle and Move.
class TeamWalk : public Component
{
public:
    float speed = 4;  // units a second

    FIELDS_OF(Component, speed)

protected:
    void OnStarted() override;
    void OnUpdate() override;

private:
    struct Member
    {
        Ref<SceneObject> hero;
        Vec2 offset, at;
    };
    std::vector<Member> _members;
    Ref<Ground> _land;
};
