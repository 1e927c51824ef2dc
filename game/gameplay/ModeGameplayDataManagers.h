/*
 * Gives each game mode a data manager that loads the mode's own tables before the shared
 * configuration. One template holds the whole behaviour, and each alias below it only supplies a
 * list of table types, so a mode gets another table by one more entry in its list. A table that
 * several modes use, such as DailyQuestConfig, stands in each of their lists.
 */
#pragma once

#include "game/config/CharacterTables.h"
#include "game/config/MiningTables.h"
#include "game/config/ModeTables.h"
#include "game/config/PlayerTables.h"
#include "game/config/WorldTables.h"
#include "game/config/ZoneTables.h"
#include "game/gameplay/GameplayDataManager.h"
#include "game/player/DataManager.h"

// The modes' managers differ in the tables that they load first.
template<class... Tables> class ModeGameplayDataManager : public GameplayDataManager
{
public:
    // The type list is expanded into LoadAll, so the alias alone decides what is requested first.
    // Both steps get the same token, so one cancellation reaches either.
    Task<> LoadConfig(CancelToken token) override
    {
        co_await DataManager::Config().LoadAll<Tables...>(token);
        // Starts only after the wait for the mode's tables is over; the two steps don't overlap.
        co_await GameplayDataManager::LoadConfig(token);
    }
};

using WorldGameplayDataManager =
    ModeGameplayDataManager<TutorialDialogConfig, WorldZoneConfig, WorldFogConfig, WorldChestConfig, MiningInfoConfig,
                            WorldBuildingConfig, WorldSaveHeroConfig, WorldNPCExchangeConfig, WorldTeleportPortalConfig,
                            StoryQuestConfig, DailyQuestConfig, DailyQuestMilestoneConfig, WeeklyQuestConfig,
                            WeeklyQuestMilestoneConfig, ResourceGachaHeroConfig, ShopResourcesConfig, GachaInfoConfig,
                            DefaultGachaConfig, GachaRarityConfig, GachaHeroConfig, ResourceUpgradeHeroConfig,
                            ChallengeInfoConfig, GoldenChallengeInfoConfig, TowerTrialChallengeInfoConfig,
                            BattlePassConfig, DungeonScrollInfoConfig, DungeonRewardConfig,
                            ResourceDungeonScrollByStoryQuestConfig, GrowPackConfig, NpcPackConfig, ObjectConfig>;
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
