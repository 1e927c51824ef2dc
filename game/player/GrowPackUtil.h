#pragma once

#include "game/config/ShopTables.h"

// Grow packs: chains of gifts that run for a limited time.
struct GrowPackUtil
{
    // Whether the remote settings allow this pack. Without the settings no pack runs.
    static bool IsEnablePack(int32_t packId);

    // The first chain that is allowed and whose fog is lifted. Only this one counts, even when its time is over.
    static RowRef<GrowPackData> FindUnlocked();

    struct Running
    {
        RowRef<GrowPackData> chain;  // none when the time is over or no gift is left
        int64_t timeStart = 0;       // seconds since the game's epoch
        const GrowPackElementData* next = nullptr;
    };
    static Running FindRunning();
};
