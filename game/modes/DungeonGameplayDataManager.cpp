/*
 * Loads the dungeon and quest tables first and then the common ones.
 */
#include "game/modes/DungeonGameplayDataManager.h"

#include "game/config/ModeTables.h"
#include "game/config/PlayerTables.h"
#include "game/config/ZoneTables.h"
#include "game/player/DataManager.h"

Task<> DungeonGameplayDataManager::LoadConfig(CancelToken token)
{
    // Awaited, so the base starts after these tables are ready.
    co_await DataManager::Config().LoadAll<DungeonRewardConfig, DungeonZoneConfig, DailyQuestConfig, WeeklyQuestConfig>(
        token);
    co_await GameplayDataManager::LoadConfig(token);
}
