/*
 * Compares string keys in the game's source code with the loaded content, in both directions: keys
 * that the content lacks, and texts or quests that no code uses. Each test creates a Play first
 * and then lets KeysInCode add its findings to a list. The real sources must give none, and small
 * made-up sources or narrowed searches show that mistakes are found.
 */
#include "tools/check/KeysInCode.h"
#include "engine/base/Files.h"
#include "game/rules/TableRules.h"

#include "tests/Play.h"

TEST(KeysInCode, AreWordsOfTheContent)
{
    Play play;
    std::vector<std::string> problems;
    KeysInCode::Check(SourcePath("/game"), problems);
    EXPECT_THAT(problems, testing::IsEmpty());

    problems.clear();
    std::string code = Files::DataFolder() + "/game";
    Files::CreateFolder(code + "/skills");
    Files::Write(code + "/skills/Some.cpp", "#include \"no_such_file.h\"\n"
                                            "// Speaks of \"no_such_thing\".\n"
                                            "Show(\"stun_status_vfx\"); Show(\"stun_status\");\n"
                                            "Log(\"no_such sentence\"); Play(\"sfx_popup_positive\");\n"
                                            "Play(fmt::format(\"sfx_skill_{}\", name)); Play(\"sfx_skil_\" + name);\n"
                                            "Shot(id + \"_projectile\"); Shot(id + \"_projectil\");\n");
    KeysInCode::Check(code, problems);
    // The include, the comment and the string with a space are passed over. Parts of names count
    // too: sfx_skill_ passes as a beginning and _projectile as an ending, but their misspelt forms
    // don't.
    EXPECT_THAT(problems,
                testing::UnorderedElementsAre("game/skills/Some.cpp:3: the content has nothing called \"stun_status\"",
                                              "game/skills/Some.cpp:5: the content has nothing called \"sfx_skil_\"",
                                              "game/skills/Some.cpp:6: the content has nothing called \"_projectil\""));
}

TEST(KeysInCode, EveryTextIsShownSomewhere)
{
    Play play;
    std::vector<std::string> problems;
    TableRules::Check(problems);
    KeysInCode::CheckTexts(SourcePath(), problems);
    EXPECT_THAT(problems, testing::IsEmpty());

    // Without this entry nothing accounts for the hero's description, so it must become the single
    // problem in the list, which was empty until now.
    TableRules::ExpectedTexts.erase("Hero/1001_description");
    KeysInCode::CheckTexts(SourcePath(), problems);
    EXPECT_THAT(problems, testing::ElementsAre(testing::HasSubstr("nothing shows \"1001_description\"")));
}

TEST(KeysInCode, TextsHaveNoMorePlaceholdersThanTheCodeFills)
{
    Play play;
    std::string sources = Files::DataFolder() + "/sources";
    Files::CreateFolder(sources + "/game/core");
    Files::Write(sources + "/game/core/LocalizeKeys.h", "constexpr const char* CAPACITY = \"show_capacity\";\n");
    Files::Write(sources + "/game/Some.cpp", "Show(GetToastLocalized(LocalizeKeys::CAPACITY,\n"
                                             "    fmt::format(\"{} {}\", number, name)));\n"
                                             "Show(GetToastLocalized(\"hero_freed\", name, place));\n");
    std::vector<std::string> problems;
    KeysInCode::CheckTexts(sources, problems);
    // The nested format call joins number and name into one value, which fills {0} and leaves {1}
    // empty. The call for hero_freed passes two values and so raises no complaint.
    EXPECT_THAT(problems, testing::Contains(testing::EndsWith("the game has no value for {1} in \"show_capacity\"")));
    EXPECT_THAT(problems, testing::Not(testing::Contains(testing::HasSubstr("in \"hero_freed\""))));
}

TEST(KeysInCode, EveryQuestIsCountedSomewhere)
{
    Play play;
    std::vector<std::string> problems;
    KeysInCode::CheckQuests(SourcePath("/game"), problems);
    EXPECT_THAT(problems, testing::IsEmpty());

    // Searching only the screens leaves out the code that publishes KillEnemy, but Recruit is
    // still found there.
    KeysInCode::CheckQuests(SourcePath("/game/screens"), problems);
    EXPECT_THAT(problems, testing::Contains(testing::ContainsRegex("Quest.*:[0-9]+: no code publishes KillEnemy")));
    EXPECT_THAT(problems, testing::Not(testing::Contains(testing::HasSubstr("publishes Recruit"))));
}
