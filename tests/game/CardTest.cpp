/*
 * Starts the game as separate headless processes, twice for each of three scenes with the same
 * seed, size and number of frames, once with the OpenGL option and once without. Both write a
 * screenshot and a log to the temporary folder, under names that each scene reuses. The pictures
 * are then compared value by value, with small rounding differences allowed.
 */
#include "tests/Common.h"

#include "engine/base/Files.h"

#include <png.h>

#include <cstdlib>
#include <filesystem>
#include <future>

namespace
{
struct Picture
{
    unsigned width = 0, height = 0;
    std::vector<uint8_t> rgba;
};

// A file that can't be opened as PNG gives a picture of width 0, which the test refuses before it
// compares anything.
Picture Read(const std::string& path)
{
    png_image png{.version = PNG_IMAGE_VERSION};
    if (!png_image_begin_read_from_file(&png, path.c_str()))
        return {};
    // PNG_IMAGE_SIZE depends on the format, so it must be set before the buffer is measured: four
    // bytes for each pixel.
    png.format = PNG_FORMAT_RGBA;
    Picture picture{png.width, png.height, std::vector<uint8_t>(PNG_IMAGE_SIZE(png))};
    png_image_finish_read(&png, nullptr, picture.rgba.data(), 0, nullptr);
    return picture;
}
}

// The same moments of places, windows and fights, once by OpenGL and once by the processor.
TEST(Card, DrawsTheSameAsTheProcessor)
{
    struct Moment
    {
        const char *scene, *size;
        int frames;
    };
    std::string folder = testing::TempDir();
    std::string game = std::filesystem::read_symlink("/proc/self/exe").parent_path() / "lantern-vale";
    auto play = [&](const Moment& moment, const char* how, const std::string& picture)
    {
        // Memory that graphics drivers keep for good is no leak of ours.
        return std::system(fmt::format("ASAN_OPTIONS=detect_leaks=0 '{}' --headless {} --seed 3 --scene {} --size {} "
                                       "--frames {} --screenshot '{}' >'{}' 2>&1",
                                       game, how, moment.scene, moment.size, moment.frames, picture, picture + ".log")
                               .c_str());
    };
    for (auto& moment : {Moment{"Land", "1280x720", 90}, {"Gallery", "1000x800", 30}, {"Arena", "1720x720", 200}})
    {
        std::string byCard = folder + "/card.png", byProcessor = folder + "/processor.png";
        auto other = std::async(std::launch::async, play, moment, "", byProcessor);
        int result = play(moment, "--opengl", byCard);
        ASSERT_EQ(other.get(), 0) << moment.scene;
        // Only a failed run whose log holds this message is skipped; other failures end at the
        // assertion below.
        if (auto log = Files::Read(byCard + ".log"); result != 0 && log && log->find("OpenGL can't") != log->npos)
            GTEST_SKIP() << *log;
        ASSERT_EQ(result, 0) << moment.scene;

        Picture a = Read(byCard), b = Read(byProcessor);
        ASSERT_TRUE(a.width > 0 && a.width == b.width && a.height == b.height) << moment.scene;
        double sum = 0;
        int others = 0;  // values that differ clearly, as where an edge lies half a pixel elsewhere
        for (size_t i = 0; i < a.rgba.size(); i++)
        {
            int difference = std::abs(a.rgba[i] - b.rgba[i]);
            sum += difference;
            others += difference > 24;
        }
        EXPECT_LT(sum / double(a.rgba.size()), 1) << moment.scene;  // on arm64 the imitated card rounds down
        // At 1280x720 there are 3,686,400 values, so at most 368 may differ by more than 24.
        EXPECT_LT(double(others) / double(a.rgba.size()), 0.0001) << moment.scene;
    }
}
