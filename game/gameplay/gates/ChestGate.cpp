/*
 * Tells whoever set the gate up about a tap on its panel, through the callback given to Init, and
 * then opens the chest's window.
 */
#include "game/gameplay/gates/ChestGate.h"

#include "game/ui/TreasureChestModalData.h"
#include "game/ui/WindowIds.h"

void ChestGate::Init(const ResourceData& chestResourceData, ChestType chestSourceType,
                     std::function<void()> clickChestAction)
{
    _chestResourceData = chestResourceData;
    _chestSourceType = chestSourceType;
    ClickChestAction = std::move(clickChestAction);
    // Comes last, because it also switches on the updates that can show the panel.
    InitUnlockPanel();
}

void ChestGate::OnClickChest()
{
    if (ClickChestAction)
        ClickChestAction();
}

void ChestGate::OnClickUnlockButtonActionCallback()
{
    OnClickChest();
    OpenWindow(ModalId::TREASURE_CHEST,
               std::make_shared<TreasureChestModalData>(_chestResourceData, _chestSourceType, false))
        .Forget();
}
