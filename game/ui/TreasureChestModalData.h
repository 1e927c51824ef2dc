#pragma once

#include "game/config/ChestType.h"
#include "game/core/ResourceData.h"
#include "game/ui/Modal.h"

// A chest's content, for a player at the first levels.
struct TreasureChestModalData : ModalData
{
    ResourceData resourceData;
    ChestType chestSourceType = ChestType::Boss;
    bool isMissing = false;  // it has gone from the map unopened

    TreasureChestModalData(const ResourceData& resourceData, ChestType chestSourceType, bool isMissing)
        : resourceData(resourceData), chestSourceType(chestSourceType), isMissing(isMissing)
    {
    }
};
