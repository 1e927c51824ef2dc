#pragma once

#include "game/core/Messenger.h"
#include "game/core/ResourceData.h"

struct ResourceUpdatedMessage
{
    ::ResourceType ResourceType;
    int32_t ResourceId;
    int64_t RemainingResourceValue;  // what the player has after the change
    bool IsAdd;
    bool IsDelay;  // the counters wait until the reward has flown to them
};
