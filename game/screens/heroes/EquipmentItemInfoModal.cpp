/*
 * Runs the window in which the player picks, identifies, wears, locks and dismantles the items of
 * one slot. Each of these changes the inventory first and then goes through
 * LoadEquipmentItemsScroll, which sorts the items again, settles the selection, refills the list
 * and redraws the details. Questions to the player are answered later, so their actions carry the
 * items they were asked about and don't rely on the current selection. Equipping also publishes a
 * message by which other windows learn of it.
 */
#include "game/screens/heroes/EquipmentItemInfoModal.h"

#include "engine/objects/WhileHere.h"
#include "game/core/GameActionMessages.h"
#include "game/core/GameActionType.h"
#include "game/core/LocalizationUtils.h"
#include "game/core/LocalizeKeys.h"
#include "game/core/ResourceSource.h"
#include "game/gameplay/GameplayDataManager.h"
#include "game/player/AnalyticsEvents.h"
#include "game/player/EquipmentConstant.h"
#include "game/player/InventoryData.h"
#include "game/player/WalletData.h"
#include "game/presentation/AudioController.h"
#include "game/ui/ResourceIcons.h"

using namespace LocalizationUtils;

namespace
{
constexpr float CHEER = 0.2f, CHEER_SECONDS = 0.3f;  // how far and how long an item swells when it is put on
constexpr const char* _defaultHexColorBetterScoreEquipment = "#62E350";

// Levels 2, 3 and 4 become Rare, Epic and Legend. Any other number, such as 1 or 5, falls back to
// Common, so an unexpected level still gets a valid look.
RarityType GetRarityTypeByRaritySubOpt(int32_t rarityLevelBase)
{
    switch (rarityLevelBase)
    {
    case 2:
        return RarityType::Rare;
    case 3:
        return RarityType::Epic;
    case 4:
        return RarityType::Legend;
    default:
        return RarityType::Common;
    }
}

// False without an item, so callers may pass an empty selection unchecked.
bool CanWear(const std::shared_ptr<EquipmentData>& item)
{
    return item && DataManager::Local<WalletData>().CheckPlayerLevel(item->Level);
}
}

Task<> EquipmentItemInfoModal::Initialize(std::shared_ptr<EquipmentItemInfoModalData> modalData)
{
    // Without data no button gets an action and the list stays unloaded. OnEntered then finds no
    // selection and gives no hint.
    if (!modalData)
        co_return;
    _equipButton->tapped.Add([this] { OnClickEquip(); });
    _insufficientLevelButton->tapped.Add(
        [this] { ShowToast(GetUpgradeHeroLocalized(LocalizeKeys::INSUFFICIENT_REQUIRED_LEVEL)); });
    _identifyButton->tapped.Add([this] { OnClickIdentify(); });
    _equipmentShowButton->tapped.Add([this] { OnClickOpenLock(); });
    _dismantleButton->tapped.Add([this] { OnClickDismantle(); });
    _dismantleAllButton->tapped.Add([this] { OnClickDismantleAll(); });

    // The slot may hold a copy of the item's record; the list needs the inventory's own one.
    auto& worn = modalData->currentEquipmentEquipped;
    OnSelectEquipmentItem(worn ? DataManager::Local<InventoryData>().GetEquipmentDataByUId(worn->UId) : nullptr);
}

// Only when the window has arrived: a light on a moving button would have to follow it.
void EquipmentItemInfoModal::OnEntered()
{
    RunTutorial();
}

// First the player identifies the item, then he puts it on.
void EquipmentItemInfoModal::RunTutorial()
{
    // Called on entering and again after identifying, so the hint moves from the identify button
    // to the equip button. An item above the player's level gets no hint, since the lesson could
    // not be finished with it.
    if (!GuidedHint::IsDone(SoftTutorialStep::EquipmentEquip) && CanWear(_selected))
        _hint.PointAt(_selected->IsNeedIdentify ? *_identifyButton : *_equipButton);
}

// The list

