/*
 * Keeps the saved state of the map: what is unlocked, the portals, the chest and revival counters,
 * and an opened chest. PlayerMap holds and describes the data, while MapData works on the instance
 * in the current progress.
 */
#include "game/player/MapData.h"

#include "game/player/Player.h"

// Only the daily counters change; unlocks, portals and an opened chest last beyond the day.
void PlayerMap::ResetDaily(DateTime)
{
    chestSkipAds = 0;
    adsUnlockDaily = 0;
    valueCurrentRemainingTreasureChest = Constant::VALUE_MAX_REMAINING_TREASURE_CHEST;
    valueCurrentRemainingWatchAdsReviveWorld = ReviveConstant::VALUE_MAX_WATCH_ADS_REVIVE_WORLD;
}

void PlayerMap::InitNewPlayer()
{
    unlockedFogIds.clear();
    unlockedNPCExchangeIds.clear();
    unlockedDungeonIds.clear();
    unlockedBuildings.assign(Constant::UNLOCKED_BUILDINGS.begin(), Constant::UNLOCKED_BUILDINGS.end());
    teleportationPortals = {std::make_shared<UserTeleportationData>(Constant::UNLOCKED_TELEPORTATION, true)};
    outBasePortalGatePosition = {};
    valueCurrentRemainingTreasureChest = Constant::VALUE_MAX_REMAINING_TREASURE_CHEST;
    valueCurrentRemainingWatchAdsReviveWorld = ReviveConstant::VALUE_MAX_WATCH_ADS_REVIVE_WORLD;
    openChest.reset();
}

void PlayerMap::Describe(Fields& f)
{
    BasePlayerComponent::Describe(f);
    // Each field has a key of its own, so a new field needs one that isn't used here yet.
    f.Add(unlockedFogIds, {"0", "fog_unlocked"});
    f.Add(unlockedDungeonIds, {"1", "dungeon_unlocked"});
    f.Add(unlockedBuildings, {"2", "building_unlocked"});
    f.Add(teleportationPortals, {"3", "teleport_unlocked"});
    f.Add(outBasePortalGatePosition, {"4", "portal_position"});
    f.Add(valueCurrentRemainingTreasureChest, {"5", "remain_chest"});
    f.Add(valueCurrentRemainingWatchAdsReviveWorld, {"7", "remain_revive_ads"});
    f.Add(unlockedNPCExchangeIds, {"9", "npc_exchange_unlocked"});
    f.Add(adsUnlockDaily, {"10", "ads_unlock"});
    f.Add(chestSkipAds, {"11", "chest_skip"});
    f.Add(openChest, {.save = "91"});
}

PlayerMap& MapData::Map()
{
    return *Progress().Map;
}

// `empty` is the last value before the refill. With -1 and 25 the count runs 1, 0, -1, 25; with 0
// and 3 it runs 1, 0, 3.
int32_t MapData::CountDown(int32_t& left, int32_t empty, int32_t full)
{
    Store(left, left == empty ? full : left - 1);
    return left;
}

std::shared_ptr<UserTeleportationData> MapData::GetTeleportationPortal(const std::string& id)
{
    for (auto& portal : TeleportationPortals())
        if (portal->id == id)
            return portal;
    // Even a mere question about an unknown id adds a record, so the result is never null.
    return TeleportationPortals().emplace_back(std::make_shared<UserTeleportationData>(id, false));
}

void MapData::SetTeleportationPortalUnlocked(const std::string& id)
{
    Store(GetTeleportationPortal(id)->hasUnlocked, true);
}

bool MapData::HasUnlockedFirstTeleportationPortal() const
{
    // A new player starts with one unlocked portal, so the first one they unlock makes two.
    return std::ranges::count_if(TeleportationPortals(), [](auto& portal) { return portal->hasUnlocked; }) >= 2;
}
