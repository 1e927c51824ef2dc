/*
 * Turns game events into analytics calls. Each Track function only names an event and its
 * parameters and ends in LogEvent, which sends a fresh set of player properties ahead of the
 * event. Listener decides at each call whether analytics can be reached, so nothing is queued or
 * kept here between calls. The properties are read from the live player data at that moment, so
 * whether the data is changed before or after the event is reported decides what they show.
 */
#include "game/player/AnalyticsEvents.h"

#include "engine/base/Clock.h"
#include "game/player/AccountData.h"
#include "game/player/FirebaseManager.h"
#include "game/player/HeroRecords.h"
#include "game/player/HeroesData.h"
#include "game/player/MapData.h"
#include "game/player/PlayerService.h"
#include "game/player/TrackingData.h"
#include "game/player/WalletData.h"
#include "services/OnlineServices.h"

namespace
{
// Null until a FirebaseManager exists and has finished initializing; the callers take null as the
// order to drop what they were given. The manager is looked up anew on each call, so reporting
// begins with the first call after initialization and needs no registration here.
Analytics* Listener()
{
    auto* manager = FirebaseManager::Existing();
    return manager && manager->IsInitialized() ? OnlineServices::Instance().analytics.get() : nullptr;
}

// Changes only A to Z, so the result doesn't depend on the locale, and the bytes of UTF-8 letters
// beyond ASCII stay whole: "Hero_É1" becomes "hero_É1".
std::string ToLower(std::string text)
{
    for (char& c : text)
        if (c >= 'A' && c <= 'Z')
            c = char(c - 'A' + 'a');
    return text;
}

// Whole days since the player's first day, by the device's clock. A missing first day counts as year 1.
int64_t AgeInDays(const std::string& createdTime)
{
    // tm_year counts from 1900, hence 1 - 1900. The age then comes out above 700,000 days, which
    // can't be mistaken for the 0 of a new player.
    std::tm created{.tm_mday = 1, .tm_mon = 0, .tm_year = 1 - 1900};
    // strptime may fill part of its output before it fails, so it writes to a separate struct,
    // which replaces the default only after success.
    if (std::tm read{}; strptime(createdTime.c_str(), "%Y-%m-%d %H:%M:%S", &read))
        created = read;
    time_t now = std::chrono::system_clock::to_time_t(Clock::Now());
    std::tm local{};
    localtime_r(&now, &local);
    // Both times are wall-clock fields read as if they were UTC, so a change to summer time
    // between them adds or removes no hour. The division drops the unfinished day: from 20:00 on
    // one day to 08:00 two days later is 129,600 seconds, which gives 1.
    return (timegm(&local) - timegm(&created)) / (24 * 60 * 60);
}
}

void AnalyticsEvents::LogEvent(const std::string& eventName, const Analytics::Parameters& parameters)
{
    // This check comes before anything else because LogUserProperties goes on to read the player's
    // components and the attribution service, which must be there by the time analytics is
    // listening.
    if (!Listener())
        return;
    // The properties go first so that the event is recorded with the values of this moment and not
    // with those of the event before. LogUserProperties uses SetUserProperty and never LogEvent,
    // so the two can't call each other in a circle.
    LogUserProperties();
    Listener()->LogEvent(eventName, parameters);
}

// Name and value both lose their case, so values that differ only in case become the same. A
// property set while no one listens is dropped; later events bring back only those that
// LogUserProperties sends.
void AnalyticsEvents::SetUserProperty(const std::string& name, const std::string& value)
{
    if (auto* analytics = Listener())
        analytics->SetUserProperty(ToLower(name), ToLower(value));
}

