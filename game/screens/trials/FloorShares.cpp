/*
 * Pays out a floor's rewards kill by kill from what is still left, so the last enemy takes the
 * whole rest.
 */
#include "game/screens/trials/FloorShares.h"

#include "engine/base/Random.h"

namespace
{
constexpr float BALANCE_RATE_GET_REWARD = 0.25f;
}

std::vector<ResourceData> FloorShares::TakeForKill()
{
    if (_remainingEnemy <= 0)
        return {};
    int64_t enemies = _remainingEnemy--;
    if (enemies >= _totalEnemy / 2 && enemies > 1 && Random::Range(0.0f, 1.0f) > BALANCE_RATE_GET_REWARD)
        return {};
    std::vector<ResourceData> shares;
    for (auto& reward : _remainingResourceDatasReward)
    {
        // With 7 left for 3 enemies, low is 2 and high is 3; with one enemy, both are the whole
        // rest.
        int64_t low = reward.resourceNumber / enemies, high = low + (reward.resourceNumber % enemies > 0);
        int64_t share = low + Random::Range(0, int32_t(high - low) + 1);
        if (share <= 0)
            continue;
        reward.resourceNumber -= share;
        shares.push_back({reward.resourceType, reward.resourceId, share});
    }
    return shares;
}
