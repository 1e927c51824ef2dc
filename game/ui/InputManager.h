#pragma once

#include "game/core/Joystick.h"
#include "game/core/Singleton.h"

// The scene's joystick, and the back key for everything that can be left.
class InputManager : public SceneSingleton<InputManager>
{
public:
    IVector3Input* MovementInput() const { return _joystick.Get(); }  // none in scenes without a joystick

    FIELDS_OF(SceneSingleton, _joystick)

protected:
    void OnUpdate() override;

private:
    Ref<Joystick> _joystick;
};
