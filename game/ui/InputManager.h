#pragma once

#include "game/core/Joystick.h"
#include "game/core/Singleton.h"

// A scene's joystick, and the back key for all who want to leave something.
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
