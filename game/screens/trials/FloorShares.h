#pragma once

#include "game/core/ResourceData.h"

#include <vector>

// The rewards on a dungeon's floor: all together what the floor is worth. Few of the first half leave anything,
// so that most of it comes towards the end.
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
