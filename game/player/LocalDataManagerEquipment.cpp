/*
 * Manages the player's items, what is worn, and the badges that point to news, and tells listeners
 * when a badge changes. A new item goes into the inventory first and then raises the badge of its
 * type; a level up raises badges for items that have come within reach. HasNewsToWear() joins the
 * badge with a comparison against the worn item's score. Lookups return shared pointers, so
 * writing through them changes the stored progress.
 */
#include "game/player/DataMessages.h"
#include "game/player/EquipmentConstant.h"
#include "game/player/InventoryData.h"
#include "game/player/Tell.h"
#include "game/player/WalletData.h"

// Returns the inventory's own object, or empty for an unknown UId. Callers that hold a copy of an
// item use this to reach the stored one.
std::shared_ptr<EquipmentData> InventoryData::GetEquipmentDataByUId(int64_t uId) const
{
    auto found = std::ranges::find_if(EquipmentItems(), [&](auto& item) { return item->UId == uId; });
    return found == EquipmentItems().end() ? nullptr : *found;
}

void InventoryData::AddEquipmentData(const EquipmentData& equipmentData)
{
    auto item = std::make_shared<EquipmentData>(equipmentData);
    item->UId = ++Equipment().lastUidEquipment;
    EquipmentItems().push_back(std::move(item));
    Save();
    AddEquipmentSlotNoti(equipmentData.EquipmentType);
}

void InventoryData::RemoveEquipmentData(std::span<const std::shared_ptr<EquipmentData>> equipment)
{
    for (auto& item : std::vector(equipment.begin(), equipment.end()))  // a copy: it may be the inventory itself
        std::erase(EquipmentItems(), item);
    Save();
}

void InventoryData::ClearAllEquipmentData()
{
    EquipmentItems().clear();
    // Numbering starts over, so the next item added gets UId 1 again.
    Store(Equipment().lastUidEquipment, 0);
}

void InventoryData::Equipped(const std::shared_ptr<EquipmentData>& equipmentData)
{
    // The pointer must not be empty. A type without a slot, or with a locked one, leaves flags and
    // slot as they were.
    auto slot = GetSlotEquipmentDataByType(equipmentData->EquipmentType);
    if (slot && std::ranges::find(Constant::LOCK_SLOT_EQUIPMENT, slot->slotEquipmentType) ==
                    Constant::LOCK_SLOT_EQUIPMENT.end())
    {
        for (auto& item : EquipmentItems())
            if (item->EquipmentType == equipmentData->EquipmentType)
                item->IsEquipped = item->UId == equipmentData->UId;
        slot->equipmentItemDataOnSlot = equipmentData;
    }
    Save();
}

std::shared_ptr<SlotEquipmentData> InventoryData::GetSlotEquipmentDataByType(EquipmentType slotEquipmentType) const
{
    auto& slots = SlotsEquipmentData();
    auto found = std::ranges::find_if(slots, [&](auto& slot) { return slot->slotEquipmentType == slotEquipmentType; });
    return found == slots.end() ? nullptr : *found;
}

std::shared_ptr<EquipmentData> InventoryData::GetEquipmentDataBySlotType(EquipmentType slotEquipmentType) const
{
    auto slot = GetSlotEquipmentDataByType(slotEquipmentType);
    // Empty has two meanings here: there is no slot of this type, or nothing is on it.
    return slot ? slot->equipmentItemDataOnSlot : nullptr;
}

int64_t InventoryData::GetScoreOfEquipmentEquipped(EquipmentType equipmentType) const
{
    for (auto& item : EquipmentItems())
        if (item->IsEquipped && item->EquipmentType == equipmentType)
            return item->Score();
    // Below 0, so that even an item with a score of 0 beats an empty place in HasNewsToWear().
    return -1;
}

std::vector<EquipmentStat> InventoryData::GetTotalEquipmentStatBuff() const
{
    std::vector<EquipmentStat> sums;
    auto add = [&](const EquipmentStat& stat)
    {
        auto same = std::ranges::find_if(
            sums, [&](auto& s) { return s.statType == stat.statType && s.statModifyType == stat.statModifyType; });
        if (same == sums.end())
            sums.push_back(stat);
        else
            same->value += stat.value;
    };
    for (auto& slot : SlotsEquipmentData())
        if (auto item = slot->equipmentItemDataOnSlot)
        {
            add(item->EquipmentStat);
            for (auto& option : item->subOpts)
                add(option.GetSubOptStat(item->Level));
        }
    return sums;
}

void InventoryData::SetLockEquipmentData(const EquipmentData& equipmentData, bool isLock)
{
    if (auto item = GetEquipmentDataByUId(equipmentData.UId))
        Store(item->IsLock, isLock);
}

void InventoryData::IdentifyEquipment(const EquipmentData& equipmentData)
{
    if (auto item = GetEquipmentDataByUId(equipmentData.UId))
        Store(item->IsNeedIdentify, false);
}

// The badges on slots with new items

bool InventoryData::ContainEquipmentSlotNoti(EquipmentType equipmentType) const
{
    return Holds(Equipment().listSlotEquipmentTypeNoti, equipmentType);
}

// An unidentified item counts whatever its score. Others must be strictly better: against a worn
// score of 120, an item with 121 is news and one with 120 is not. Items the player's level check
// refuses don't count, nor does anything while the type has no badge.
bool InventoryData::HasNewsToWear(EquipmentType equipmentType) const
{
    auto& player = DataManager::Local<WalletData>();
    int64_t wornScore = GetScoreOfEquipmentEquipped(equipmentType);
    auto isBetter = [&](auto& item)
    {
        return item->EquipmentType == equipmentType && !item->IsEquipped && player.CheckPlayerLevel(item->Level) &&
               (item->IsNeedIdentify || item->Score() > wornScore);
    };
    return ContainEquipmentSlotNoti(equipmentType) && std::ranges::any_of(EquipmentItems(), isBetter);
}

// Call this after the new level is stored, since the check reads the current one. Coming from
// level 9, an item of level 10 is considered, while one of level 9 was already within reach.
void InventoryData::HandleLevelUp(int32_t before)
{
    for (auto& item : EquipmentItems())
        if (item->Level > before && DataManager::Local<WalletData>().CheckPlayerLevel(item->Level) &&
            !ContainEquipmentSlotNoti(item->EquipmentType))
            AddEquipmentSlotNoti(item->EquipmentType);
}

void InventoryData::AddEquipmentSlotNoti(EquipmentType equipmentType)
{
    if (!ContainEquipmentSlotNoti(equipmentType))
        Equipment().listSlotEquipmentTypeNoti.push_back(equipmentType);
    // Sent for an existing badge too, as another new item may have arrived. The list is changed
    // first, so listeners that read it find the new state.
    Tell(DataUpdatedMessage{Constant::GetEquipmentDataUpdateTypeByEquipmentType(equipmentType)});
    Save();
}

void InventoryData::RemoveEquipmentSlotNoti(EquipmentType equipmentType)
{
    if (!ContainEquipmentSlotNoti(equipmentType))
        return;
    std::erase(Equipment().listSlotEquipmentTypeNoti, equipmentType);
    Tell(DataUpdatedMessage{Constant::GetEquipmentDataUpdateTypeByEquipmentType(equipmentType)});
    Save();
}
