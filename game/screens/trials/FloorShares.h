#pragma once

#include "game/core/ResourceData.h"

#include <vector>

// Divides the rewards of a dungeon's floor among its enemies. In the first half only a few of them drop anything, so
// that most rewards come towards the end.
class FloorShares
{
public:
    FloorShares() = default;
    FloorShares(std::vector<ResourceData> rewards, int64_t enemies)
        : _remainingResourceDatasReward(std::move(rewards)), _totalEnemy(enemies), _remainingEnemy(enemies)
    {
    }

    std::vector<ResourceData> TakeForKill();

private:
    std::vector<ResourceData> _remainingResourceDatasReward;
    int64_t _totalEnemy = 0, _remainingEnemy = 0;
};
