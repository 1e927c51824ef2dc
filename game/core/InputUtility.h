#pragma once

#include "engine/base/Math.h"

// Marks an interface element that lets taps through to the world unless another element lies there: the joystick's
// area.
class IIgnorePointer
{
public:
    virtual ~IIgnorePointer() = default;
};

// What lies under a tap. Places are canvas units.
namespace InputUtility
{
// Whether the interface has something there: then the tap is not meant for the world below.
bool IsUIObjectAt(Vec2 place);
bool IsPointerOverUIObject();

// Whether a gate or house has a sign there, or within `distance`.
bool IsSignAt(Vec2 place, float distance = 0);
}
