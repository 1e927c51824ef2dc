#pragma once

#include "game/core/Constant.h"
#include "game/player/SaveRecords.h"

// The fourteen parts of the player's progress. Each is saved on its own: as a file on the device under the short names,
// as a document in the cloud under the long ones. A member without a cloud name stays on the device.
class BasePlayerComponent
{
public:
    virtual ~BasePlayerComponent() = default;

    OptionalText PlayerId;

    // A new day or week has begun; asked of all components in their order.
    virtual void ResetDaily(DateTime /*time*/) {}
    virtual void ResetWeekly(DateTime /*time*/) {}
    // What a new player starts with, beyond the members' own values.
    virtual void InitNewPlayer() {}
    // Its file was written.
    virtual void PublishChangeData() {}

    virtual void Describe(Fields& f) { f.Add(PlayerId, {"90", "_id"}); }
};

namespace AuthState
{
constexpr int32_t ACTIVE = 0;
constexpr int32_t BAN = 1;
}

class PlayerAuthentication : public BasePlayerComponent
{
public:
    // Nothing in the game sets these; a value that a document holds stays in it.
    OptionalText PlayerName, DeviceName, DeviceId, DeviceModel, DeviceOS;
    int32_t State = AuthState::ACTIVE;
    OptionalText SenderAddress, ContinentName, CountryName, CityName;

    DateTime LoginTime = Constant::JAN1St1970;  // of the last daily reset
    DateTime WeekTime = Constant::JAN1St1970;   // of the last weekly reset
    int32_t LoginMethod = int32_t(AuthMethod::NOT_LOGIN);
    std::vector<GiftCodeClaim> GiftCodeClaims;

    void ResetDaily(DateTime time) override { LoginTime = time; }
    void ResetWeekly(DateTime time) override { WeekTime = time; }
    void Describe(Fields& f) override;
};

class PlayerBasicInfo : public BasePlayerComponent
{
public:
    int32_t playerLevel = 0;
    OrderedMap<int32_t, int64_t> resourcesDictionary;  // the wallet: type * 100 + id
    int32_t RatUsState = 0;                            // RATE_US_DONE, 0 or how often "later" was chosen

    void ResetDaily(DateTime time) override;
    void InitNewPlayer() override;
    void Describe(Fields& f) override;
};

class PlayerQuest : public BasePlayerComponent
{
public:
    SharedList<UserQuestData> storyQuests, dailyQuests, weeklyQuests;
    SharedList<UserQuestMilestoneData> dailyQuestMilestones, weeklyQuestMilestones;

    void ResetDaily(DateTime time) override;
    void ResetWeekly(DateTime time) override;
    void PublishChangeData() override;
    void Describe(Fields& f) override;
};

class PlayerSkillTree : public BasePlayerComponent
{
public:
    int32_t firstBranchSkillTreeHighestUnlocked = -1;
    int32_t secondBranchSkillTreeHighestUnlocked = -1;
    bool hasUnlockedPortal = false;
    int32_t numberAdsLevelUp = 0;  // today
    bool hasUnlockedCamp = false;

    void ResetDaily(DateTime) override { numberAdsLevelUp = 0; }
    void PublishChangeData() override;
    void Describe(Fields& f) override;
};

ENUM(TutorialType, None = -1, TutorialMap, TutorialWorldMap)

class PlayerTutorial : public BasePlayerComponent
{
public:
    bool hasPassedTutorialMap = false;
    std::vector<TutorialType> completedTutorials;
    std::vector<int32_t> softTutComplete;

    void CompleteSoftTutorial(int32_t softTutId);
    bool IsCompleteSoftTutorial(int32_t softTutId) const;
    void Describe(Fields& f) override;
};

class PlayerHeroes : public BasePlayerComponent
{
public:
    int32_t totalRecruit = 0;
    SharedList<UserGachaHeroData> userGachaHeros;  // the cards on offer
    bool isRerollGachaSaleAvailable = false;
    int32_t indexMultiplierCardHeroGacha = 0;
    int64_t timeRefreshGachaStart = 0;  // seconds on the game clock
    int32_t valueCurrentRemainingWatchAdsRefreshGacha = 0;
    int32_t heroSlots = 0;
    KeptList<UserHeroFragmentData> heroFragments;  // the owned heroes
    int32_t adsUpgradeDaily = 0;

    static constexpr int32_t MIN_HERO_SLOTS = 4;
    static constexpr int32_t ADS_REFRESHES_AT_FIRST = 3;

