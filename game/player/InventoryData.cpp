/*
 * Keeps the player's equipment: the owned items, the slots they are worn on and the badges for new
 * ones. All of it lives in the PlayerEquipment component that Equipment() fetches from the current
 * progress. A worn item is recorded twice, by its IsEquipped flag in the inventory and by the
 * pointer on its slot, and Equipped() sets both. The worn score goes by the flag, the stat totals
 * go by the slots. Additional stats come from the config tables on first use and are then cached
 * in the option.
 */
#include "game/player/InventoryData.h"

#include "game/config/ConfigDataManager.h"
#include "game/core/StatTypeExtensions.h"
#include "game/player/EquipmentConstant.h"
#include "game/player/Player.h"
#include "game/player/PlayerRules.h"
#include "game/player/WalletData.h"

namespace
{
constexpr int64_t SCORE_OF_A_HEALTH_ITEM = 1000;

// Weighs one stat. NaN counts as 0. The clamp runs in double because INT32_MAX has no exact float
// value, and it must come before the cast, which is undefined for infinite or huge numbers. Under
// the default rounding mode halves go to the even neighbour, so 2.5 gives 2.
int64_t ScoreOf(const EquipmentStat& stat, float factor)
{
    float score = stat.value * float(Constant::GetScoreByStatType(stat.statType, stat.statModifyType)) * factor;
    return std::isnan(score) ? 0
                             : int64_t(std::nearbyint(std::clamp(double(score), double(INT32_MIN), double(INT32_MAX))));
}
}

SubOpt::SubOpt(int32_t id, int32_t rarityLevelBase, int32_t levelEquipment) : id(id), rarityLevelBase(rarityLevelBase)
{
    // Fills the cache at once, which ties the stat to the level the item is made with.
    GetSubOptStat(levelEquipment);
}

EquipmentStat SubOpt::GetSubOptStat(int32_t levelEquipment) const
{
    // None marks an empty cache. An option made by the default constructor starts like this, so
    // the level of its first caller decides the stat; pass the item's own Level.
    if (_statCache == EquipmentStat::None)
        _statCache = ConfigDataManager::Instance().GetOptStat(id, rarityLevelBase, levelEquipment);
    return _statCache;
}

// The UId stays -1 until AddEquipmentData() gives the stored copy a real one. Legend items start
// out unidentified, the other rarities don't.
EquipmentData::EquipmentData(::EquipmentType equipmentType, ::SetEquipmentType setEquipmentType, RarityType rarity,
                             int32_t level, ::EquipmentStat stat, std::vector<SubOpt> subOpts, ::EquipmentGrade grade)
    : UId(-1), EquipmentRarity(rarity), EquipmentType(equipmentType), SetEquipmentType(setEquipmentType),
      EquipmentGrade(grade), EquipmentStat(stat), subOpts(std::move(subOpts)), Level(level),
      IsNeedIdentify(rarity == RarityType::Legend)
{
}

// Type 1 and set 3 give 13. Two items can share a number once a set reaches 10, and EquipmentId()
// has the same limit for the rarity.
int32_t EquipmentData::EquipmentVisualId() const
{
    return int32_t(EquipmentType) * 10 + int32_t(SetEquipmentType);
}

int32_t EquipmentData::EquipmentId() const
{
    return EquipmentVisualId() * 10 + int32_t(EquipmentRarity);
}

int64_t EquipmentData::Score() const
{
    int64_t score = ScoreOf(EquipmentStat, 1);
    if (EquipmentStat.statType == StatType::HealthPoint)
        score += SCORE_OF_A_HEALTH_ITEM;
    for (auto& option : subOpts)
    {
        auto stat = option.GetSubOptStat(Level);
        bool isPercent = StatTypeExtensions::IsPercentValue(stat.statType, stat.statModifyType);
        // Percent values are small fractions, so they are scaled before rounding: 0.05 with a
        // weight of 2 counts 0.05 * 2 * 100 = 10, where unscaled it would round to 0.
        score += ScoreOf(stat, isPercent ? 100 : 1);
    }
    return score;
}

