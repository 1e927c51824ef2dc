/*
 * Carries an NPC's sale offer, with its rewards and profit, to the modal that shows it.
 */
#pragma once

#include "game/config/WorldTables.h"
#include "game/ui/Modal.h"

struct SaleByNPCModalData : ModalData
{
    int32_t id = 0;  // chooses the texts
    int32_t uniquePackId = 0;
    float profit = 0;
    std::vector<ResourceData> resourcesData;
    std::function<void()> receiveRewardCallbackAction;  // called when the player has the reward

    // Copies what it needs from the pack, so the modal does not depend on how long the pack lives.
    SaleByNPCModalData(const NpcPackData& pack, std::function<void()> receiveRewardCallbackAction)
        : id(pack.id), uniquePackId(pack.uniquePackId), profit(pack.profit), resourcesData(pack.rewards),
          receiveRewardCallbackAction(std::move(receiveRewardCallbackAction))
    {
    }
};
