#pragma once

#include "game/config/ConfigDataManager.h"
#include "game/core/TransitionedData.h"
#include "game/player/Player.h"

// The one door to the player's progress: all of the game reads and changes it here. Changes are saved by themselves,
// twice a second. Lists and records that a reader gets are the saved ones: who changes them calls a setter afterwards.
//
//     if (DataManager::Local().EnoughResource(price))
//         DataManager::Local().RemoveResource(...);
class LocalDataManager : public PersistentSingleton<LocalDataManager>
{
public:
    using Sources = std::span<const ResourceData>;

    void Save();  // for who changed a record himself; all setters do it

    // Resources

    static int32_t GetResourceKey(ResourceType type, int32_t id)
    {
        return int32_t(type) * s_resourceKeyMultiplier + id;
    }
    int64_t GetResource(ResourceType type, int32_t id = 0) const;  // 0 when there is none
    void SetResource(ResourceType type, int32_t id, int64_t number);

    // Hero fragments go to the heroes, equipment is stored elsewhere. Wood, food and green crystals are cut to what the
    // stores hold. `isDelayAdd` lets the counters wait for the flying icons; `earnSourceId` names the cause in
    // analytics, which hear of the common resources only with `isShowCommon`.
    void AddResource(ResourceType type, ResourceEarnSourceType source, int32_t id, int64_t value,
                     bool isDelayAdd = false, const std::string& earnSourceId = "", bool isShowCommon = false);
    void AddResource(const ResourceData& resource, ResourceEarnSourceType source, bool isDelayAdd = false,
                     const std::string& earnSourceId = "", bool isShowCommon = false);
    void AddResource(Sources resources, ResourceEarnSourceType source, bool isDelayAdd = false,
                     const std::string& earnSourceId = "", bool isShowCommon = false);
    void RemoveResource(ResourceType type, ResourceSpendSourceType source, int32_t id, int64_t value,
                        const std::string& spendSourceId = "");

    bool EnoughResource(ResourceType type, int32_t id, int64_t required) const
    {
        return GetResource(type, id) >= required;
    }
    bool EnoughResource(const ResourceData& r) const
    {
        return EnoughResource(r.resourceType, r.resourceId, r.resourceNumber);
    }
    bool EnoughResource(Sources resources) const;  // each for itself
    int64_t GetResourceCapacity() const;
    void ResetResourceUnlockBase();  // light melts away until the statue stands

    void SetNumberAchiveGold(int64_t value) { Change(Tracking().numberAchiveGold, value); }
    void SetNumberAchiveGem(int64_t value) { Change(Tracking().numberAchiveGem, value); }
    void SetNumberAchiveWood(int64_t value) { Change(Tracking().numberAchiveWood, value); }
    void SetNumberAchiveFood(int64_t value) { Change(Tracking().numberAchiveFood, value); }
    void SetNumberAchiveMineral(int64_t value) { Change(Tracking().numberAchiveMineral, value); }
    void SetNumberSpentGold(int64_t value) { Change(Tracking().numberSpentGold, value); }
    void SetNumberSpentGem(int64_t value) { Change(Tracking().numberSpentGem, value); }

    // Heroes

    SharedList<UserHeroFragmentData>& HeroFragments() const { return Heroes().heroFragments; }
    int32_t HeroSlots() const { return Heroes().heroSlots; }
    bool HasHeroFragment(std::string_view heroFragmentId) const { return FindHero(heroFragmentId) != nullptr; }
    int32_t GetNumberFragmentHero(std::string_view heroFragmentId) const;
    // A hero not yet owned comes with his first fragments; with `create` the world hears of him.
    void AddHeroFragmentCount(const std::string& heroFragmentId, int32_t number, bool create);
    void RemoveHeroFragmentsCount(std::string_view heroFragmentId, int32_t number);  // only when there are enough
    void SetHeroFragmentInfo(const UserHeroFragmentData& heroFragment);
    void RemoveHeroFragmentData(const std::shared_ptr<UserHeroFragmentData>& heroFragment);
    void SaveHeroFragments(SharedList<UserHeroFragmentData> heroFragments);
    void SetIndexPositionHeroInTeam(std::string_view heroFragmentId);  // selects him, on the first free place
    int32_t NumberHeroSelected() const;
    // Progress of a later version can hold what this one's content lacks. A scene with its tables asks for this.
    void SetStrangersAside(const std::set<std::string>& heroIds);
    bool IsFullHeroSlot() const { return NumberHeroSelected() >= HeroSlots(); }
    bool IsSelectedHero(std::string_view heroId) const { return HasHeroFragment(heroId); }  // owned is enough
    void SetHeroSlots(int32_t value) { Store(Heroes().heroSlots, std::max(PlayerHeroes::MIN_HERO_SLOTS, value)); }
    void AddHeroSlots() { Change(Heroes().heroSlots, 1); }

