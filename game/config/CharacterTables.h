#pragma once

#include "game/config/AttackType.h"
#include "game/config/ConfigTable.h"
#include "game/config/LevelStats.h"
#include "game/config/SkillType.h"
#include "game/core/HeroGroupType.h"
#include "game/core/StatType.h"

// Heroes, enemies, bosses, and the trees and crystals of the world.

ENUM(BuffTargetType, None = 0, HeroGroup, Self, All)

// A change of one stat, and who gets it.
struct BuffTargetStatItem
{
    BuffTargetType buffTargetType = BuffTargetType::None;
    HeroGroupType heroGroupType = HeroGroupType::None;
    BuffStatItem buffStatItem;

    FIELDS(buffTargetType, heroGroupType, buffStatItem)
};

// One skill of a character: the kind and its row.
struct SkillIdentity
{
    SkillType skillType = SkillType::None;
    int32_t skillDataId = 0;

    bool operator==(const SkillIdentity&) const = default;
    FIELDS(skillType, skillDataId)
};

// A stat's gain with every level above the first.
struct UpgradeLevelItem
{
    StatType levelStatType = StatType::None;
    float levelStatValue = 0;

    FIELDS(levelStatType, levelStatValue)
};

// What a hero gains on reaching a level: a bonus, a skill, or a better row of a skill.
struct UpgradeLevelBonusItem
{
    int32_t upgradedLevel = 0;
    BuffTargetStatItem buffTargetStatItem;
    SkillIdentity skillIdentity;

    FIELDS(upgradedLevel, buffTargetStatItem, skillIdentity)
};

struct HeroConfigItem
{
    int32_t detectedPriority = 0;  // enemies choose the highest first
    AttackType attackType = AttackType::None;
    HeroLevelStats heroLevelStats;  // at level 1
    std::vector<UpgradeLevelItem> upgradeLevelItems;
    std::vector<UpgradeLevelBonusItem> upgradeLevelBonusItems;

    FIELDS(detectedPriority, attackType, heroLevelStats, upgradeLevelItems, upgradeLevelBonusItems)
};

struct EnemyLevelConfigItem
{
    uint32_t level = 0;
    EnemyLevelStats enemyLevelStats;

    FIELDS(level, enemyLevelStats)
};

struct EnemyConfigItem
{
    std::string visualId;
    int32_t detectedPriority = 0;  // heroes choose the highest first
    AttackType attackType = AttackType::None;
    std::vector<ResourceData> diedResourcesData;
    std::vector<EnemyLevelConfigItem> enemyLevelConfigItems;  // from level 1, without a gap

    FIELDS(visualId, detectedPriority, attackType, diedResourcesData, enemyLevelConfigItems)
};

struct BossLevelConfigItem
{
    uint32_t level = 0;
    BossLevelStats bossLevelStats;
    std::string skillTypes;    // "RushAttack,Swing", in order of priority
    std::string skillDataIds;  // "1,1"

    // Throws a FieldError when the two texts don't make pairs.
    std::vector<SkillIdentity> SkillIdentities() const;

    FIELDS(level, bossLevelStats, skillTypes, skillDataIds)
};

struct BossConfigItem
{
    std::string visualId;
    int32_t detectedPriority = 0;
    AttackType attackType = AttackType::None;
    std::vector<ResourceData> diedResourcesData;
    std::vector<BossLevelConfigItem> bossLevelConfigItems;

    FIELDS(visualId, detectedPriority, attackType, diedResourcesData, bossLevelConfigItems)
};

// The factors that make an ordinary enemy an elite one.
struct EliteMultiplier
{
    float multiplierHp = 0;
    float multiplierAttack = 0;
    float multiplierExp = 0;
    float multiplierRespawnTime = 1;

    FIELDS(multiplierHp, multiplierAttack, multiplierExp, multiplierRespawnTime)
};

// The factors of an ordinary enemy.
constexpr EliteMultiplier DEFAULT_STAT_MULTIPLIER{1, 1, 1, 1};

struct ObjectConfigItem
{
    std::string id;
    float hp = 0;
    int32_t detectedPriority = 0;
    float destroyedRespawnDelay = 0;
    ResourceData destroyedResourceData;

    FIELDS(id, hp, detectedPriority, destroyedRespawnDelay, destroyedResourceData)
};

CONFIG_TABLE(HeroConfig, HeroConfigItem)
CONFIG_TABLE(EnemyConfig, EnemyConfigItem)
CONFIG_TABLE(BossConfig, BossConfigItem)

CONFIG_TABLE(EliteConfig, EliteMultiplier)
KEYED_TABLE(ObjectConfig, ObjectConfigItem, id)

// Each hero, enemy and boss has a table of its own.
using CharacterTables = TableList<HeroConfig, EnemyConfig, BossConfig>;
using ObjectTables = TableList<EliteConfig, ObjectConfig>;
