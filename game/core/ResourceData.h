#pragma once

#include "engine/base/Fields.h"

ENUM(ResourceType, Gold = 0, Gem, Wood, Food, GreenCrystal, RedCrystal, VioletCrystal, BattlePassExp, DailyQuestExp,
     WeeklyQuestExp, HeroFragment, PlayerExp, TicketRefresh, KeyCage, PieceOfLight, Equipment, BasicMaterial,
     AdvanceMaterial, LavaLakeScrollRare, GlacierCaveScrollRare, LostCityScrollRare, IllusionDesertScrollRare,
     DarkCastleScrollRare, LavaLakeScrollEpic, GlacierCaveScrollEpic, LostCityScrollEpic, IllusionDesertScrollEpic,
     DarkCastleScrollEpic, LavaLakeScrollLegend, GlacierCaveScrollLegend, LostCityScrollLegend,
     IllusionDesertScrollLegend, DarkCastleScrollLegend)

// An amount of something: a price, a reward, a drop. Content writes it as a word, "Wood:30" or "HeroFragment/1005:6".
struct ResourceData
{
    ResourceType resourceType = ResourceType::Gold;
    int32_t resourceId = 0;
    int64_t resourceNumber = 0;

    // The same resource, that many times as much, cut to a whole number.
    ResourceData Multiply(float multiplier) const;
    bool operator==(const ResourceData&) const = default;

    void Describe(Fields& f)
    {
        f.Add(resourceType, {.save = "resource_type", .content = "resourceType"});
        f.Add(resourceId, {.save = "resource_id", .content = "resourceId"});
        f.Add(resourceNumber, {.save = "resource_number", .content = "resourceNumber"});
    }
};

template<> inline constexpr bool KEEPS_STRANGERS<ResourceData> = true;  // a later version adds nothing to an amount
template<> struct FieldType<ResourceData>
{
    static void Read(const Json& from, ResourceData& value, Fields& f);
    static void Write(std::string& to, const ResourceData& value, Fields::For purpose);
};
