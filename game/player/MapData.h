/*
 * Declares the saved map records and the interface through which the game uses them. PlayerMap is
 * the stored component; MapData keeps no fields of its own here and reaches the current PlayerMap
 * through Map() at each call. Changes to single values go through Store or Change, and unlocks are
 * appended to lists. The two countdowns share one helper but differ in the value at which they
 * refill.
 */
#pragma once

#include "engine/base/Math.h"
#include "game/config/ChestType.h"
#include "game/core/ResourceData.h"
#include "game/player/MapConstant.h"
#include "game/player/PlayerData.h"

struct UserTeleportationData
{
    std::string id;
    bool hasUnlocked = false;
    Json strangers;

    UserTeleportationData() = default;
    UserTeleportationData(std::string id, bool hasUnlocked) : id(std::move(id)), hasUnlocked(hasUnlocked) {}

    void Describe(Fields& f)
    {
        f.Add(id, {"0", "id"});
        f.Add(hasUnlocked, {"1", "unlock"});
    }
};

// (-1, -1) means no place.
struct Vector2Data
{
    // The defaults are the mark for no place, so a default-made value is an empty position.
    float X = -1, Y = -1;
    Json strangers;

    Vector2Data() = default;
    // Explicit, so a Vec2 doesn't turn into a saved position unnoticed.
    explicit Vector2Data(Vec2 vector2) : X(vector2.x), Y(vector2.y) {}

    Vec2 ToVector2() const { return {X, Y}; }

    void Describe(Fields& f)
    {
        f.Add(X, {"0", "x"});
        f.Add(Y, {"1", "y"});
    }
};

// A treasure chest that the player has opened and not yet emptied.
struct OpenChestData
{
    ResourceData resourceData;
    ChestType chestSourceType = ChestType::Boss;
    Json strangers;

    void Describe(Fields& f)
    {
        f.Add(resourceData, {.save = "0"});
        f.Add(chestSourceType, {.save = "1"});
    }
};

class PlayerMap : public BasePlayerComponent
{
public:
    std::vector<std::string> unlockedFogIds, unlockedDungeonIds;
    std::vector<BuildingType> unlockedBuildings;
    SharedList<UserTeleportationData> teleportationPortals;
    Vector2Data outBasePortalGatePosition;
    // Runs from 25 down to -1, and both 0 and -1 mean that no chest may appear.
    int32_t valueCurrentRemainingTreasureChest = 0;
    // Runs from 3 down to 0 and starts again at 3 on the next countdown.
    int32_t valueCurrentRemainingWatchAdsReviveWorld = 0;
    std::vector<std::string> unlockedNPCExchangeIds;
    // Counts up through CountAdsUnlock and returns to 0 in ResetDaily.
    int32_t adsUnlockDaily = 0;
    int32_t chestSkipAds = 0;  // chests opened without an advertisement since the last one with it
    // Empty while no chest is waiting to be emptied.
    std::optional<OpenChestData> openChest;

    void ResetDaily(DateTime time) override;
    void InitNewPlayer() override;
    void Describe(Fields& f) override;
};

class MapData : public PlayerData
{
public:
    void UnlockFog(const std::string& fogId) { Append(Map().unlockedFogIds, fogId); }
    bool IsFogUnlocked(std::string_view fogId) const { return Holds(Map().unlockedFogIds, fogId); }
    void UnlockBuilding(BuildingType buildingType) { Append(Map().unlockedBuildings, buildingType); }
    bool IsBuildingUnlocked(BuildingType buildingType) const { return Holds(Map().unlockedBuildings, buildingType); }
    void UnlockNPCExchange(const std::string& npcExchangeId) { Append(Map().unlockedNPCExchangeIds, npcExchangeId); }
    bool IsNPCExchangeUnlocked(std::string_view id) const { return Holds(Map().unlockedNPCExchangeIds, id); }
    void UnlockDungeonGate(const std::string& dungeonGateId) { Append(Map().unlockedDungeonIds, dungeonGateId); }
    bool IsDungeonGateUnlocked(std::string_view id) const { return Holds(Map().unlockedDungeonIds, id); }
    // Asks for GuardianStatue and not for BuildingType::MainBuilding, which a new player has from
    // the start.
    bool HasUnlockedBaseMainBuilding() const { return IsBuildingUnlocked(BuildingType::GuardianStatue); }
    bool HasUnlockedGachaBuilding() const { return IsBuildingUnlocked(BuildingType::Pub); }

