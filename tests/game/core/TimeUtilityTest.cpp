/*
 * Checks how a remaining time is shown in its several formats, and how dates are packed into a
 * decimal number and read back.
 */
#include "game/core/TimeUtility.h"

#include "tests/Play.h"

TEST(TimeUtilityTest, ShowsWhatIsLeft)
{
    Play play;  // loads the texts, because the word for days is translated
    using enum TimeFormatType;
    // 90061 seconds are 86400 + 3600 + 60 + 1, hence one day and 01:01:01. Short counts minutes
    // past the hour, 7265 = 121 * 60 + 5, while Mmss drops the hour from 3725 and leaves 02:05.
    // Times below zero are shown as zero.
    struct
    {
        int64_t seconds;
        TimeFormatType format;
        const char* text;
        bool isWarning;
    } cases[] = {
        {90'061, AutoDetect, "1d 01:01:01", false},
        {3'661, AutoDetect, "01:01:01", true},
        {4 * 3600, AutoDetect, "04:00:00", false},
        {3 * 3600, Hhmmss, "03:00:00", true},
        {3 * 3600 + 1, Hhmmss, "03:00:01", false},
        {50 * 3600, Hhmmss, "50:00:00", false},
        {183'845, Ddhhmmss, "2d 03:04:05", false},
        {59, Short, "59s", false},
        {60, Short, "1m", false},
        {7'265, Short, "121m 5s", false},
        {3'725, Mmss, "02:05", true},
        {0, AutoDetect, "0d:00:00:00", true},
        {-5, Hhmmss, "00:00:00", true},
        {0, Ddhhmmss, "0d:00:00:00", true},
        {0, Short, "0m 0s", true},
        {0, Mmss, "00:00", true},
    };
    for (auto& c : cases)
    {
        // The 3 is a limit in hours for the warning: exactly 3 * 3600 seconds still warn, one
        // second more doesn't.
        auto shown = TimeUtility::FormatTimeDuration(c.seconds, c.format, 3);
        EXPECT_EQ(shown.text, c.text) << c.seconds << " " << ToText(c.format);
        EXPECT_EQ(shown.isWarning, c.isWarning) << c.seconds << " " << ToText(c.format);
    }
}

TEST(TimeUtilityTest, ReadsAndWritesTheDatesOfSettings)
{
    using namespace std::chrono;
    DateTime leapDay = sys_days(2024y / February / 29) + 23h + 59min + 58s;
    EXPECT_EQ(TimeUtility::ToLongDateTimeConfig(leapDay), 20240229235958);
    EXPECT_EQ(TimeUtility::ToDateTimeFromConfig(20240229235958), leapDay);
    // Zero is no date in this form, but it is accepted and gives a fixed day.
    EXPECT_EQ(TimeUtility::ToDateTimeFromConfig(0), sys_days(1970y / January / 5));
    // In turn these have month 13, day 0, a leap day in a common year, hour 24, minute 60, and far
    // too many digits.
    for (int64_t wrong : {20241301000000, 20240100000000, 20230229000000, 20240101240000, 20240101006000, INT64_MAX})
        EXPECT_EQ(TimeUtility::ToDateTimeFromConfig(wrong), std::nullopt) << wrong;
}
