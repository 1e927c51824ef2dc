/*
 * Checks the game's built content for mistakes, and checks that the content checker finds mistakes
 * planted on purpose. The fixture points the engine at one content folder at a time: the real one
 * to begin with, and a copy for the cases that break a file. Most checks run ContentCheck inside
 * the test, but those on figures start the content-check program on the copy. The last test
 * compares names built from the game's enums with the pictures in the baked atlases.
 */
#include "tests/Common.h"

#include "engine/Register.h"
#include "engine/base/Files.h"
#include "engine/content/ContentCheck.h"
#include "engine/content/Localization.h"
#include "engine/content/Templates.h"
#include "engine/drawing/AtlasFile.h"
#include "game/Register.h"
#include "game/config/BuildingType.h"
#include "game/config/MiningTables.h"
#include "game/config/PlayerTables.h"
#include "game/config/SkillType.h"
#include "game/core/ChallengeType.h"
#include "game/core/HeroGroupType.h"
#include "game/core/RarityType.h"
#include "game/core/ResourceData.h"
#include "game/core/StringExtensions.h"
#include "game/modes/ModeConstant.h"
#include "game/player/SkillTreeConstant.h"

#include <filesystem>

namespace fs = std::filesystem;

namespace
{
const std::string CONTENT = SourcePath("/build/content");

// Runs on the game's content, or on a copy in which single files can be broken.
class ContentTest : public testing::Test
{
protected:
    // Both folders are noted when the fixture is constructed, before SetUp switches to the game's
    // content, so that TearDown can return to the earlier one.
    std::string oldData = Files::DataFolder(), oldContent = Files::ContentFolder();
    std::string copy = testing::TempDir() + "/content-copy";

    void SetUp() override
    {
        RegisterEngine();
        RegisterGame();
        Use(CONTENT);
    }
    void TearDown() override
    {
        // The switch comes before the reload, so that templates are read from the restored folder,
        // and before the copy is deleted, so that the engine no longer points into it.
        Use(oldContent);
        Templates::Reload();
        fs::remove_all(copy);
    }
    // Changes the content folder and leaves the data folder as it was. Texts are reloaded at once,
    // so that they belong to the new folder.
    void Use(const std::string& folder)
    {
        Files::SetFolders(oldData, folder);
        Localization::Reload();
    }
    // Large baked folders are linked, not copied.
    void CopyContent()
    {
        // An earlier copy holds links to the baked folders. remove_all deletes a link itself and
        // not what it points to, so the real atlases, sounds and fonts survive.
        fs::remove_all(copy);
        fs::create_directories(copy);
        for (auto& entry : fs::directory_iterator(CONTENT))
            if (std::string name = entry.path().filename(); name == "atlases" || name == "sounds" || name == "fonts")
                fs::create_directory_symlink(entry.path(), copy + "/" + name);
            else
                fs::copy(entry.path(), copy + "/" + name, fs::copy_options::recursive);
    }
};
}

TEST_F(ContentTest, HasNoMistakes)
{
    EXPECT_THAT(ContentCheck::Run(), testing::IsEmpty());
}

