#pragma once

#include "game/config/EquipmentStat.h"
#include "game/config/EquipmentType.h"
#include "game/core/RarityType.h"
#include "game/player/PlayerData.h"

enum class EquipmentGrade : int32_t;

// An additional stat of an item.
struct SubOpt
{
    int32_t id = 0;  // the row in its table
    int32_t rarityLevelBase = 0;
    Json strangers;

    SubOpt() = default;
    SubOpt(int32_t id, int32_t rarityLevelBase, int32_t levelEquipment);

    // Looked up once; later calls return the same stat, whatever level they pass.
    EquipmentStat GetSubOptStat(int32_t levelEquipment) const;

    void Describe(Fields& f)
    {
        f.Add(id, {"0", "id"});
        f.Add(rarityLevelBase, {"1", "rarity_level"});
    }

private:
    mutable EquipmentStat _statCache;
};

struct EquipmentData
{
    int64_t UId = 0;  // -1 until the item is in the inventory
    RarityType EquipmentRarity = RarityType::Common;
    ::EquipmentType EquipmentType = ::EquipmentType::Question;
    ::SetEquipmentType SetEquipmentType = ::SetEquipmentType::Question;
    ::EquipmentGrade EquipmentGrade{};
    ::EquipmentStat EquipmentStat;
    std::vector<SubOpt> subOpts;
    int32_t Level = 0;
    bool IsEquipped = false;
    bool IsLock = false;
    bool IsNeedIdentify = false;
    Json strangers;

    EquipmentData() = default;
    EquipmentData(::EquipmentType equipmentType, ::SetEquipmentType setEquipmentType, RarityType rarity, int32_t level,
                  ::EquipmentStat stat, std::vector<SubOpt> subOpts, ::EquipmentGrade grade);

    int32_t EquipmentVisualId() const;  // digits of type and set: 13
    int32_t EquipmentId() const;        // digits of type, set and rarity: 132
    int64_t Score() const;

    void Describe(Fields& f)
    {
        f.Add(UId, {"0", "uid"});
        f.Add(EquipmentRarity, {"1", "rarity"});
        f.Add(EquipmentType, {"2", "equipment_type"});
        f.Add(SetEquipmentType, {"3", "stat_equipment_type"});
        f.Add(EquipmentGrade, {"4", "grade"});
        f.Add(EquipmentStat, {"5", "stat"});
        f.Add(subOpts, {"6", "sub_opts"});
        f.Add(Level, {"7", "level"});
        f.Add(IsEquipped, {"8", "equipped"});
        f.Add(IsLock, {"9", "lock"});
        f.Add(IsNeedIdentify, {"10", "unidentify"});
    }
};

// After loading, the slot's item and the inventory's item are two objects with the same UId.
struct SlotEquipmentData
{
    EquipmentType slotEquipmentType = EquipmentType::Question;
    std::shared_ptr<EquipmentData> equipmentItemDataOnSlot;  // may be empty
    Json strangers;

    void Describe(Fields& f)
    {
        f.Add(slotEquipmentType, {"0", "equipment_type"});
        f.Add(equipmentItemDataOnSlot, {"1", "equipment"});
    }
};

class PlayerEquipment : public BasePlayerComponent
{
public:
    KeptList<EquipmentData> equipmentItems;
    SharedList<SlotEquipmentData> slotsEquipmentData;
    int64_t lastUidEquipment = 0;
    std::vector<EquipmentType> listSlotEquipmentTypeNoti;  // slots with an item that is still new to the player

    void InitNewPlayer() override;
    void Describe(Fields& f) override;
};

class InventoryData : public PlayerData
{
public:
    SharedList<EquipmentData>& EquipmentItems() const { return Equipment().equipmentItems; }
    SharedList<SlotEquipmentData>& SlotsEquipmentData() const { return Equipment().slotsEquipmentData; }
    void AddEquipmentData(const EquipmentData& equipmentData);  // the inventory keeps a copy with a new UId
    void RemoveEquipmentData(const std::shared_ptr<EquipmentData>& equipment)
    {
        RemoveEquipmentData(std::span(&equipment, 1));
    }
    void RemoveEquipmentData(std::span<const std::shared_ptr<EquipmentData>> equipment);
    void ClearAllEquipmentData();
    std::shared_ptr<EquipmentData> GetEquipmentDataByUId(int64_t uId) const;
    void Equipped(const std::shared_ptr<EquipmentData>& equipmentData);
    std::shared_ptr<SlotEquipmentData> GetSlotEquipmentDataByType(EquipmentType slotEquipmentType) const;
    std::shared_ptr<EquipmentData> GetEquipmentDataBySlotType(EquipmentType slotEquipmentType) const;
    int64_t GetScoreOfEquipmentEquipped(EquipmentType equipmentType) const;  // -1 when nothing is worn there
    std::vector<EquipmentStat> GetTotalEquipmentStatBuff() const;            // summed by stat
    void SetLockEquipmentData(const EquipmentData& equipmentData, bool isLock);
    void IdentifyEquipment(const EquipmentData& equipmentData);
    bool ContainEquipmentSlotNoti(EquipmentType equipmentType) const;
    void AddEquipmentSlotNoti(EquipmentType equipmentType);
    void RemoveEquipmentSlotNoti(EquipmentType equipmentType);

protected:
    static PlayerEquipment& Equipment();
};
