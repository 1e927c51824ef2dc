/*
 * Gives the parts of the player's progress their behaviour: how they start for a new player, what
 * a new day or week resets, and under which names they are stored. Player calls the resets one
 * component after another, while PlayerService loads and saves the components. Describe serves
 * both reading and writing, so a member's names are given in one place for both directions. Some
 * resets change the component itself; others go through the subject classes, which work on the
 * current progress. PublishChangeData only sends messages about areas that have changed.
 */
#include "engine/base/Clock.h"
#include "game/player/AccountData.h"
#include "game/player/ChallengesData.h"
#include "game/player/DataMessages.h"
#include "game/player/FeatureUnlockChecker.h"
#include "game/player/HeroConstant.h"
#include "game/player/HeroRecords.h"
#include "game/player/HeroesData.h"
#include "game/player/MapData.h"
#include "game/player/MiningData.h"
#include "game/player/OfferConstant.h"
#include "game/player/Player.h"
#include "game/player/PlayerBasicInfo.h"
#include "game/player/PlayerRules.h"
#include "game/player/QuestsData.h"
#include "game/player/SettingsData.h"
#include "game/player/ShopData.h"
#include "game/player/SkillTreeData.h"
#include "game/player/Tell.h"
#include "game/player/TrackingData.h"
#include "game/player/TutorialData.h"
#include "game/quests/QuestManager.h"

#include <ctime>

namespace
{
bool Contains(const auto& list, const auto& value)
{
    return std::find(list.begin(), list.end(), value) != list.end();
}

void Publish(DataUpdatedType area)
{
    Tell(DataUpdatedMessage{area});
}

// Takes the moment from the engine's clock and writes it in the device's time zone. The zone
// itself is not part of the text.
std::string LocalTime()
{
    std::time_t now = std::chrono::system_clock::to_time_t(Clock::Now());
    std::tm local{};
    localtime_r(&now, &local);
    char text[32];
    // strftime returns the length it has written, without the closing zero, and the string takes
    // just that many characters. With a four-digit year these are 19, so they fit into 32 bytes.
    return std::string(text, std::strftime(text, sizeof text, "%Y-%m-%d %H:%M:%S", &local));
}
}

// Account

void PlayerAuthentication::Describe(Fields& f)
{
    // The base class adds the player's id as "90" on the device and "_id" in the cloud, so no
    // other member may take these names.
    BasePlayerComponent::Describe(f);
    f.Add(PlayerName, {"0", "name"});
    f.Add(DeviceName, {"1", "device_name"});
    f.Add(DeviceId, {"2", "device_id"});
    f.Add(DeviceModel, {"3", "device_model"});
    f.Add(DeviceOS, {"4", "device_os"});
    f.Add(State, {"5", "state"});
    // A new day has begun when LoginTime lies in an earlier day than the present, and WeekTime
    // does the same for weeks. Both have to outlast a restart, or PlayerService could not tell
    // which resets are due.
    f.Add(LoginTime, {"11", "login_time"});
    f.Add(WeekTime, {"24", "week_time"});
    f.Add(SenderAddress, {"20", "sender_address"});
    f.Add(ContinentName, {"21", "continent_name"});
    f.Add(CountryName, {"22", "country_name"});
    f.Add(CityName, {"23", "city_name"});
    f.Add(LoginMethod, {"89", "login_method"});
    // Without a cloud name, the claims can't come back from there. LoadFromFirestore therefore
    // carries them over from the old account to the loaded one.
    f.Add(GiftCodeClaims, {.save = "91"});
}

// Level and wallet

void PlayerBasicInfo::ResetDaily(DateTime)
{
    // Only a skipped request lapses with the day; other states stay.
    if (RatUsState == Constant::RATE_US_SKIP)
        RatUsState = 0;
}

// A new player starts at level 1, not at the member's default of 0. LoadPlayerFromLocal calls
// InitNewPlayer while it is still filling in the components in order, so an implementation must
// not rely on components that come later.
void PlayerBasicInfo::InitNewPlayer()
{
    resourcesDictionary.Clear();
    playerLevel = 1;
}

void PlayerBasicInfo::Describe(Fields& f)
{
    BasePlayerComponent::Describe(f);
    f.Add(playerLevel, {"0", "level"});
    f.Add(resourcesDictionary, {"1", "money"});
    f.Add(RatUsState, {"2", "rate_us"});
}

