#pragma once

#include "game/config/ConfigTable.h"
#include "game/config/LevelStats.h"
#include "game/core/GameActionType.h"
#include "game/core/SkillTreeSystemType.h"

// The player's level, quests, the price of hero levels, and the skill tree.

// The numbers are stored: never renumber, only add.
ENUM(GroupQuestType, StoryQuest = 0, DailyQuest, WeeklyQuest)

struct PlayerInfoConfigItem
{
    int32_t id = 0;
    int32_t level = 0;
    int32_t expRequire = 0;  // all experience since the beginning of the game

    FIELDS(id, level, expRequire)
};

struct QuestConfigItem
{
    int32_t id = 0;
    ::GroupQuestType groupQuestType = GroupQuestType::StoryQuest;
    GameActionType questType = GameActionType::None;
    std::string targetId;
    int64_t required = 0;
    int32_t questPoint = 0;  // only shown: the points come with gainResourceData
    std::vector<ResourceData> spendResourceData;
    std::vector<ResourceData> gainResourceData;
    std::string chunkViewId;  // the region to which the quest leads
    std::string targetViewId;

    FIELDS(id, groupQuestType, questType, targetId, required, questPoint, gainResourceData, chunkViewId, targetViewId,
           OPTIONAL, spendResourceData)
};

struct QuestMilestoneConfigItem
{
    int32_t id = 0;
    int32_t required = 0;  // quest points
    bool isBigBox = false;
    std::vector<ResourceData> rewards;
    bool isBonusByStoryQuest = false;  // also gives dungeon scrolls

    FIELDS(id, required, isBigBox, rewards, isBonusByStoryQuest)
};

struct OptionResourcesDungeonScroll
{
    std::vector<ResourceData> dailyFirstOptionResourcesData, dailySecondOptionResourcesData;
    std::vector<ResourceData> weeklyFirstOptionResourcesData, weeklySecondOptionResourcesData;

    FIELDS(dailyFirstOptionResourcesData, dailySecondOptionResourcesData, weeklyFirstOptionResourcesData,
           weeklySecondOptionResourcesData)
};

// The dungeon scrolls in quest boxes, which depend on how far the story is.
struct ResourceDungeonScrollByStoryQuestConfigItem
{
    int32_t storyQuestId = 0;
    OptionResourcesDungeonScroll optionsResourcesDungeonScroll;

    FIELDS(storyQuestId, optionsResourcesDungeonScroll)
};

struct ResourceUpgradeHeroItem
{
    int32_t level = 0;  // the level that the hero reaches
    int32_t numberFragment = 0;
    std::vector<ResourceData> requiredResourceData;

    FIELDS(level, numberFragment, requiredResourceData)
};

struct SkillTreeFirstBranchConfigItem
{
    int32_t id = 0;
    int32_t unlockLevel = 0;  // of the player
    std::vector<ResourceData> costs;
    BuffStatItem buffStat;  // a gain for all heroes

    FIELDS(id, unlockLevel, costs, buffStat)
};

struct SkillTreeSystemData
{
    ::SkillTreeSystemType skillTreeSystemType = SkillTreeSystemType::None;
    int32_t skillTreeSystemDataId = 0;

    FIELDS(skillTreeSystemType, skillTreeSystemDataId)
};

struct SkillTreeSecondBranchConfigItem : SkillTreeFirstBranchConfigItem
{
    ::SkillTreeSystemData skillTreeSystemData;

    MORE_FIELDS(SkillTreeFirstBranchConfigItem, skillTreeSystemData)
};

KEYED_TABLE(PlayerInfoConfig, PlayerInfoConfigItem, level)
KEYED_TABLE(StoryQuestConfig, QuestConfigItem, id)
KEYED_TABLE(DailyQuestConfig, QuestConfigItem, id)
KEYED_TABLE(DailyQuestMilestoneConfig, QuestMilestoneConfigItem, id)
KEYED_TABLE(WeeklyQuestConfig, QuestConfigItem, id)
KEYED_TABLE(WeeklyQuestMilestoneConfig, QuestMilestoneConfigItem, id)
KEYED_TABLE(ResourceDungeonScrollByStoryQuestConfig, ResourceDungeonScrollByStoryQuestConfigItem, storyQuestId)
KEYED_TABLE(ResourceUpgradeHeroConfig, ResourceUpgradeHeroItem, level)

// Nodes are unlocked in the order of their rows.
struct SkillTreeConfig : ConfigTable
{
    std::vector<SkillTreeFirstBranchConfigItem> firstBranchItems;
    std::vector<SkillTreeSecondBranchConfigItem> secondBranchItems;

    FIELDS(firstBranchItems, secondBranchItems)
};

using PlayerTables = TableList<PlayerInfoConfig, StoryQuestConfig, DailyQuestConfig, DailyQuestMilestoneConfig,
                               WeeklyQuestConfig, WeeklyQuestMilestoneConfig, ResourceDungeonScrollByStoryQuestConfig,
                               ResourceUpgradeHeroConfig, SkillTreeConfig>;
