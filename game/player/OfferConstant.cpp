/*
 * Finds an offer by its pack id and names its icon.
 */
#include "game/player/OfferConstant.h"

#include <algorithm>

const FlashSale* FlashSale::Find(int32_t packId)
{
    // An id outside the table gives null.
    auto* found = std::ranges::find(FLASH_SALES, packId, &FlashSale::packId);
    return found == std::end(FLASH_SALES) ? nullptr : found;
}

std::string FlashSale::Icon() const
{
    // Level offers share one icon; pack 14 gets pack_14.
    return kind == Kind::Level ? "Flash_Sale_Lv" : "pack_" + std::to_string(packId);
}
