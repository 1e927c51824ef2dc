/*
 * Reads the season from a remote setting and compares it with the player's pass. Every value is
 * fetched through GetValueAsLong, which refreshes the cache first, so a changed setting takes
 * effect at the next question.
 */
#include "game/player/BattlePassUtil.h"

#include "engine/base/Json.h"
#include "engine/base/Log.h"
#include "game/core/TimeConstant.h"
#include "game/core/TimeManager.h"
#include "game/core/TimeUtility.h"
#include "game/player/FirebaseManager.h"
#include "game/player/ShopData.h"

// Parses the remote setting again only when its text has changed.
void BattlePassUtil::Cache()
{
    auto* settings = FirebaseManager::Existing();
    std::string text = settings && settings->GetConfigSuccess()
                           ? settings->GetValueAsString(FirebaseRemoteConfigKey::BATTLE_PASS_CONFIG)
                           : "";
    if (text == s_read)
        return;
    // Remembered before parsing, so a broken text is logged once and not at each call. The old
    // values are cleared as well, which leaves no season.
    s_read = text;
    dataConfigBattlePass.clear();
    if (text.empty())
        return;
    Json season = Json::parse(text, nullptr, false);
    if (!season.is_object())
        return Log::Error("the remote setting of the season is no object: {}", text);
    // The number 5 and the text "5" are both kept as "5", so either form can be parsed later.
    for (auto& [key, value] : season.items())
        dataConfigBattlePass[key] = value.is_string() ? value.get<std::string>() : value.dump();
}

int64_t BattlePassUtil::GetValueAsLong(const std::string& key)
{
    Cache();
    auto found = dataConfigBattlePass.find(key);
    return found == dataConfigBattlePass.end() ? -1 : ParseNumber<int64_t>(found->second).value_or(-1);
}

bool BattlePassUtil::IsUnlocked()
{
    int64_t now = TimeUtility::ToLongDateTimeConfig(TimeManager::Instance().Time());
    // Both bounds are exclusive. A missing end reads as -1, which no current time is below, so no
    // season runs.
    return GetValueAsLong(BattlePassConfigKey::TIME_START_KEY) < now &&
           now < GetValueAsLong(BattlePassConfigKey::TIME_END_KEY);
}

bool BattlePassUtil::IsReset()
{
    int64_t season = CurrentSeason();
    return IsUnlocked() && season > 0 && season != DataManager::Local<ShopData>().BattlePass().Season;
}

void BattlePassUtil::CheckReset()
{
    if (IsReset())
        DataManager::Local<ShopData>().ResetBattlePass(CurrentSeason());
}

DateTime BattlePassUtil::EndTime()
{
    return TimeUtility::ToDateTimeFromConfig(GetValueAsLong(BattlePassConfigKey::TIME_END_KEY))
        .value_or(Constant::JAN1St1970);
}
