#pragma once

#include "game/core/ResourceData.h"
#include "game/ui/Modal.h"

struct ShopModalData : ModalData
{
    ResourceType wanted;  // it opens where there is some

    explicit ShopModalData(ResourceType wanted) : wanted(wanted) {}
};
