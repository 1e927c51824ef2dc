#pragma once

#include "game/core/Messenger.h"
#include "game/core/ResourceData.h"

struct ResourceUpdatedMessage
{
    ::ResourceType ResourceType;
    int32_t ResourceId;
    int64_t RemainingResourceValue;  // owned after the change
    bool IsAdd;
    bool IsDelay;  // counters show it after the reward's flight
};
