/*
 * Stamps a new tracking component with the local time, and ties its counters to their stored
 * names.
 */
#include "game/player/TrackingData.h"

#include "engine/base/Clock.h"
#include "game/player/Player.h"

#include <ctime>

namespace
{
// The text has 19 characters, such as "2026-03-01 08:30:00", and fits the buffer. strftime returns
// that length, which sets the string's size.
std::string LocalTime()
{
    std::time_t now = std::chrono::system_clock::to_time_t(Clock::Now());
    std::tm local{};
    localtime_r(&now, &local);
    char text[32];
    return std::string(text, std::strftime(text, sizeof text, "%Y-%m-%d %H:%M:%S", &local));
}
}

// This is the moment at which the object is made. When a saved game is read, Describe puts the
// stored time in its place.
PlayerTracking::PlayerTracking() : createdTime(LocalTime()) {}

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

PlayerTracking& TrackingData::Tracking()
{
    return *Progress().Tracking;
}
