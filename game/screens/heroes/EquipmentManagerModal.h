#pragma once

#include "engine/interface/Canvas.h"
#include "engine/interface/Label.h"
#include "engine/interface/Shine.h"
#include "game/modes/GuidedHint.h"
#include "game/player/InventoryData.h"
#include "game/ui/Modal.h"

// The pictures of an empty slot.
struct SlotSprites
{
    EquipmentType slotType = EquipmentType::Question;
    SpriteRef sprite;

    FIELDS(slotType, sprite)
};

// A slot: shows the item that the team wears there. A tap opens the list of items for it.
class EquipmentElementSlot : public Component
{
public:
    ::EquipmentType equipmentType = EquipmentType::Weapon;
    bool isLock = false;  // not available yet

    void Init(const std::shared_ptr<SlotEquipmentData>& slotEquipmentData);

    bool HasEquipmentElementItem() const { return CurrentEquipmentData != nullptr; }
    Button& ButtonSlot() const { return *_button; }

    std::shared_ptr<EquipmentData> CurrentEquipmentData;  // empty: nothing is worn

    FIELDS_OF(Component, equipmentType, isLock, _rarityImage, _iconEquipment, _emptySlotSprites, _lockSprite, _greyOut,
              _button, _shine, _news)

private:
    void Show();
    void OnClickSlot();

    Ref<Image> _rarityImage, _iconEquipment;
    std::vector<SlotSprites> _emptySlotSprites;
    SpriteRef _emptyEquipmentSprite, _lockSprite;
    Ref<GreyOut> _greyOut;
    Ref<Button> _button;
    Ref<Shine> _shine;
    Ref<SceneObject> _news;  // shown while there are new items to wear
};

// The whole team's equipment and its bonuses. Each item serves all heroes at once.
class EquipmentManagerModal : public Modal<>
{
public:
    Task<> Initialize(std::shared_ptr<ModalData> modalData) override;

    FIELDS_OF(Modal, _listEquipmentElementSlots, _infoButton, _infoObj, _equipmentManagerLevelText, _basePowerText,
              _equipmentPowerText, _listInfoElementText)

private:
    void Refresh();
    void UpdateInfoEquipment();
    Task<> UpdatePowerText();
    void OnClickInfo();
    void RunTutorial();
    static std::optional<EquipmentType> FindFirstToWear();
    void FocusToSlotButton();

    std::vector<Ref<EquipmentElementSlot>> _listEquipmentElementSlots;
    Ref<Button> _infoButton;
    Ref<SceneObject> _infoObj;
    Ref<Label> _equipmentManagerLevelText, _basePowerText, _equipmentPowerText;
    std::vector<Ref<Label>> _listInfoElementText;
    GuidedHint _hint{*this};
};
