#pragma once

#include "game/config/ChestType.h"
#include "game/core/ResourceData.h"
#include "game/ui/Modal.h"

// What a chest holds, before the player's level multiplies it.
struct TreasureChestModalData : ModalData
{
    ResourceData resourceData;
    ChestType chestSourceType = ChestType::Boss;
    bool isMissing = false;  // the chest has gone from the map unopened

    TreasureChestModalData(const ResourceData& resourceData, ChestType chestSourceType, bool isMissing)
        : resourceData(resourceData), chestSourceType(chestSourceType), isMissing(isMissing)
    {
    }
};
