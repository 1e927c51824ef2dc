/*
 * Keeps the player's portals and mines. Portals are created on first request, while mine values
 * sit in dictionaries keyed by the resource type's number, where a missing entry is a normal case.
 */
#include "game/config/MiningTables.h"
#include "game/core/TimeManager.h"
#include "game/player/MapData.h"
#include "game/player/MiningData.h"

// Portals

std::shared_ptr<UserTeleportationData> MapData::GetTeleportationPortal(const std::string& id)
{
    for (auto& portal : TeleportationPortals())
        if (portal->id == id)
            return portal;
    // An unknown portal is added as locked, so the result is never empty and unlocking works for
    // any id.
    return TeleportationPortals().emplace_back(std::make_shared<UserTeleportationData>(id, false));
}

void MapData::SetTeleportationPortalUnlocked(const std::string& id)
{
    Store(GetTeleportationPortal(id)->hasUnlocked, true);
}

bool MapData::HasUnlockedFirstTeleportationPortal() const
{
    // One unlocked portal is not enough; the answer turns true at the second.
    return std::ranges::count_if(TeleportationPortals(), [](auto& portal) { return portal->hasUnlocked; }) >= 2;
}

// Mines

void MiningData::UpLevelMining(MiningResourceType type)
{
    if (auto* level = Mining().MiningLevelDictionary.Find(int32_t(type)))
        Change(*level, 1);
}

void MiningData::AddMiningValueCanClaim(MiningResourceType type, int32_t valueAdd)
{
    Change(Mining().MiningValueCanClaimDictionary[int32_t(type)], valueAdd);
}

void MiningData::RemoveMiningValueCanClaim(MiningResourceType type, int32_t valueRemove)
{
    // Stops at 0: taking 50 from 30 leaves 0.
    if (auto* stock = Mining().MiningValueCanClaimDictionary.Find(int32_t(type)))
        Store(*stock, std::max(*stock - valueRemove, 0));
}

int64_t MiningData::GetMiningCheckPointTime(MiningResourceType type) const
{
    auto* checkPoint = Mining().MiningCheckPointTimeDictionary.Find(int32_t(type));
    // Without a check point the current time is returned, so no time seems to have passed.
    return checkPoint ? *checkPoint : TimeManager::Instance().NowInSeconds();
}

void MiningData::SaveMiningCheckPointTime(MiningResourceType type, int32_t deltaThroughSeconds)
{
    // Dates the check point back: at second 1000 with a delta of 40 it stores 960, and those 40
    // seconds still count.
    Store(Mining().MiningCheckPointTimeDictionary[int32_t(type)],
          TimeManager::Instance().NowInSeconds() - deltaThroughSeconds);
}
