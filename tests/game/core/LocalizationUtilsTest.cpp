/*
 * Checks the texts of the game against the code that asks for them, using the real tables from the
 * source tree. The fixture points the file folders there and loads the texts before each test,
 * then puts back what was set before. Some tests call LocalizationUtils and compare single
 * results; others go through whole enums and the key header to find names that have no text.
 * Errors in the log are counted too, since a bad table entry is reported there.
 */
#include "game/core/LocalizationUtils.h"
#include "game/config/BuildingType.h"
#include "game/config/PlayerTables.h"
#include "game/config/SkillType.h"
#include "game/core/GameActionType.h"
#include "game/core/LocalizeKeys.h"

#include "engine/base/Files.h"
#include "game/player/FeatureUnlockedType.h"

#include "tests/Common.h"

#include <filesystem>
#include <regex>

namespace
{
struct LocalizationUtilsTest : testing::Test
{
    // The folders are shared by the whole program, so they are kept here and restored after each
    // test.
    std::string oldData = Files::DataFolder(), oldContent = Files::ContentFolder();

    void SetUp() override
    {
        Files::SetFolders("", SourcePath("/content"));
        // The folders must be set first, for the reload reads from them.
        Localization::Reload();
        Localization::Select(0);
        // Drops errors counted earlier, so that a test sees only its own.
        Log::TakeErrorCount();
    }
    void TearDown() override
    {
        Localization::Select(0);
        Files::SetFolders(oldData, oldContent);
        Localization::Reload();
    }
};
}

TEST_F(LocalizationUtilsTest, StartsInThePlayersLanguageElseTheSystemsElseEnglish)
{
    struct
    {
        const char *selected, *system, *expected;
    } cases[] = {
        {"French (Français)", "English", "fr"},
        {"French", "English", "fr"},
        {"", "French", "fr"},
        {"Klingon", "French", "fr"},
        {"", "Vietnamese", "en"},
        {"", "", "en"},
    };
    for (auto& c : cases)
    {
        // Starts from a language other than the expected one, so a call that changes nothing can't
        // pass.
        Localization::Select(c.expected == std::string("fr") ? 0 : 1);
        LocalizationUtils::InitSelectedLocale(c.selected, c.system);
        EXPECT_EQ(Localization::Selected().code, c.expected) << c.selected << ", " << c.system;
    }
}

TEST_F(LocalizationUtilsTest, QuestsNameTheirTargets)
{
    using enum GameActionType;
    auto general = LocalizationUtils::GetGeneralLocalized;
    struct
    {
        GameActionType type;
        const char* target;
        std::string named;
    } cases[] = {
        {KillEnemy, "2005", LocalizationUtils::GetEnemyLocalized("2005")},
        {GatherResource, "wood", "30 " + LocalizationUtils::GetResourceLocalized(ResourceType::Wood, 0)},
        {SaveHero, "1002", "Alder"},
        {ConstructBuilding, "GuardianStatue", LocalizationUtils::GetEntityLocalized("guardian_statue")},
        {Hunt, "2999", general("enemy")},
        {Hunt, "3000", general("boss")},
        {Hunt, "1999", general("boss")},
        {ConstructTeleportation, "2_2", LocalizationUtils::GetEntityLocalized("teleportation_portal")},
        {EarnResource, "Gold", "30"},
    };
    for (auto& c : cases)
        EXPECT_THAT(LocalizationUtils::GetQuestDescription(c.type, c.target, 30), testing::HasSubstr(c.named))
            << ToText(c.type);
    // Taking the count also resets it, so the two errors expected below come from the two bad
    // targets alone.
    EXPECT_EQ(Log::TakeErrorCount(), 0);

    // A mistake in a table must only cost an error in the log, not a window.
    LocalizationUtils::GetQuestDescription(GatherResource, "Gravel", 1);
    LocalizationUtils::GetQuestDescription(Hunt, "slimes", 1);
    EXPECT_EQ(Log::TakeErrorCount(), 2);
}

