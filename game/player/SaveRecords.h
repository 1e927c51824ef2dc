#pragma once

#include "game/config/EquipmentTables.h"

// The small records inside the player's saved components, with the names under which the device's files and the cloud's
// documents store them. The stored names are fixed, misspelt ones included.

// Records that several places hold and change are shared objects: an equipped item is the very item of the inventory.
template<class T> using SharedList = std::vector<std::shared_ptr<T>>;

// A list whose records this version may not know, for they come from a later one. Those wait aside: nobody meets them,
// and they are saved with the others.
template<class T> struct KeptList : SharedList<T>
{
    SharedList<T> strangers;

    using SharedList<T>::operator=;

    template<class F> void SetAside(const F& isStranger)
    {
        auto known = std::stable_partition(this->begin(), this->end(), isStranger);
        strangers.insert(strangers.end(), this->begin(), known);
        this->erase(this->begin(), known);
    }
};

template<class T> struct FieldType<KeptList<T>>
{
    static void Read(const Json& from, KeptList<T>& value, Fields& f)
    {
        FieldType<SharedList<T>>::Read(from, value, f);
    }
    static void Write(std::string& to, const KeptList<T>& value, Fields::For purpose)
    {
        SharedList<T> all = value;
        all.insert(all.end(), value.strangers.begin(), value.strangers.end());
        FieldType<SharedList<T>>::Write(to, all, purpose);
    }
};

// Empty is stored as nothing.
struct OptionalText : std::string
{
    using std::string::string;
    OptionalText() = default;
    OptionalText(std::string text) : std::string(std::move(text)) {}
};

template<> struct FieldType<OptionalText>
{
    static void Read(const Json& from, OptionalText& value, Fields& f)
    {
        if (from.is_null())
            value.clear();
        else
            FieldType<std::string>::Read(from, value, f);
    }
    static void Write(std::string& to, const OptionalText& value, Fields::For purpose)
    {
        if (value.empty())
            to += "null";
        else
            FieldType<std::string>::Write(to, value, purpose);
    }
};

// A gift code that was sent off. The code is used up from then on, so it is asked for until its gift is here.
struct GiftCodeClaim
{
    int32_t provider = 0;
    std::string token, code;
    int64_t createTime = 0;

    void Describe(Fields& f)
    {
        f.Add(provider, {.save = "0"});
        f.Add(token, {.save = "1"});
        f.Add(code, {.save = "2"});
        f.Add(createTime, {.save = "3"});
    }
};

// Equipment

// A further stat of an item.
struct SubOpt
{
    int32_t id = 0;  // in the table
    int32_t rarityLevelBase = 0;

    SubOpt() = default;
    SubOpt(int32_t id, int32_t rarityLevelBase, int32_t levelEquipment);

    // Looked up once, with the level first asked for.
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
    int64_t UId = 0;  // -1 until the inventory takes it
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

    EquipmentData() = default;
    EquipmentData(::EquipmentType equipmentType, ::SetEquipmentType setEquipmentType, RarityType rarity, int32_t level,
                  ::EquipmentStat stat, std::vector<SubOpt> subOpts, ::EquipmentGrade grade);

    int32_t EquipmentVisualId() const;  // type and set: 13
    int32_t EquipmentId() const;        // and rarity: 132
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

// After loading, the slot's item and the inventory's are two objects with the same UId.
struct SlotEquipmentData
{
    EquipmentType slotEquipmentType = EquipmentType::Question;
    std::shared_ptr<EquipmentData> equipmentItemDataOnSlot;  // may be empty

    void Describe(Fields& f)
    {
        f.Add(slotEquipmentType, {"0", "equipment_type"});
        f.Add(equipmentItemDataOnSlot, {"1", "equipment"});
    }
};

// Heroes

// A recruitment card.
struct UserGachaHeroData
{
    std::string fragmentId;  // the hero
    RarityType rarityType = RarityType::Common;
    int32_t rateRecruit = 0;  // weight of the card when one is drawn
    int32_t numberFragment = 0;
    bool previouslyReceived = false;

