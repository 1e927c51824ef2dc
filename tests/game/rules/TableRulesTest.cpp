/*
 * Breaks the game's own content on purpose, in small edits, and checks that the rules for tables
 * and places report it. The fixture fills a folder with links to the real files and makes sure
 * that they start without a problem; Make then swaps a link for a changed file, and Problems runs
 * the rules and collects their messages. The first test makes each mistake alone and limits how
 * many messages it may cause. The second makes its whole list at once and looks for each message
 * among the rest.
 */
#include "game/rules/TableRules.h"
#include "engine/content/Templates.h"
#include "engine/physics/Physics2D.h"
#include "game/Register.h"
#include "game/rules/PlaceRules.h"

#include "tests/game/config/ConfigTest.h"

#include <regex>

namespace fs = std::filesystem;

namespace
{
// `right` is a regular expression, so that numbers and blanks in the content may change.
struct Mistake
{
    // The file is named from the content folder, without .txt. In `wrong`, $01 is the first group
    // written with two digits, so that another digit can follow: "$015 " gives the group and then
    // 5, where "$15" would ask for group 15. `problem` is a regular expression in the first test
    // but plain text in the second.
    const char *file, *right, *wrong, *problem;
};

// Runs on a copy of the game's content, in which files can be broken.
class RulesTest : public ConfigTest
{
protected:
    void SetUp() override
    {
        // The base comes first, since the links below go into the folder that it provides.
        ConfigTest::SetUp();
        RegisterGame();
        const std::string content = SourcePath("/build/content");
        // A folder is visited before what lies in it, so the parent of each link exists by then.
        // Only files become links; folders are made for real, so that a file in them can be
        // replaced without touching the game's content.
        for (auto& entry : fs::recursive_directory_iterator(content))
        {
            std::string path = folder + entry.path().string().substr(content.size());
            entry.is_directory() ? void(fs::create_directories(path)) : fs::create_symlink(entry.path(), path);
        }
        // Has to wait until the links are there, as the texts and then the layers are read from
        // the content.
        Localization::Reload();
        Physics2D::LoadLayers();
        // A failed ASSERT in SetUp keeps the test body from running, where a problem that was
        // there before could pass for the effect of a mistake.
        ASSERT_THAT(Problems(), testing::IsEmpty());
    }
    void TearDown() override
    {
        ConfigTest::TearDown();
        // Comes after the base has been torn down, so that no template read from the broken files
        // stays for later tests.
        Templates::Reload();
    }

    void Make(const Mistake& mistake)
    {
        std::string path = folder + "/" + mistake.file + ".txt", text = *Files::Read(path);
        // Only the first match changes. A dot doesn't match a line break, so a pattern that ends
        // in .* stops at the end of its row; with an empty `wrong` it removes that one row.
        std::string broken =
            std::regex_replace(text, std::regex(mistake.right), mistake.wrong, std::regex_constants::format_first_only);
        // An edit that changes nothing means that the pattern no longer fits the content. ASSERT
        // leaves only Make, so the caller goes on after it.
        ASSERT_NE(broken, text) << mistake.file << " has changed: " << mistake.right;
        fs::remove(path);  // the file is only a link to the real one
        ASSERT_TRUE(Files::Write(path, broken));
    }

    std::vector<std::string> Problems()
    {
        // Templates have to be read anew on each call, or a changed place would be checked in its
        // old form.
        Templates::Reload();
        std::vector<std::string> problems;
        TableRules::Check(problems);
        PlaceRules::Check(problems);
        return problems;
    }
};
}

