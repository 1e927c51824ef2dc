/*
 * Answers questions about resources by fixed lists and switches: which have a threshold, which
 * sources may exceed it, and how mines, mined materials and their bookkeeping sources belong
 * together. The functions keep no state, and values without a case get a default instead of an
 * error.
 */
#include "game/core/ResourceConstant.h"

#include "game/config/BuildingType.h"
#include "game/config/MiningTables.h"
#include "game/core/ResourceSource.h"

bool Constant::IsResourceTypeThreshold(ResourceType resourceType)
{
    auto& list = LIST_RESOURCE_WITH_THRESHOLD;
    return std::find(list.begin(), list.end(), resourceType) != list.end();
}

// Sources not listed may go over the threshold, so a new source that should respect it needs a
// case here.
bool Constant::CanResourceEarnSourceAllowOverThreshold(ResourceEarnSourceType earnSource)
{
    switch (earnSource)
    {
    case ResourceEarnSourceType::Gameplay:
    case ResourceEarnSourceType::Tutorial:
    case ResourceEarnSourceType::NPCExchange:
    case ResourceEarnSourceType::GoldMine:
    case ResourceEarnSourceType::EmeraldMine:
    case ResourceEarnSourceType::WoodCamp:
        return false;
    default:
        return true;
    }
}

bool Constant::IsResourceTypeByDungeonScroll(ResourceType resourceType)
{
    auto& list = LIST_DUNGEON_SCROLL_RESOURCE_TYPE;
    return std::find(list.begin(), list.end(), resourceType) != list.end();
}

ResourceType Constant::GetResourceTypeByMiningResourceType(MiningResourceType miningType)
{
    switch (miningType)
    {
    case MiningResourceType::GreenCrystal:
        return ResourceType::GreenCrystal;
    case MiningResourceType::Wood:
        return ResourceType::Wood;
    // Unlisted values become Gold here but WoodCamp in the two functions below. A new
    // MiningResourceType therefore needs its own case in all three, or its resource and its
    // sources will not match.
    default:
        return ResourceType::Gold;
    }
}

ResourceSpendSourceType Constant::ParseMiningResourceTypeToResourceSpendType(MiningResourceType miningType)
{
    switch (miningType)
    {
    case MiningResourceType::Gold:
        return ResourceSpendSourceType::GoldMine;
    case MiningResourceType::GreenCrystal:
        // GreenCrystal is the material, EmeraldMine the place it comes from.
        return ResourceSpendSourceType::EmeraldMine;
    default:
        return ResourceSpendSourceType::WoodCamp;
    }
}

ResourceEarnSourceType Constant::ParseMiningResourceTypeToResourceEarnType(MiningResourceType miningType)
{
    switch (miningType)
    {
    case MiningResourceType::Gold:
        return ResourceEarnSourceType::GoldMine;
    case MiningResourceType::GreenCrystal:
        return ResourceEarnSourceType::EmeraldMine;
    default:
        return ResourceEarnSourceType::WoodCamp;
    }
}

MiningResourceType Constant::GetMiningResourceTypeByMiningGate(BuildingType buildingType)
{
    switch (buildingType)
    {
    case BuildingType::GoldMine:
        return MiningResourceType::Gold;
    case BuildingType::EmeraldMine:
        return MiningResourceType::GreenCrystal;
    // Every other building gives Wood, so ask only for buildings that mine.
    default:
        return MiningResourceType::Wood;
    }
}