    // Recruitment

    int32_t TotalRecruit() const { return Heroes().totalRecruit; }
    void AddTotalRecruit(int32_t value) { Change(Heroes().totalRecruit, value); }
    SharedList<UserGachaHeroData>& UserGachaHeros() const { return Heroes().userGachaHeros; }
    void SetUserGachaHeros(SharedList<UserGachaHeroData> heros) { Store(Heroes().userGachaHeros, std::move(heros)); }
    void SetUserGachaHeroReceived(std::string_view fragmentId);
    void ResetUserGachaHeros() { SetUserGachaHeros({}); }
    bool IsRerollGachaSaleAvailable() const { return Heroes().isRerollGachaSaleAvailable; }
    void SetRerollSaleAvailable(bool isAvailable) { Store(Heroes().isRerollGachaSaleAvailable, isAvailable); }
    int32_t IndexMultiplierCardHeroGacha() const { return Heroes().indexMultiplierCardHeroGacha; }
    void SetIndexMultiplierCardHeroGacha(int32_t index) { Store(Heroes().indexMultiplierCardHeroGacha, index); }
    void SaveTimeRefreshGachaStart();
    int64_t GetTimeRefreshGachaStart() const { return Heroes().timeRefreshGachaStart; }
    int64_t GetRefreshGachaRemainingTime() const;  // seconds; may be negative
    bool IsRefreshGachaTimeRemainCompleted() const { return GetRefreshGachaRemainingTime() <= 0; }
    int32_t GetValueCurrentRemainingAdsRefreshGacha() const
    {
        return Heroes().valueCurrentRemainingWatchAdsRefreshGacha;
    }
    int32_t SubtractValueCurrentRemainingAdsRefreshGacha();
    void ResetValueCurrentRemainingAdsRefreshGacha();

    // Equipment

    SharedList<EquipmentData>& EquipmentItems() const { return Equipment().equipmentItems; }
    SharedList<SlotEquipmentData>& SlotsEquipmentData() const { return Equipment().slotsEquipmentData; }
    void AddEquipmentData(const EquipmentData& equipmentData);  // the inventory keeps a copy with a number of its own
    void RemoveEquipmentData(const std::shared_ptr<EquipmentData>& equipment)
    {
        RemoveEquipmentData(std::span(&equipment, 1));
    }
    void RemoveEquipmentData(std::span<const std::shared_ptr<EquipmentData>> equipment);
    void ClearAllEquipmentData();
    std::shared_ptr<EquipmentData> GetEquipmentDataByUId(int64_t uId) const;
    void SetEquipmentItemInfo(const EquipmentData&) { Save(); }  // after a change in place
    void Equipped(const std::shared_ptr<EquipmentData>& equipmentData);
    std::shared_ptr<SlotEquipmentData> GetSlotEquipmentDataByType(EquipmentType slotEquipmentType) const;
    std::shared_ptr<EquipmentData> GetEquipmentDataBySlotType(EquipmentType slotEquipmentType) const;
    int64_t GetScoreOfEquipmentEquipped(EquipmentType equipmentType) const;  // -1 when there is none
    std::vector<EquipmentStat> GetTotalEquipmentStatBuff() const;            // summed by kind
    void SetLockEquipmentData(const EquipmentData& equipmentData, bool isLock);
    void IdentifyEquipment(const EquipmentData& equipmentData);
    bool ContainEquipmentSlotNoti(EquipmentType equipmentType) const;
    void AddEquipmentSlotNoti(EquipmentType equipmentType);
    void RemoveEquipmentSlotNoti(EquipmentType equipmentType);

    // The world map

