#include "game/core/TimeManager.h"
#include "game/player/LocalDataManager.h"

// Portals

std::shared_ptr<UserTeleportationData> LocalDataManager::GetTeleportationPortal(const std::string& id)
{
    for (auto& portal : TeleportationPortals())
        if (portal->id == id)
            return portal;
    return TeleportationPortals().emplace_back(std::make_shared<UserTeleportationData>(id, false));
}

void LocalDataManager::SetTeleportationPortalUnlocked(const std::string& id)
{
    Store(GetTeleportationPortal(id)->hasUnlocked, true);
}

bool LocalDataManager::HasUnlockedFirstTeleportationPortal() const
{
    return std::ranges::count_if(TeleportationPortals(), [](auto& portal) { return portal->hasUnlocked; }) >= 2;
}

// Mines

void LocalDataManager::UpLevelMining(MiningResourceType type)
{
    if (auto* level = Mining().MiningLevelDictionary.Find(int32_t(type)))
        Change(*level, 1);
}

void LocalDataManager::AddMiningValueCanClaim(MiningResourceType type, int32_t valueAdd)
{
    Change(Mining().MiningValueCanClaimDictionary[int32_t(type)], valueAdd);
}

void LocalDataManager::RemoveMiningValueCanClaim(MiningResourceType type, int32_t valueRemove)
{
    if (auto* stock = Mining().MiningValueCanClaimDictionary.Find(int32_t(type)))
        Store(*stock, std::max(*stock - valueRemove, 0));
}

int64_t LocalDataManager::GetMiningCheckPointTime(MiningResourceType type) const
{
    auto* checkPoint = Mining().MiningCheckPointTimeDictionary.Find(int32_t(type));
    return checkPoint ? *checkPoint : TimeManager::Instance().NowInSeconds();
}

void LocalDataManager::SaveMiningCheckPointTime(MiningResourceType type, int32_t deltaThroughtSeconds)
{
    Store(Mining().MiningCheckPointTimeDictionary[int32_t(type)],
          TimeManager::Instance().NowInSeconds() - deltaThroughtSeconds);
}
