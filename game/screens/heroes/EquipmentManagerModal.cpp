/*
 * Shows what the team wears in its slots, the bonuses that result and the share of the team's
 * power that comes from them. Refresh redraws all of this from the inventory, at the start and
 * whenever a message tells that an item was put on. A tap on a slot opens EquipmentItemInfoModal,
 * which does the actual change, so the two windows are linked by the inventory and that message. A
 * short lesson leads a player without equipment to a suitable slot.
 */
#include "game/screens/heroes/EquipmentManagerModal.h"

#include "game/core/GameActionMessages.h"
#include "game/core/GameActionType.h"
#include "game/core/Listen.h"
#include "game/core/LocalizationUtils.h"
#include "game/core/LocalizeKeys.h"
#include "game/core/StatTypeExtensions.h"
#include "game/gameplay/GameplayDataManager.h"
#include "game/player/InventoryData.h"
#include "game/player/WalletData.h"
#include "game/screens/heroes/EquipmentItemInfoModal.h"
#include "game/ui/ResourceIcons.h"
#include "game/ui/WindowIds.h"
#include "game/ui/WindowNavigator.h"

using namespace LocalizationUtils;

namespace
{
constexpr const char* _hexColorElementInfo = "#f2ad50";

// Builds a line such as "All heroes Attack +5", with the first part and the value coloured. The
// colour is argument 0 and is used twice, so the order of the arguments matters.
std::string ToLine(const EquipmentStat& stat)
{
    return fmt::format("<color={0}>{1}</color> {2} <color={0}>+{3}</color>", _hexColorElementInfo,
                       GetUpgradeHeroLocalized(LocalizeKeys::ALL_HERO),
                       GetStatLocalized(StringExtensions::ToSnakeCase(stat.statType)),
                       StatTypeExtensions::ToValueText(stat.statType, stat.statModifyType, stat.value));
}
}

// A slot

void EquipmentElementSlot::Init(const std::shared_ptr<SlotEquipmentData>& slotEquipmentData)
{
    // Missing slot data is treated like a slot with nothing in it.
    CurrentEquipmentData = slotEquipmentData ? slotEquipmentData->equipmentItemDataOnSlot : nullptr;
    auto empty = std::ranges::find(_emptySlotSprites, equipmentType, &SlotSprites::slotType);
    // A slot type without a picture of its own gets an empty sprite. The same sprite is later
    // handed to the item window.
    _emptyEquipmentSprite = empty == _emptySlotSprites.end() ? SpriteRef() : empty->sprite;
    // Init runs again on every Refresh. Without clearing, the actions would pile up and one tap
    // would open the item window several times.
    _button->tapped.Clear();
    _button->tapped.Add([this] { OnClickSlot(); });
    Show();
}

void EquipmentElementSlot::Show()
{
    // The lock wins over the content: a locked slot shows the lock, a common frame and grey, even
    // if it holds an item.
    bool isWorn = !isLock && HasEquipmentElementItem();
    _rarityImage->SetSprite(
        ResourceIcons::FrameOf(isWorn ? CurrentEquipmentData->EquipmentRarity : RarityType::Common));
    _iconEquipment->SetSprite(isLock   ? _lockSprite
                              : isWorn ? ResourceIcons::Of(*CurrentEquipmentData)
                                       : _emptyEquipmentSprite);
    _greyOut->amount = isWorn ? 0 : 1;
    _news->SetActive(DataManager::Local<InventoryData>().ContainEquipmentSlotNoti(equipmentType));
    if (isWorn)
        _shine->Play();
}

void EquipmentElementSlot::OnClickSlot()
{
    auto& player = DataManager::Local<InventoryData>();
    auto& toasts = ToastManager::Instance();
    // The lock is checked first, so a locked slot answers the same way whether or not the player
    // owns items for it.
    if (isLock)
        return toasts.Show(GetGeneralLocalized(LocalizeKeys::COMING_SOON));
    // Looks through the whole inventory, not only at what is worn, so the item window is not
    // opened with an empty list.
    if (std::ranges::none_of(player.EquipmentItems(), [&](auto& item) { return item->EquipmentType == equipmentType; }))
        return toasts.Show(GetEquipmentLocalized(LocalizeKeys::NO_ITEM_OWNED));
    WindowNavigator::Instance()
        .LoadModal({ModalId::EQUIPMENT_INFO}, std::make_shared<EquipmentItemInfoModalData>(
                                                  equipmentType, CurrentEquipmentData, _emptyEquipmentSprite))
        .Forget();
    // Opening the list counts as having seen the news. A tap that ended in a toast above leaves
    // the mark in place.
    player.RemoveEquipmentSlotNoti(equipmentType);
    _news->SetActive(false);
}

