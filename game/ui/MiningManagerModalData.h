#pragma once

#include "game/ui/Modal.h"

enum class MiningResourceType : int32_t;

// Says which mine the window shows. The picture's key is the building's name: "GoldMine".
struct MiningManagerModalData : ModalData
{
    MiningResourceType miningResourceType;
    std::string keyLoadSpriteAvatar;
    std::function<void()> onUpgradeCallback;

    MiningManagerModalData(MiningResourceType miningResourceType, std::string keyLoadSpriteAvatar,
                           std::function<void()> onUpgradeCallback)
        : miningResourceType(miningResourceType), keyLoadSpriteAvatar(std::move(keyLoadSpriteAvatar)),
          onUpgradeCallback(std::move(onUpgradeCallback))
    {
    }
};
