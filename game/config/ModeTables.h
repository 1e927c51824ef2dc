#pragma once

#include "game/config/ConfigTable.h"
#include "game/core/ChallengeType.h"
#include "game/core/ResourceData.h"

// The challenge modes, the dungeons and the tutorial.

ENUM(DungeonScrollDifficultyType, Normal = 0, Hard, Hell)
ENUM(DayType, Mon = 0, Tue, Wed, Thu, Fri, Sat, Sun)

struct ChallengeInfoConfigItem
{
    ::ChallengeType challengeType{};
    int32_t dailyLimits = 0;
    int32_t levelRequired = 0;  // of the player

    FIELDS(challengeType, dailyLimits, levelRequired)
};

struct GoldenChallengeInfoConfigItem
{
    int32_t stageIndex = 0;
    float time = 0;  // seconds

    FIELDS(stageIndex, time)
};

struct TowerTrialSpawnedOpponentHeroData
{
    std::string heroId;
    int32_t heroLevel = 0;
    float hpScaleFactor = 0;

    FIELDS(heroId, heroLevel, hpScaleFactor)
};

struct TowerTrialFloorInfoData
{
    int32_t floorIndex = 0;
    float time = 0;  // seconds
    std::vector<TowerTrialSpawnedOpponentHeroData> spawnedOpponentHeroesData;
    std::vector<ResourceData> rewardResourcesData;

    FIELDS(floorIndex, time, spawnedOpponentHeroesData, rewardResourcesData)
};

struct TowerTrialChallengeInfoConfigItem
{
    TowerTrialChallengeModeType towerTrialChallengeModeType = TowerTrialChallengeModeType::TowerOfTrials;
    std::vector<DayType> openedDayTypes;
    std::vector<TowerTrialFloorInfoData> towerTrialFloorsInfoData;

    FIELDS(towerTrialChallengeModeType, openedDayTypes, towerTrialFloorsInfoData)
};

struct ResourceRewardByChance
{
    ResourceData resourceData;
    float rateRewardChance = 0;

    FIELDS(resourceData, rateRewardChance)
};

// Dungeon ids are "scroll.difficulty".
struct DungeonRewardConfigItem
{
    std::string dungeonId;
    std::string dungeonName;
    float streakResetDuration = 0;  // seconds without a kill that end a streak
    int32_t streakBlock = 0;        // kills in a streak that bring the reward once
    ResourceData streakBlockRewardResourceData;
    int32_t streakBlocksGroup = 0;
    int32_t streakBlocksGroupBonusNumber = 0;       // added to the reward for every such group before it
    std::vector<ResourceData> rewardResourcesData;  // for the whole dungeon
    std::vector<ResourceType> resourceTypesAllowScaleAds;
    float ratioScaleAds = 0;
    std::vector<::ResourceRewardByChance> resourceRewardByChance;

    FIELDS(dungeonId, dungeonName, streakResetDuration, streakBlock, streakBlockRewardResourceData, streakBlocksGroup,
           streakBlocksGroupBonusNumber, rewardResourcesData, resourceTypesAllowScaleAds, ratioScaleAds,
           resourceRewardByChance)
};

struct DungeonScrollDifficultyConfigItem
{
    DungeonScrollDifficultyType difficultyType = DungeonScrollDifficultyType::Normal;
    ResourceData enterRequiredResourceData;
    int64_t referencedCombatPower = 0;

    FIELDS(difficultyType, enterRequiredResourceData, referencedCombatPower)
};

struct DungeonScrollInfoConfigItem
{
    std::string dungeonScrollId;
    std::string dungeonScrollName;  // a key of the texts "DungeonGamePlay"
    std::vector<DungeonScrollDifficultyConfigItem> dungeonScrollDifficultyConfigItems;

    FIELDS(dungeonScrollId, dungeonScrollName, dungeonScrollDifficultyConfigItems)
};

// One line of the tutorial's dialog.
struct TutorialDialogConfigItem
{
    int32_t id = 0;
    std::string heroId;  // the speaker
    std::string emotionId;
    std::string localizeKey;  // a key of the texts "Tutorial"
    bool isHero = false;

    FIELDS(id, heroId, emotionId, localizeKey, isHero)
};

// What an enemy drops in the tutorial, instead of its usual drops.
struct TutorialOverrideResourceConfigItem
{
    std::string enemyId;
    std::vector<ResourceData> rewardResourcesData;

    FIELDS(enemyId, rewardResourcesData)
};

KEYED_TABLE(ChallengeInfoConfig, ChallengeInfoConfigItem, challengeType)
KEYED_TABLE(GoldenChallengeInfoConfig, GoldenChallengeInfoConfigItem, stageIndex)
KEYED_TABLE(TowerTrialChallengeInfoConfig, TowerTrialChallengeInfoConfigItem, towerTrialChallengeModeType)
KEYED_TABLE(DungeonRewardConfig, DungeonRewardConfigItem, dungeonId)
KEYED_TABLE(DungeonScrollInfoConfig, DungeonScrollInfoConfigItem, dungeonScrollId)
KEYED_TABLE(TutorialDialogConfig, TutorialDialogConfigItem, id)
KEYED_TABLE(TutorialOverrideResourceConfig, TutorialOverrideResourceConfigItem, enemyId)

using ModeTables =
    TableList<ChallengeInfoConfig, GoldenChallengeInfoConfig, TowerTrialChallengeInfoConfig, DungeonRewardConfig,
              DungeonScrollInfoConfig, TutorialDialogConfig, TutorialOverrideResourceConfig>;
