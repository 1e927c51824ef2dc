/*
 * Declares the window for one slot's items and the data it is opened with. The opener passes the
 * slot, the worn item and a picture for the empty state; the window then works on the inventory's
 * own records, held as shared pointers. The selection and the sorted list are its only state, and
 * LoadEquipmentItemsScroll derives the display from them.
 */
#pragma once

#include "game/modes/GuidedHint.h"
#include "game/screens/heroes/EquipmentElementItem.h"
#include "game/screens/heroes/StatEquipmentObj.h"
#include "game/ui/Modal.h"
#include "game/ui/PerfectButton.h"

struct EquipmentItemInfoModalData : ModalData
{
    // Decides which items the list holds; those of other slots are left out.
    EquipmentType slotEquipmentType;
    // Used for the first selection by its id, and replaced when the player puts on another item.
    std::shared_ptr<EquipmentData> currentEquipmentEquipped;  // empty: nothing is worn there
    SpriteRef defaultIconEquipmentShow;                       // while nothing is selected

    EquipmentItemInfoModalData(EquipmentType slotEquipmentType, std::shared_ptr<EquipmentData> currentEquipmentEquipped,
                               SpriteRef defaultIconEquipmentShow)
        : slotEquipmentType(slotEquipmentType), currentEquipmentEquipped(std::move(currentEquipmentEquipped)),
          defaultIconEquipmentShow(std::move(defaultIconEquipmentShow))
    {
    }
};

// All items that the player owns for one slot. He can identify, wear, lock and dismantle them.
class EquipmentItemInfoModal : public Modal<EquipmentItemInfoModalData>
{
public:
    using Item = std::shared_ptr<EquipmentData>;

    // Connects the buttons and fills the list. The hint waits for OnEntered.
    Task<> Initialize(std::shared_ptr<EquipmentItemInfoModalData> modalData) override;
    void OnEntered() override;

    void OnSelectEquipmentItem(Item item);  // without an item: the first one in the list
    // Call it after a change to the slot's items. It rebuilds the list, picks a selection if there
    // is none and redraws the details.
    void LoadEquipmentItemsScroll();

    FIELDS_OF(Modal, _equipmentElementItemsContainer, _equipButton, _dismantleButton, _dismantleAllButton,
              _equipmentShowButton, _identifyButton, _lockImage, _iconEquipmentShowImage, _iconRarityShowImage,
              _equipmentNameText, _equipmentLevelText, _equipmentScoreText, _baseStatObj, _subStatContainer,
              _subStatObjs, _greyOut, _equipContainer, _identityContainer, _equippedTextContainer, _lockSprites,
              _insufficientLevelButton, _insufficientLevelText)

private:
    void OnClickEquip();
    void OnClickIdentify();
    void OnClickOpenLock();
    void OnClickDismantle();
    void OnClickDismantleAll();

    // Runs the action only on confirmation, so it must capture what it needs by value.
    void Ask(const std::string& question, std::function<void()> action);
    // Takes its own copy of the list, since it strikes out items that can no longer be dismantled.
    void ConfirmDismantle(std::vector<Item> items);
    void OnRefundDismantle(int64_t amount);

    void RunTutorial();
    std::vector<Item> GetSortedItems() const;
    void ShowInfoEquipmentSelect();
    void ShowStats(const EquipmentData& item);
    void ShowContainerButton();
    static bool IsBetterEquipment(const EquipmentData& item);  // better than the worn item

    GuidedHint _hint{*this};
    // A snapshot in display order, taken at the last reload. Dismantling all starts from it.
    std::vector<Item> _equipmentItems;
    // Points to the inventory's own record, so changes made there are seen here. Empty if the slot
    // has no items.
    Item _selected;

    Ref<EquipmentElementItemsContainer> _equipmentElementItemsContainer;
    Ref<Button> _equipButton, _dismantleAllButton, _identifyButton;
    Ref<PerfectButton> _dismantleButton;
    Ref<Button> _insufficientLevelButton;  // in place of the equip button
    Ref<Button> _equipmentShowButton;      // the item's large picture; a tap locks or unlocks the item
    Ref<Image> _lockImage, _iconEquipmentShowImage, _iconRarityShowImage;
    Ref<Label> _equipmentNameText, _equipmentLevelText, _equipmentScoreText, _insufficientLevelText;
    Ref<StatEquipmentObj> _baseStatObj;
    Ref<SceneObject> _subStatContainer;
    // Their number limits how many secondary bonuses can be shown.
    std::vector<Ref<StatEquipmentObj>> _subStatObjs;
    Ref<GreyOut> _greyOut;
    Ref<SceneObject> _equipContainer, _identityContainer, _equippedTextContainer;
    std::vector<SpriteRef> _lockSprites;  // locked, unlocked
};
