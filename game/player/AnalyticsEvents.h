/*
 * Declares the reporting functions and the fixed texts that go with them. The struct holds only
 * static functions and no state, so a class can inherit it at no cost and no object is needed to
 * report. The Track functions are fixed forms over LogEvent, which is public for events that have
 * no function of their own. HeroTeam builds a text that the caller then passes on, since no Track
 * function fetches the team by itself.
 */
#pragma once

#include "services/Analytics.h"

#include <string>

// The events that the game reports to analytics, one function each. FirebaseManager inherits them all: anyone may call
// FirebaseManager::TrackLevelUpEvent(7). Events before the start of the online services are lost.
struct AnalyticsEvents
{
    // `timeLapse`: seconds since the start.
    static void TrackTutorialEvent(const std::string& step, const std::string& substep, int32_t order,
                                   double timeLapse);
    // `hero0` is the last argument, behind `gachaExp`, not the first of the heroes.
    static void TrackGachaEvent(int64_t totalSpend, const std::string& hero1, const std::string& hero2,
                                const std::string& hero3, int32_t gachaLevel, int32_t gachaExp,
                                const std::string& hero0);
    static void TrackAdsReward(const std::string& source, const std::string& rewardType, int64_t rewardValue);
    static void TrackAdsClick(const std::string& typeClick, const std::string& source);
    // `revenue` is reported as given, with no currency beside it.
    static void TrackAdsImpression(double revenue, const std::string& placement);
    static void TrackButtonClick(const std::string& category, const std::string& name, int32_t id);
    static void TrackTeleportEvent(const std::string& sourceLocation, const std::string& targetLocation);
    static void TrackLevelUpEvent(int32_t playerLevel);
    // `itemCategory` is the resource type's name, `itemName` the same in snake case.
    static void TrackEarnResourceEvent(const std::string& itemCategory, const std::string& itemName,
                                       const std::string& itemId, const std::string& source,
                                       const std::string& sourceId, int64_t value, int64_t remainingValue);
    static void TrackSpendResourceEvent(const std::string& itemCategory, const std::string& itemName,
                                        const std::string& itemId, const std::string& source,
                                        const std::string& sourceId, int64_t value, int64_t remainingValue);
    // `teamHero` is sent as it comes; HeroTeam gives the text for the current selection.
    static void TrackMissionCompleted(int32_t missionId, const std::string& teamHero);
    static void TrackDungeonStartEvent(const std::string& dungeonId, const std::string& teamHero, int32_t battleId);
    // Pass the `dungeonId` and `battleId` of the matching TrackDungeonStartEvent, as they are what
    // links the two events.
    static void TrackDungeonEndEvent(const std::string& dungeonId, const std::string& teamHero, int32_t battleId,
                                     int32_t maxStage, int32_t result);
    static void TrackBuildingEvent(const std::string& type, const std::string& buildingId,
                                   const std::string& buildingName, int32_t buildingLevel);
    static void TrackHeroUpgradeEvent(const std::string& heroId, int32_t heroLevel);
    static void TrackDiedEvent(const std::string& teamHero, const std::string& location, const std::string& locationId);
    static void TrackOpenChest(const std::string& itemCategory, const std::string& itemName, int64_t value,
                               int32_t bonusReward);

    // The selected heroes, for the parameters called teamHero.
    static std::string HeroTeam();

    // Refreshes all of the player's properties before the event, so one call costs many calls to
    // analytics. Does nothing while analytics isn't running.
    static void LogEvent(const std::string& eventName, const Analytics::Parameters& parameters);
    // Puts name and value in lower case, so it doesn't suit values whose case matters.
    static void SetUserProperty(const std::string& name, const std::string& value);

private:
    // Private because it relies on the check that LogEvent makes first.
    static void LogUserProperties();
};

// Names of steps and places for analytics and advertisements.
namespace TrackingKey
{
// These are pointers to text, and each source file has its own copy of the constant. Compare them
// by content, not by address.
constexpr const char* MAIN_WORLD = "main_world";
// The text differs from the constant's name, so search the reports for "reach_taldris".
constexpr const char* FIRST_FOG = "reach_taldris";
constexpr const char* SAVE_HERO = "save_hero";
// A pattern for fmt: with the argument 3 it gives "save_hero_3". Used unformatted, it would leave
// the braces in the text.
constexpr const char* SAVE_HERO_FORMAT = "save_hero_{0}";
// "clear_fog" and "fog_clear" below are two different texts; merging the constants would merge
// what is reported under them.
constexpr const char* CLEAR_FOG = "clear_fog";
constexpr const char* FOG_CLEAR = "fog_clear";
constexpr const char* MAIN_HALL = "main_hall";
constexpr const char* WORLD_MAP = "world_map";
constexpr const char* SHOW_CONVERSATION = "show_conversation";
// Ends with the underscore, so whatever is appended needs no separator of its own.
constexpr const char* CHARACTER_TALK = "character_talk_";
constexpr const char* USER_MOVE = "user_move";
constexpr const char* REVIVE_HERO = "revice_hero";
constexpr const char* REFRESH_GACHA = "refresh_gacha";

// Rewards for watching an advertisement
constexpr const char* ADS_MAP_FOG = "map_fog";
constexpr const char* ADS_REVIVE_WORLD = "revive_world_watch_ads";
constexpr const char* ADS_REVIVE_DUNGEON = "dungeon_revive_watch_ads";
constexpr const char* ADS_TREASURE_CHEST = "treasure_chest_reward";
constexpr const char* ADS_DUNGEON_VICTORY = "dungeon_victory_watch_ads";
constexpr const char* ADS_SHOP_GOLD = "shop_gold_item_obj";
// Distinct from REFRESH_GACHA, so a refresh paid for by an advertisement can be told from the
// other key.
constexpr const char* ADS_REFRESH_GACHA = "refresh_gacha_watch_ads";
constexpr const char* ADS_UPGRADE_HERO = "upgrade_hero";

// Where a resource comes from
constexpr const char* WATCH_ADS = "watch_ads";
// Not the same text as ADS_TREASURE_CHEST, which ends in "_reward".
constexpr const char* TREASURE_CHEST = "treasure_chest";
constexpr const char* PURCHASE_MORE = "confirm_purchase_more";
constexpr const char* DAILY_QUEST = "daily_quest";
constexpr const char* WEEKLY_QUEST = "weekly_quest";
constexpr const char* REFUND_DISMANTLE = "refund_dismantle";
}
