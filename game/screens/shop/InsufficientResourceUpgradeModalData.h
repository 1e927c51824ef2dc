#pragma once

#include "game/ui/Modal.h"

// Offers to buy on the spot what is missing for something else.
struct InsufficientResourceUpgradeModalData : ModalData
{
    ResourceData resourceDataRequired;          // the price
    ResourceData resourceDataCollect;           // what is bought
    std::function<void()> onBuyCallbackAction;  // then the opener goes on

    InsufficientResourceUpgradeModalData(ResourceData resourceDataRequired, ResourceData resourceDataCollect,
                                         std::function<void()> onBuyCallbackAction,
                                         std::function<void()> onClosedCallbackAction = {})
        : ModalData(std::move(onClosedCallbackAction)), resourceDataRequired(resourceDataRequired),
          resourceDataCollect(resourceDataCollect), onBuyCallbackAction(std::move(onBuyCallbackAction))
    {
    }
};