TEST_F(ContentTest, MistakesAreReportedWithTheirPlace)
{
    struct
    {
        const char *path, *text, *problem;
    } cases[] = {
        {"templates/broken.txt", "object broken_test\n    Image sprit=Interface[panel]\n",
         "content/templates/broken.txt:2: Image has no field \"sprit\""},
        {"templates/broken.txt", "object broken_test\n    Imago\n",
         "content/templates/broken.txt:2: no component \"Imago\""},
        {"templates/broken.txt", "object broken_test\n    use broken_part\n",
         "content/templates/broken.txt:2: no template \"broken_part\""},
        {"templates/broken.txt", "object broken_test\n    Image sprite=Interface[panell]\n",
         "content/templates/broken.txt:2: sprite: there is no asset \"Interface[panell]\""},
        {"templates/broken.txt", "object broken_test\n    Label text=General/no_such_text\n", "no_such_text"},
        {"templates/broken.txt", "object broken_test\n    Label text=Genral/settings\n",
         "content/templates/broken.txt:2: text: there are no texts \"Genral\""},
        {"templates/broken.txt", "object broken_test\n    Scatter kinds=(bush_1, bushh_2)\n",
         "content/templates/broken.txt:2: kinds: there is no template \"bushh_2\""},
        {"templates/broken.txt", "object broken_test at=(1, 2\n",
         "content/templates/broken.txt:2: a list is not closed"},
        {"templates/broken.txt", "object broken_test\n    AudioSource clip=sfx_no_such_sound\n",
         "content/templates/broken.txt:2: clip: there is no asset \"sfx_no_such_sound\""},
        {"templates/broken.txt", "object broken_test\n    MusicPlace music=no_such_piece\n",
         "content/templates/broken.txt:2: there is no sound \"no_such_piece\""},
        {"templates/broken.txt", "use ui_button broken_test\n    WindowButton window=prefab_modal_nowhere\n",
         "content/templates/broken.txt:2: there is no window \"prefab_modal_nowhere\""},
        {"templates/broken.txt", "object broken_test\n    WindowButton window=prefab_modal_setting\n",
         "content/templates/broken.txt:2: WindowButton stands on no button"},
        {"templates/broken.txt",
         "object broken_test\n    TimeRemainElement timeRemainText=text\n    object price\n"
         "        TimeRemainElement timeRemainText=text\n        object text\n            Label\n",
         "content/templates/broken.txt:4: timeRemainText=text belongs to \"broken_test\" already"},
        {"scenes/broken.txt", "object broken\n    Image color=#12\n", "content/scenes/broken.txt:2: color"},
        {"animations/broken.txt", "broken nonsense=1\n", "content/animations/broken.txt:1"},
        {"texts/French/General.txt", "", "General"},
        {"services/local.txt", "seasons:  firstDay days dataIds\n    2024-02-30 56 1\n",
         "content/services/local.txt:2: firstDay: a day like 2024-01-31 expected, found \"2024-02-30\""},
    };
    for (auto& c : cases)
    {
        // A new copy for each case undoes the mistake of the case before.
        CopyContent();
        fs::create_directories(fs::path(copy + "/" + c.path).parent_path());
        ASSERT_TRUE(Files::Write(copy + "/" + c.path, c.text));
        Use(copy);
        // One message with the expected words is enough, since a single broken file may cause
        // others as well.
        EXPECT_THAT(ContentCheck::Run(), testing::Contains(testing::HasSubstr(c.problem))) << c.text;
    }
}

// Figures are read only once in a run, so each case starts the tool anew.
TEST_F(ContentTest, FiguresInACircleAreMistakesToo)
{
    CopyContent();
    // Changes one figure file in the copy, runs the checker on that copy and returns what it
    // printed. The checker must also end with a status other than 0, or the test fails.
    auto said = [&](const std::string& file, const std::function<void(Json&)>& change)
    {
        std::string path = copy + "/figures/" + file, log = copy + "/log";
        auto before = Files::Read(path);
        Json json = ParseJson(*before);
        change(json);
        Files::Write(path, json.dump());
        std::string tool = fs::read_symlink("/proc/self/exe").parent_path() / "content-check";
        std::string leaks = "ASAN_OPTIONS=detect_leaks=0";  // ignores memory that graphics drivers never release
        EXPECT_NE(std::system(fmt::format("{} '{}' '{}' > '{}' 2>&1", leaks, tool, copy, log).c_str()), 0);
        // The original text goes back, so the next call starts from an unbroken copy and reports
        // only its own change.
        Files::Write(path, *before);
        return Files::Read(log).value_or("");
    };
    // This is the shortest circle, a figure that refers to itself.
    EXPECT_THAT(said("figures.json", [](Json& figures) { figures["1001"]["like"] = "1001"; }),
                testing::HasSubstr("the figure 1001 is like itself"));
    EXPECT_THAT(said("motions.json",
                     [](Json& bodies)
                     {
                         auto& slots = bodies["humanoid"]["slots"];
                         // A slot has its own name first and the slot it hangs on second. With
                         // slots named arm and hand, these two lines hang arm on hand and hand on
                         // arm, which closes the circle.
                         slots[0][1] = slots[1][0];
                         slots[1][1] = slots[0][0];
                     }),
                testing::HasSubstr("of a figure hangs on itself"));
}

