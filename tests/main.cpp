#include "tests/Common.h"

#include "engine/base/Clock.h"

#include <filesystem>

int main(int argc, char** argv)
{
    // Each run has a folder of its own, because several may go on at the same time. Tests that start this program again
    // share it.
    std::string folder = std::filesystem::temp_directory_path() / "lantern-vale-tests-XXXXXX";
    bool isOwn = !std::getenv("TEST_TMPDIR") && mkdtemp(folder.data());
    if (isOwn)
        setenv("TEST_TMPDIR", folder.c_str(), 1);

    Clock::CountFrom(Clock::MORNING);

    testing::InitGoogleTest(&argc, argv);
    int result = RUN_ALL_TESTS();
    if (std::error_code error; isOwn)
        std::filesystem::remove_all(folder, error);
    return result;
}
