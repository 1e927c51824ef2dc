/*
 * Defines the messages that tell listeners which portal trigger fired and which portal of which
 * chunk was selected.
 */
#pragma once

#include "game/core/Messenger.h"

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
