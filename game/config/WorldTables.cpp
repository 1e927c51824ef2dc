/*
 * Picks rewards of world chests, scales them by the player's level, and compiles the readers of
 * the world's tables.
 */
#include "game/config/WorldTables.h"

#include "engine/base/Random.h"
#include "game/config/TableReaders.h"

ResourceData WorldChestConfigItem::ChestResourceData() const
{
    if (randomRewardResourcesData.empty())
    {
        Log::Error("the chest {} has no rewards", chestId);
        return {};
    }
    return randomRewardResourcesData[size_t(Random::Range(0, int32_t(randomRewardResourcesData.size())))];
}

ResourceData WorldChestConfigItem::GetResourceData(ResourceType resourceType) const
{
    for (auto& reward : randomRewardResourcesData)
        if (reward.resourceType == resourceType)
            return reward;
    return {};
}

int32_t WorldChestConfigItem::GetRatioScaleReturnResource(int64_t currentLevelPlayer) const
{
    if (levelBlock <= 0)
        return 1;
    int64_t level = std::min(currentLevelPlayer, maxLevelBlock - 1);
    // The 0.01 puts a level on a block's edge into the next block. With levelBlock 10 and
    // maxLevelBlock 50, level 9 gives 1, level 10 gives 2, and level 60 counts as 49 and gives 5.
    return int32_t(std::ceil((float(level) + 0.01f) / float(levelBlock)));
}

template std::vector<TableReader> ReadersOf<WorldTables>();
