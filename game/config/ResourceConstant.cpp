/*
 * Answers questions about resources: which ones storage limits, which sources may exceed that
 * limit, and how mines, resources, earnings and spending correspond. The first group tests
 * membership in fixed lists or a switch. The mine conversions all search one constant table
 * through a shared helper, so they cannot disagree about a mine.
 */
#include "game/config/ResourceConstant.h"

#include "game/config/BuildingType.h"
#include "game/config/MiningTables.h"
#include "game/core/ResourceSource.h"

bool Constant::IsResourceTypeThreshold(ResourceType resourceType)
{
    auto& list = LIST_RESOURCE_WITH_THRESHOLD;
    return std::find(list.begin(), list.end(), resourceType) != list.end();
}

bool Constant::CanResourceEarnSourceAllowOverThreshold(ResourceEarnSourceType earnSource)
{
    switch (earnSource)
    {
    case ResourceEarnSourceType::Shop:
    case ResourceEarnSourceType::Cheat:
    case ResourceEarnSourceType::TreasureChestAds:
    case ResourceEarnSourceType::GiftCode:
    case ResourceEarnSourceType::GrowPack:
        return true;
    // A source not listed above keeps to the limit, and so does a newly added one.
    default:
        return false;
    }
}

bool Constant::IsResourceTypeByDungeonScroll(ResourceType resourceType)
{
    auto& list = LIST_DUNGEON_SCROLL_RESOURCE_TYPE;
    return std::find(list.begin(), list.end(), resourceType) != list.end();
}

// Mines

namespace
{
struct Mine
{
    BuildingType building;
    MiningResourceType mined;
    ResourceType resource;
    ResourceEarnSourceType earnSource;
    ResourceSpendSourceType spendSource;
};
// The first row doubles as the fallback of Find, so reordering the rows changes the answer for
// unknown values.
constexpr Mine MINES[] = {
    {BuildingType::GoldMine, MiningResourceType::Gold, ResourceType::Gold, ResourceEarnSourceType::GoldMine,
     ResourceSpendSourceType::GoldMine},
    {BuildingType::EmeraldMine, MiningResourceType::GreenCrystal, ResourceType::GreenCrystal,
     ResourceEarnSourceType::EmeraldMine, ResourceSpendSourceType::EmeraldMine},
    {BuildingType::WoodCamp, MiningResourceType::Wood, ResourceType::Wood, ResourceEarnSourceType::WoodCamp,
     ResourceSpendSourceType::WoodCamp},
};

// Compares value with the given member of each row. A value without a row yields the gold mine
// instead of an error, so callers that need to tell the two apart must check beforehand.
const Mine& Find(auto value, auto member)
{
    auto* mine = std::ranges::find(MINES, value, member);
    return mine == std::end(MINES) ? MINES[0] : *mine;
}
}

ResourceType Constant::GetResourceTypeByMiningResourceType(MiningResourceType miningType)
{
    return Find(miningType, &Mine::mined).resource;
}

ResourceSpendSourceType Constant::ParseMiningResourceTypeToResourceSpendType(MiningResourceType miningType)
{
    return Find(miningType, &Mine::mined).spendSource;
}

ResourceEarnSourceType Constant::ParseMiningResourceTypeToResourceEarnType(MiningResourceType miningType)
{
    return Find(miningType, &Mine::mined).earnSource;
}

MiningResourceType Constant::GetMiningResourceTypeByMiningGate(BuildingType buildingType)
{
    return Find(buildingType, &Mine::building).mined;
}