std::vector<EquipmentItemInfoModal::Item> EquipmentItemInfoModal::GetSortedItems() const
{
    // The rank is a pair, compared by rarity first and by score only between items of equal
    // rarity. Two Epic items with 250 and 300 end up as 300, 250.
    std::vector<std::pair<std::pair<RarityType, int64_t>, Item>> ranked;
    for (auto& item : DataManager::Local<InventoryData>().EquipmentItems())
        if (item->EquipmentType == ownerModalData->slotEquipmentType)
            ranked.push_back({{item->EquipmentRarity, item->Score()}, item});
    // The greatest rank comes first. The stable sort keeps items of equal rank in inventory order,
    // so they don't swap places when the list is loaded again.
    std::ranges::stable_sort(ranked, std::greater(), [](auto& entry) { return entry.first; });
    std::vector<Item> items;
    for (auto& [rank, item] : ranked)
        items.push_back(item);
    return items;
}

void EquipmentItemInfoModal::OnSelectEquipmentItem(Item item)
{
    _selected = std::move(item);
    LoadEquipmentItemsScroll();
}

// The one way to bring the window up to date after a change in the inventory or the selection. It
// keeps the current selection if there is one, so whoever removes the selected item must clear
// _selected before.
void EquipmentItemInfoModal::LoadEquipmentItemsScroll()
{
    _equipmentItems = GetSortedItems();
    if (!_selected && !_equipmentItems.empty())
        _selected = _equipmentItems.front();
    // Set before the list is initialized and before the buttons are shown: the cells compare their
    // ids with it, and the dismantle button takes its cost from it.
    EquipmentElementItem::CurrentSelectUId = _selected ? _selected->UId : 0;

    auto& list = *_equipmentElementItemsContainer;
    // Init fills the list anew, so the position is saved before and restored after; otherwise a
    // tap far down could lose the player's place. A list without cells, as on the first load,
    // starts at 0.
    float position = list.NumberOfCells() > 0 ? list.GetScrollPosition() : 0;
    list.Init(_equipmentItems, [this](const Item& item) { OnSelectEquipmentItem(item); });
    list.GoToScrollPosition(position);
    ShowInfoEquipmentSelect();
}

// The selected one

void EquipmentItemInfoModal::ShowInfoEquipmentSelect()
{
    // Comes before the early return below, because the buttons must also change when nothing is
    // selected.
    ShowContainerButton();
    _greyOut->amount = _selected ? 0 : 1;
    _baseStatObj->Object().SetActive(_selected != nullptr);
    _lockImage->Object().SetActive(_selected != nullptr);
    _subStatContainer->SetActive(_selected && !_selected->subOpts.empty());
    if (!_selected)
    {
        // Without a selection the picture falls back to a common frame and the slot's own icon,
        // and the texts are emptied so that nothing of the previous item remains.
        _iconRarityShowImage->SetSprite(ResourceIcons::FrameOf(RarityType::Common));
        _iconEquipmentShowImage->SetSprite(ownerModalData->defaultIconEquipmentShow);
        for (auto& text : {_equipmentLevelText, _equipmentScoreText, _equipmentNameText})
            text->SetText("");
        return;
    }
    auto& item = *_selected;
    _iconRarityShowImage->SetSprite(ResourceIcons::FrameOf(item.EquipmentRarity));
    _iconEquipmentShowImage->SetSprite(ResourceIcons::Of(item));
    _lockImage->SetSprite(_lockSprites.at(item.IsLock ? 0 : 1));
    _equipmentNameText->SetText(GetEquipmentLocalized(std::to_string(item.EquipmentVisualId())));
    _equipmentLevelText->SetText(std::to_string(item.Level));
    // The score stays a question mark until the item is identified. After that it is coloured if
    // it beats the worn item, and plain otherwise.
    _equipmentScoreText->SetText(
        item.IsNeedIdentify ? "?"
        : IsBetterEquipment(item)
            ? fmt::format("<color={}>{}</color>", _defaultHexColorBetterScoreEquipment, item.Score())
            : std::to_string(item.Score()));
    ShowStats(item);
}

