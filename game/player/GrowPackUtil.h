#pragma once

#include <cstdint>

// Which chains of gifts the remote settings allow. Without them there is none.
struct GrowPackUtil
{
    static bool IsEnablePack(int32_t packId);
};