TEST_F(LocalizationUtilsTest, FragmentsBearTheirHerosName)
{
    // For fragments the second argument is the number of the hero, whose name stands in for that
    // of the resource. They have no description, which is why the check of all texts below leaves
    // theirs out.
    EXPECT_EQ(LocalizationUtils::GetResourceLocalized(ResourceType::HeroFragment, 1005), "Linnet");
    EXPECT_EQ(LocalizationUtils::GetResourceDescriptionLocalized(ResourceType::HeroFragment, 1005), "");
    EXPECT_EQ(LocalizationUtils::GetResourceLocalizedForQuest(ResourceType::Gold), "");
    EXPECT_EQ(LocalizationUtils::ToLocalized("General", ""), "");
}

TEST_F(LocalizationUtilsTest, EveryLanguageSaysTheSameThings)
{
    std::vector<std::string> problems;
    Localization::Check(problems);
    // The matcher prints the whole list when it fails, so one run shows each problem that was
    // found.
    EXPECT_THAT(problems, testing::IsEmpty());
}

TEST_F(LocalizationUtilsTest, WhatTheGameNamesHasAText)
{
    // Keys in the code may belong to any table; only their callers know to which.
    std::string keys = *Files::Read(SourcePath("/game/core/LocalizeKeys.h"));
    // Finds constants by their spelling in the header, so a new key is checked without being
    // listed here. Only keys of lower-case letters and underscores, with the semicolon right after
    // the quote, are matched.
    std::regex constant("= \"([a-z_]+)\";");
    for (std::sregex_iterator match(keys.begin(), keys.end(), constant), end; match != end; ++match)
    {
        std::string key = (*match)[1];
        // A table is named after its file without folder and ending, as Stats for Stats.txt.
        auto has = [&](auto& path) { return Localization::Has(std::filesystem::path(path).stem().string(), key); };
        EXPECT_TRUE(std::ranges::any_of(Files::List(SourcePath("/content/texts/English"), ".txt"), has)) << key;
    }

    auto expect = [](const char* table, const std::string& key)
    { EXPECT_TRUE(Localization::Has(table, key)) << table << "/" << key; };
    // From here on the keys are built from enum values, so a value added to one of these enums
    // fails the test until its text exists.
    for (auto type : AllOf<ResourceType>())
    {
        expect("Resource", LocalizeKeys::GetResourceNameKey(type));
        if (type != ResourceType::HeroFragment)
        {
            expect("Resource", LocalizeKeys::GetResourceDescriptionKey(type));
            // The description is expected under two keys: the one from LocalizeKeys and the one
            // made from the name's key.
            expect("Resource", LocalizeKeys::GetResourceNameKey(type) + "_description");
        }
    }
    // None stands for no stat and has no text; the loops below skip it likewise.
    for (auto stat : AllOf<StatType>())
        if (stat != StatType::None)
        {
            expect("Stats", StringExtensions::ToSnakeCase(stat));
            expect("Stats", LocalizeKeys::GetEntityStatKey(stat));
        }
    for (auto type : AllOf<SkillTreeSystemType>())
        if (type != SkillTreeSystemType::None)
        {
            expect("Stats", LocalizeKeys::GetSkillTreeNameKey(type));
            expect("Stats", LocalizeKeys::GetSkillTreeDesKey(type));
        }
    for (auto building : AllOf<BuildingType>())
        expect("Entity", StringExtensions::ToSnakeCase(building));
    for (auto feature : AllOf<FeatureUnlockedType>())
        expect("Entity", StringExtensions::ToSnakeCase(feature) + "_description");
    for (auto skill : AllOf<SkillType>())
        if (skill != SkillType::None)
            expect("Skills", StringExtensions::ToSnakeCase(skill));
    for (auto quest : AllOf<GameActionType>())
        if (quest != GameActionType::None && quest != GameActionType::UpdatePlayerPowerUI)
            expect("Quest", LocalizeKeys::GetQuestKey(quest));
}
