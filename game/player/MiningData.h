/*
 * Declares the saved mining state and the calls that work on it. Level and stock are created as 0
 * when first read, whereas a checkpoint exists only after it was saved, and that is what marks a
 * mine as started.
 */
#pragma once

#include "game/player/PlayerData.h"

// The fixed underlying type makes the enum usable here without its list of values, casts to
// int32_t included.
enum class MiningResourceType : int32_t;

// The keys of all three maps are MiningResourceType.
class PlayerMining : public BasePlayerComponent
{
public:
    OrderedMap<int32_t, int32_t> MiningLevelDictionary;
    OrderedMap<int32_t, int32_t> MiningValueCanClaimDictionary;
    OrderedMap<int32_t, int64_t> MiningCheckPointTimeDictionary;  // seconds since the game's epoch

    void Describe(Fields& f) override;
};

class MiningData : public PlayerData
{
public:
    // Not const, because the first read of a type stores its level as 0.
    int32_t GetCurrentMiningLevel(MiningResourceType type) { return GetOrCreate(Mining().MiningLevelDictionary, type); }
    void UpLevelMining(MiningResourceType type);
    int32_t GetMiningValueCanClaim(MiningResourceType type)
    {
        return GetOrCreate(Mining().MiningValueCanClaimDictionary, type);
    }
    void AddMiningValueCanClaim(MiningResourceType type, int32_t valueAdd);
    void RemoveMiningValueCanClaim(MiningResourceType type, int32_t valueRemove);
    int64_t GetMiningCheckPointTime(MiningResourceType type) const;  // the present time if the mine never worked
    void SaveMiningCheckPointTime(MiningResourceType type, int32_t deltaThroughSeconds);
    // Goes by the checkpoint's presence alone; a level or a stock doesn't make a mine started.
    bool IsMiningStarted(MiningResourceType type) const
    {
        return Mining().MiningCheckPointTimeDictionary.Contains(int32_t(type));
    }

protected:
    static PlayerMining& Mining();

private:
    static int32_t GetOrCreate(OrderedMap<int32_t, int32_t>& map, MiningResourceType type);
};