    std::vector<std::string>& UnlockedFogIds() const { return Map().unlockedFogIds; }
    std::vector<BuildingType>& UnlockedBuildings() const { return Map().unlockedBuildings; }
    void UnlockFog(const std::string& fogId) { Append(Map().unlockedFogIds, fogId); }
    bool IsFogUnlocked(std::string_view fogId) const { return Holds(Map().unlockedFogIds, fogId); }
    void UnlockBuilding(BuildingType buildingType) { Append(Map().unlockedBuildings, buildingType); }
    bool IsBuildingUnlocked(BuildingType buildingType) const { return Holds(Map().unlockedBuildings, buildingType); }
    void UnlockNPCExchange(const std::string& npcExchangeId) { Append(Map().unlockedNPCExchangeIds, npcExchangeId); }
    bool IsNPCExchangeUnlocked(std::string_view id) const { return Holds(Map().unlockedNPCExchangeIds, id); }
    void UnlockDungeonGate(const std::string& dungeonGateId) { Append(Map().unlockedDungeonIds, dungeonGateId); }
    bool IsDungeonGateUnlocked(std::string_view id) const { return Holds(Map().unlockedDungeonIds, id); }
    bool HasUnlockedBaseMainBuilding() const { return IsBuildingUnlocked(BuildingType::GuardianStatue); }
    bool HasUnlockedGachaBuilding() const { return IsBuildingUnlocked(BuildingType::Pub); }

    SharedList<UserTeleportationData>& TeleportationPortals() const { return Map().teleportationPortals; }
    void SetTeleportationPortalUnlocked(const std::string& id);
    std::shared_ptr<UserTeleportationData>
    GetTeleportationPortal(const std::string& id);  // a new one is known, but locked
    bool GetStateTeleportationPortal(const std::string& id) { return GetTeleportationPortal(id)->hasUnlocked; }
    bool HasUnlockedFirstTeleportationPortal() const;  // beside the village's own
    bool HasOutBasePortalGate() const { return Distance(SavedOutBasePortalGatePosition(), {-1, -1}) > 0.01f; }
    Vec2 SavedOutBasePortalGatePosition() const { return Map().outBasePortalGatePosition.ToVector2(); }
    void SaveOutBasePortalGatePosition(Vec2 position) { Store(Map().outBasePortalGatePosition, Vector2Data(position)); }
    void ClearOutBasePortalGatePosition() { Store(Map().outBasePortalGatePosition, Vector2Data()); }

    bool CanSpawnChest() const { return GetValueCurrentRemaining() > 0; }
    int32_t GetValueCurrentRemaining() const { return Map().valueCurrentRemainingTreasureChest; }
    int32_t SubtractValueCurrentRemaining()
    {
        return CountDown(Map().valueCurrentRemainingTreasureChest, -1, Constant::VALUE_MAX_REMAINING_TREASURE_CHEST);
    }
    void ResetValueCurrentRemainingChest()
    {
        Store(Map().valueCurrentRemainingTreasureChest, Constant::VALUE_MAX_REMAINING_TREASURE_CHEST);
    }
    int32_t GetValueCurrentRemainingReviveWorld() const { return Map().valueCurrentRemainingWatchAdsReviveWorld; }
    int32_t SubtractValueCurrentRemainingReviveWorld()
    {
        return CountDown(Map().valueCurrentRemainingWatchAdsReviveWorld, 0,
                         ReviveConstant::VALUE_MAX_WATCH_ADS_REVIVE_WORLD);
    }
    void ResetValueCurrentRemainingReviveWorld()
    {
        Store(Map().valueCurrentRemainingWatchAdsReviveWorld, ReviveConstant::VALUE_MAX_WATCH_ADS_REVIVE_WORLD);
    }

    // Mines

    int32_t GetCurrentMiningLevel(MiningResourceType type) { return GetOrCreate(Mining().MiningLevelDictionary, type); }
    void UpLevelMining(MiningResourceType type);
    int32_t GetMiningValueCanClaim(MiningResourceType type)
    {
        return GetOrCreate(Mining().MiningValueCanClaimDictionary, type);
    }
    void AddMiningValueCanClaim(MiningResourceType type, int32_t valueAdd);
    void RemoveMiningValueCanClaim(MiningResourceType type, int32_t valueRemove);
    int64_t GetMiningCheckPointTime(MiningResourceType type) const;  // now for one that never worked
    void SaveMiningCheckPointTime(MiningResourceType type, int32_t deltaThroughtSeconds);
    bool IsMiningStarted(MiningResourceType type) const
    {
        return Mining().MiningCheckPointTimeDictionary.Contains(int32_t(type));
    }