// Quests

void PlayerQuest::ResetDaily(DateTime)
{
    // Clears the old quests before the manager sets up the new ones; in the reverse order, the
    // clearing would hit the new day's quests.
    DataManager::Local<QuestsData>().ClearDailyQuest();
    Singleton::Of<QuestManager>().InitUserDailyQuestData();
}

void PlayerQuest::ResetWeekly(DateTime)
{
    DataManager::Local<QuestsData>().ClearWeeklyQuest();
    Singleton::Of<QuestManager>().InitUserWeeklyQuestData();
}

// Daily and weekly quests share this component, so both areas are announced even if only one has
// changed.
void PlayerQuest::PublishChangeData()
{
    Publish(DataUpdatedType::DailyQuest);
    Publish(DataUpdatedType::WeeklyQuest);
}

void PlayerQuest::Describe(Fields& f)
{
    BasePlayerComponent::Describe(f);
    f.Add(storyQuests, {"0", "story_quest"});
    f.Add(dailyQuests, {"1", "daily_quest"});
    f.Add(weeklyQuests, {"2", "weekly_quest"});
    f.Add(dailyQuestMilestones, {"3", "daily_quest_milestones"});
    f.Add(weeklyQuestMilestones, {"4", "weekly_quest_milestones"});
}

// Skill tree

void PlayerSkillTree::PublishChangeData()
{
    Publish(DataUpdatedType::SkillTree);
}

void PlayerSkillTree::Describe(Fields& f)
{
    BasePlayerComponent::Describe(f);
    f.Add(firstBranchSkillTreeHighestUnlocked, {"0", "first_line"});
    f.Add(secondBranchSkillTreeHighestUnlocked, {"1", "second_line"});
    f.Add(hasUnlockedPortal, {"2", "portal_unlock"});
    f.Add(numberAdsLevelUp, {"3", "ads_level_up"});
    f.Add(hasUnlockedCamp, {"4", "camp_unlock"});
}

// Tutorial

void PlayerTutorial::CompleteSoftTutorial(int32_t softTutId)
{
    // Completing a tutorial again changes nothing, so no id is added twice.
    if (!IsCompleteSoftTutorial(softTutId))
        softTutComplete.push_back(softTutId);
}

bool PlayerTutorial::IsCompleteSoftTutorial(int32_t softTutId) const
{
    return Contains(softTutComplete, softTutId);
}

void PlayerTutorial::Describe(Fields& f)
{
    BasePlayerComponent::Describe(f);
    f.Add(hasPassedTutorialMap, {"0", "passed_tutorial_map"});
    f.Add(completedTutorials, {"1", "complete_types"});
    f.Add(softTutComplete, {"2", "soft_tutorial_completed"});
}

// Heroes and recruitment

std::shared_ptr<UserHeroFragmentData> PlayerHeroes::GetFirstHeroFragment()
{
    // The first hero is also the leader, so GetLeaderHeroFragment finds him by his mark and
    // needn't fall back to the front of the list.
    auto hero = std::make_shared<UserHeroFragmentData>(Constant::DEFAULT_HERO_ID);
    hero->isSelected = hero->isLeader = true;
    return hero;
}

bool PlayerHeroes::IsOnwHero(std::string_view heroId) const
{
    return std::any_of(heroFragments.begin(), heroFragments.end(), [&](auto& hero) { return hero->Compare(heroId); });
}

void PlayerHeroes::ResetDaily(DateTime)
{
    adsUpgradeDaily = 0;
    DataManager::Local<HeroesData>().SetRerollSaleAvailable(true);
    // As long as the gacha gate is locked, the number of remaining refreshes stays as it is.
    if (FeatureUnlockChecker::IsGachaGateUnlocked())
        DataManager::Local<HeroesData>().ResetValueCurrentRemainingAdsRefreshGacha();
}

// Leaves a new player with one hero and the minimum of slots. The player's id is not set here,
// because LoadPlayerFromLocal fills it in right after this call.
void PlayerHeroes::InitNewPlayer()
{
    valueCurrentRemainingWatchAdsRefreshGacha = Constant::ADS_REFRESHES_AT_FIRST;
    userGachaHeros.clear();
    totalRecruit = 0;
    indexMultiplierCardHeroGacha = 0;
    isRerollGachaSaleAvailable = true;
    heroSlots = MIN_HERO_SLOTS;
    heroFragments = {GetFirstHeroFragment()};
}

