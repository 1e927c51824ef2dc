#pragma once

#include "game/core/Messenger.h"

ENUM(GateEventTriggeredType, ApproachRestoreFogGate = 2, ShakeScreenGate = 3)

struct GateEventTriggeredMessage
{
    ::GateEventTriggeredType GateEventTriggeredType;
    bool IsTriggeredEnter;
    bool HasSameTriggeredDirection;  // the main hero has gone through, not back
};
