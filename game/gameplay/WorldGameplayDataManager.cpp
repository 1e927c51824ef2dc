/*
 * Loads the configuration tables used in the valley on top of those of the base class. LoadConfig
 * finishes when both groups have loaded, so whoever awaits it can then read either.
 */
#include "game/gameplay/WorldGameplayDataManager.h"

#include "game/config/CharacterTables.h"
#include "game/config/MiningTables.h"
#include "game/config/ModeTables.h"
#include "game/config/PlayerTables.h"
#include "game/config/WorldTables.h"
#include "game/config/ZoneTables.h"
#include "game/player/DataManager.h"

Task<> WorldGameplayDataManager::LoadConfig(CancelToken token)
{
    co_await DataManager::Config()
        .LoadAll<TutorialDialogConfig, WorldZoneConfig, WorldFogConfig, WorldChestConfig, MiningInfoConfig,
                 WorldBuildingConfig, WorldSaveHeroConfig, WorldNPCExchangeConfig, WorldTeleportPortalConfig,
                 StoryQuestConfig, DailyQuestConfig, DailyQuestMilestoneConfig, WeeklyQuestConfig,
                 WeeklyQuestMilestoneConfig, ResourceGachaHeroConfig, ShopResourcesConfig, GachaInfoConfig,
                 DefaultGachaConfig, GachaRarityConfig, GachaHeroConfig, ResourceUpgradeHeroConfig, ChallengeInfoConfig,
                 GoldenChallengeInfoConfig, TowerTrialChallengeInfoConfig, BattlePassConfig, DungeonScrollInfoConfig,
                 DungeonRewardConfig, ResourceDungeonScrollByStoryQuestConfig, GrowPackConfig, NpcPackConfig,
                 ObjectConfig>(token);
    // The override replaces the base method, so it must call it itself or the common tables would
    // stay unloaded. The same token goes to both steps, so one cancellation reaches whichever is
    // running.
    co_await GameplayDataManager::LoadConfig(token);
}
