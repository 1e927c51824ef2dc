/*
 * Checks how the game's tables are read, kept and looked up, through ConfigDataManager and the
 * factories for skills and heroes. But for the first test, which turns to the game's own content,
 * the tests write small tables into the fixture's folder, load them and compare what the lookups
 * return. Loading is a task, so it ends only while the fixture's Wait plays frames. A failure
 * shows in one of three ways, and the tests tell them apart: an exception, a logged error, or a
 * quiet null or empty row.
 */
#include "game/config/AllTables.h"
#include "game/config/ConfigFactories.h"

#include "tests/game/config/ConfigTest.h"

namespace
{
// Runs `ask` and returns the error that it has logged.
template<class F> std::string ErrorOf(F ask)
{
    // Errors are strung together without a separator, so callers look for a part of the text. The
    // listener writes into this local string and has to be removed before the function returns.
    // Taking the count afterwards keeps expected errors out of later checks that it is zero.
    std::string error;
    Log::SetListener([&](Log::Level level, std::string_view text) { error += level == Log::Level::Error ? text : ""; });
    ask();
    Log::SetListener(nullptr);
    Log::TakeErrorCount();
    return error;
}
const char* const PUB = "items:  buildingType  levelRequired  requiredResourceData\n        Pub  1  Wood:40\n";
}

TEST_F(ConfigTest, EveryTableOfTheGameLoads)
{
    // Replaces the empty folder that SetUp has chosen; TearDown puts the old ones back.
    Files::SetFolders(oldData, SourcePath("/content"));
    SingleTables::ForEach([]<class T>() { Assets::Get<T>(TableAddress<T>()); });  // throws when a table is missing
    // A hero's fragment id is also the id of its HeroConfig, so a fragment row without a hero
    // fails here.
    for (auto& hero : Load<HeroFragmentConfig>()->items)
        EXPECT_TRUE(FirstOnlyConfig(Wait(Config().LoadOf<HeroConfig>(hero.fragmentId, {})))) << hero.fragmentId;
    EXPECT_EQ(FirstOnlyConfig(Wait(Config().LoadOf<EnemyConfig>("2012", {})))->visualId, "2012");
    EXPECT_EQ(FirstOnlyConfig(Wait(Config().LoadOf<BossConfig>("3003", {})))->bossLevelConfigItems.size(), 70u);
    SkillConfigFactory skills;
    // A new skill type needs a table with at least one row, or this loop fails.
    for (auto type : AllOf<SkillType>())
        if (type != SkillType::None)
            EXPECT_FALSE(Wait(skills.GetSkillConfigItems(type, {})).empty()) << ToText(type);
    // Mistakes inside a table are logged and don't throw, so the loads above could pass without
    // this check.
    EXPECT_EQ(Log::TakeErrorCount(), 0);
}

TEST_F(ConfigTest, ATableBelongsToItsSceneAndItsRowsToWhoHoldsThem)
{
    Write("WorldBuildingConfig", PUB);
    auto table = Load<WorldBuildingConfig>();
    // A second load hands out the same table, not another copy.
    EXPECT_EQ(Load<WorldBuildingConfig>(), table);
    auto pub = Config().Find<WorldBuildingConfig>(BuildingType::Pub);
    // Asking a loaded table for a row it lacks gives null and logs nothing. Further down, the same
    // question to a table that isn't loaded logs an error.
    EXPECT_FALSE(Config().Find<WorldBuildingConfig>(BuildingType::GoldMine));
    EXPECT_EQ(Log::TakeErrorCount(), 0);

    // The test gives up its own hold on the table, so that after World::Clear nothing but `pub`
    // can keep any of it alive.
    std::weak_ptr<const WorldBuildingConfig> watch = std::exchange(table, nullptr);
    World::Clear();
    EXPECT_FALSE(Config().GetData<WorldBuildingConfig>());
    EXPECT_THAT(ErrorOf([] { EXPECT_FALSE(Config().Find<WorldBuildingConfig>(BuildingType::Pub)); }),
                testing::HasSubstr("WorldBuildingConfig is not loaded"));
    // The row must still be readable although its table can no longer be found by the manager.
    EXPECT_EQ(pub->requiredResourceData[0].resourceNumber, 40);
    pub = nullptr;
    // With the last row gone the table must be gone too, otherwise something still holds it after
    // the scene.
    EXPECT_TRUE(watch.expired());
}

