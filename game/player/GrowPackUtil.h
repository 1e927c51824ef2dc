#pragma once

#include "game/config/ShopTables.h"

// The chains of gifts.
struct GrowPackUtil
{
    // Whether the remote settings allow it. Without them there is none.
    static bool IsEnablePack(int32_t packId);

    struct Running
    {
        RowRef<GrowPackData> chain;  // empty when none runs that has a gift left
        int64_t timeStart = 0;       // in seconds
        const GrowPackElementData* next = nullptr;
    };
    static Running FindRunning();
};
