#pragma once

#include "engine/objects/SceneObject.h"

// Lets any key but the back key press the button of its object: for invitations that fill the screen.
class AnyKeyPress : public Component
{
protected:
    void OnUpdate() override;
};