TEST_F(ConfigTest, AMissingTableFailsItsLoadAndLeavesNothing)
{
    // No file is written yet. The load after Write must succeed, so a failure may not be
    // remembered.
    EXPECT_THROW(Load<WorldBuildingConfig>(), UnknownAsset);
    Write("WorldBuildingConfig", PUB);
    EXPECT_TRUE(Load<WorldBuildingConfig>());

    std::string other = "Runtime.Config.Elsewhere";
    // The last argument is the address to fall back on. The next load leaves it out and must still
    // get the same table.
    auto fallback = Wait(Config().Load<WorldBuildingConfig>(other, {}, TableAddress<WorldBuildingConfig>()));
    EXPECT_EQ(Wait(Config().Load<WorldBuildingConfig>(other, {})), fallback) << "kept under the address asked for";

    Write("EnemyConfig",
          "items:  _id  visualId  detectedPriority  attackType  diedResourcesData  enemyLevelConfigItems\n"
          "        2001  slime  0  MeleeAttack  ()  ()\n");
    // One file holds the rows of many enemies, and LoadOf picks them by id. An id without a row,
    // like 2002, fails as a missing file does.
    EXPECT_EQ(FirstOnlyConfig(Wait(Config().LoadOf<EnemyConfig>("2001", {})))->visualId, "slime");
    EXPECT_THROW(Wait(Config().LoadOf<EnemyConfig>("2002", {})), UnknownAsset);
}

TEST_F(ConfigTest, MistakesInAFileAreNamedAndTheRestIsThere)
{
    Write("WorldBuildingConfig", "items:  buildingType  levelRequired\n        Pub  one\n        GoldMine  5\n");
    std::string error = ErrorOf([] { Load<WorldBuildingConfig>(); });
    EXPECT_THAT(error, testing::HasSubstr("WorldBuildingConfig.txt:1: the column \"requiredResourceData\" is missing"));
    EXPECT_THAT(error, testing::HasSubstr("WorldBuildingConfig.txt:2: levelRequired: a whole number expected"));
    EXPECT_EQ(Config().Find<WorldBuildingConfig>(BuildingType::GoldMine)->levelRequired, 5);
}

TEST_F(ConfigTest, InnerRowsReadAsZerosWhenMissing)
{
    // Each outer row has a table of its own inside: chunk 2_1 holds fog item 1.
    Write("WorldFogConfig",
          "items:  chunkId\n    fogItems:  fogId  requiredResourceData\n    2_1\n        1  Wood:40\n");
    Load<WorldFogConfig>();
    EXPECT_EQ(Config().GetWorldFogItemInfo("2_1", "1")->requiredResourceData.size(), 1u);
    // A missing inner row comes back as an empty one, not as null, and without an error. A missing
    // outer row, 9_9 below, also gives an empty one but is logged.
    EXPECT_EQ(Config().GetWorldFogItemInfo("2_1", "7")->fogId, "");
    EXPECT_EQ(Log::TakeErrorCount(), 0);
    EXPECT_THAT(ErrorOf([] { EXPECT_EQ(Config().GetWorldFogItemInfo("9_9", "1")->fogId, ""); }),
                testing::HasSubstr("WorldFogConfig has no row 9_9"));
    EXPECT_EQ(Config().GetSingleInfoMiningItemByLevel(MiningResourceType::Gold, 3)->levelId, 0);
    EXPECT_EQ(Log::TakeErrorCount(), 0) << "mines may be asked for before their table is there";
}

TEST_F(ConfigTest, LevelsAndChancesAreReadAsThresholds)
{
    // A column written as name=value in the header has that value in all rows, so the rows here
    // list just two values.
    Write("PlayerInfoConfig", "items:  level  expRequire  id=0\n        1  0\n        2  100\n        3  300\n");
    Write("GachaRarityConfig", "items:  totalRecruit  id=0 rateCommon=() rateRare=() rateEpic=() rateLegend=()\n"
                               "        10\n        50\n        100\n");
    Load<PlayerInfoConfig>();
    Load<GachaRarityConfig>();
    // The level is that of the last row whose expRequire has been reached: 99 is still level 1,
    // 100 is level 2. Below the first row it is 0, past the last one it stays 3.
    for (auto [exp, level] : {std::pair(-1, 0), {0, 1}, {99, 1}, {100, 2}, {299, 2}, {300, 3}, {9999, 3}})
        EXPECT_EQ(Config().GetPlayerLevelConfigItem(exp), level) << exp;
    // A level beyond the table gets the last row.
    EXPECT_EQ(Config().GetPlayerInfoConfigItem(7)->level, 3);
    // Here the row is the first whose totalRecruit is still above the number: 9 gives 10, but 10
    // already gives 50. From 100 on the last row stays.
    for (auto [recruits, threshold] : {std::pair(0, 10), {9, 10}, {10, 50}, {99, 100}, {500, 100}})
        EXPECT_EQ(Config().GetGachaRarityItem(recruits)->totalRecruit, threshold) << recruits;
}