    // Skill tree

    int32_t FirstBranchSkillTreeHighestUnlocked() const { return SkillTree().firstBranchSkillTreeHighestUnlocked; }
    int32_t SecondBranchSkillTreeHighestUnlocked() const { return SkillTree().secondBranchSkillTreeHighestUnlocked; }
    void SetFirstBranchSkillTreeHighestUnlocked(int32_t value)
    {
        Store(SkillTree().firstBranchSkillTreeHighestUnlocked, value);
    }
    void SetSecondBranchSkillTreeHighestUnlocked(int32_t value)
    {
        Store(SkillTree().secondBranchSkillTreeHighestUnlocked, value);
    }
    bool HasUnlockedPortal() const { return SkillTree().hasUnlockedPortal; }
    bool HasUnlockedCamp() const { return SkillTree().hasUnlockedCamp; }
    void SetHasUnlockedPortal() { Store(SkillTree().hasUnlockedPortal, true); }
    void SetHasUnlockedCamp() { Store(SkillTree().hasUnlockedCamp, true); }

    // Quests

    SharedList<UserQuestData>& StoryQuests() const { return Quest().storyQuests; }
    SharedList<UserQuestData>& DailyQuests() const { return Quest().dailyQuests; }
    SharedList<UserQuestData>& WeeklyQuests() const { return Quest().weeklyQuests; }
    SharedList<UserQuestMilestoneData>& DailyQuestMilestones() const { return Quest().dailyQuestMilestones; }
    SharedList<UserQuestMilestoneData>& WeeklyQuestMilestones() const { return Quest().weeklyQuestMilestones; }
    int64_t GetQuestValue(GroupQuestType questType, int32_t questId,
                          int64_t required);  // the quest takes over what it requires now
    void SetQuestValue(GroupQuestType questType, int32_t questId, int64_t value);
    void SetQuestHasClaimed(GroupQuestType questType, int32_t questId);
    void SetQuestHasCompleted(GroupQuestType questType, int32_t questId);
    bool GetQuestHasClaimed(GroupQuestType questType, int32_t questId) const;
    bool GetQuestHasCompleted(GroupQuestType questType, int32_t questId) const;
    bool GetQuestMilestoneHasClaimed(GroupQuestType questType, int32_t questId) const;
    void AddStoryQuest(int32_t id, int64_t required);  // saved with the next change
    // Keeps what is known of the quests that the table still has.
    void SyncDailyQuest(std::span<const QuestConfigItem> rows)
    {
        Store(Quest().dailyQuests, GetSyncedQuestsData(rows, DailyQuests()));
    }
    void SyncWeeklyQuest(std::span<const QuestConfigItem> rows)
    {
        Store(Quest().weeklyQuests, GetSyncedQuestsData(rows, WeeklyQuests()));
    }
    void SetDailyQuestMilestones(SharedList<UserQuestMilestoneData> milestones)
    {
        Store(Quest().dailyQuestMilestones, std::move(milestones));
    }
    void SetWeeklyQuestMilestones(SharedList<UserQuestMilestoneData> milestones)
    {
        Store(Quest().weeklyQuestMilestones, std::move(milestones));
    }
    void ClearDailyQuest();
    void ClearWeeklyQuest();

    // Season pass and shop

    void ResetBattlePass(int64_t currentSeason);
    int32_t GetCountBuyShopPackageItemById(int32_t itemId) const;
    void AddCountBuyShopPackageItemById(int32_t itemId) { Change(Shop().shopItemDictionary[itemId], 1); }
    void ResetCountBuyShopResourcesGoldItemById();
    bool HasApplySkipAds() const { return Shop().hasApplySkipAds; }
    void SetHasApplySkipAds(bool value) { Store(Shop().hasApplySkipAds, value); }
    void SaveTimeFlashSaleStart(int32_t uniquePackId);
    int64_t GetTimeFlashSaleStart(int32_t uniquePackId) const;  // now when it did not start
    bool IsFlashSaleStartedDictionary(int32_t uniquePackId) const
    {
        return Shop().timeFlashSaleStartDictionary.Contains(uniquePackId);
    }
    int64_t GetFlashSaleRemainingTime(int32_t uniquePackId) const;  // seconds; may be negative
    bool IsFlashSaleAvaiable(int32_t uniquePackId) const;           // running and not yet taken
    bool IsFlashSalePackTriggerNearest(int32_t uniquePackId) const;
    bool IsFlashSalePackTriggerNearestInFlashSaleLv(int32_t uniquePackId) const;
    bool IsFlashSalePackTriggerNearestInFlashSaleHero(int32_t uniquePackId) const;