void PlayerHeroes::Describe(Fields& f)
{
    BasePlayerComponent::Describe(f);
    f.Add(totalRecruit, {"0", "total_recruit"});
    f.Add(userGachaHeros, {"1", "heroes"});
    f.Add(isRerollGachaSaleAvailable, {"3", "can_reroll"});
    f.Add(indexMultiplierCardHeroGacha, {"4", "index_multi_card"});
    f.Add(timeRefreshGachaStart, {"5", "time_refresh"});
    // The texts are keys in stored data and have to stay as they are, letter for letter: under
    // another spelling, the values in existing documents would not be found.
    f.Add(valueCurrentRemainingWatchAdsRefreshGacha, {"6", "reamin_ads"});
    f.Add(heroSlots, {"7", "hero_slot"});
    f.Add(heroFragments, {"8", "hero_fragment_own"});
    f.Add(adsUpgradeDaily, {"9", "ads_upgrade"});
}

// Map

void PlayerMap::ResetDaily(DateTime)
{
    // Two values go back to zero and two to their maximum. What the player has unlocked is kept.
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
    // Copies the constant list, so that later unlocks extend the player's own list.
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
    // Stays on the device, so a map that was loaded from the cloud comes without an open chest.
    f.Add(openChest, {.save = "91"});
}

// Equipment

void PlayerEquipment::InitNewPlayer()
{
    equipmentItems.clear();
    lastUidEquipment = 0;
    // Each call makes new slot objects. As the list holds shared pointers, one common default list
    // would let changes to one component's slots appear in another's.
    slotsEquipmentData = Constant::GetDefaultSlotEquipmentData();
}

void PlayerEquipment::Describe(Fields& f)
{
    BasePlayerComponent::Describe(f);
    f.Add(equipmentItems, {"0", "equipments"});
    f.Add(slotsEquipmentData, {"1", "slot_equipped"});
    f.Add(lastUidEquipment, {"2", "uid"});
    f.Add(listSlotEquipmentTypeNoti, {.save = "3"});
}

// Shop

void PlayerShop::ResetDaily(DateTime)
{
    DataManager::Local<ShopData>().ResetCountBuyShopResourcesGoldItemById();
}

void PlayerShop::PublishChangeData()
{
    Publish(DataUpdatedType::Shop);
}

void PlayerShop::Describe(Fields& f)
{
    BasePlayerComponent::Describe(f);
    f.Add(shopItemDictionary, {"0", "shop_items"});
    f.Add(hasApplySkipAds, {"1", "skip_ads"});
    // Start times in seconds, by id. PlayerService corrects them and growPackStartTime after jumps
    // of the clock and counts on this unit.
    f.Add(timeFlashSaleStartDictionary, {"4", "time_flash_start_items"});
    f.Add(growPackIndex, {"5", "grow_pack_index"});
    f.Add(growPackStartTime, {"6", "grow_start"});
}

// Settings

void PlayerSetting::Describe(Fields& f)
{
    BasePlayerComponent::Describe(f);
    f.Add(hasEnableMusic, {"0", "music"});
    f.Add(hasEnableSound, {"1", "sfx"});
    f.Add(selectedLanguage, {"2", "language"});
}

// Tracking

PlayerTracking::PlayerTracking() : createdTime(LocalTime()) {}

// PlayerService builds the mark of a save from createdTime, onlineTime, numberAchievedGold and
// numberAchievedWood. If one of them were not stored in the cloud, the mark of the loaded document
// would differ from the noted one, and the device would no longer recognise its own save.
void PlayerTracking::Describe(Fields& f)
{
    BasePlayerComponent::Describe(f);
    f.Add(currentStoryQuestId, {"0", "current_story_quest_id"});
    f.Add(currentFogId, {"1", "current_fog_id"});
    f.Add(numberAdsCount, {"4", "number_ads_count"});
    f.Add(numberAchievedGold, {"5", "number_achive_gold"});
    f.Add(numberSpentGold, {"6", "number_spent_gold"});
    f.Add(numberAchievedGem, {"7", "number_achive_gem"});
    f.Add(numberSpentGem, {"8", "number_spent_gem"});
    f.Add(numberAchievedWood, {"9", "number_achive_wood"});
    f.Add(numberAchievedMineral, {"10", "number_achive_mineral"});
    f.Add(numberAchievedFood, {"11", "number_achive_food"});
    f.Add(createdTime, {"12", "created_time"});
    f.Add(onlineTime, {"13", "online_time"});
}

