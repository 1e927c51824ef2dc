/*
 * Declares the list cell for one piece of equipment and the row and container types that lay such
 * cells out. The window writes the selected id into a static field, and the cells compare their
 * own id with it while they are being initialized.
 */
#pragma once

#include "engine/interface/Label.h"
#include "game/player/InventoryData.h"
#include "game/ui/ListCellView.h"
#include "game/ui/PerfectButton.h"

// An item in the list of all items that the player owns for a slot.
class EquipmentElementItem : public ListCellView<std::shared_ptr<EquipmentData>>
{
public:
    // Shared by the cells, so it must be set before the list is filled. 0 stands for no selection.
    static inline int64_t CurrentSelectUId = 0;  // the item selected in the window

    void Init(const std::shared_ptr<EquipmentData>& equipmentData, OnClick onSelect) override;
    // Switches the content and leaves the cell's own object as it is.
    void SetVisibility(bool isVisible) override { _contentContainer->SetActive(isVisible); }
    int64_t UId() const { return ownerData->UId; }

    FIELDS_OF(ListCellView, _rarityImage, _iconEquipment, _lockImage, _iconEquipped, _iconSelected, _selectItemButton,
              _contentContainer, _levelText, _insufficientContainer, _needIdentifyContainer, _betterIconImage)

private:
    Ref<Image> _rarityImage, _iconEquipment;
    Ref<SceneObject> _lockImage, _iconEquipped, _iconSelected, _contentContainer, _betterIconImage;
    Ref<SceneObject> _insufficientContainer, _needIdentifyContainer;  // covers
    Ref<PerfectButton> _selectItemButton;
    Ref<Label> _levelText;
};

using EquipmentElementItemsRow = ListCellViewsRow<std::shared_ptr<EquipmentData>>;
using EquipmentElementItemsContainer = ListCellViewsContainer<std::shared_ptr<EquipmentData>>;
