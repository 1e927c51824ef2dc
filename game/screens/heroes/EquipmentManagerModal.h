#pragma once

#include "engine/interface/Label.h"
#include "engine/interface/Shine.h"
#include "game/modes/GuidedHint.h"
#include "game/player/InventoryData.h"
#include "game/ui/Modal.h"

// How a slot looks while nothing hangs on it.
struct SlotSprites
{
    EquipmentType slotType = EquipmentType::Question;
    SpriteRef sprite;

    FIELDS(slotType, sprite)
};

// One of the hooks: shows what the team wears there, and a tap opens all there is for it.
class EquipmentElementSlot : public Component
{
public:
    ::EquipmentType equipmentType = EquipmentType::Weapon;
    bool isLock = false;  // nothing can hang here yet

    void Init(const std::shared_ptr<SlotEquipmentData>& slotEquipmentData);

    bool HasEquipmentElementItem() const { return CurrentEquipmentData != nullptr; }
    Button& ButtonSlot() const { return *_button; }

    std::shared_ptr<EquipmentData> CurrentEquipmentData;  // empty: nothing is worn

    FIELDS_OF(Component, equipmentType, isLock, _rarityImage, _iconEquipment, _emptySlotSprites, _lockSprite, _button,
              _shine, _news)

private:
    void Show();
    void OnClickSlot();

    Ref<Image> _rarityImage, _iconEquipment;
    std::vector<SlotSprites> _emptySlotSprites;
    SpriteRef _emptyEquipmentSprite, _lockSprite;
    Ref<Button> _button;
    Ref<Shine> _shine;
    Ref<SceneObject> _news;  // there are items that he has not seen
};

// The whole team's equipment, and what it gives them. Each item serves all heroes at once.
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
