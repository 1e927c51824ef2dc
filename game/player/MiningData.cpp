/*
 * Keeps a level, a stock to claim and a checkpoint time for each kind of mined resource.
 * MiningData changes the maps in the current progress; the amount mined since a checkpoint is not
 * worked out here, so callers add it.
 */
#include "game/player/MiningData.h"

#include "game/config/MiningTables.h"
#include "game/core/TimeManager.h"
#include "game/player/Player.h"

void PlayerMining::Describe(Fields& f)
{
    BasePlayerComponent::Describe(f);
    f.Add(MiningLevelDictionary, {"0", "mining_level_dictionary"});
    f.Add(MiningValueCanClaimDictionary, {"1", "mining_value_can_claim_dictionary"});
    f.Add(MiningCheckPointTimeDictionary, {"2", "mining_check_point_time_dictionary"});
}

PlayerMining& MiningData::Mining()
{
    return *Progress().Mining;
}

// A missing entry is stored as 0, so later calls find it.
int32_t MiningData::GetOrCreate(OrderedMap<int32_t, int32_t>& map, MiningResourceType type)
{
    if (auto* known = map.Find(int32_t(type)))
        return *known;
    Store(map[int32_t(type)], 0);
    return 0;
}

void MiningData::UpLevelMining(MiningResourceType type)
{
    // Raises known entries only. GetCurrentMiningLevel creates the entry, so it has to run first
    // for a new type.
    if (auto* level = Mining().MiningLevelDictionary.Find(int32_t(type)))
        Change(*level, 1);
}

void MiningData::AddMiningValueCanClaim(MiningResourceType type, int32_t valueAdd)
{
    Change(Mining().MiningValueCanClaimDictionary[int32_t(type)], valueAdd);
}

void MiningData::RemoveMiningValueCanClaim(MiningResourceType type, int32_t valueRemove)
{
    // The stock stops at 0: taking 50 from 30 leaves 0. An unknown type stays without an entry.
    if (auto* stock = Mining().MiningValueCanClaimDictionary.Find(int32_t(type)))
        Store(*stock, std::max(*stock - valueRemove, 0));
}

int64_t MiningData::GetMiningCheckPointTime(MiningResourceType type) const
{
    auto* checkPoint = Mining().MiningCheckPointTimeDictionary.Find(int32_t(type));
    return checkPoint ? *checkPoint : TimeManager::Instance().NowInSeconds();
}

void MiningData::SaveMiningCheckPointTime(MiningResourceType type, int32_t deltaThroughSeconds)
{
    // Setting the checkpoint back keeps time that has already passed: at time 1000 with a delta of
    // 40 it becomes 960, so those 40 seconds still count.
    Store(Mining().MiningCheckPointTimeDictionary[int32_t(type)],
          TimeManager::Instance().NowInSeconds() - deltaThroughSeconds);
}