// Challenges

void PlayerChallenge::ResetDaily(DateTime)
{
    // Sets the counts to zero through the reference but keeps the keys. The stages and floors
    // reached are not touched.
    for (auto& [challenge, uses] : ChallengeItemDictionary)
        uses = 0;
}

void PlayerChallenge::PublishChangeData()
{
    Publish(DataUpdatedType::GoldenChallenge);
}

void PlayerChallenge::Describe(Fields& f)
{
    BasePlayerComponent::Describe(f);
    f.Add(ChallengeItemDictionary, {"0", "challenge_item_dictionary"});
    f.Add(LastReachGoldenChallengeStageIndex, {"2", "last_reach_golden_challenge_stage_index"});
    f.Add(HeroesOnGoldenChallenge, {"6", "hero_ids_on_golden_challenge"});
    f.Add(LastReachTowerTrialChallengeFloorIndexesDictionary, {"4", "last_reach_tower_trial_challenges_floor_index"});
    f.Add(HeroesOnTowerTrialChallengesDictionary, {"5", "hero_ids_on_tower_trial_challenges"});
}

// Season pass

int64_t PlayerBattlePass::Begin(int64_t season, int64_t points)
{
    // Puts the running season away with its points and takes up the given one, returning the
    // points that season had. Say season 3 is running: Begin(4, 250) stores season 3 with 250
    // points, starts an empty season 4 and returns 0. A later Begin(3, 80) stores season 4 with 80
    // points, brings season 3 back and returns 250. Afterwards the running record's own Points are
    // 0, so the caller has to keep the returned number.
    SeasonRecord& running = *this;
    running.Points = points;
    // The component's strangers belong to the season that is running, so they are put away with it
    // and come back with it below.
    running.strangers = std::move(strangers);
    // Comes before the search, because push_back may move the list's records and make an iterator
    // invalid. It also means that beginning the running season again finds the record just added,
    // if there is no earlier one, and returns the same points.
    Others.push_back(running);
    auto known = std::ranges::find(Others, season, &SeasonRecord::Season);
    running = known == Others.end() ? SeasonRecord{.Season = season} : *known;
    if (known != Others.end())
        Others.erase(known);
    strangers = std::move(running.strangers);
    return std::exchange(running.Points, 0);
}

void PlayerBattlePass::PublishChangeData()
{
    Publish(DataUpdatedType::BattlePass);
}

// Also called by PlayerBattlePass for the running season, whose members then lie in the same
// object as the component's own. New keys here must therefore avoid 6, 7 and 90 as well.
void SeasonRecord::Describe(Fields& f)
{
    f.Add(IsActivePremium, {"0", "premium"});
    f.Add(FreeReceived, {"2", "free_received"});
    f.Add(PremiumReceived, {"3", "premium_received"});
    f.Add(Season, {"4", "season"});
    f.Add(Points, {"5", "points"});
}

void PlayerBattlePass::Describe(Fields& f)
{
    BasePlayerComponent::Describe(f);
    SeasonRecord::Describe(f);
    f.Add(Others, {"7", "other_seasons"});
    // Writing ends here, so key 6 is read but not written. An earlier season found there joins
    // Others and is saved under key 7 from then on.
    if (!f.IsReading())
        return;
    SeasonRecord before;  // older saved games keep only one earlier season
    f.Add(before, {"6", "season_before"});
    // The season's number shows whether the saved game had such a record; without a positive one,
    // nothing is added.
    if (before.Season > 0)
        Others.push_back(before);
}

// Mines

void PlayerMining::Describe(Fields& f)
{
    BasePlayerComponent::Describe(f);
    f.Add(MiningLevelDictionary, {"0", "mining_level_dictionary"});
    f.Add(MiningValueCanClaimDictionary, {"1", "mining_value_can_claim_dictionary"});
    // Times in seconds, which PlayerService sets back to the present if they lie more than a day
    // ahead.
    f.Add(MiningCheckPointTimeDictionary, {"2", "mining_check_point_time_dictionary"});
}