void PlayerEquipment::InitNewPlayer()
{
    equipmentItems.clear();
    lastUidEquipment = 0;
    slotsEquipmentData = Constant::GetDefaultSlotEquipmentData();
}

void PlayerEquipment::Describe(Fields& f)
{
    BasePlayerComponent::Describe(f);
    f.Add(equipmentItems, {"0", "equipments"});
    f.Add(slotsEquipmentData, {"1", "slot_equipped"});
    f.Add(lastUidEquipment, {"2", "uid"});
    f.Add(listSlotEquipmentTypeNoti, {.save = "3"});
}

PlayerEquipment& InventoryData::Equipment()
{
    return *Progress().Equipment;
}

std::shared_ptr<EquipmentData> InventoryData::GetEquipmentDataByUId(int64_t uId) const
{
    auto found = std::ranges::find_if(EquipmentItems(), [&](auto& item) { return item->UId == uId; });
    return found == EquipmentItems().end() ? nullptr : *found;
}

void InventoryData::AddEquipmentData(const EquipmentData& equipmentData)
{
    auto item = std::make_shared<EquipmentData>(equipmentData);
    // The counter is raised first, so after 41 the copy gets 42. The caller's object keeps its old
    // UId and can't be used to find the new item.
    item->UId = ++Equipment().lastUidEquipment;
    EquipmentItems().push_back(std::move(item));
    Save();
    AddEquipmentSlotNoti(equipmentData.EquipmentType);
}

void InventoryData::RemoveEquipmentData(std::span<const std::shared_ptr<EquipmentData>> equipment)
{
    // Items are matched by pointer, not by UId, so another object with the same UId removes
    // nothing.
    for (auto& item : std::vector(equipment.begin(), equipment.end()))  // a copy: it may be the inventory itself
        std::erase(EquipmentItems(), item);
    Save();
}

void InventoryData::ClearAllEquipmentData()
{
    EquipmentItems().clear();
    Store(Equipment().lastUidEquipment, 0);
}

void InventoryData::Equipped(const std::shared_ptr<EquipmentData>& equipmentData)
{
    auto slot = GetSlotEquipmentDataByType(equipmentData->EquipmentType);
    if (slot && std::ranges::find(Constant::LOCK_SLOT_EQUIPMENT, slot->slotEquipmentType) ==
                    Constant::LOCK_SLOT_EQUIPMENT.end())
    {
        // Comparing UIds also works for a pointer to another object of the same item. The flag is
        // cleared on the other items of this type, which leaves one worn item per type.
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
    return slot ? slot->equipmentItemDataOnSlot : nullptr;
}

int64_t InventoryData::GetScoreOfEquipmentEquipped(EquipmentType equipmentType) const
{
    for (auto& item : EquipmentItems())
        if (item->IsEquipped && item->EquipmentType == equipmentType)
            return item->Score();
    return -1;
}

std::vector<EquipmentStat> InventoryData::GetTotalEquipmentStatBuff() const
{
    std::vector<EquipmentStat> sums;
    auto add = [&](const EquipmentStat& stat)
    {
        auto same = std::ranges::find_if(
            sums, [&](auto& s) { return s.statType == stat.statType && s.statModifyType == stat.statModifyType; });
        // Flat and percent values of one stat stay separate entries: flat 10 and flat 5 become 15,
        // a percent value gets its own.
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

void InventoryData::AddEquipmentSlotNoti(EquipmentType equipmentType)
{
    // Keeps each type in the list once, and skips the save when nothing changes.
    if (ContainEquipmentSlotNoti(equipmentType))
        return;
    Equipment().listSlotEquipmentTypeNoti.push_back(equipmentType);
    Save();
}

void InventoryData::RemoveEquipmentSlotNoti(EquipmentType equipmentType)
{
    if (!ContainEquipmentSlotNoti(equipmentType))
        return;
    std::erase(Equipment().listSlotEquipmentTypeNoti, equipmentType);
    Save();
}
