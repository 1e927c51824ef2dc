/*
 * Runs the bake-sounds program on a few tiny sources and checks both what it writes and what it
 * prints. The lambdas share folder, out and said: bake rewrites effects.json, runs the tool and
 * keeps its output in said, and made lists the sounds then present. The steps build on each other,
 * since the second bake is compared with the files left by the first.
 */
#include "tests/Common.h"

#include "engine/base/Files.h"

#include <filesystem>

namespace fs = std::filesystem;

// A small kit of sounds, made by the tool itself.
TEST(BakeSounds, MakesWhatChangedAndNamesWhatIsWrong)
{
    std::string folder = testing::TempDir() + "/bake-sounds-test", out = folder + "/out";
    fs::remove_all(folder);
    fs::create_directories(folder + "/content/sounds/music");
    std::string said;
    auto bake = [&](const std::string& effects)
    {
        Files::Write(
            folder + "/content/sounds/effects.json",
            R"({"groups": {"touch": -20, "music": -20}, "materials": {"wood": "1:1:1"}, "instruments": {}, "blocks":
                     {"tap": ["wood d=.05"]}, "effects": {)" +
                effects + "}}");
        // The tool is looked for beside the running test program, so both must be built into the
        // same folder.
        std::string tool = fs::read_symlink("/proc/self/exe").parent_path() / "bake-sounds", log = folder + "/log";
        int result = std::system(fmt::format("'{}' '{}' '{}' > '{}' 2>&1", tool, folder, out, log).c_str());
        said = Files::Read(log).value_or("");
        return result == 0;
    };
    auto made = [&]
    {
        std::vector<std::string> names;
        for (auto& path : Files::List(out, ".ogg"))
            names.push_back(fs::path(path).stem());
        return names;
    };
    Files::Write(folder + "/content/sounds/music/song.txt",
                 "tempo 240\nbeats 2\nplay A\nvoice drum tap\nchord C c4\nsection A\nchords C | C\ndrum x (x x) | %\n");
    std::string knock = R"("sfx_knock": ["touch v=2", "tap f=440/550"])",
                drop = R"("sfx_drop": ["touch", "sine d=.1"])";

    ASSERT_TRUE(bake(knock + "," + drop)) << said;
    EXPECT_EQ(made(), (std::vector<std::string>{"sfx_drop", "sfx_knock_1", "sfx_knock_2", "song"}));
    // The unchanged knock must keep this write time through the next bake, while leaving sfx_drop
    // out of the effects must delete its file.
    auto written = fs::last_write_time(out + "/sfx_knock_1.ogg");
    EXPECT_TRUE(bake(knock)) << said;
    EXPECT_EQ(made(), (std::vector<std::string>{"sfx_knock_1", "sfx_knock_2", "song"}));
    EXPECT_EQ(fs::last_write_time(out + "/sfx_knock_1.ogg"), written);

    EXPECT_FALSE(bake(R"("sfx_knock": ["touch", "tupp"])"));
    EXPECT_THAT(said, testing::HasSubstr("sfx_knock: no source \"tupp\""));
    Files::Write(folder + "/content/sounds/music/song.txt", "tempo 240\nsection A\nchords C\nflute c4\n");
    EXPECT_FALSE(bake(knock));
    EXPECT_THAT(said, testing::HasSubstr("song.txt:4: no voice is called \"flute\""));
    Files::Write(folder + "/content/sounds/music/song.txt",
                 "tempo 240\nplay A\nvoice drum tap\nsection A\nchords C\ndrum 1\n");
    EXPECT_FALSE(bake(knock));
    EXPECT_THAT(said, testing::HasSubstr("song.txt: no chord is called \"C\""));
    // A name without a value makes effects.json invalid JSON.
    EXPECT_FALSE(bake("\"sfx_knock\""));
    EXPECT_THAT(said, testing::HasSubstr("effects.json: "));
    fs::remove_all(folder);
}
