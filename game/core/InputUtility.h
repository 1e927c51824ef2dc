#pragma once

#include "engine/base/Math.h"

// Marks an interface element that lets taps through to the world when nothing else lies there: the joystick's area.
class IIgnorePointer
{
public:
    virtual ~IIgnorePointer() = default;
};

// What a tap meets. Places are canvas units.
namespace InputUtility
{
// Then a tap is meant for the interface, not for what lies below in the world.
bool IsUIObjectAt(Vec2 place);
bool IsPointerOverUIObject();

// Whether gates and houses have a sign there, or so near.
bool IsSignAt(Vec2 place, float distance = 0);
}