// The window

Task<> EquipmentManagerModal::Initialize(std::shared_ptr<ModalData>)
{
    Listen<GameActionNotifiedMessage>(*this,
                                      [this](auto& message)
                                      {
                                          // Items are put on in the window above this one, so the
                                          // message is what keeps the slots, bonuses and power
                                          // here current. Other actions are ignored.
                                          if (message.GameActionType == GameActionType::Equip)
                                              Refresh();
                                      });
    _infoButton->tapped.Add([this] { OnClickInfo(); });
    _equipmentManagerLevelText->SetText(fmt::format("{}. {}",
                                                    LocalizationUtils::GetGeneralLocalized(LocalizeKeys::LEVEL_SHORT),
                                                    DataManager::Local<WalletData>().PlayerLevel()));
    Refresh();
    return {};
}

void EquipmentManagerModal::Refresh()
{
    for (auto& slot : _listEquipmentElementSlots)
        slot->Init(DataManager::Local<InventoryData>().GetSlotEquipmentDataByType(slot->equipmentType));
    UpdateInfoEquipment();
    // The power is calculated asynchronously, so the slots and bonus lines appear at once and the
    // two numbers follow.
    UpdatePowerText().Forget();
    RunTutorial();
}

// One line for each kind of bonus, as far as there are lines.
void EquipmentManagerModal::UpdateInfoEquipment()
{
    auto stats = DataManager::Local<InventoryData>().GetTotalEquipmentStatBuff();
    for (size_t i = 0; i < _listInfoElementText.size(); i++)
    {
        auto& line = *_listInfoElementText[i];
        line.Object().SetActive(i < stats.size());
        if (i < stats.size())
            line.SetText(ToLine(stats[i]));
    }
}

void EquipmentManagerModal::OnClickInfo()
{
    // The lines are switched on only for existing bonuses, so without any the tap does not open an
    // empty panel.
    if (std::ranges::any_of(_listInfoElementText, [](auto& line) { return line->Object().IsActive(); }))
        _infoObj->SetActive(!_infoObj->IsActive());
}

Task<> EquipmentManagerModal::UpdatePowerText()
{
    auto& data = GameplayDataManager::Instance();
    // With a power of 1200, of which 1000 remain without equipment, the texts read 1000 and "( +
    // 200 )". Both requests are bound to the window's life, as it may close while they run.
    int64_t power = co_await data.GetTotalHeroesTeamCombatPowerAsync(Life());
    int64_t powerIgnoreEquipment = co_await data.GetTotalHeroesTeamCombatPowerIgnoreEquipment(Life());
    // Both values are rounded separately: without bonuses the difference must be 0.
    if (DataManager::Local<InventoryData>().GetTotalEquipmentStatBuff().empty())
        powerIgnoreEquipment = power;
    _basePowerText->SetText(std::to_string(powerIgnoreEquipment));
    _equipmentPowerText->SetText(fmt::format("( + {} )", power - powerIgnoreEquipment));
}

// The lesson lasts until the team wears its first item.
void EquipmentManagerModal::RunTutorial()
{
    auto& player = DataManager::Local<InventoryData>();
    if (GuidedHint::IsDone(SoftTutorialStep::EquipmentEquip))
        return;
    // Checks what is worn before starting the lesson, so this same method ends it when the first
    // item is put on and Refresh runs. If nothing suitable is owned, the lesson waits for a later
    // Refresh.
    if (std::ranges::any_of(player.SlotsEquipmentData(),
                            [](auto& slot) { return slot->equipmentItemDataOnSlot != nullptr; }))
        GuidedHint::Complete(SoftTutorialStep::EquipmentEquip);
    else if (FindFirstToWear())
        _hint.Say(LocalizeKeys::TUT_EQUIPMENT_DESC, [this] { FocusToSlotButton(); });
}

// The first weapon, else the first item, that the player has the level for.
std::optional<EquipmentType> EquipmentManagerModal::FindFirstToWear()
{
    auto& player = DataManager::Local<InventoryData, WalletData>();
    std::optional<EquipmentType> first;
    for (auto& item : player.EquipmentItems())
        if (player.CheckPlayerLevel(item->Level) && (!first || item->EquipmentType == EquipmentType::Weapon))
            first = item->EquipmentType;
    return first;
}

void EquipmentManagerModal::FocusToSlotButton()
{
    // Searched again, because the inventory may have changed while the text was being read. An
    // empty result equals no slot's type, so no slot is pointed at.
    auto type = FindFirstToWear();
    for (auto& slot : _listEquipmentElementSlots)
        if (slot->equipmentType == type)
            _hint.PointAt(slot->ButtonSlot());
}