TEST_F(ConfigTest, EquipmentIsDrawnFromItsTables)
{
    Write("EquipmentLevelDropByZoneLevelConfig",
          "items:  zoneLevel  minLevelDrop  maxLevelDrop\n        1  0  10\n        2  3  17\n        3  12  14\n");
    Write("EquipmentSubOptConfig",
          "subOptRarityLevelBonusConfigs:  level  grade  bonusRarityLevel\n        20  Normal  1\n"
          "subOptStatConfigs:  optId  statType  statModifyType  subOptValueByRarityLevels\n"
          "        4  AttackSpeed  BaseMultiply  ((1, 0.01), (2, 0.02))\n"
          "subOptRarityLevelRateConfigs:  rarityLevelBase  rate\n        5  0\n        6  0\n");
    Load<EquipmentLevelDropByZoneLevelConfig>();
    Load<EquipmentSubOptConfig>();
    // The levels are the multiples of five between the two bounds, without 0: 3 to 17 gives 5, 10
    // and 15, while 12 to 14 holds none. Zone 4 has no row and gives an empty list too.
    EXPECT_THAT(Config().GetLevelsEquipmentLevelDropByZoneLevel(1), testing::ElementsAre(5, 10));
    EXPECT_THAT(Config().GetLevelsEquipmentLevelDropByZoneLevel(2), testing::ElementsAre(5, 10, 15));
    EXPECT_THAT(Config().GetLevelsEquipmentLevelDropByZoneLevel(3), testing::IsEmpty());
    EXPECT_THAT(Config().GetLevelsEquipmentLevelDropByZoneLevel(4), testing::IsEmpty());
    // The bonus of level 20 is added to the rarity level: 1 + 1 = 2, whose value is 0.02. Starting
    // from 2 it would be 3, which has no value, hence None.
    EXPECT_EQ(Config().GetOptStat(4, 1, 20),
              (EquipmentStat{StatType::AttackSpeed, 0.02f, StatModifyType::BaseMultiply}));
    EXPECT_EQ(Config().GetOptStat(4, 2, 20), EquipmentStat::None);
    EXPECT_EQ(Config().GetOptRarityLevelBase(), 5) << "the first one when nothing can be drawn";
}

TEST_F(ConfigTest, FactoriesKeepWhatTheyLoaded)
{
    Write("skills/EarthShake",
          "items:  dataId  damageByAttackPercent  name=a description=b targetTypes=Hero\n"
          "        radiusRange=3 warningDuration=1 stunDuration=1.5\n        1  2\n        2  4\n");
    SkillConfigFactory skills;
    auto row = Wait(skills.GetSkillConfigItem(SkillType::EarthShake, 2, {}));
    EXPECT_EQ(dynamic_cast<const SkillDataConfigItem*>(row.get())->dataId, 2);
    // With the files gone, the next call can answer only from what the factory has kept, and must
    // return the very same row.
    std::filesystem::remove_all(folder + "/tables");
    EXPECT_EQ(Wait(skills.GetSkillConfigItem(SkillType::EarthShake, 2, {})), row);
    // An unknown id in a loaded skill table is a quiet null. A skill without a table is null as
    // well, but logged, while the hero factory throws.
    EXPECT_FALSE(Wait(skills.GetSkillConfigItem(SkillType::EarthShake, 3, {})));
    EXPECT_THAT(ErrorOf([&] { EXPECT_FALSE(Wait(skills.GetSkillConfigItem(SkillType::Smash, 1, {}))); }),
                testing::HasSubstr("SmashSkillDataConfig"));
    EXPECT_THROW(Wait(HeroConfigFactory().GetHeroConfigItem("1001", {})), UnknownAsset);
}
