/*
 * Loads the tables of the golden challenge and of the tower trials, together with both quest
 * tables, and then lets the base manager load its own.
 */
#include "game/modes/ChallengeGameplayDataManagers.h"

#include "game/config/ModeTables.h"
#include "game/config/PlayerTables.h"
#include "game/config/ZoneTables.h"
#include "game/player/DataManager.h"

Task<> GoldenChallengeGameplayDataManager::LoadConfig(CancelToken token)
{
    // Awaited before the base call, so the base's loading starts with these tables finished.
    co_await DataManager::Config()
        .LoadAll<GoldenChallengeInfoConfig, GoldenChallengeZoneConfig, DailyQuestConfig, WeeklyQuestConfig>(token);
    co_await GameplayDataManager::LoadConfig(token);
}

Task<> TowerTrialChallengeGameplayDataManager::LoadConfig(CancelToken token)
{
    co_await DataManager::Config()
        .LoadAll<TowerTrialChallengeInfoConfig, TowerTrialChallengeZoneConfig, DailyQuestConfig, WeeklyQuestConfig>(
            token);
    co_await GameplayDataManager::LoadConfig(token);
}
