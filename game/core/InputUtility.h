#pragma once

#include "engine/app/Input.h"
#include "engine/interface/Interface.h"

// Marks an interface element that lets taps through to the world when nothing else lies there: the joystick's area.
class IIgnorePointer
{
public:
    virtual ~IIgnorePointer() = default;
};

namespace InputUtility
{
// Then a tap is meant for the interface, not for what lies below in the world.
inline bool IsPointerOverUIObject()
{
    auto elements = Interface::ElementsAt(Input::Pointer());
    return elements.size() > 1 || (elements.size() == 1 && !elements[0]->Get<IIgnorePointer>());
}
}
