/*
 * Two plain structs to send as messages: one carries a pack's id, the other nothing.
 */
#pragma once

#include "game/core/Messenger.h"

struct EndFlashSaleMessage
{
    int32_t UniquePackId;
};

struct NextPackPriorityRemind
{
};