TEST_F(RulesTest, AMistakeIsToldOnceWithItsLine)
{
    // Some pairs break the same bond from both ends: replacing the trees of t1 on the map is told
    // at the row in WorldZoneConfig, and removing the row of t1 is told at the place on the map.
    // In EliteConfig the first number of a row is blanked, which leaves 3 values for 4 columns.
    // Where a pattern has [0-9]+ after .txt, the message must also give a line.
    constexpr Mistake MISTAKES[] = {
        {"tables/StoryQuestConfig", "GatherResource", "GatherResourse",
         "StoryQuestConfig.txt:[0-9]+: questType: one of its names expected, found \"GatherResourse\""},
        {"tables/ObjectConfig", "destroyedResourceData", "droppedResourceData",
         "the column \"destroyedResourceData\" is missing"},
        {"tables/EliteConfig", "\\n +[0-9.]+", "\n       ", "EliteConfig.txt:[0-9]+: 3 values for 4 columns"},
        {"tables/GachaInfoConfig", "\\n +[0-9]+", "\n        [4 * hour]", "nothing here is called \"hour\""},
        // These mistakes would empty whole lists, and many other rules would complain about it.
        {"tables/EnemyConfig", "level=1\\.\\.", "level=700..", "EnemyConfig.txt:[0-9]+: a range like 1..70"},
        {"tables/BossConfig", "level=1\\.\\.", "level=700..", "BossConfig.txt:[0-9]+: a range like 1..70"},
        {"tables/HeroConfig", "\\n    1001 ", "\n    1099 ", "HeroConfig"},
        // The map
        {"templates/places/fields", "use zone_trees t1", "use fence_leaning_1",
         "WorldZoneConfig.txt:[0-9]+: 3_1 t1: the map has no place for it"},
        {"tables/WorldZoneConfig", "\\n +t1 .*", "", "templates/places/[a-z]+.txt:[0-9]+: [0-9_]+ t1 has no row in"},
        {"tables/StoryQuestConfig", "2_1 +e5", "2_1 e15", "StoryQuestConfig.txt:[0-9]+: 18: 2003 does not live in 2_1"},
        {"templates/places/fields", "ns=\\(\\(5, 6", "ns=((50, 6",
         "fields.txt:[0-9]+: a place for chests lies outside of its region"},
        {"templates/places/village", "Pub at=\\(13, 24\\)", "Pub at=(22, 24)",
         "village.txt:[0-9]+: Pub stands in TrainingGround"},
        {"templates/places/fields", "1008 at=\\(5, 32\\)", "1008 at=(0.6, 34)",
         "fields.txt:[0-9]+: 1008 lies where nobody gets to"},
        {"templates/places/wood", "captive 1003", "captive 1002", "wood.txt:[0-9]+: 1002 is on the map twice"},
        {"templates/places/fields", "dungeon_gate 1.3", "dungeon_gate 1.7", "1.7 has no row in DungeonZoneConfig"},
        {"templates/places/street", "night_zone e3", "night_zone e9",
         "TutorialZoneConfig.txt:[0-9]+: 0_1 e3: the map has"},
        {"scenes/WorldMap", "at=\\(36, 108\\)", "at=(72, 108)", "WorldMap.txt:[0-9]+: another region lies here, too"},
        {"tables/WorldZoneConfig", "4001 +10", "2001 10",
         "WorldZoneConfig.txt:[0-9]+: 1_1 t1: 2001 does not belong there"},
        {"tables/TowerTrialChallengeZoneConfig", "TowerOfTrials +2001", "TowerOfTrials 4001",
         "TowerOfTrials foes: 4001 does not belong there"},
        {"tables/StoryQuestConfig", "2002( +6 .*)e1", "2003$01e5",
         "StoryQuestConfig.txt:[0-9]+: 15: e5 in 2_1 still lies in the fog"},
    };
    for (auto& mistake : MISTAKES)
    {
        // Kept before the edit, because the next mistake must find the rest of the content whole.
        std::string path = folder + "/" + mistake.file + ".txt", before = *Files::Read(path);
        Make(mistake);
        auto problems = Problems();
        EXPECT_THAT(problems, testing::Contains(testing::ContainsRegex(mistake.problem)));
        // A mistake may be seen from two sides, but a third message means that rules complain
        // about mere consequences.
        EXPECT_LE(problems.size(), 2u) << testing::PrintToString(problems);
        // The link is gone by now, so this leaves a plain file with the old text. It is an ASSERT
        // because a file left broken would add its messages to those of the following mistakes.
        ASSERT_TRUE(Files::Write(path, before));
    }
}