    static std::shared_ptr<UserHeroFragmentData> GetFirstHeroFragment();
    bool IsOnwHero(std::string_view heroId) const;

    void ResetDaily(DateTime time) override;
    void InitNewPlayer() override;
    void Describe(Fields& f) override;
};

class PlayerMap : public BasePlayerComponent
{
public:
    std::vector<std::string> unlockedFogIds, unlockedDungeonIds;
    std::vector<BuildingType> unlockedBuildings;
    SharedList<UserTeleportationData> teleportationPortals;
    Vector2Data outBasePortalGatePosition;
    int32_t valueCurrentRemainingTreasureChest = 0;
    int32_t valueCurrentRemainingWatchAdsReviveWorld = 0;
    std::vector<std::string> unlockedNPCExchangeIds;
    int32_t adsUnlockDaily = 0;
    int32_t chestSkipAds = 0;  // chests opened without the advertisement since the last one with it

    void ResetDaily(DateTime time) override;
    void InitNewPlayer() override;
    void Describe(Fields& f) override;
};

class PlayerEquipment : public BasePlayerComponent
{
public:
    KeptList<EquipmentData> equipmentItems;
    SharedList<SlotEquipmentData> slotsEquipmentData;
    int64_t lastUidEquipment = 0;
    std::vector<EquipmentType> listSlotEquipmentTypeNoti;  // with an item not yet looked at

    void InitNewPlayer() override;
    void Describe(Fields& f) override;
};

class PlayerShop : public BasePlayerComponent
{
public:
    OrderedMap<int32_t, int32_t> shopItemDictionary;  // how often each was taken
    bool hasApplySkipAds = false;
    OrderedMap<int32_t, int64_t> timeFlashSaleStartDictionary;
    OrderedMap<int32_t, int32_t> growPackIndex;  // steps claimed
    OrderedMap<int32_t, int64_t> growPackStartTime;

    void IncGrowIndex(int32_t dataId) { growPackIndex[dataId]++; }

    void ResetDaily(DateTime time) override;
    void PublishChangeData() override;
    void Describe(Fields& f) override;
};

class PlayerSetting : public BasePlayerComponent
{
public:
    bool hasEnableMusic = true;
    bool hasEnableSound = true;
    std::string selectedLanguage;  // empty: the system's

    void Describe(Fields& f) override;
};

class PlayerTracking : public BasePlayerComponent
{
public:
    int32_t currentStoryQuestId = 0;
    std::string currentFogId;
    int32_t numberAdsCount = 0;
    int64_t numberAchiveGold = 0, numberSpentGold = 0;
    int64_t numberAchiveGem = 0, numberSpentGem = 0;
    int64_t numberAchiveWood = 0, numberAchiveMineral = 0, numberAchiveFood = 0;
    std::string createdTime;  // local: "2026-03-01 08:30:00"
    int64_t onlineTime = 0;   // seconds

    PlayerTracking();
    void Describe(Fields& f) override;
};

class PlayerChallenge : public BasePlayerComponent
{
public:
    OrderedMap<int32_t, int32_t> ChallengeItemDictionary;  // uses today by ChallengeType
    int32_t LastReachGoldenChallengeStageIndex = 0;
    OptionalText HeroesOnGoldenChallenge;  // ids with '/' between them
    // By TowerTrialChallengeModeType.
    OrderedMap<int32_t, int32_t> LastReachTowerTrialChallengeFloorIndexesDictionary;
    OrderedMap<int32_t, OptionalText> HeroesOnTowerTrialChallengesDictionary;

    void ResetDaily(DateTime time) override;
    void PublishChangeData() override;
    void Describe(Fields& f) override;
};

class PlayerBattlePass : public BasePlayerComponent
{
public:
    bool IsActivePremium = false;
    std::vector<int32_t> FreeReceived, PremiumReceived;  // rewards taken, by the level they ask for
    int64_t Season = 0;

    void Reset(int64_t currentSeason);

    void PublishChangeData() override;
    void Describe(Fields& f) override;
};

// By MiningResourceType.
class PlayerMining : public BasePlayerComponent
{
public:
    OrderedMap<int32_t, int32_t> MiningLevelDictionary;
    OrderedMap<int32_t, int32_t> MiningValueCanClaimDictionary;
    OrderedMap<int32_t, int64_t> MiningCheckPointTimeDictionary;  // seconds on the game clock

    void Describe(Fields& f) override;
};
