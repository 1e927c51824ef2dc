/*
 * Packs a tiny atlas into bytes, writes it to a temporary file and reads it back, once for the
 * description and once for the pixels. The fixture holds the path and removes the file after each
 * test. The second test begins with no file at all and goes on with files cut short, and each of
 * these must end in an AssetError.
 */
#include "tests/Common.h"

#include "engine/base/Files.h"
#include "engine/content/Assets.h"
#include "engine/drawing/AtlasFile.h"

namespace
{
struct AtlasFileTest : testing::Test
{
    std::string path = testing::TempDir() + "/test.atlas";
    ~AtlasFileTest() override { Files::Remove(path); }
};
}

TEST_F(AtlasFileTest, KeepsPicturesAndMakesTheirTwins)
{
    AtlasFile written{.hasWhite = true, .hasGrey = true, .width = 2, .height = 2, .pixelsPerUnit = 64};
    written.pictures = {
        {.key = "World[pub]",
         .size = {10, 20},
         .anchor = {5, -1.5f},
         .slices = {1, 2, 3, 4},
         .lights = {{1, 2}, {3, 4}},
         .scale = 1.534f,
         .frames = {{.x = 0, .y = 1, .width = 2, .height = 1, .offset = {4, 0.5f}, .extent = {1.3f, 0.65f}}},
         .shape = {"#.", "##"}},
        {.key = "World[nothing]"}};
    std::vector<uint8_t> rgba = {255, 0, 0, 255, 0, 255, 0, 128, 0, 0, 0, 0, 10, 20, 30, 40};
    Files::Write(path, written.Pack(rgba));

    AtlasFile read = AtlasFile::Read(path);
    std::string before, after;
    WriteFields(before, written, Fields::For::Content);
    WriteFields(after, read, Fields::For::Content);
    EXPECT_EQ(before, after);

    auto pixels = AtlasFile::ReadPixels(path);
    ASSERT_EQ(pixels.size(), rgba.size() * 3);
    // Rows are 2 pixels of 4 bytes, so pixel (1, 3) begins at byte (3 * 2 + 1) * 4 = 28.
    auto at = [&](int x, int y)
    { return std::vector(pixels.begin() + (y * 2 + x) * 4, pixels.begin() + (y * 2 + x) * 4 + 4); };
    EXPECT_EQ(std::vector(pixels.begin(), pixels.begin() + 16), rgba);
    // Pixel (1, 0) is green with alpha 128; its white twin keeps nothing but the alpha.
    EXPECT_EQ(at(1, read.WhiteOffset()), (std::vector<uint8_t>{255, 255, 255, 128}));
    auto grey = at(1, 1 + read.GreyOffset());
    EXPECT_EQ(grey[0], grey[1]);
    // Weighting 10, 20 and 30 by brightness gives about 18; their plain mean, 20, would fail here.
    EXPECT_NEAR(grey[0], 18, 1);
    EXPECT_EQ(grey[3], 40);
}

TEST_F(AtlasFileTest, TellsWhatIsBroken)
{
    EXPECT_THROW(AtlasFile::Read(path), AssetError);
    std::string whole = AtlasFile{.width = 8, .height = 8}.Pack(std::vector<uint8_t>(256, 7));
    for (size_t length : {size_t(3), size_t(30), whole.size() - 5})
    {
        Files::Write(path, whole.substr(0, length));
        EXPECT_THROW(AtlasFile::ReadPixels(path), AssetError) << length;
    }
}