    int32_t AdsUnlockDaily() const { return Map().adsUnlockDaily; }
    void CountAdsUnlock() { Change(Map().adsUnlockDaily, 1); }

    // Hands out the stored list itself, even from a const method, so changes to it are changes to
    // the progress.
    SharedList<UserTeleportationData>& TeleportationPortals() const { return Map().teleportationPortals; }
    void SetTeleportationPortalUnlocked(const std::string& id);
    // Adds an unknown portal as locked.
    std::shared_ptr<UserTeleportationData> GetTeleportationPortal(const std::string& id);
    // Not const, because asking about an unknown portal adds it.
    bool GetStateTeleportationPortal(const std::string& id) { return GetTeleportationPortal(id)->hasUnlocked; }
    bool HasUnlockedFirstTeleportationPortal() const;  // a second one: the village's own is always open
    // Compares by distance, so small float differences don't matter. (-1, -1) itself has distance
    // 0 and means no gate, while (0, 0) is about 1.41 away and counts as a real place.
    bool HasOutBasePortalGate() const { return Distance(SavedOutBasePortalGatePosition(), {-1, -1}) > 0.01f; }
    Vec2 SavedOutBasePortalGatePosition() const { return Map().outBasePortalGatePosition.ToVector2(); }
    void SaveOutBasePortalGatePosition(Vec2 position) { Store(Map().outBasePortalGatePosition, Vector2Data(position)); }
    // Writes the default (-1, -1), after which HasOutBasePortalGate is false.
    void ClearOutBasePortalGatePosition() { Store(Map().outBasePortalGatePosition, Vector2Data()); }

    bool CanSpawnChest() const { return GetValueCurrentRemaining() > 0; }
    int32_t GetValueCurrentRemaining() const { return Map().valueCurrentRemainingTreasureChest; }
    // The refill comes from -1 and not from 0: after the last chest the count goes 0, then -1,
    // then 25. Two calls in a row thus return a value that permits no chest.
    int32_t SubtractValueCurrentRemaining()
    {
        return CountDown(Map().valueCurrentRemainingTreasureChest, -1, Constant::VALUE_MAX_REMAINING_TREASURE_CHEST);
    }
    int32_t ChestSkipAds() const { return Map().chestSkipAds; }
    void SetChestSkipAds(int32_t value) { Store(Map().chestSkipAds, value); }
    // Sets the count to 1 and doesn't add to it, so from 0 or -1 exactly one more chest may
    // appear.
    void AllowAnotherChest() { Store(Map().valueCurrentRemainingTreasureChest, 1); }
    // Pass an empty optional once the chest has been emptied.
    void SetOpenChest(std::optional<OpenChestData> chest) { Store(Map().openChest, std::move(chest)); }
    // Returns a copy, so changes to it have to be given back through SetOpenChest.
    std::optional<OpenChestData> OpenChest() const { return Map().openChest; }
    void ResetValueCurrentRemainingChest()
    {
        Store(Map().valueCurrentRemainingTreasureChest, Constant::VALUE_MAX_REMAINING_TREASURE_CHEST);
    }
    int32_t GetValueCurrentRemainingReviveWorld() const { return Map().valueCurrentRemainingWatchAdsReviveWorld; }
    // Unlike the chests, this refills directly from 0: 1, 0, then 3. Check the remaining count
    // before calling, since a call at 0 gives all three back.
    int32_t SubtractValueCurrentRemainingReviveWorld()
    {
        return CountDown(Map().valueCurrentRemainingWatchAdsReviveWorld, 0,
                         ReviveConstant::VALUE_MAX_WATCH_ADS_REVIVE_WORLD);
    }
    void ResetValueCurrentRemainingReviveWorld()
    {
        Store(Map().valueCurrentRemainingWatchAdsReviveWorld, ReviveConstant::VALUE_MAX_WATCH_ADS_REVIVE_WORLD);
    }

protected:
    // Static, so const methods too get a PlayerMap they can change. The reference belongs to the
    // current progress; fetch it anew instead of keeping it.
    static PlayerMap& Map();

private:
    static int32_t CountDown(int32_t& left, int32_t empty, int32_t full);  // one less; from `empty` on to `full` again
};