// Sends the whole set each time instead of tracking what has changed, so a new property needs just
// one more line here, at the price of one more call for each event.
void AnalyticsEvents::LogUserProperties()
{
    const Player& player = Singleton::Of<PlayerService>().Player;
    // Numbers and texts both pass through fmt::to_string because SetUserProperty takes only text.
    // The names below are keys in the reports: respelling one starts another property beside the
    // old one.
    auto set = [](const char* name, const auto& value) { SetUserProperty(name, fmt::to_string(value)); };
    auto& wallet = DataManager::Local<WalletData>();
    auto& tracking = *player.Tracking;

    set("player_id", std::string(player.Auth->PlayerId));
    set("appsflyer_id", OnlineServices::Instance().attribution->InstallationId());
    set("max_quest", tracking.currentStoryQuestId);
    set("max_fog_tower", tracking.currentFogId);
    set("level", wallet.PlayerLevel());
    set("online_time", tracking.onlineTime);
    set("exp", wallet.GetResource(ResourceType::PlayerExp));
    set("buildings", player.Map->unlockedBuildings.size());
    set("inventory", "");
    set("storage", "");
    set("ad_count", tracking.numberAdsCount);
    set("achieve_gold", tracking.numberAchievedGold);
    set("spent_gold", tracking.numberSpentGold);
    set("remaining_gold", wallet.GetResource(ResourceType::Gold));
    set("achieve_gem", tracking.numberAchievedGem);
    set("spent_gem", tracking.numberSpentGem);
    set("remaining_gem", wallet.GetResource(ResourceType::Gem));
    set("achive_lumber", tracking.numberAchievedWood);
    set("remaining_lumber", wallet.GetResource(ResourceType::Wood));
    set("achieve_mineral", tracking.numberAchievedMineral);
    set("remaing_mineral", wallet.GetResource(ResourceType::GreenCrystal));
    set("achieve_food", tracking.numberAchievedFood);
    set("remaining_food", wallet.GetResource(ResourceType::Food));
    set("created_time", tracking.createdTime);
    set("age_in_game", AgeInDays(tracking.createdTime));
}

// Each id is followed by a space and a comma, the last one too: selected heroes a and b give "a ,b
// ,", and no selection gives an empty text. The heroes stand in the order of heroFragments, not in
// the order of their selection.
std::string AnalyticsEvents::HeroTeam()
{
    std::string team;
    for (auto& hero : Singleton::Of<PlayerService>().Player.Heroes->heroFragments)
        if (hero->isSelected)
            team += hero->id + " ,";
    return team;
}

// The events

void AnalyticsEvents::TrackTutorialEvent(const std::string& step, const std::string& substep, int32_t order,
                                         double timeLapse)
{
    LogEvent("tutorial", {{"step", step}, {"substep", substep}, {"order", order}, {"time_lapse", timeLapse}});
}

// `hero0` comes last, after the level and the experience. The four heroes are all strings, so the
// compiler won't notice arguments in the wrong order.
void AnalyticsEvents::TrackGachaEvent(int64_t totalSpend, const std::string& hero1, const std::string& hero2,
                                      const std::string& hero3, int32_t gachaLevel, int32_t gachaExp,
                                      const std::string& hero0)
{
    LogEvent("gacha", {{"total_spend", totalSpend},
                       {"hero_1", hero1},
                       {"hero_2", hero2},
                       {"hero_3", hero3},
                       {"gacha_level", gachaLevel},
                       {"gacha_exp", gachaExp},
                       {"hero_0", hero0}});
}

void AnalyticsEvents::TrackAdsReward(const std::string& source, const std::string& rewardType, int64_t rewardValue)
{
    LogEvent("ads_reward", {{"source", source}, {"reward_type", rewardType}, {"reward_value", rewardValue}});
}

// Only user properties are put in lower case; LogEvent passes parameter names on as written, so
// "typeClick" keeps its capital.
void AnalyticsEvents::TrackAdsClick(const std::string& typeClick, const std::string& source)
{
    LogEvent("ads_click", {{"typeClick", typeClick}, {"source", source}});
}

// One number goes out under two names, so both must keep the same source.
void AnalyticsEvents::TrackAdsImpression(double revenue, const std::string& placement)
{
    LogEvent("ad_impression", {{"revenue", revenue}, {"value", revenue}, {"placement", placement}});
}

void AnalyticsEvents::TrackButtonClick(const std::string& category, const std::string& name, int32_t id)
{
    LogEvent("button_click", {{"category", category}, {"name", name}, {"id", id}});
}

