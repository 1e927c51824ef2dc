#pragma once

#include "game/config/ConfigTable.h"
#include "game/core/ResourceData.h"

enum class ChallengeType : int32_t;
enum class DungeonScrollDifficultyType : int32_t;
enum class EquipmentGrade : int32_t;
enum class EquipmentType : int32_t;
enum class MiningResourceType : int32_t;
enum class RarityType : int32_t;
enum class SetEquipmentType : int32_t;
enum class ShopPackType : int32_t;
enum class StatType : int32_t;
enum class TowerTrialChallengeModeType : int32_t;
struct DungeonScrollDifficultyConfigItem;
struct EquipmentStat;
struct FogItem;
struct GachaRarityConfigItem;
struct MiningInfoConfigItem;
struct OptIdRateItem;
struct PlayerInfoConfigItem;
struct ShopResourcesItem;
struct TowerTrialFloorInfoData;
struct UpgradeInfoMiningItemByLevel;
struct ZoneItem;

// The balancing numbers of the running scene. Each scene loads the tables that it needs and releases them at its end.
// Rows that are still held stay valid. Code that asks for a row includes the tables of the row's subject.
//
//     co_await config.Load<WorldBuildingConfig>(token);
//     if (auto pub = config.Find<WorldBuildingConfig>(BuildingType::Pub))
//         ShowPrice(pub->requiredResourceData);
//
// If the scene has not loaded the table, this is logged, and the row counts as missing.
class ConfigDataManager : public SceneSingleton<ConfigDataManager>
{
public:
    // Takes the table from this scene's loaded ones, or else from the content. Fails with an AssetError or a
    // cancellation.
    template<class T> Task<Asset<T>> Load(CancelToken token) { return Load<T>(TableAddress<T>(), std::move(token)); }

    // Loads the table of one hero, enemy or boss.
    template<class T> Task<Asset<T>> LoadOf(std::string id, CancelToken token)
    {
        return Load<T>(TableAddress<T>() + id, std::move(token));
    }

    // If the fallback's table is used, it is kept under `address`.
    template<class T> Task<Asset<T>> Load(std::string address, CancelToken token, std::string fallbackAddress = {});

    // Loads the tables one after the other.
    template<class... T> Task<> LoadAll(CancelToken token)
    {
        return LoadAll({{TableAddress<T>(), &GetTable<T>}...}, std::move(token));
    }

    // A loaded table; empty when this scene has not loaded it.
    template<class T> Asset<T> GetData() const { return Cached<T>(TableAddress<T>()); }

    // As GetData, but logs when the table is missing.
    template<class T> Asset<T> Loaded() const
    {
        auto table = GetData<T>();
        if (!table)
            Log::Error("the table {} is not loaded in this scene", ClassName<T>());
        return table;
    }

    // The first row with that key; empty when there is none.
    template<class T> RowRef<typename T::Row> Find(const KeyOf<T>& key) const
    {
        auto table = Loaded<T>();
        return table ? FindRow(table, key) : nullptr;
    }

    // The first and only row.
    template<class T> RowRef<typename T::Row> FindOnly() const
    {
        auto table = Loaded<T>();
        return table ? FirstOnlyConfig(table) : nullptr;
    }

    void ReleaseAll() { _cachedData.clear(); }

    // Zones, fogs and floors. Missing ones read as a record of zeros.

    RowRef<ZoneItem> GetWorldZoneItemInfo(std::string_view chunkId, std::string_view zoneId) const;
    RowRef<ZoneItem> GetTutorialZoneItemInfo(std::string_view chunkId, std::string_view zoneId) const;
    RowRef<ZoneItem> GetGoldenChallengeZoneItemInfo(int32_t stageIndex, std::string_view zoneId) const;
    RowRef<ZoneItem> GetTowerTrialChallengeZoneItemInfo(TowerTrialChallengeModeType mode, int32_t floorIndex,
                                                        std::string_view zoneId) const;
    RowRef<ZoneItem> GetDungeonZoneItemInfo(std::string_view dungeonId, std::string_view floorId,
                                            std::string_view zoneId) const;
    RowRef<FogItem> GetWorldFogItemInfo(std::string_view chunkId, std::string_view fogId) const;
    RowRef<FogItem> GetTutorialFogItemInfo(std::string_view chunkId, std::string_view fogId) const;
    RowRef<TowerTrialFloorInfoData> GetTowerTrialFloorInfoData(TowerTrialChallengeModeType mode,
                                                               int32_t floorIndex) const;

