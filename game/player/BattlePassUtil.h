#pragma once

#include "game/core/DateTime.h"

#include <map>
#include <string>

// Keys in the remote setting "battle_pass".
namespace BattlePassConfigKey
{
constexpr const char* DATA_ID_KEY = "data_id";  // the season's row in BattlePassConfig
constexpr const char* TIME_START_KEY = "start";
constexpr const char* TIME_END_KEY = "end";
constexpr const char* SEASON = "season";  // the season's number
}

// Which season of the battle pass runs, as the remote settings say. Without them there is none.
struct BattlePassUtil
{
    static int64_t GetValueAsLong(const std::string& key);  // -1 when the setting has no such number
    static bool IsUnlocked();                               // whether a season runs
    static bool IsReset();     // whether a season runs and the player's pass belongs to another one
    static void CheckReset();  // gives the player a new pass in that case
    static int64_t CurrentSeason() { return GetValueAsLong(BattlePassConfigKey::SEASON); }
    static int32_t GetDataId() { return int32_t(GetValueAsLong(BattlePassConfigKey::DATA_ID_KEY)); }
    static DateTime EndTime();  // the game's epoch when no season is set

private:
    static void Cache();

    static inline std::string s_read;  // the setting that the values were read from
    static inline std::map<std::string, std::string> dataConfigBattlePass;
};
