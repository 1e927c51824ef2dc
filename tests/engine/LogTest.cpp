/*
 * Logs the same errors many times and checks that the listener hears them at the 1st, 10th and
 * 100th time, while the error count misses none.
 */
#include "tests/Common.h"

TEST(LogTest, FoldsEqualErrorsButCountsThemAll)
{
    std::vector<std::string> lines;
    Log::SetListener([&](Log::Level, std::string_view text) { lines.emplace_back(text); });
    Log::TakeErrorCount();
    for (int i = 0; i < 300; i++)
    {
        Log::Error("OnUpdate of \"slime\": no");
        if (i % 100 == 0)
            Log::Error("another");
        Log::Info("step");
    }
    Log::SetListener(nullptr);
    std::erase(lines, "step");
    EXPECT_THAT(lines,
                testing::ElementsAre("OnUpdate of \"slime\": no", "another", "OnUpdate of \"slime\": no (10 times)",
                                     "OnUpdate of \"slime\": no (100 times)"));
    // 300 errors about the slime and 3 others, at i = 0, 100 and 200.
    EXPECT_EQ(Log::TakeErrorCount(), 303);
}