    void Describe(Fields& f)
    {
        f.Add(fragmentId, {"0", "fragment_id"});
        f.Add(rarityType, {"1", "rarity"});
        f.Add(rateRecruit, {"2", "rate"});
        f.Add(numberFragment, {"3", "number_fragment"});
        f.Add(previouslyReceived, {"4", "is_received"});
    }
};

// An owned hero.
struct UserHeroFragmentData
{
    std::string id;
    int32_t fragmentsCount = 0;
    bool isSelected = false;  // in the world's team
    bool isLeader = false;
    int32_t level = 0;
    int32_t power = 0;
    int32_t indexPosition = 0;  // in the team
    bool isUnobtainedHeroElements = false;
    int32_t rarityType = 0;

    UserHeroFragmentData() = default;
    explicit UserHeroFragmentData(std::string heroId) : id(std::move(heroId)), fragmentsCount(1), level(1) {}

    bool Compare(std::string_view heroId) const { return id == heroId; }

    void Describe(Fields& f)
    {
        f.Add(id, {"0", "fragment_id"});
        f.Add(fragmentsCount, {"1", "frangment_count"});
        f.Add(isSelected, {"2", "selected"});
        f.Add(isLeader, {"3", "leader"});
        f.Add(level, {"4", "level"});
        f.Add(power, {"5", "power"});
        f.Add(indexPosition, {"6", "position_index"});
        f.Add(isUnobtainedHeroElements, {"7", "is_unobtained"});
        f.Add(rarityType, {"8", "rarity"});
    }
};

// Quests

struct UserQuestData
{
    int32_t id = 0;
    int64_t value = 0;  // how far it is
    int64_t required = 0;
    bool hasClaimed = false;
    bool hasCompleted = false;

    UserQuestData() = default;
    UserQuestData(int32_t id, int64_t required) : id(id), required(required) {}

    float Rate() const { return required > 0 ? float(value) / float(required) : 0; }

    void Describe(Fields& f)
    {
        f.Add(id, {"0", "id"});
        f.Add(value, {"1", "value"});
        f.Add(required, {"2", "required"});
        f.Add(hasClaimed, {"3", "claimed"});
        f.Add(hasCompleted, {"4", "completed"});
    }
};

struct UserQuestMilestoneData
{
    int32_t id = 0;
    bool hasClaimed = false;
    bool hasCompleted = false;

    UserQuestMilestoneData() = default;
    explicit UserQuestMilestoneData(int32_t id) : id(id) {}

    void Describe(Fields& f)
    {
        f.Add(id, {"0", "id"});
        f.Add(hasClaimed, {"1", "claimed"});
        f.Add(hasCompleted, {"2", "completed"});
    }
};

// By these names the cloud's documents speak of them.
using PlayerQuestData = UserQuestData;
using PlayerQuestMilestone = UserQuestMilestoneData;

// Map

struct UserTeleportationData
{
    std::string id;
    bool hasUnlocked = false;

    UserTeleportationData() = default;
    UserTeleportationData(std::string id, bool hasUnlocked) : id(std::move(id)), hasUnlocked(hasUnlocked) {}

    void Describe(Fields& f)
    {
        f.Add(id, {"0", "id"});
        f.Add(hasUnlocked, {"1", "unlock"});
    }
};

// (-1, -1) means no place.
struct Vector2Data
{
    float X = -1, Y = -1;

    Vector2Data() = default;
    explicit Vector2Data(Vec2 vector2) : X(vector2.x), Y(vector2.y) {}

    Vec2 ToVector2() const { return {X, Y}; }

    void Describe(Fields& f)
    {
        f.Add(X, {"0", "x"});
        f.Add(Y, {"1", "y"});
    }
};
