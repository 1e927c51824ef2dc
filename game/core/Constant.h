#pragma once

#include "engine/base/Math.h"
#include "game/core/DateTime.h"
#include "game/core/GameTypes.h"
#include "game/core/Messages.h"

#include <array>
#include <string>

class HeroStats;

// The game's numbers and small rules that are not balanced in the tables. Distances are in world units, squared where
// the name says SQR; durations are seconds unless the name says milliseconds.
namespace Constant
{
// Saving and time

constexpr int32_t TIME_SAVE_DATA = 500;  // milliseconds between two passes of the save loop
constexpr const char* HAS_LOAD_SERVER_DATA = "has_load_server_data";  // preference: 1 once the cloud's progress is here
constexpr const char* DATA_SAVED_FOLDER = "/Save/";
constexpr int32_t SAVE_DELAY_IN_MILLISECOND = 3000;
constexpr int32_t TIME_OF_A_DAY_IN_SECONDS = 86400;
constexpr int32_t TIME_OF_A_WEEK_IN_SECONDS = 604800;

// The game's epoch, a Monday: days turn at midnight and weeks on Mondays, in universal time.
constexpr DateTime JAN1St1970 = std::chrono::sys_days{std::chrono::January / 5 / 1970};

// Angles and delays

constexpr float CIRCLE_DEGREES = 360;
constexpr float COORDINATE_AXES_OFFSET_DEGREES = 90;  // from the x axis to a figure's "up"
constexpr int32_t GO_NEXT_AREA_DELAY_IN_MILLISECOND = 2000;
constexpr int32_t SHOW_RESULL_DELAY_IN_MILLISECOND = 2000;
constexpr int32_t SHOW_RESUILT_DELAY_IN_MILLISECOND_LONGER = 3000;
constexpr int32_t SHOW_NEXT_TUT_DIALOG_DELAY_IN_MILLISECOND = 3000;
constexpr int32_t WORLD_MAP_DIALOG_DELAY_IN_MILLISECOND = 6000;

// Heroes and their team

constexpr float HERO_INTERACT_WITH_GATE_SQR_DISTANCE = 36;
constexpr float HERO_MAX_STUCK_IN_OBSTACLE_TIME_TO_IDLE = 0.25f;
constexpr float HERO_MAX_STUCK_IN_PLACE_TIME_TO_IDLE = 1.5f;
constexpr float HERO_STUCK_IN_PLACE_THRESHOLD = 0.25f;  // squared
constexpr float HEROES_INTERACT_OBJECTS_DISTANCE = 1;
constexpr int32_t HEROES_FORMATION_COLUMN_COUNT = 2;
constexpr float HEROES_FORMATION_GROUP_SPEED_DISTANCE_THRESHOLD = 2.5f;
constexpr float HEROES_FORMATION_GROUP_SPEED_MAX_MULTIPLY_TIMES = 2.5f;
constexpr float HEROES_COLLIDE_DISTANCE_SQR_THRESHOLD = 2.25f;
constexpr float HEROES_FORMATION_GROUP_MOVEMENT_BIAS_DOT_VALUE = 0.8f;
constexpr float HEROES_FORMATION_MIN_DISTANCE = 1.25f;
constexpr float HERO_TEAM_DETECTED_RANGE = 7;
constexpr float HERO_SELECT_RADIUS_MAX = 250;
constexpr float HERO_SELECT_OFFSET = 0;
constexpr float HERO_DIED_RESPAWN_DELAY = 60;
constexpr int32_t MAX_HERO_LEVEL = 70;
constexpr int32_t BLOCK_LEVEL_DISTANCE_UPGRADE_HERO = 10;  // a hero's cap rises with every tenth player level
constexpr int32_t MAX_LEVEL_HERO_FRAGMENT_COUNT = 999;     // shown for a hero who can't rise any more

// Enemies and objects

constexpr float ENEMY_DIED_RESPAWN_DELAY = 60;
constexpr float BOSS_DIED_RESPAWN_DELAY = 300;
constexpr float OBJECT_DESTROYED_RESPAWN_DELAY = 60;
constexpr float ENEMY_WORLD_ACTIVATED_SQR_RANGE = 400;
constexpr float ENEMY_WORLD_DETECTED_SQR_RANGE = 49;
constexpr float ENEMY_ACTIVATED_SQR_RANGE = 900;  // in the challenge modes and the tutorial, like the next
constexpr float ENEMY_DETECTED_SQR_RANGE = 225;
constexpr float ENEMY_IMMORTAL_HP_RATE = 0.5f;
constexpr float ENEMY_REFIND_TARGET_BONUS_RANGE = 3;  // beyond the attack range, before it looks for another target
constexpr float CHARACTER_IDLE_MIN_DURATION = 6;
constexpr float CHARACTER_IDLE_MAX_DURATION = 10;
constexpr float CHARACTER_MOVE_RANDOM_MIN_RADIUS = 2;
constexpr float CHARACTER_MOVE_RANDOM_MAX_RADIUS = 4;
constexpr int32_t SHOW_ENEMY_WARNING_ENEMIES_COUNT = 5;
constexpr int32_t COUNT_STACK_CHILL_TO_FREEZE = 3;
constexpr int32_t ENEMY_FIRST_NUMBER = 2;  // ids 2000 to 2999
constexpr int32_t BOSS_FIRST_NUMBER = 3;   // ids 3000 to 3999
constexpr int32_t ENEMY_DEVIDE = 1000;     // an id divided by it is its group

// Ids and keys

constexpr const char* HERO_TOMB_ID = "hero_tomb";
constexpr const char* BASE_REST_STATION_ID = "1_2_1";
constexpr const char* DEFAULT_HERO_ID = "1001";
constexpr const char* UNLOCKED_TELEPORTATION = "1_2";
constexpr const char* TELEPORTATION_PORTAL = "teleportation_portal";
constexpr const char* FOG_GATE_ACTIVE = "fog_gate_active";
constexpr const char* ARROW_DOWN = "arrow_down";
constexpr const char* SPRITE_OUTLINE_MATERIAL_NAME = "SpriteOutline";
constexpr const char* HIT_MATERIAL_COLOR_PROPERTY = "_Fill_Color";
constexpr int32_t TUTORIAL_ID_8 = 8;
constexpr int32_t TUTORIAL_ID_11 = 11;

// Progress, resources and rewards

constexpr int32_t VALUE_MAX_REMAINING_TREASURE_CHEST = 25;  // a day
constexpr int64_t RESOURCE_VALUE_THRESHOLD = 1000;
constexpr int64_t DEFAULT_RESOURCE_CAPACITY = 500;
constexpr int64_t BUFF_RESOURCE_CAPACITY = 250;  // more with each storage building
constexpr int32_t LESS_THAN_LEVEL_TO_PENALTY_EXP = 5;
constexpr int32_t LEVEL_DIV_DROP_EQUIPMENT = 5;
constexpr int32_t MAX_ZONE_LEVEL = 50;
constexpr ResourceType RESOURCE_TYPE_REFUND_DISMANTLE_EQUIPMENT = ResourceType::Gold;
constexpr int32_t RESOURCE_ID_REFUND_DISMANTLE_EQUIPMENT = 0;
constexpr int32_t VALUE_GOLD_DROP_ON_GOLDEN_GET_HIT = 1;
constexpr int32_t RATE_US_DONE = -1;  // never asked again
constexpr int32_t RATE_US_SKIP = 1;   // asked again another day
constexpr int64_t TIME_TO_NEXT_PACK_ON_BASE = 240;
constexpr int32_t REQUIRED_PLAYER_LEVEL_FIRST_FLASH_SALE = 3;
constexpr int32_t LIMIT_LEVEL_UP_SKILL_TREE_BY_ADS = 3;
constexpr int32_t LIMIT_LEVEL_UP_HERO_BY_ADS = 3;
constexpr int32_t LIMIT_ADS_UNLOCK_DAILY = 5;
constexpr float DELAY_RECHECK_RANDOM_CHEST = 10;
constexpr int32_t UP_SCALE_CHEST = 7;

// How things show

constexpr int32_t LIMIT_REWARD_VISUAL_REWARD_DROP_DOWN = 10;
constexpr float BASE_DURATION_REQUIRED_VISUAL_UNLOCK_FOG = 0.75f;
constexpr float STEP_DURATION_REQUIRED_VISUAL_UNLOCK_FOG = 0.15f;
constexpr float SQR_DISTANCE_ANY_MOVE_END = 0.01f;  // nearer counts as arrived
constexpr float TIME_MOVE_RESOURCE = 0.75f;
constexpr float SPREAD_VALUE_RESOURCE_VISUAL = 0.2f;
constexpr float TIME_MOVE_RESOURCE_VISUAL = 0.5f;
constexpr float DURATION_AVERANE_REWARD_VISUAL = 0.9f;
constexpr int32_t MAX_RESOURCE_VISUAL = 10;
constexpr float ORIGINAL_RATIO_SCALE_EXPLODE_VFX = 1;
constexpr float ELITE_RATIO_SCALE_EXPLODE_VFX = 1.5f;
constexpr Vec2 ELITE_SCALE{1.5f, 1.5f};
constexpr Vec2 HERO_BOSS_SCALE{1.4f, 1.4f};
constexpr Color ORANGE_COLOR{235.0f / 255, 85.0f / 255, 45.0f / 255, 1};

// Lists

constexpr std::array UNLOCKED_BUIDINGS{BuildingType::MainBuilding};
constexpr std::array LOCK_SLOT_EQUIPMENT{EquipmentType::Ring, EquipmentType::Symbol, EquipmentType::Relic};
constexpr std::array LIST_GAME_ACTION_TYPE_SUGGEST_GO_HOME{GameActionType::ConstructBuilding, GameActionType::Recruit};
constexpr std::array LIST_STORE_PRODUCT_TYPE_FLASH_SALE{14, 20, 21, 23, 24, 25, 26, 27};  // as the window pages them
constexpr std::array LIST_STORE_PRODUCT_TYPE_FLASH_SALE_LV{14, 20, 21};
constexpr std::array LIST_STORE_PRODUCT_TYPE_FLASH_SALE_HERO{23, 24, 25, 26, 27};
constexpr std::array LIST_RESOURCE_WITH_THRESHOLD{ResourceType::Food, ResourceType::Wood, ResourceType::GreenCrystal};
constexpr std::array LIST_RESOURCE_CAN_WATCH_ADS = LIST_RESOURCE_WITH_THRESHOLD;
constexpr std::array LIST_DUNGEON_SCROLL_RESOURCE_TYPE{
    ResourceType::LavaLakeScrollRare,       ResourceType::LavaLakeScrollEpic,
    ResourceType::LavaLakeScrollLegend,     ResourceType::GlacierCaveScrollRare,
    ResourceType::GlacierCaveScrollEpic,    ResourceType::GlacierCaveScrollLegend,
    ResourceType::LostCityScrollRare,       ResourceType::LostCityScrollEpic,
    ResourceType::LostCityScrollLegend,     ResourceType::IllusionDesertScrollRare,
    ResourceType::IllusionDesertScrollEpic, ResourceType::IllusionDesertScrollLegend,
    ResourceType::DarkCastleScrollRare,     ResourceType::DarkCastleScrollEpic,
    ResourceType::DarkCastleScrollLegend};

// Heroes, enemies and bosses

// Total health and four times the total attack.
int32_t GetHeroPowerValueAsync(const HeroStats& heroStats);
bool IsVisualBoss(std::string_view visualId);
bool CanBossReceiveStatusEffect(StatusEffectType statusEffectType);
bool CanBossGoldenReceiveStatusEffect(StatusEffectType statusEffectType);
bool IsAlwaysTakeOneDamageValueCharacter(std::string_view entityId);
bool IsEntityUseDeathClawsSkillVisualBrown(std::string_view entityId);
bool IsEntityUseDeathClawsSkillVisualIce(std::string_view entityId);
std::string GetEntityExplosionEffectName(EntityType entityType);
Color GetCharacterHealthBarColor(EntityType entityType);
std::string GetObjectRelicId(std::string_view objectId);

// Equipment

int32_t GetScoreByStatType(StatType statType, StatModifyType statModifyType);  // what a bonus adds to an item's score
StatType GetStatTypeByEquipmentType(EquipmentType equipmentType);              // an item's main stat
bool CanDismantleAllEquipmentRarity(RarityType rarity);
DataUpdatedType GetEquipmentDataUpdateTypeByEquipmentType(EquipmentType equipmentType);
EquipmentType GetEquipmentTypeByEquipmentDataUpdateType(DataUpdatedType dataUpdatedType);
std::string GetHexRarityColor(RarityType rarity);

// Resources and mines

bool IsResourceTypeThreshold(ResourceType resourceType);  // its amount is limited by the storage
bool CanResourceEarnSourceAllowOverThreshold(ResourceEarnSourceType earnSource);
bool IsResourceTypeByDungeonScroll(ResourceType resourceType);
ResourceType GetResourceTypeByMiningResourceType(MiningResourceType miningType);
ResourceSpendSourceType ParseMiningResourceTypeToResourceSpendType(MiningResourceType miningType);
ResourceEarnSourceType ParseMiningResourceTypeToResourceEarnType(MiningResourceType miningType);
MiningResourceType GetMiningResourceTypeByMiningGate(BuildingType buildingType);

// Offers

bool IsFlashSaleStartAdventure(int32_t packId);
bool IsFlashSaleLevelAccount(int32_t packId);
bool IsFlashSaleNewHeroLegened(int32_t packId);
int32_t GetLevelUnlockFlashSaleLevelAccount(int32_t packId);
std::string GetHeroIdFlashSaleNewHeroLegend(int32_t packId);
std::optional<int32_t> GetFlashSaleStoreProductTypeByHeroId(std::string_view heroId);

// Modes and the skill tree

std::string GetDungeonFloorObjectId(std::string_view dungeonId, int32_t floorId);
std::string GetTowerTrialChallengeObjectFloorId(TowerTrialChallengeModeType towerTrialChallengeModeType);
// From the team's power divided by the power that the scroll is made for.
DungeonScrollCombatPowerDifficultyType GetDungeonScrollCombatPowerDifficultyType(double ratio);
std::string GetSkillTreeBuffStatIcon(SkillTreeBranchType branchType, StatType statType);
std::string GetSkillTreeSecondBranchIcon(SkillTreeBranchType branchType, SkillTreeSystemType systemType);
}