    // Challenges: the towers, which `challengeModeId` tells apart, and the golden one. Others keep no progress.

    int32_t GetChallengeCountUsedTimes(ChallengeType challengeType);
    void AddChallengeCountUsedTimes(ChallengeType challengeType);
    int32_t GetLastReachChallengeMilestoneIndex(ChallengeType challengeType, int32_t challengeModeId);
    void SetLastReachChallengeMilestoneIndex(ChallengeType challengeType, int32_t challengeModeId);  // one further
    std::vector<std::string> GetHeroIdsOnChallenge(ChallengeType challengeType, int32_t challengeModeId);
    void SetHeroesIdOnChallenge(const std::vector<std::string>& heroIds, ChallengeType challengeType,
                                int32_t challengeModeId);
    void AddHeroIdOnChallenge(const std::string& heroId, ChallengeType challengeType, int32_t challengeModeId);
    void RemoveHeroIdOnChallenge(const std::string& heroId, ChallengeType challengeType, int32_t challengeModeId);
    void ClearHeroIdOnChallenge(ChallengeType challengeType, int32_t challengeModeId)
    {
        SetHeroesIdOnChallenge({}, challengeType, challengeModeId);
    }

    // A challenge's team as it is stored: the ids with '/' between them.
    static std::vector<std::string> GetHeroIdsOnChallengeFromSavedString(std::string_view heroesOnChallenge);
    static std::string AddHeroIdAndGetUpdatedHeroesOnChalenge(std::string_view heroesOnChallenge,
                                                              const std::string& addedHeroId);
    static std::string RemoveHeroIdAndGetUpdatedHeroesOnChalenge(std::string_view heroesOnChallenge,
                                                                 std::string_view removedHeroId);

    // Account, level and tutorial

    bool IsLogon() const { return Auth().LoginMethod > 0; }  // guests are not
    const std::string& CurrentPlayerId() const { return Auth().PlayerId; }
    int32_t PlayerLevel() const { return BasicInfo().playerLevel; }
    bool CheckPlayerLevel(int64_t levelRequired) const { return PlayerLevel() >= levelRequired; }
    void SetPlayerLevel(int32_t level);  // never goes down
    bool HasPassedTutorialMap() const { return Tutorial().hasPassedTutorialMap; }
    void UpdatePassTutorialMap() { Store(Tutorial().hasPassedTutorialMap, true); }
    std::vector<TutorialType>& CompletedTutorials() const { return Tutorial().completedTutorials; }
    void CompletedTutorial(TutorialType tutorialType) { Append(Tutorial().completedTutorials, tutorialType); }
    bool IsTutorialCompleted(TutorialType tutorialType) const
    {
        return Holds(Tutorial().completedTutorials, tutorialType);
    }

    // Settings of the player and of this device

    std::string SelectedLanguage() const;  // else the system's, in English
    void SetSelectedLanguage(const std::string& selectedLanguage)
    {
        Store(Setting().selectedLanguage, selectedLanguage);
    }
    bool HasEnableMusic() const { return Setting().hasEnableMusic; }
    bool HasEnableSound() const { return Setting().hasEnableSound; }
    void SetEnableMusic() { Store(Setting().hasEnableMusic, !HasEnableMusic()); }  // switches over
    void SetEnableSound() { Store(Setting().hasEnableSound, !HasEnableSound()); }
    bool HasLoadServerData() const;  // this device knows what the cloud has

    // What analytics want to know