TEST_F(RulesTest, EachKindOfMistakeIsFound)
{
    // Edits to the same file pile up, so each pattern has to fit the text that earlier ones left,
    // and a new entry can change what a later one matches. Some of the numbers: where "_level - 4"
    // gives 0, "_level - 2" gives 2; levels 42..60 leave 41 without a row; zones 0..18 leave floor
    // 19 without one; "2 to 3" always gives 2 because the upper end is left out; 800 Wood is more
    // than the 750 that the stores hold.
    constexpr Mistake MISTAKES[] = {
        // Levels, ids and first rows
        {"tables/EnemyConfig", "level=1", "level=2", "EnemyConfig: 2001: 1 expected, found 2"},
        {"tables/BossConfig", "SwampKingSecond", "SwampKing", "BossConfig: 3004: level 1: the skills"},
        {"tables/PlayerInfoConfig", "(\\n +)1 +1 ", "$011 2 ", "PlayerInfoConfig: 1 expected, found 2"},
        {"tables/ResourceUpgradeHeroConfig", "41\\.\\.60", "42..60", "ResourceUpgradeHeroConfig: 41 expected"},
        {"tables/SkillTreeConfig", "_level - 4", "_level - 2",
         "SkillTreeConfig: firstBranchItems: 0 expected, found 2"},
        {"tables/TowerTrialChallengeInfoConfig", "TowerOfTrials\\n +0", "TowerOfTrials\n        1",
         "TowerTrialChallengeInfoConfig: TowerOfTrials: 0 expected, found 1"},
        {"tables/GoldenChallengeInfoConfig", "=0\\.\\.", "=1..", "GoldenChallengeInfoConfig: 0 expected, found 1"},
        {"tables/skills/HeavyStrike", "(\\n +)2 ", "$015 ", "skills/HeavyStrike: 2 expected, found 5"},
        {"tables/WeeklyQuestConfig", "2 +Hunt ", "1 Hunt ", "WeeklyQuestConfig: 1: two rows are called so"},
        {"tables/EquipmentLevelDropByZoneLevelConfig", " 5 +5", " 6 9",
         "EquipmentLevelDropByZoneLevelConfig: 1: no multiple of 5"},
        // Amounts
        {"tables/ObjectConfig", "Wood:20", "Wood:0", "Wood of nothing"},
        {"tables/skills/RainOfArrow", "timeStepWave=[0-9.]+", "timeStepWave=0", "timeStepWave must be above 0"},
        {"tables/HeroConfig", "HeroGroup, Strength", "HeroGroup, None", "1001: level 43: the bonus reaches nobody"},
        {"tables/WorldZoneConfig", " 0\\.03", " 3", "dropEquipmentRate must be up to 1"},
        {"tables/DungeonRewardConfig", "0\\.15", "1.5", "the chance of IllusionDesertScrollRare must be up to 1"},
        {"tables/EquipmentSubOptConfig", "Legend +3", "Legend 9", "Weapon needs 9 options to draw from"},
        // Rows that the code counts on
        {"tables/PackShopConfig", "\\n +21 ", "\n        28 ", "PackShopConfig: the offer 21 is missing"},
        {"tables/PackShopConfig", "HeroFragment/1009", "HeroFragment/1007",
         "the offer 23 must hold fragments of hero 1009"},
        {"tables/PackShopConfig", "HeroFragment/1007:10, ", "", "PackShopConfig: the offer 14 is missing, or"},
        {"tables/ShopResourcesConfig", "Gem:5 +Green", "Wood:5 Green",
         "the first row that returns GreenCrystal must cost gems"},
        {"tables/WorldChestConfig", "Wood:20, ", "", "the Random chest must hold Wood"},
        {"tables/ResourceUpgradeHeroConfig", "5 \\+", "10 +", "level 2 must cost 5 Food"},
        {"tables/DefaultGachaConfig", "maxFragment=8", "maxFragment=9", "1005 comes always with 8"},
        {"tables/SkillTreeConfig", "\\(UnlockPortal", "(UnlockCamp", "nothing unlocks the portal home"},
        {"tables/BossConfig", "ChiwiStrike", "DeathClaws", "3005: only the Claw Sisters"},
        {"tables/ApiGiftCodeConfig", "lantern-vale-local", "tin", "services/local.txt has another secret"},
        {"tables/ShopResourcesConfig", "\\n +16 ", "\n        19 ", "the first row for gold must be 16"},
        {"tables/ShopResourcesConfig", "(\\n +17 .*)100", "$01200",
         "the second row for gold must sell what the first one gives"},
        {"tables/ShopResourcesConfig", "\\n +102 ", "\n        101 ", "101 is the number of another pack, too"},
        {"tables/WorldTeleportPortalConfig", "\\n +1_2 ", "\n        1_1 ", "the village's portal 1_2 is missing"},
        {"tables/TutorialDialogConfig", "\\n +9 ", "\n        19 ", "TutorialDialogConfig: 9 expected, found 19"},
        {"tables/HeroConfig", "HeavyStrike +Encourage", "HeavyStrike HeavyStrike",
         "1001: a hero needs exactly two skills"},
        {"tables/skills/Pray", "Self", "Hero", "skills/Pray: row 1 has the wrong targets"},
        {"tables/skills/Cleave", "cooldown=[0-9.]+", "cooldown=0", "skills/Cleave: row 1 would be cast without end"},
        {"tables/skills/PandemicEnd", "slowDecreasedByPercent=[0-9.]+", "slowDecreasedByPercent=0.375",
         "keeps only two decimals"},
        {"tables/GrowPackConfig", "(\\n +1 +2_2_1 +[0-9]+ +)0", "$013", "numberLoopElement is 3, but 1 nodes loop"},
        {"tables/GrowPackConfig", "Ads +TicketRefresh:1  false", "Ads Gold:1  true",
         "406 gives without end what prices are paid with"},
        {"tables/PackShopConfig", "limit=1", "limit=0", "PackShopConfig: 1 would be given away without end"},
        {"tables/TowerTrialChallengeZoneConfig", "0\\.\\.19", "0..18",
         "TowerTrialChallengeZoneConfig: TowerOfTrials 19: it has no zone"},
        {"tables/GoldenChallengeZoneConfig", "\\n +3015", "\n            3001", "3001 is no Golden Mimic"},
        {"tables/GachaInfoConfig", " 10 +3 ", " 10 5 ", "as on a new player's first day"},
        // Numbers that can't be played
        {"tables/skills/Encourage", "moveSpeedIncreaseDuration=5", "moveSpeedIncreaseDuration=0",
         "a Haste that lasts no time"},
        {"tables/WorldZoneConfig", "2012 +2 .*", "2012 2 0  maxSpawnedObjects=3", "1_1 e3: 2 to 3 gives always 2"},
        {"tables/WorldBuildingConfig", "(StorageSecond .*Wood:)[0-9]+", "$01800",
         "StorageSecond: the stores hold only 750 Wood"},
        {"tables/GachaHeroConfig", "1005, [0-9]+", "1005, 0", "an offer needs three Common heroes"},
        {"tables/TutorialOverrideResourceConfig", "2012 .*", "2012 Gold:1", "light, but its enemies drop 18"},
        {"tables/DungeonRewardConfig", "(1\\.3 .*\\()RedCrystal", "$01Gold", "1.3: Gold can't be a fixed reward"},
        {"tables/DailyQuestConfig", "DailyQuestExp:\\[questPoint\\]", "DailyQuestExp:1",
         "its reward must pay its 10 points"},
        {"tables/DailyQuestConfig", "(ChallengeTower +\"\" +1 +10 +)\"\" +\"\"", "$011_2 Pub",
         "DailyQuestConfig: 10: it points to 1_2 Pub, but ChallengeTower leads nowhere"},
        {"tables/WorldSaveHeroConfig", "1027", "1039", "1027 is no captive in 7_1"},
        {"tables/StoryQuestConfig", "KeyCage", "Gem", "no key comes before it"},
        {"tables/StoryQuestConfig", "LostCityScrollRare", "Gem", "no scroll comes before it"},
        {"tables/StoryQuestConfig", "2_2_1( .*)2_2 +1\\n", "2_2_2$012_2 2\n", "this fog is lifted too late"},
        {"tables/StoryQuestConfig", "ConstructBuilding +DungeonPortal", "ConstructBuilding RequestBoard",
         "no quest before it builds the DungeonPortal"},
        {"tables/WorldBuildingConfig", "Wood:90", "PlayerExp:90", "RequestBoard: nobody can pay with PlayerExp"},
        {"tables/WorldBuildingConfig", "GoldMine +5", "GoldMine 500", "GoldMine: no player ever has the level 500"},
        {"tables/ResourceDungeonScrollByStoryQuestConfig", "LostCityScrollLegend", "LostCityScrollEpic",
         "nobody ever gets a LostCityScrollLegend"},
        {"tables/ResourceDungeonScrollByStoryQuestConfig", "GlacierCaveScrollRare", "Gem",
         "123 has a box without scrolls"},
        // Names of rows, texts, pictures and sounds that aren't there
        {"tables/WorldZoneConfig", " 2003 ", " 2099 ", "there is no enemy, boss or object 2099"},
        {"tables/DungeonScrollInfoConfig", "5 +dark_castle", "6 dark_castle", "DungeonZoneConfig: 6.0 is missing"},
        {"tables/StoryQuestConfig", "2_1_2 ", "2_1_3 ", "there is no fog 2_1_3"},
        {"tables/EquipmentRarityByLevelDropConfig", ", 50\\)", ")", "items of level 50 drop, but have no rarities"},
        {"tables/HeroConfig", "RainOfArrow", "MultiShot", "1015: the figure 1015 has no motion for MultiShot"},
        {"tables/BattlePassConfig", "season_pass ", "saison_pass ", "there is no text Shop/saison_pass"},
        {"tables/NpcPackConfig", "\\n +2 ", "\n        3 ", "there is no text Shop/npc_pack_title_3"},
        {"tables/BattlePassConfig", "\\n    1 ", "\n    9 ", "there is no sprite SpriteWorldMapAtlas[bp_banner_9]"},
    };
    // Make returns only from itself when it fails, so one run names all patterns that no longer
    // fit.
    for (auto& mistake : MISTAKES)
        Make(mistake);
    // Both variants have to go, since the one that remained would still give the boss a sound.
    // This removes only the links.
    for (auto* variant : {"_1", "_2"})
        fs::remove(folder + "/sounds/sfx_boss_3005" + variant + ".ogg");

    // One pass over the content serves the whole list, so messages can't be told apart by the
    // mistake that caused them.
    auto problems = Problems();
    // The folder and the line numbers may change, so both are cut off; a message without a line
    // number fits as well. Tables in a subfolder keep its name, as in "skills/Pray: ", and
    // messages about files outside of tables stay as they are.
    for (auto& problem : problems)  // ".../tables/StoryQuestConfig.txt:28: 13" as "StoryQuestConfig: 13"
        problem = std::regex_replace(problem, std::regex("^.*/tables/(.*)\\.txt[:0-9]*: "), "$1: ");
    // Each message is searched for as a part of a problem. Further problems are allowed here,
    // since a broken table can also upset the rules for other tables that refer to it.
    for (auto& mistake : MISTAKES)
        EXPECT_TRUE(
            std::ranges::any_of(problems, [&](auto& problem) { return problem.find(mistake.problem) != problem.npos; }))
            << mistake.problem;
    EXPECT_THAT(problems, testing::Contains("BossConfig: 3005: there is no sound sfx_boss_3005"));
    // A second effect of the last mistake in the list, which turns the 1 in BattlePassConfig into
    // 9: the banner for 9 has no sprite, and the season 1 that services/local.txt asks for has no
    // row.
    EXPECT_THAT(problems, testing::Contains("services/local.txt: there is no season 1 in BattlePassConfig"));
    // The full list is printed only after a failure, where it shows how a message reads now if its
    // wording has changed.
    if (HasFailure())
        for (auto& problem : problems)
            fmt::print("{}\n", problem);
}
