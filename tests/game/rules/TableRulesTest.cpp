#include "game/rules/TableRules.h"

#include "tests/game/config/ConfigTest.h"

#include <regex>

namespace fs = std::filesystem;

// One copy of the game's tables with a mistake of each kind; every one must be reported by name.
TEST_F(ConfigTest, EachKindOfMistakeIsFound)
{
    const std::string game = SOURCE_DIR "/build/content";
    fs::copy(game + "/tables", folder + "/tables", fs::copy_options::recursive | fs::copy_options::overwrite_existing);
    fs::create_directory_symlink(game + "/services", folder + "/services");
    fs::create_directory_symlink(game + "/atlases", folder + "/atlases");
    fs::create_directory_symlink(game + "/texts", folder + "/texts");
    fs::create_directory_symlink(game + "/sounds", folder + "/sounds");
    fs::create_directory_symlink(game + "/templates", folder + "/templates");
    fs::create_directory_symlink(game + "/figures", folder + "/figures");
    Localization::Reload();
    std::vector<std::string> problems;
    TableRules::Check(problems);
    ASSERT_THAT(problems, testing::IsEmpty());

    struct
    {
        const char *table, *right, *wrong, *problem;  // what is right is a pattern: numbers and blanks may change
    } mistakes[] = {
        // Mistakes in a file
        {"StoryQuestConfig", "GatherResource", "GatherResourse", "one of its names expected, found \"GatherResourse\""},
        {"ObjectConfig", "destroyedResourceData", "droppedResourceData",
         "the column \"destroyedResourceData\" is missing"},
        {"EliteConfig", "\\n +[0-9.]+", "\n       ", "3 values for 4 columns"},
        {"GachaInfoConfig", "\\n +[0-9]+", "\n        [4 * hour]", "nothing here is called \"hour\""},
        // Levels, ids and first rows
        {"EnemyConfig", "level=1", "level=2", "EnemyConfig: 2001: 1 expected, found 2"},
        {"BossConfig", "SwampKingSecond", "SwampKing", "BossConfig: 3004: level 1: the skills"},
        {"PlayerInfoConfig", "\\n +1 +1 ", "\n 1 2 ", "PlayerInfoConfig: 1 expected, found 2"},
        {"ResourceUpgradeHeroConfig", "41\\.\\.60", "42..60", "ResourceUpgradeHeroConfig: 41 expected"},
        {"SkillTreeConfig", "_level - 4", "_level - 2", "SkillTreeConfig: firstBranchItems: 0 expected, found 2"},
        {"TowerTrialChallengeInfoConfig", "TowerOfTrials\\n +0", "TowerOfTrials\n        1",
         "TowerTrialChallengeInfoConfig: TowerOfTrials: 0 expected, found 1"},
        {"GoldenChallengeInfoConfig", "=0\\.\\.", "=1..", "GoldenChallengeInfoConfig: 0 expected, found 1"},
        {"skills/HeavyStrike", "\\n +2 ", "\n 5 ", "skills/HeavyStrike: 2 expected, found 5"},
        {"WeeklyQuestConfig", "2 +Hunt ", "1 Hunt ", "WeeklyQuestConfig: two rows are called 1"},
        {"EquipmentLevelDropByZoneLevelConfig", " 5 +5", " 6 9",
         "EquipmentLevelDropByZoneLevelConfig: 1: no multiple of 5"},
        // Amounts
        {"ObjectConfig", "Wood:12", "Wood:0", "Wood of nothing"},
        {"skills/RainOfArrow", "timeStepWave=[0-9.]+", "timeStepWave=0", "timeStepWave must be above 0"},
        {"HeroConfig", "HeroGroup, Strength", "HeroGroup, None", "1001: level 43: the bonus reaches nobody"},
        {"DungeonRewardConfig", "0\\.15", "1.5", "the chance of IllusionDesertScrollRare must be up to 1"},
        {"EquipmentSubOptConfig", "Legend +3", "Legend 9", "Weapon needs 9 options to draw from"},
        // Rows that the code counts on
        {"PackShopConfig", "\\n +21 ", "\n        28 ", "PackShopConfig: the offer 21 is missing"},
        {"PackShopConfig", "HeroFragment/1009", "HeroFragment/1007", "the offer 23 must hold fragments of hero 1009"},
        {"PackShopConfig", "HeroFragment/1007:10, ", "", "PackShopConfig: the offer 14 is missing, or"},
        {"ShopResourcesConfig", "Gem:5 +Green", "Wood:5 Green",
         "the first row that returns GreenCrystal must cost gems"},
        {"WorldChestConfig", "Wood:20, ", "", "the Random chest must hold Wood"},
        {"ResourceUpgradeHeroConfig", "5 \\+", "10 +", "level 2 must cost 5 Food"},
        {"DefaultGachaConfig", "maxFragment=8", "maxFragment=9", "1005 comes always with 8"},
        {"SkillTreeConfig", "\\(UnlockPortal", "(UnlockCamp", "nothing unlocks the portal home"},
        {"BossConfig", "ChiwiStrike", "DeathClaws", "3005: only the Claw Sisters"},
        {"ApiGiftCodeConfig", "lantern-vale-local", "tin", "services/local.txt has another secret"},
        {"ShopResourcesConfig", "\\n +16 ", "\n        19 ", "the first row for gold must be 16"},
        {"ShopResourcesConfig", "(\\n +17 .*)100", "$01200",
         "the second row for gold must sell what the first one gives"},
        {"ShopResourcesConfig", "\\n +102 ", "\n        101 ", "another pack is called 101 too"},
        {"WorldTeleportPortalConfig", "\\n +1_2 ", "\n        1_1 ", "the village's portal 1_2 is missing"},
        {"TutorialDialogConfig", "\\n +9 ", "\n        19 ", "TutorialDialogConfig: 9 expected, found 19"},
        {"HeroConfig", "HeavyStrike +Encourage", "HeavyStrike HeavyStrike", "1001: a hero needs exactly two skills"},
        {"skills/Pray", "Self", "Hero", "skills/Pray: row 1 has the wrong targets"},
        {"skills/Cleave", "cooldown=[0-9.]+", "cooldown=0", "skills/Cleave: row 1 would be cast without end"},
        {"skills/PandemicEnd", "slowDecreasedByPercent=[0-9.]+", "slowDecreasedByPercent=0.375",
         "keeps only two decimals"},
        {"GrowPackConfig", "(\\n +1 +2_2_1 +[0-9]+ +)0", "$013", "numberLoopElement is 3, but 1 nodes loop"},
        {"GrowPackConfig", "Ads +TicketRefresh:1  false", "Ads Gold:1  true",
         "406 gives without end what prices are paid with"},
        {"PackShopConfig", "limit=1", "limit=0", "PackShopConfig: 1 would be given away without end"},
        {"TowerTrialChallengeZoneConfig", "0\\.\\.19", "0..18",
         "TowerTrialChallengeZoneConfig: TowerOfTrials 19: it has no zone"},
        {"GoldenChallengeZoneConfig", "\\n +3015", "\n            3001", "3001 is no Golden Mimic"},
        {"GachaInfoConfig", " 10 +3 ", " 10 5 ", "as on a new player's first day"},
        // Numbers that can't be played
        {"skills/Encourage", "moveSpeedIncreaseDuration=5", "moveSpeedIncreaseDuration=0",
         "a Haste that lasts no time"},
        {"WorldZoneConfig", "2012 +2 .*", "2012 2 0  maxSpawnedObjects=3", "1_1 e3: 2 to 3 gives always 2"},
        {"WorldBuildingConfig", "(StorageSecond .*Wood:)[0-9]+", "$01800",
         "StorageSecond: the stores hold only 750 Wood"},
        {"GachaHeroConfig", "1005, [0-9]+", "1005, 0", "an offer needs three Common heroes"},
        {"TutorialOverrideResourceConfig", "2012 .*", "2012 Gold:1", "light, but its enemies drop 18"},
        {"DungeonRewardConfig", "(1\\.3 .*\\()RedCrystal", "$01Gold", "1.3: Gold can't be a fixed reward"},
        {"DailyQuestConfig", "DailyQuestExp:\\[questPoint\\]", "DailyQuestExp:1", "its reward must pay its 10 points"},
        {"WorldSaveHeroConfig", "1027", "1039", "1027 is no captive in 7_1"},
        {"StoryQuestConfig", "KeyCage", "Gem", "StoryQuestConfig: 9: no key comes before it"},
        {"StoryQuestConfig", "LostCityScrollRare", "Gem", "StoryQuestConfig: 43: no scroll comes before it"},
        {"ResourceDungeonScrollByStoryQuestConfig", "LostCityScrollLegend", "LostCityScrollEpic",
         "nobody ever gets a LostCityScrollLegend"},
        {"ResourceDungeonScrollByStoryQuestConfig", "GlacierCaveScrollRare", "Gem", "123 has a box without scrolls"},
        // Names of rows, texts and pictures that aren't there
        {"WorldZoneConfig", " 2003 ", " 2099 ", "there is no enemy, boss or object 2099"},
        {"DungeonScrollInfoConfig", "5 +dark_castle", "6 dark_castle", "DungeonZoneConfig: 6.0 is missing"},
        {"StoryQuestConfig", "2_1_2 ", "2_1_3 ", "there is no fog 2_1_3"},
        {"EquipmentRarityByLevelDropConfig", ", 50\\)", ")", "items of level 50 drop, but have no rarities"},
        {"HeroConfig", "RainOfArrow", "MultiShot", "1015: the figure 1015 has no motion for MultiShot"},
        {"BattlePassConfig", "season_pass ", "saison_pass ", "there is no text Shop/saison_pass"},
        {"NpcPackConfig", "\\n +2 ", "\n        3 ", "there is no text Shop/npc_pack_title_3"},
        {"BattlePassConfig", "\\n    1 ", "\n    9 ", "there is no sprite SpriteWorldMapAtlas[bp_banner_9]"},
    };
    for (auto& m : mistakes)
    {
        std::string text = *Files::Read(folder + "/tables/" + m.table + ".txt");
        std::string broken =
            std::regex_replace(text, std::regex(m.right), m.wrong, std::regex_constants::format_first_only);
        ASSERT_NE(broken, text) << m.table << " has changed: " << m.right;
        Write(m.table, broken);
    }
    fs::remove(folder + "/tables/ApiUtilsConfig.txt");

    problems.clear();
    TableRules::Check(problems);
    for (auto& m : mistakes)
        EXPECT_THAT(problems, testing::Contains(testing::HasSubstr(m.problem)));
    EXPECT_THAT(problems, testing::Contains("ApiUtilsConfig: the table is missing"));
    EXPECT_THAT(problems, testing::Contains("services/local.txt: there is no season 1 in BattlePassConfig"));
    if (HasFailure())
        for (auto& problem : problems)
            fmt::print("{}\n", problem);
}
