#pragma once

#include "engine/base/Files.h"
#include "engine/content/Table.h"
#include "game/config/EquipmentTables.h"
#include "game/config/ModeTables.h"
#include "game/config/PlayerTables.h"
#include "game/config/ServiceTables.h"
#include "game/config/SkillTables.h"

// The files below content/tables. A file bears the name of its table; skills stand in skills/. The tables of all heroes
// are rows of one file, as are those of all enemies and bosses.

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

std::string TablePath(std::string_view name);

// None when there is no such file, or no such row in it. Characters are asked for by their id.
std::shared_ptr<ConfigTable> ReadTableFile(std::string_view name, std::vector<std::string>& problems,
                                           std::string_view id = {});
template<class T> std::shared_ptr<T> ReadTableFile(std::vector<std::string>& problems, std::string_view id = {})
{
    return std::static_pointer_cast<T>(ReadTableFile(ClassName<T>(), problems, id));
}

std::shared_ptr<ISkillDataConfig> ReadSkillFile(SkillType type, std::vector<std::string>& problems);

// Makes all tables known to Assets, by their addresses.
void ProvideTables();
