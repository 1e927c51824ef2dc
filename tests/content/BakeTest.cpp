/*
 * Bakes a small content folder with the real bake program and examines the atlases, texts and
 * messages that come out. The fixture lays down a minimal folder before each test. A test then
 * adds or breaks files with Put, runs Bake, and looks at the results through Find and Middle or at
 * the tool's output in said. Results stay on disk between the bakes of one test, which is how
 * rebuilding and deleting are checked.
 */
#include "tests/Common.h"

#include "engine/base/Files.h"
#include "engine/drawing/AtlasFile.h"

#include <filesystem>

namespace fs = std::filesystem;

namespace
{
// A tiny content folder, baked by the tool itself.
struct BakeTest : testing::Test
{
    std::string folder = testing::TempDir() + "/bake-test", content = folder + "/content", out = folder + "/out";
    std::string said;

    void SetUp() override
    {
        // This removes earlier results and the log too, so a test can call SetUp again for a fresh
        // start.
        fs::remove_all(folder);
        Put("art/figures/figures.json", "{}");
        Put("art/figures/motions.json", "{}");
        Put("art/covers/team.json", R"({"figures": {}, "motions": {}})");
        Put("art/world/moods.json", R"({"city": ["#111111"], "lava": ["#ff0000"]})");
        Put("art/world/ground/edge_mask_1.svg", Svg(8, 8, "", ""));
        Put("art/world/ground/edge_mask_2.svg", Svg(8, 8, "", ""));
        // The variant button_gold swaps the colour named by the button's data-tint, #00ff00, for
        // the gold tint #ffd166.
        Put("art/interface/variants.json",
            R"({"tints": {"gold": ["#ffd166"]}, "variants": {"widgets/button": {"button_gold": "gold"}}})");
        Put("art/interface/pictures.json", R"({"things": {}, "views": {}})");
        Put("art/interface/skills.json", "{}");
        Put("art/interface/composed.json", "{}");
        Put("art/interface/widgets/button.svg", Svg(20, 10, R"(data-slice="2 3 4 5" data-tint="#00ff00")",
                                                    R"(<rect width="20" height="10" fill="#00ff00"/>)"));
    }
    void TearDown() override { fs::remove_all(folder); }

    // Makes the parent folders first, because writing a file needs them. A failed ASSERT_TRUE only
    // leaves Put: the test is marked as failed, but its caller carries on.
    void Put(const std::string& path, const std::string& text)
    {
        fs::create_directories(fs::path(content + "/" + path).parent_path());
        ASSERT_TRUE(Files::Write(content + "/" + path, text));
    }
    static std::string Svg(int width, int height, const std::string& notes, const std::string& body)
    {
        return fmt::format(R"(<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 {} {}" {}>{}</svg>)", width, height,
                           notes, body);
    }
    // Gathers normal and error output in one log and returns true only for exit status 0. The
    // output lands in said either way, so a test can show it when a bake fails unexpectedly or
    // search it when a failure is wanted.
    bool Bake()
    {
        std::string bake = fs::read_symlink("/proc/self/exe").parent_path() / "bake", log = folder + "/log";
        int result = std::system(fmt::format("'{}' '{}' '{}' > '{}' 2>&1", bake, content, out, log).c_str());
        said = Files::Read(log).value_or("");
        return result == 0;
    }
    // Reads the atlas file afresh on each call, so it sees the latest bake. A missing key marks
    // the test as failed and gives an empty picture, which is why Middle checks for frames before
    // it takes the first.
    AtlasFile::Picture Find(const std::string& atlas, const std::string& key)
    {
        for (auto& picture : AtlasFile::Read(out + "/atlases/" + atlas + ".atlas").pictures)
            if (picture.key == key)
                return picture;
        ADD_FAILURE() << "no " << key;
        return {};
    }
    // The colour in the middle of a picture's first frame.
    std::string Middle(const std::string& atlas, const std::string& key)
    {
        auto picture = Find(atlas, key);
        if (picture.frames.empty())
            return "nothing";
        auto& frame = picture.frames[0];
        std::string path = out + "/atlases/" + atlas + ".atlas";
        auto pixels = AtlasFile::ReadPixels(path);
        // Pixels lie row by row with four bytes each. For a frame of 20 x 10 at (4, 6) in an atlas
        // 64 wide, the middle is (14, 11), and its colour begins at byte (11 * 64 + 14) * 4 =
        // 2872.
        auto* p =
            &pixels[size_t((frame.y + frame.height / 2) * AtlasFile::Read(path).width + frame.x + frame.width / 2) * 4];
        return fmt::format("#{:02x}{:02x}{:02x}{:02x}", p[0], p[1], p[2], p[3]);
    }
};
}

TEST_F(BakeTest, PicturesKeepTheirPlaceWhenTrimmed)
{
    // Two frames of 40 x 60. Each has a square, whose lower left corner is at (10, 20) of the frame.
    Put("art/world/props/lamp.svg", Svg(80, 60, R"(data-frames="2" data-anchor="20 50" data-light="15 30")",
                                        R"(<path d="M10 20h20v20h-20zM50 20h20v20h-20z" fill="#2b2140"/>)"));
    ASSERT_TRUE(Bake()) << said;
    for (std::string atlas : {"World_props", "World_props@2x"})
    {
        auto lamp = Find(atlas, "World[lamp]");
        EXPECT_EQ(lamp.size, (Vec2{40, 60}));
        // The drawing counts y from the top and the atlas from the bottom, so the anchor 20 50 in
        // a frame 60 high becomes (20, 60 - 50) = (20, 10). The light at 30 lies halfway up and
        // keeps its number.
        EXPECT_EQ(lamp.anchor, (Vec2{20, 10}));
        ASSERT_EQ(lamp.lights.size(), 1u);
        EXPECT_EQ(lamp.lights[0], (Vec2{15, 30}));
        ASSERT_EQ(lamp.frames.size(), 2u);
        for (auto& frame : lamp.frames)
        {
            // The baked picture has a transparent rim, and its edges may fall between pixels.
            EXPECT_NEAR(frame.offset.x, 10, 2 / lamp.scale);
            EXPECT_NEAR(frame.offset.y, 20, 2 / lamp.scale);
            EXPECT_NEAR(frame.extent.x, 20, 4 / lamp.scale);
            EXPECT_NEAR(float(frame.width) / frame.extent.x, lamp.scale, 0.05f);
        }
    }
    EXPECT_EQ(Middle("World_props", "World[lamp]"), "#2b2140ff");
}

TEST_F(BakeTest, VariantsAndMoodsChangeColours)
{
    // The wall is painted in #111111, the first colour of the mood city. The lava atlas must show
    // the first colour of lava in its place, #ff0000.
    Put("art/world/dungeon/dungeon_wall.svg", Svg(16, 16, "", R"(<rect width="16" height="16" fill="#111111"/>)"));
    ASSERT_TRUE(Bake()) << said;
    EXPECT_EQ(Middle("Interface", "Interface[button]"), "#00ff00ff");
    EXPECT_EQ(Middle("Interface", "Interface[button_gold]"), "#ffd166ff");
    EXPECT_EQ(Middle("World_dungeon_city", "World[dungeon_wall]"), "#111111ff");
    EXPECT_EQ(Middle("World_dungeon_lava", "World_lava[dungeon_wall]"), "#ff0000ff");

    auto button = Find("Interface", "Interface[button]");
    EXPECT_EQ(button.slices, (std::vector<float>{2, 3, 4, 5}));
    EXPECT_EQ(button.frames.at(0).extent, (Vec2{20, 10}));  // nine-slices are never trimmed
}

TEST_F(BakeTest, MakesAgainOnlyWhatChanged)
{
    Put("art/world/props/stump.svg", Svg(16, 16, "", R"(<rect width="16" height="16" fill="#111111"/>)"));
    Put("texts/English/General.txt", "home Home");
    ASSERT_TRUE(Bake()) << said;
    auto written = [&](const std::string& path) { return fs::last_write_time(out + "/" + path); };
    auto stump = written("atlases/World_props.atlas"), button = written("atlases/Interface.atlas");

    ASSERT_TRUE(Bake()) << said;
    EXPECT_EQ(said, "");
    Put("art/world/props/stump.svg", Svg(16, 16, "", R"(<rect width="16" height="16" fill="#222222"/>)"));
    Put("texts/English/General.txt", "home Hearth");
    ASSERT_TRUE(Bake()) << said;
    EXPECT_NE(written("atlases/World_props.atlas"), stump);
    EXPECT_EQ(written("atlases/Interface.atlas"), button);
    EXPECT_EQ(Files::Read(out + "/texts/English/General.txt"), "home Hearth");

    // This file has no source in content. Clearing away results whose sources are gone must spare
    // it, while the atlas of props goes because the stump was its only picture.
    Files::Write(out + "/sounds.ogg", "made by others");
    fs::remove(content + "/art/world/props/stump.svg");
    fs::remove(content + "/texts/English/General.txt");
    ASSERT_TRUE(Bake()) << said;
    EXPECT_FALSE(Files::Exists(out + "/atlases/World_props.atlas"));
    EXPECT_FALSE(Files::Exists(out + "/texts/English/General.txt"));
    EXPECT_TRUE(Files::Exists(out + "/sounds.ogg"));
}

TEST_F(BakeTest, NamesTheFileThatIsBroken)
{
    struct
    {
        const char *path, *text, *expected;
    } cases[] = {
        {"art/world/props/stump.svg", "<svg viewBox=\"0 0 8 8\"><path d=\"M0 0\"</svg>", "stump"},
        {"art/world/props/stump.svg", "<svg><path/></svg>", "stump.svg: the root element needs a viewBox"},
        {"art/world/props/stump.svg", "", "stump.svg"},
        // Another picture has this name already.
        {"art/world/fog/lamp.svg", "<svg viewBox=\"0 0 8 8\"></svg>", "lamp.svg"},
        {"art/world/props/stump.svg", "<svg viewBox=\"0 0 8 8\">\n<g>\n</svg>", "stump.svg: on line 3"},
        {"art/interface/skills.json", "{", "skills.json"},
        {"art/figures/figures.json", R"({"a": {"like": "b"}, "b": {"like": "a"}})", "is like itself"},
        {"art/interface/skills.json", R"({"active": {"Slam": ["gold"]}})", "skill_active"},
        {"art/world/props/stump.svg", "<svg viewBox=\"0 0 8 8\"><path fill=\"#7fb06\"/></svg>",
         "stump.svg: \"#7fb06\" is no colour"},
        {"art/interface/pictures.json", R"({"things": {"Icon[pub]": "pubb"}, "views": {}})",
         "pictures.json: Icon[pub]: there is no picture or figure \"pubb\""},
        {"art/figures/figures.json", R"({"a": {"like": "b"}})", "the figure a is like b, which is missing"},
        {"art/covers/woods.svg", "<svg viewBox=\"0 0 8 8\"><put thing=\"tree\" at=\"1,2\"/></svg>",
         "woods.svg: there is no picture \"tree\""},
    };
    for (auto& c : cases)
    {
        // Without this, the broken file of the case before would still be there and could cause
        // the failure instead.
        SetUp();
        // This lamp is the picture whose name the lamp in the fog folder takes a second time.
        Put("art/world/props/lamp.svg", Svg(8, 8, "", ""));
        Put(c.path, c.text);
        EXPECT_FALSE(Bake()) << c.text;
        EXPECT_THAT(said, testing::HasSubstr(c.expected));
    }
}