void EquipmentItemInfoModal::ShowStats(const EquipmentData& item)
{
    _baseStatObj->Init(item.EquipmentStat, RarityType::Common, item.IsNeedIdentify);
    // Goes over the lines, not the bonuses. With 4 lines and 2 bonuses the last two lines are
    // hidden; bonuses beyond the number of lines are not shown.
    for (size_t i = 0; i < _subStatObjs.size(); i++)
    {
        auto& line = *_subStatObjs[i];
        line.Object().SetActive(i < item.subOpts.size());
        if (i < item.subOpts.size())
            line.Init(item.subOpts[i].GetSubOptStat(item.Level),
                      GetRarityTypeByRaritySubOpt(item.subOpts[i].rarityLevelBase), item.IsNeedIdentify);
    }
}

void EquipmentItemInfoModal::ShowContainerButton()
{
    // At most one of the three containers is active: a worn item shows the text even if it is
    // unidentified, an unidentified one the identify button, and any other the equip part. Without
    // a selection all three are off.
    bool isWorn = _selected && _selected->IsEquipped;
    bool isUnknown = _selected && _selected->IsNeedIdentify;
    _equippedTextContainer->SetActive(isWorn);
    _identityContainer->SetActive(!isWorn && isUnknown);
    _equipContainer->SetActive(_selected && !isWorn && !isUnknown);
    // Reads the shared id instead of _selected, so it relies on LoadEquipmentItemsScroll having
    // set it.
    _dismantleButton->SetCosts(true, EquipmentElementItem::CurrentSelectUId);
    // Exactly one of these two buttons is active, as both depend on the same check.
    _equipButton->Object().SetActive(CanWear(_selected));
    _insufficientLevelButton->Object().SetActive(!CanWear(_selected));
    _insufficientLevelText->SetText(_selected ? std::to_string(_selected->Level) : "");
}

bool EquipmentItemInfoModal::IsBetterEquipment(const EquipmentData& item)
{
    int64_t wornScore = DataManager::Local<InventoryData>().GetScoreOfEquipmentEquipped(item.EquipmentType);
    // A negative worn score never counts as beaten, so such a result leaves the score uncoloured.
    // With a worn score of 0, an item of 1 is already better.
    return wornScore >= 0 && wornScore < item.Score();
}

// Its buttons

void EquipmentItemInfoModal::OnClickEquip()
{
    // Also guarantees that _selected is not empty, which the message at the end relies on.
    if (!CanWear(_selected))
        return;
    DataManager::Local<InventoryData>().Equipped(_selected);
    // Keeps the window's data in step with the inventory, since it still names the item worn when
    // the window was opened.
    ownerModalData->currentEquipmentEquipped = _selected;
    LoadEquipmentItemsScroll();
    AudioController::Instance().PlaySoundEffectAsync(AudioConstants::UPGRADE_SELECT, Life()).Forget();
    Tweens::Punch(_equipmentShowButton->Object(), CHEER, CHEER_SECONDS);
    // Must come before the message: EquipmentManagerModal answers it by asking GameplayDataManager
    // for the team's power.
    GameplayDataManager::Instance().SetCacheEquipmentStatBuff();
    Messenger::Publish(GameActionNotifiedMessage{GameActionType::Equip, std::to_string(_selected->UId), 1});
}

void EquipmentItemInfoModal::OnClickIdentify()
{
    if (!_selected)
        return;
    DataManager::Local<InventoryData>().IdentifyEquipment(*_selected);
    // The reload reveals the score and stats and swaps the identify button for the equip part. The
    // hint comes after it, because its target has to be on display.
    LoadEquipmentItemsScroll();
    RunTutorial();
}

void EquipmentItemInfoModal::OnClickOpenLock()
{
    if (!_selected)
        return;
    // The wanted state is fixed when the question is asked and captured together with the item.
    // Confirming therefore does what the question said, even if the selection has changed
    // meanwhile.
    bool isLock = !_selected->IsLock;
    Ask(GetEquipmentLocalized(isLock ? LocalizeKeys::ASK_LOCK_EQUIPMENT_ITEM : LocalizeKeys::ASK_UNLOCK_EQUIPMENT_ITEM),
        [this, item = _selected, isLock]
        {
            DataManager::Local<InventoryData>().SetLockEquipmentData(*item, isLock);
            LoadEquipmentItemsScroll();
        });
}