    int32_t CurrentStoryQuestId() const { return Tracking().currentStoryQuestId; }
    void SetcurrentStoryQuestId(int32_t value) { Store(Tracking().currentStoryQuestId, value); }
    const std::string& CurrentFogId() const { return Tracking().currentFogId; }
    void SetCurrentFogId(const std::string& value) { Store(Tracking().currentFogId, value); }
    int32_t NumberAdsCount() const { return Tracking().numberAdsCount; }
    void SetNumberAdsCount() { Change(Tracking().numberAdsCount, 1); }
    int64_t NumberAchiveGold() const { return Tracking().numberAchiveGold; }
    int64_t NumberSpentGold() const { return Tracking().numberSpentGold; }
    int64_t NumberAchiveGem() const { return Tracking().numberAchiveGem; }
    int64_t NumberSpentGem() const { return Tracking().numberSpentGem; }
    int64_t NumberAchiveWood() const { return Tracking().numberAchiveWood; }
    int64_t NumberAchiveMineral() const { return Tracking().numberAchiveMineral; }
    int64_t NumberAchiveFood() const { return Tracking().numberAchiveFood; }
    const std::string& CreatedTime() const { return Tracking().createdTime; }
    int64_t OnlineTime() const { return Tracking().onlineTime; }

private:
    static constexpr int32_t s_resourceKeyMultiplier = 100;
    static constexpr char HERO_IDS_SEQUENCE_CHARACTER_SPLITER = '/';

    // Asked for each time: loading exchanges the components.
    static Player& Progress();
    static PlayerAuthentication& Auth() { return *Progress().Auth; }
    static PlayerBasicInfo& BasicInfo() { return *Progress().BasicInfo; }
    static PlayerQuest& Quest() { return *Progress().Quest; }
    static PlayerSkillTree& SkillTree() { return *Progress().SkillTree; }
    static PlayerTutorial& Tutorial() { return *Progress().Tutorial; }
    static PlayerHeroes& Heroes() { return *Progress().Heroes; }
    static PlayerMap& Map() { return *Progress().Map; }
    static PlayerEquipment& Equipment() { return *Progress().Equipment; }
    static PlayerShop& Shop() { return *Progress().Shop; }
    static PlayerSetting& Setting() { return *Progress().Setting; }
    static PlayerTracking& Tracking() { return *Progress().Tracking; }
    static PlayerChallenge& Challenge() { return *Progress().Challenge; }
    static PlayerBattlePass& BattlePass() { return *Progress().BattlePass; }
    static PlayerMining& Mining() { return *Progress().Mining; }

    template<class T, class V> void Store(T& member, V&& value)
    {
        member = std::forward<V>(value);
        Save();
    }
    // What would be too much stays at the most there can be.
    template<std::integral T> static T Sum(T value, T by)
    {
        T sum = 0;
        if (__builtin_add_overflow(value, by, &sum))
            sum = by > 0 ? std::numeric_limits<T>::max() : std::numeric_limits<T>::min();
        return sum;
    }
    template<std::integral T> void Change(T& member, T by) { Store(member, Sum(member, by)); }
    template<class T> void Append(std::vector<T>& list, const T& value)
    {
        list.push_back(value);
        Save();
    }
    template<class T> static bool Holds(const std::vector<T>& list, const auto& value)
    {
        return std::ranges::find(list, value) != list.end();
    }
    int32_t GetOrCreate(OrderedMap<int32_t, int32_t>& map, MiningResourceType type);
    int32_t CountDown(int32_t& left, int32_t empty, int32_t full);  // from empty it begins anew

    bool ShouldLimitResourceThreshold(int32_t key, ResourceType type, ResourceEarnSourceType source,
                                      int64_t value) const;
    void CountEarned(ResourceType type, int64_t value);
    std::shared_ptr<UserHeroFragmentData> FindHero(std::string_view heroFragmentId) const;
    SharedList<UserQuestData>* QuestsOf(GroupQuestType questType) const;
    std::shared_ptr<UserQuestData> FindQuest(GroupQuestType questType, int32_t questId) const;
    static SharedList<UserQuestData> GetSyncedQuestsData(std::span<const QuestConfigItem> rows,
                                                         const SharedList<UserQuestData>& known);
    bool IsLastStartedFlashSale(int32_t uniquePackId, bool (*isOfFamily)(int32_t)) const;
    static std::string ToSavedString(const std::vector<std::string>& heroIds);
    OptionalText* HeroesOnChallenge(ChallengeType challengeType, int32_t challengeModeId);
};

// Where the game's data is.
struct DataManager
{
    static LocalDataManager& Local() { return LocalDataManager::Instance(); }
    static ConfigDataManager& Config() { return ConfigDataManager::Instance(); }
    static TransitionedData& Transitioned();  // what one scene hands to the next
};
