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

ENUM(PortalTriggerType, TriggerPortalButton = 0, TriggerOutBasePortalGate, TriggerInBasePortalGate,
     TriggerOutBasePortalGateInMinimap, TriggerInBasePortalGateInMinimap)

struct PortalTriggeredMessage
{
    ::PortalTriggerType PortalTriggerType;
};

struct TeleportationSelectedMessage
{
    std::string ChunkId;
    std::string PortalId;
};