void AnalyticsEvents::TrackTeleportEvent(const std::string& sourceLocation, const std::string& targetLocation)
{
    LogEvent("teleport", {{"source_location", sourceLocation}, {"target_location", targetLocation}});
}

// `current_level` is the argument, while the "level" property sent just before is read from the
// wallet. The two agree only when the wallet already has the new level.
void AnalyticsEvents::TrackLevelUpEvent(int32_t playerLevel)
{
    LogEvent("level_up", {{"current_level", playerLevel}});
}

namespace
{
// Earning and spending share this body so that both events carry the same parameters and can be
// compared. `remainingValue` is the caller's figure and isn't checked against the wallet.
void LogResource(const char* event, const std::string& itemCategory, const std::string& itemName,
                 const std::string& itemId, const std::string& source, const std::string& sourceId, int64_t value,
                 int64_t remainingValue)
{
    AnalyticsEvents::LogEvent(event, {{"item_category", itemCategory},
                                      {"item_name", itemName},
                                      {"item_id", itemId},
                                      {"source", source},
                                      {"source_id", sourceId},
                                      {"value", value},
                                      {"remaining_value", remainingValue}});
}
}

void AnalyticsEvents::TrackEarnResourceEvent(const std::string& itemCategory, const std::string& itemName,
                                             const std::string& itemId, const std::string& source,
                                             const std::string& sourceId, int64_t value, int64_t remainingValue)
{
    LogResource("earn_resource", itemCategory, itemName, itemId, source, sourceId, value, remainingValue);
}

// The direction lies in the event's name alone: `value` is passed on without a change of sign.
void AnalyticsEvents::TrackSpendResourceEvent(const std::string& itemCategory, const std::string& itemName,
                                              const std::string& itemId, const std::string& source,
                                              const std::string& sourceId, int64_t value, int64_t remainingValue)
{
    LogResource("spend_resource", itemCategory, itemName, itemId, source, sourceId, value, remainingValue);
}

void AnalyticsEvents::TrackMissionCompleted(int32_t missionId, const std::string& teamHero)
{
    LogEvent("mission_completed", {{"mission_id", missionId}, {"team_hero", teamHero}});
}

void AnalyticsEvents::TrackDungeonStartEvent(const std::string& dungeonId, const std::string& teamHero,
                                             int32_t battleId)
{
    LogEvent("dungeon_start", {{"dungeon_id", dungeonId}, {"team_hero", teamHero}, {"battle_id", battleId}});
}

// Repeats the three parameters of "dungeon_start", so a start and its end can be matched as long
// as the caller passes the same `battleId` to both.
void AnalyticsEvents::TrackDungeonEndEvent(const std::string& dungeonId, const std::string& teamHero, int32_t battleId,
                                           int32_t maxStage, int32_t result)
{
    LogEvent("dungeon_end", {{"dungeon_id", dungeonId},
                             {"team_hero", teamHero},
                             {"battle_id", battleId},
                             {"max_stage", maxStage},
                             {"result", result}});
}

void AnalyticsEvents::TrackBuildingEvent(const std::string& type, const std::string& buildingId,
                                         const std::string& buildingName, int32_t buildingLevel)
{
    LogEvent("building", {{"type", type},
                          {"building_id", buildingId},
                          {"building_name", buildingName},
                          {"building_level", buildingLevel}});
}

// The event is called plain "upgrade"; only its parameters tell that it is about a hero.
void AnalyticsEvents::TrackHeroUpgradeEvent(const std::string& heroId, int32_t heroLevel)
{
    LogEvent("upgrade", {{"hero_id", heroId}, {"hero_level", heroLevel}});
}

void AnalyticsEvents::TrackDiedEvent(const std::string& teamHero, const std::string& location,
                                     const std::string& locationId)
{
    LogEvent("died", {{"team_hero", teamHero}, {"location", location}, {"location_id", locationId}});
}

void AnalyticsEvents::TrackOpenChest(const std::string& itemCategory, const std::string& itemName, int64_t value,
                                     int32_t bonusReward)
{
    LogEvent(
        "open_chest",
        {{"item_category", itemCategory}, {"item_name", itemName}, {"value", value}, {"bonus_reward", bonusReward}});
}