void EquipmentItemInfoModal::Ask(const std::string& question, std::function<void()> action)
{
    // The answer comes later, when this window may be gone, so the action is tied to it by
    // WhileHere. Cancel has an empty action and changes nothing.
    ToastManager::Instance()
        .ShowPopupNotification(question,
                               {GetGeneralLocalized(LocalizeKeys::CONFIRM), WhileHere(*this, std::move(action))},
                               {GetGeneralLocalized(LocalizeKeys::CANCEL), {}})
        .Forget();
}

void EquipmentItemInfoModal::OnClickDismantle()
{
    if (!_selected)
        return;
    // A locked item is refused with a toast. Of the others, only a Legend needs a confirmation;
    // the rest are dismantled at once.
    if (_selected->IsLock)
        return ShowToast(GetEquipmentLocalized(LocalizeKeys::ITEM_IS_LOCKED));
    if (_selected->EquipmentRarity != RarityType::Legend)
        return ConfirmDismantle({_selected});
    Ask(GetEquipmentLocalized(LocalizeKeys::ASK_DISMANTLE_SINGLE),
        [this, item = _selected] { ConfirmDismantle({item}); });
}

void EquipmentItemInfoModal::OnClickDismantleAll()
{
    // Collects from the list on display, so only items of this slot are affected. Locked and worn
    // ones are left out, as are rarities that the constants exclude.
    std::vector<Item> items;
    for (auto& item : _equipmentItems)
        if (Constant::CanDismantleAllEquipmentRarity(item->EquipmentRarity) && !item->IsLock && !item->IsEquipped)
            items.push_back(item);
    if (items.empty())
        return ShowToast(GetEquipmentLocalized(LocalizeKeys::NOT_HAVE_ITEM_CAN_BE_DISMANTLE));
    // Whoever wears nothing would do better with any of them.
    int64_t wornScore =
        DataManager::Local<InventoryData>().GetScoreOfEquipmentEquipped(ownerModalData->slotEquipmentType);
    // With a worn score of 200 and items of 150, 250 and 300, the question names 3 items, 2 of
    // them better than the worn one. The list is captured by value, because it has to outlive this
    // call.
    Ask(GetEquipmentLocalized(LocalizeKeys::ASK_DISMANTLE_ALL, items.size(),
                              std::ranges::count_if(items, [&](auto& item) { return item->Score() > wornScore; })),
        [this, items] { ConfirmDismantle(items); });
}

// Both ways of dismantling end here, possibly long after the items were chosen, so the list is
// filtered again. The refund is counted from what is left, not from what the question named.
void EquipmentItemInfoModal::ConfirmDismantle(std::vector<Item> items)
{
    auto& player = DataManager::Local<InventoryData>();
    // Worn items are not taken apart, and items that are gone already are not paid for again.
    std::erase_if(items,
                  [&](auto& item) { return item->IsEquipped || player.GetEquipmentDataByUId(item->UId) != item; });
    if (items.empty())
        return;
    player.RemoveEquipmentData(items);
    // A removed item must not stay selected. Clearing it makes the reload pick the first of the
    // remaining items; if another item was selected, it stays.
    if (std::ranges::find(items, _selected) != items.end())
        _selected = nullptr;
    OnRefundDismantle(int64_t(items.size()));
    ShowToast(GetEquipmentLocalized(LocalizeKeys::DISMANTLE_SUCCESS));
    LoadEquipmentItemsScroll();
    // The reload has just rebuilt the list, so an empty one means that the slot's last item is
    // gone and the window has nothing left to show.
    if (!_equipmentItems.empty())
        return;
    ShowToast(GetEquipmentLocalized(LocalizeKeys::NO_ITEM_OWNED));
    Close(true);
}

void EquipmentItemInfoModal::OnRefundDismantle(int64_t amount)
{
    // The refund is one unit per item: dismantling 5 items gives an amount of 5, whatever their
    // rarity or level.
    ResourceData refund{Constant::RESOURCE_TYPE_REFUND_DISMANTLE_EQUIPMENT,
                        Constant::RESOURCE_ID_REFUND_DISMANTLE_EQUIPMENT, amount};
    auto arrived = DataManager::Local<WalletData>().AddResource(refund, ResourceEarnSourceType::Equipment, true,
                                                                TrackingKey::REFUND_DISMANTLE, true);
    ToastManager::Instance().ShowToastWithVisualResource(arrived);
}