// These names are put together while the game runs, so no content file mentions them.
TEST_F(ContentTest, HasPicturesForAllThatTheGameNames)
{
    std::set<std::string> known;
    // Pictures without frames are passed over, so a key that exists but has nothing to draw counts
    // as missing.
    for (auto& path : Files::List(CONTENT + "/atlases", ".atlas"))
        for (auto& picture : AtlasFile::Read(path).pictures)
            if (!picture.frames.empty())
                known.insert(picture.key);

    std::vector<std::string> missing;
    // Collects missing keys instead of failing at the first, so one run lists them all. The atlas
    // SpriteDungeonScrollAtlas and the name difficulty_1 are looked up as
    // SpriteDungeonScrollAtlas[difficulty_1].
    auto want = [&](std::string_view atlas, const std::string& name)
    {
        if (std::string key = fmt::format("{}[{}]", atlas, name); !known.contains(key))
            missing.push_back(key);
    };
    for (auto type : AllOf<ResourceType>())
        want("SpriteIconAtlas", ToText(type));
    for (auto type : AllOf<RarityType>())
        want("SpriteHeroAtlas", ToText(type));
    for (auto type : AllOf<HeroGroupType>())
        want("SpriteHeroAtlas", ToText(type));
    // The value None needs no picture, so it is skipped here and in two of the loops below.
    for (auto type : AllOf<SkillType>())
        if (type != SkillType::None)
            want("SpriteIconSkillHeroAtlas", ToText(type));
    for (auto type : AllOf<SkillTreeSystemType>())
        if (type != SkillTreeSystemType::None)
            want("SkillTreeAtlas", Constant::GetSkillTreeSecondBranchIcon(SkillTreeBranchType::SecondBranch, type));
    for (auto type : AllOf<UpgradeMiningType>())
        if (type != UpgradeMiningType::None)
            want("SpriteBuildingItemAtlas", ToText(type));
    for (auto type : AllOf<TowerTrialChallengeModeType>())
        want("SpriteChallengeAtlas", ToText(type));
    // The enum's number is part of the picture's name, so renumbering its values calls for
    // renaming pictures.
    for (auto type : AllOf<DungeonScrollCombatPowerDifficultyType>())
        want("SpriteDungeonScrollAtlas", fmt::format("difficulty_{}", int(type)));
    // These types are listed by hand and not taken from AllOf, so a new building is checked only
    // once it is added here.
    for (auto type : {BuildingType::GuardianStatue, BuildingType::Pub, BuildingType::TrainingGround,
                      BuildingType::RequestBoard, BuildingType::GoldMine, BuildingType::WoodCamp,
                      BuildingType::EmeraldMine, BuildingType::DungeonPortal, BuildingType::TeleportationPortal,
                      BuildingType::StorageFirst, BuildingType::StorageSecond, BuildingType::StorageThird})
        want("SpriteBuildingAtlas", StringExtensions::ToSnakeCase(type));
    // The two digits stand side by side, from 11 to 73, which makes 7 * 3 = 21 names.
    for (int equipment = 1; equipment <= 7; equipment++)
        for (int set = 1; set <= 3; set++)
            want("SpriteEquipmentIconAtlas", fmt::format("{}{}", equipment, set));
    EXPECT_THAT(missing, testing::IsEmpty());
}
