#pragma once

#include "game/core/Messenger.h"

ENUM(GateEventTriggeredType, ApproachRestoreFogGate = 2, ShakeScreenGate = 3)

struct GateEventTriggeredMessage
{
    ::GateEventTriggeredType GateEventTriggeredType;
    bool IsTriggeredEnter;
    bool HasSameTriggeredDirection;  // the main hero crossed in the trigger's own direction

    bool IsTriggeredExit() const { return !IsTriggeredEnter; }
};
