#pragma once

#include "game/config/CharacterTables.h"
#include "game/config/EquipmentTables.h"
#include "game/config/MiningTables.h"
#include "game/config/ModeTables.h"
#include "game/config/PlayerTables.h"
#include "game/config/ServiceTables.h"
#include "game/config/ShopTables.h"
#include "game/config/WorldTables.h"
#include "game/config/ZoneTables.h"

// The list of all tables.

template<class... T> struct TableList
{
    // Calls visit.operator()<T>() for each.
    template<class F> static void ForEach(F&& visit) { (visit.template operator()<T>(), ...); }
    static constexpr size_t COUNT = sizeof...(T);
};

using CharacterTables = TableList<HeroConfig, EnemyConfig, BossConfig>;

using SingleTables =
    TableList<EliteConfig, ObjectConfig, EquipmentItemBaseStatConfig, EquipmentRarityByLevelDropConfig,
              EquipmentLevelDropByZoneLevelConfig, EquipmentSubOptConfig, GachaRarityConfig, GachaHeroConfig,
              ResourceGachaHeroConfig, GachaInfoConfig, DefaultGachaConfig, HeroFragmentConfig, PackShopConfig,
              GrowPackConfig, BattlePassConfig, ShopResourcesConfig, WorldZoneConfig, WorldFogConfig, WorldChestConfig,
              MiningInfoConfig, WorldBuildingConfig, WorldSaveHeroConfig, WorldNPCExchangeConfig,
              WorldTeleportPortalConfig, NpcPackConfig, ChallengeInfoConfig, GoldenChallengeInfoConfig,
              GoldenChallengeZoneConfig, TowerTrialChallengeInfoConfig, TowerTrialChallengeZoneConfig,
              DungeonZoneConfig, DungeonRewardConfig, DungeonScrollInfoConfig, TutorialZoneConfig, TutorialFogConfig,
              TutorialSaveHeroConfig, TutorialDialogConfig, TutorialOverrideResourceConfig, PlayerInfoConfig,
              StoryQuestConfig, DailyQuestConfig, DailyQuestMilestoneConfig, WeeklyQuestConfig,
              WeeklyQuestMilestoneConfig, ResourceDungeonScrollByStoryQuestConfig, ResourceUpgradeHeroConfig,
              SkillTreeConfig, ApiGiftCodeConfig, ApiUtilsConfig>;
