#pragma once

#include "game/config/ChestType.h"
#include "game/gameplay/gates/MapGate.h"

// A treasure chest on the map. It shows what is inside when the player opens it, and disappears.
class ChestGate : public MapGate
{
public:
    std::function<void()> ClickChestAction;

    void Init(const ResourceData& chestResourceData, ChestType chestSourceType, std::function<void()> clickChestAction);
    void OnClickChest();

protected:
    void OnClickUnlockButtonActionCallback() override;

private:
    ResourceData _chestResourceData;
    ChestType _chestSourceType = ChestType::Boss;
};
