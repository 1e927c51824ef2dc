#pragma once

#include "game/core/ResourceData.h"

#include <array>

enum class BuildingType : int32_t;
enum class MiningResourceType : int32_t;
enum class ResourceEarnSourceType : int32_t;
enum class ResourceSpendSourceType : int32_t;

// The capacity of the stores, and the kinds of resources.
namespace Constant
{
constexpr int64_t DEFAULT_RESOURCE_CAPACITY = 500;
constexpr int64_t BUFF_RESOURCE_CAPACITY = 250;  // what each storage building adds

constexpr std::array LIST_RESOURCE_WITH_THRESHOLD{ResourceType::Food, ResourceType::Wood, ResourceType::GreenCrystal};
constexpr std::array LIST_RESOURCE_CAN_WATCH_ADS = LIST_RESOURCE_WITH_THRESHOLD;
constexpr std::array LIST_DUNGEON_SCROLL_RESOURCE_TYPE{
    ResourceType::LavaLakeScrollRare,       ResourceType::LavaLakeScrollEpic,
    ResourceType::LavaLakeScrollLegend,     ResourceType::GlacierCaveScrollRare,
    ResourceType::GlacierCaveScrollEpic,    ResourceType::GlacierCaveScrollLegend,
    ResourceType::LostCityScrollRare,       ResourceType::LostCityScrollEpic,
    ResourceType::LostCityScrollLegend,     ResourceType::IllusionDesertScrollRare,
    ResourceType::IllusionDesertScrollEpic, ResourceType::IllusionDesertScrollLegend,
    ResourceType::DarkCastleScrollRare,     ResourceType::DarkCastleScrollEpic,
    ResourceType::DarkCastleScrollLegend};

bool IsResourceTypeThreshold(ResourceType resourceType);  // whether the storage limits its amount
// What the shop, a chain of gifts, a code or a chest's advertisement gives fills the stores above their limit.
bool CanResourceEarnSourceAllowOverThreshold(ResourceEarnSourceType earnSource);
bool IsResourceTypeByDungeonScroll(ResourceType resourceType);

ResourceType GetResourceTypeByMiningResourceType(MiningResourceType miningType);
ResourceSpendSourceType ParseMiningResourceTypeToResourceSpendType(MiningResourceType miningType);
ResourceEarnSourceType ParseMiningResourceTypeToResourceEarnType(MiningResourceType miningType);
MiningResourceType GetMiningResourceTypeByMiningGate(BuildingType buildingType);
}
