#pragma once

#include "game/core/ResourceData.h"
#include "game/ui/Modal.h"

struct ShopModalData : ModalData
{
    ResourceType wanted;  // the shop opens at the page that sells this

    explicit ShopModalData(ResourceType wanted) : wanted(wanted) {}
};