namespace PortalConstant
{
constexpr const char* PORTAL_GATE_ID = "portal_gate";
constexpr float OUT_BASE_PORTAL_GATE_HEIGHT_OFFSET = 0.25f;
constexpr int32_t DELAY_BEFORE_DISAPPEAR_HEROES_IN_MILLISECONDS = 200;
constexpr int32_t DELAY_BEFORE_HEROES_TELEPORT_IN_MILLISECONDS = 500;
constexpr int32_t DELAY_BEFORE_SHOWING_HERO_APPEAR_EFFECTS_IN_MILLISECONDS = 500;
constexpr int32_t DELAY_BEFORE_HEROES_RESPAWNED_IN_BASE_IN_MILLISECONDS = 500;
}

namespace ReviveConstant
{
constexpr int32_t VALUE_REQUIRED_GEM_TO_REVIVE_WORLD = 20;
constexpr int32_t VALUE_MAX_WATCH_ADS_REVIVE_WORLD = 3;  // a day
constexpr int32_t VALUE_TIME_KEEP_REVIVE_WORLD = 5;
constexpr int32_t VALUE_REQUIRED_GEM_TO_REVIVE_DUNGEON = 99;
constexpr int32_t VALUE_TIME_KEEP_REVIVE_DUNGEON = 5;
}
