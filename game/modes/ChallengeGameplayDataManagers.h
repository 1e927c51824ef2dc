/*
 * Gives each trial mode a data manager that loads the mode's own tables and then the common ones.
 * The modes differ in their template arguments alone, so a new mode needs another alias with its
 * list of tables.
 */
#pragma once

#include "game/config/ModeTables.h"
#include "game/config/PlayerTables.h"
#include "game/config/WorldTables.h"
#include "game/config/ZoneTables.h"
#include "game/gameplay/GameplayDataManager.h"
#include "game/player/DataManager.h"

// The managers of these modes differ in the tables that they load first.
template<class... Tables> class ModeGameplayDataManager : public GameplayDataManager
{
public:
    Task<> LoadConfig(CancelToken token) override
    {
        // The two loads run one after the other with the same token. An exception from the first
        // one leaves the base's loading unstarted.
        co_await DataManager::Config().LoadAll<Tables...>(token);
        co_await GameplayDataManager::LoadConfig(token);
    }
};

using TutorialGameplayDataManager =
    ModeGameplayDataManager<TutorialZoneConfig, TutorialFogConfig, TutorialSaveHeroConfig, TutorialDialogConfig,
                            TutorialOverrideResourceConfig>;
using DungeonGameplayDataManager =
    ModeGameplayDataManager<DungeonRewardConfig, DungeonZoneConfig, DailyQuestConfig, WeeklyQuestConfig>;
using GoldenChallengeGameplayDataManager =
    ModeGameplayDataManager<GoldenChallengeInfoConfig, GoldenChallengeZoneConfig, DailyQuestConfig, WeeklyQuestConfig>;
using TowerTrialChallengeGameplayDataManager =
    ModeGameplayDataManager<TowerTrialChallengeInfoConfig, TowerTrialChallengeZoneConfig, DailyQuestConfig,
                            WeeklyQuestConfig>;