    // Modes

    int32_t GetChallengeDailyLimits(ChallengeType challengeType) const;  // 0 for an unknown one
    int32_t GetGoldenChallengeFirstStageIndex() const;
    int32_t GetGoldenChallengeLastStageIndex() const;
    int32_t GetTowerTrialChallengeLastFloorIndex(TowerTrialChallengeModeType mode) const;
    int32_t GetDungeonFloorsCount(std::string_view dungeonId) const;
    RowRef<DungeonScrollDifficultyConfigItem>
    GetDungeonScrollDifficultyInfoItem(std::string_view dungeonScrollId,
                                       DungeonScrollDifficultyType difficultyType) const;

    // Recruitment and shop

    // The chances for a player who has recruited so many times.
    RowRef<GachaRarityConfigItem> GetGachaRarityItem(int32_t totalRecruit) const;
    int64_t TimeResetRefreshGacha() const;
    int32_t LimitAdsRefreshGacha() const;
    ResourceData RequiredResourceRefreshGachaData() const;
    std::vector<RowRef<ShopResourcesItem>> GetShopResourceItems(ShopPackType packType) const;

    // Player level and story

    // Levels beyond the table get its last row.
    RowRef<PlayerInfoConfigItem> GetPlayerInfoConfigItem(int32_t level) const;
    // The player level that so much experience gives.
    int32_t GetPlayerLevelConfigItem(int64_t totalExp) const;
    // The scrolls that a quest box adds at this point of the story; empty when the table has no row for it.
    std::vector<ResourceData> GetResourcesDungeonScrollByStoryQuest(int32_t storyQuestId, bool isDaily,
                                                                    bool isFirstOption) const;

    // Equipment

    std::vector<int32_t> GetLevelsEquipmentLevelDropByZoneLevel(int32_t zoneLevel) const;
    EquipmentStat GetEquipmentBaseStatByConfig(int32_t level, StatType statType, RarityType rarityType) const;
    std::vector<SetEquipmentType> GetSetEquipmentByLevel(int32_t level) const;
    int32_t GetOptNumber(RarityType rarityType) const;
    int32_t GetOptRarityLevelBase() const;  // drawn by weight at each call
    std::vector<OptIdRateItem> GetOptIdRateItem(EquipmentType equipmentType) const;
    int32_t GetRarityLevelBonus(int32_t levelEquipment, EquipmentGrade grade) const;
    // The value of a further stat on an item of that level; EquipmentStat::None when the table has no such value.
    EquipmentStat GetOptStat(int32_t optId, int32_t rarityLevelBase, int32_t levelEquipment) const;

    // Mines. Nothing is logged while their table is not loaded.

    RowRef<MiningInfoConfigItem> GetMiningInfoConfigItem(MiningResourceType type) const;
    RowRef<std::vector<UpgradeInfoMiningItemByLevel>> GetAllUpgradeInfoMiningItemByLevel(MiningResourceType type) const;
    // A missing level reads as a record of zeros.
    RowRef<UpgradeInfoMiningItemByLevel> GetSingleInfoMiningItemByLevel(MiningResourceType type, int32_t levelId) const;
    int32_t GetCountLevelMining(MiningResourceType type) const;

protected:
    void OnDestroyed() override { ReleaseAll(); }

private:
    struct Wanted
    {
        std::string address;
        Asset<ConfigTable> (*get)(const std::string& address);
    };
    template<class T> static Asset<ConfigTable> GetTable(const std::string& address) { return Assets::Get<T>(address); }
    Task<> LoadAll(std::vector<Wanted> tables, CancelToken token);

    template<class T> Asset<T> Cached(const std::string& address) const
    {
        auto found = _cachedData.find(address);
        return found == _cachedData.end() ? nullptr : std::dynamic_pointer_cast<const T>(found->second);
    }

    std::map<std::string, Asset<ConfigTable>, std::less<>> _cachedData;
};

template<class T>
Task<Asset<T>> ConfigDataManager::Load(std::string address, CancelToken token, std::string fallbackAddress)
{
    if (_cachedData.contains(address))
        co_return Cached<T>(address);
    Asset<T> table;
    try
    {
        table = co_await Assets::Load<T>(address, token);
    }
    catch (const AssetError&)
    {
        if (fallbackAddress.empty())
            throw;
    }
    if (!table && !fallbackAddress.empty())
        table = co_await Assets::Load<T>(fallbackAddress, token);
    if (!IsGone())
        _cachedData[address] = table;
    co_return table;
}
