/*
 * Writes a small set of texts in two languages to a temporary folder and checks how they are
 * looked up, filled in, switched and compared. SetUp puts the files in place, turns Files to them,
 * reloads and selects the first language, in this order, since loading needs both files and
 * folders. Tests that rewrite a file call Reload before they ask again, while Check is called
 * straight after the writing. TearDown brings back the former folders and loads once more.
 */
#include "engine/content/Localization.h"
#include "engine/base/Files.h"

#include "tests/Common.h"

#include <filesystem>

namespace
{
struct LocalizationTest : testing::Test
{
    std::string folder = testing::TempDir() + "localization";
    // Read before SetUp changes the folders, so that TearDown can restore them.
    std::string oldData = Files::DataFolder(), oldContent = Files::ContentFolder();

    void Write(const std::string& path, const std::string& text)
    {
        // The part before the slash is the language's folder: \"English/General.txt\" needs
        // texts/English.
        Files::CreateFolder(folder + "/texts/" + path.substr(0, path.find('/')));
        ASSERT_TRUE(Files::Write(folder + "/texts/" + path, text));
    }
    void SetUp() override
    {
        Write("English/General.txt", "# a comment\nhome  Home sweet home\nlines One\\ntwo\nfight {0} hits {1}\n");
        // The French fight names {1} before {0}, which shows that values go by number and not by
        // position.
        Write("French/General.txt", "home Chez soi\nlines Un\\ndeux\nfight {1} frappé par {0}\n");
        ASSERT_TRUE(Files::Write(folder + "/texts/languages.txt", "en English\nfr French Français\n"));
        Files::SetFolders(folder, folder);
        Localization::Reload();
        Localization::Select(0);
        // Takes away errors counted so far, so that a test sees just its own.
        Log::TakeErrorCount();
    }
    void TearDown() override
    {
        std::filesystem::remove_all(folder);
        Files::SetFolders(oldData, oldContent);
        Localization::Reload();
    }
};
}

TEST_F(LocalizationTest, TextsFollowTheLanguage)
{
    EXPECT_EQ(Localization::Languages()[0].displayName, "English");
    // The third word in languages.txt is the language's name for itself and goes into brackets;
    // English has none.
    EXPECT_EQ(Localization::Languages()[1].displayName, "French (Français)");
    LocalizedText text("General", "home"), plain("18/30");
    EXPECT_EQ(text.Get(), "Home sweet home");
    EXPECT_EQ(Localization::Text("General", "fight", {"Ivy", "Wick"}), "Ivy hits Wick");

    int changes = 0;
    Listening listening = Localization::Changed().Add([&] { changes++; });
    Localization::Select(1);
    EXPECT_EQ(changes, 1);
    // The same object answers in the new language, so it must look up its entry again after a
    // change.
    EXPECT_EQ(text.Get(), "Chez soi");
    EXPECT_EQ(plain.Get(), "18/30");
    // Ivy is {0} and Wick is {1}; the French pattern turns them round.
    EXPECT_EQ(Localization::Text("General", "fight", {"Ivy", "Wick"}), "Wick frappé par Ivy");
    EXPECT_EQ(Localization::Text("General", "lines"), "Un\ndeux");
}

TEST_F(LocalizationTest, AMissingTextShowsItsKeyAndIsLoggedOnce)
{
    EXPECT_EQ(Localization::Text("General", "nowhere"), "nowhere");
    EXPECT_EQ(Localization::Text("General", "nowhere"), "nowhere");
    // Asked for twice, but one error.
    EXPECT_EQ(Log::TakeErrorCount(), 1);
}

TEST_F(LocalizationTest, APlaceholderWithoutAValueIsLogged)
{
    // The pattern also wants {1}, which gets no value.
    Localization::Text("General", "fight", {"Ivy"});
    EXPECT_EQ(Log::TakeErrorCount(), 1);
}

TEST_F(LocalizationTest, ContentNamesAnEntryOrWritesAPlainText)
{
    // Feeds a written value straight to the field reader, as content would, and returns the text
    // that results.
    auto read = [](const char* written)
    {
        LocalizedText text;
        Fields f = Fields::Reader({}, Fields::For::Content);
        FieldType<LocalizedText>::Read(written, text, f);
        return text.Get();
    };
    EXPECT_EQ(read("General/home"), "Home sweet home");
    EXPECT_EQ(read("and/or"), "and/or");
    // A slash alone does not make a reference: there is no list \"and\", so \"and/or\" stays
    // plain. General does exist, so an unknown key in it counts as a mistake.
    EXPECT_THROW(read("General/hose"), FieldError);
}

TEST_F(LocalizationTest, WhatIsNotTranslatedYetIsSaidInTheFirstLanguage)
{
    Write("English/Toast.txt", "full No more room\n");
    // The new file drops lines and fight, and no French Toast exists, so both a missing entry and
    // a missing file fall back to English.
    Write("French/General.txt", "home Chez soi\n");
    Localization::Reload();
    Localization::Select(1);
    EXPECT_EQ(Localization::Text("General", "home"), "Chez soi");
    EXPECT_EQ(Localization::Text("General", "lines"), "One\ntwo");
    EXPECT_EQ(Localization::Text("Toast", "full"), "No more room");
}

TEST_F(LocalizationTest, CheckFindsWhatDiffersBetweenLanguages)
{
    std::vector<std::string> problems;
    Files::CreateFolder(folder + "/texts/German");  // stays behind when a language is taken away
    Localization::Check(problems);
    EXPECT_THAT(problems, testing::IsEmpty());

    // Four differences from the English file: lines twice, home with a placeholder, fight left out
    // and chat added.
    Write("French/General.txt", "home Chez {0}\nlines Un\nlines Deux\nchat Miaou\n");
    Localization::Check(problems);
    EXPECT_THAT(problems, testing::UnorderedElementsAre(testing::HasSubstr("\"lines\" stands twice"),
                                                        testing::HasSubstr("\"home\" has other placeholders"),
                                                        testing::HasSubstr("French/General.txt: \"fight\" is missing"),
                                                        testing::HasSubstr("\"chat\" is not in the first")));

    // The four problems from before would otherwise still be in the list.
    problems.clear();
    Write("English/General.txt",
          "red <color=red>Red</color>\nrot <color=rot>Rot</color>\nopen <color=red>Red\nfat <b>Fat</b>\n");
    Write("French/General.txt",
          "red <color=red>Rouge</color>\nrot <color=rot>R</color>\nopen <color=red>Rouge\nfat <b>G</b>\n");
    // Both languages make the same three mistakes, an unknown colour, an unclosed tag and a tag
    // that is not allowed, yet three problems are expected and not six. The entry red shows the
    // form that passes.
    Localization::Check(problems);
    EXPECT_THAT(problems,
                testing::UnorderedElementsAre(testing::HasSubstr("\"rot\" has a placeholder, tag or colour"),
                                              testing::HasSubstr("\"open\" has a placeholder"),
                                              testing::HasSubstr("General.txt:4: \"fat\" has a placeholder")));
}
