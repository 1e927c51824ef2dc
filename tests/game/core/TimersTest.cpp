/*
 * Checks the three sources of timing: TickManager's timers, the TimeCounter component and the
 * clock of TimeManager. Timer callbacks add letters to a log, which shows both whether and in
 * which order they fired. TickManager follows the scaled time of the game, whereas TimeCounter
 * goes on while the time scale is 0. The clock is one shared instance, so tests that move it set
 * it back.
 */
#include "game/core/TickManager.h"
#include "game/core/TimeCounter.h"
#include "game/core/TimeManager.h"

#include "tests/Play.h"

namespace
{
struct TickTest : testing::Test
{
    Play play;
    TickManager& ticks = TickManager::Instance();
    std::string log;

    std::function<void()> Note(char what)
    {
        return [this, what] { log += what; };
    }
    // Hands the log out and empties it, so the next look sees just what fired since this one.
    std::string Take() { return std::exchange(log, {}); }
};
}

TEST_F(TickTest, TimersFireOnceInOrderAndStandStillWithTheGame)
{
    // Numbers of unowned timers run downwards from -2, which keeps them apart from the positive
    // numbers that owners choose here.
    EXPECT_EQ(ticks.AddUnownedTimer(0.5f, Note('a')), -2);
    // A time below zero is due at once, and it fires even while the time scale is 0.
    EXPECT_EQ(ticks.AddUnownedTimer(-1, Note('b')), -3);
    auto timer = ticks.AddOwnedTimer(7, 1, Note('c'));
    Time::SetScale(0);
    play.Seconds(2);
    EXPECT_EQ(Take(), "b");
    EXPECT_EQ(timer->GetCurrentPercent(), 0);
    Time::SetScale(1);
    // Just past the 0.5 of the first timer, and about half of the one second of the owned one.
    play.Seconds(0.51f);
    EXPECT_EQ(Take(), "a");
    EXPECT_NEAR(timer->GetCurrentPercent(), 0.5f, 0.05f);
    play.Seconds(5);
    EXPECT_EQ(Take(), "c");
}

TEST_F(TickTest, ATimerThatFiredIsOverAndItsNumberFreeAgain)
{
    // The callback uses its own number 7 again, so the timer must already be off the books when it
    // is called. The timer b still fires although c takes the same number right after it.
    ticks.AddOwnedTimer(7, 0,
                        [&]
                        {
                            log += 'a';
                            ticks.AddOwnedTimer(7, 0, Note('b'));  // still called in this frame
                            ticks.AddOwnedTimer(7, 100, Note('c'));
                        });
    play.Frames(1);
    EXPECT_EQ(Take(), "ab");
    // The first call fires c long before its 100 seconds, and the second finds nothing left to
    // fire.
    ticks.InstantlyDone(7);
    ticks.InstantlyDone(7);
    play.Frames(3);
    EXPECT_EQ(Take(), "c");
}

TEST_F(TickTest, RemovedAndCancelledTimersNeverFire)
{
    ticks.AddOwnedTimer(1, 0.1f, Note('a'));
    ticks.AddOwnedTimer(2, 0.1f, Note('b'));
    int32_t id = ticks.AddUnownedTimer(0.1f, Note('c'));
    ticks.RemoveOwnedTimer(1);
    ticks.AddOwnedTimer(1, 0.1f, Note('d'));  // the removal only concerns the earlier timer
    ticks.Cancel(2);
    ticks.RemoveUnownedTimer(id);
    // A number that was never given out is ignored.
    ticks.RemoveUnownedTimer(99);
    play.Seconds(1);
    EXPECT_EQ(Take(), "d");
}

TEST(TimeCounterTest, CallsBackSoonAfterItsEndAndNeverBefore)
{
    struct Row
    {
        int64_t ahead;
        float earliest, latest;
    };
    // NowInSeconds drops the fraction, so an end ten seconds ahead is really nine to ten seconds
    // away, and the row allows a tenth more. An end that has already passed is still called back a
    // moment later, not within Tick.
    for (auto row : {Row{10, 9.1f, 10.1f}, {0, 0.1f, 0.2f}, {-50, 0.1f, 0.2f}})
    {
        Play play("object counter\n    TimeCounter\n");
        auto& clock = TimeManager::Instance();
        clock.TakeServerTime(0);
        Time::SetScale(0);
        int calls = 0;
        play.Get<TimeCounter>().Tick(clock.NowInSeconds() + row.ahead, [&] { calls++; });
        // First looks a tenth before the earliest moment, then at the latest one: 9.0 seconds and
        // another 1.1 make 10.1 in the first row.
        play.Seconds(row.earliest - 0.1f);
        EXPECT_EQ(calls, 0) << row.ahead;
        play.Seconds(row.latest - row.earliest + 0.1f);
        EXPECT_EQ(calls, 1) << row.ahead;
    }
}

TEST(TimeCounterTest, ACancelledCountdownIsSilentAndTheNextCountsAfresh)
{
    Play play("object counter\n    TimeCounter\n");
    auto& counter = play.Get<TimeCounter>();
    std::string log;
    counter.Tick(0, [&] { log += 'a'; });
    counter.Cancel();
    counter.Tick(0, [&] { log += 'b'; });
    play.Seconds(1);
    EXPECT_EQ(log, "b");
    counter.Tick(0, [&] { log += 'c'; });
    // Destroying the object silences its countdown as Cancel does.
    counter.Object().Destroy();
    play.Seconds(1);
    EXPECT_EQ(log, "b");
}

TEST(TimeManagerTest, TheServersTimeGoesOnByItself)
{
    Play play;
    auto& clock = TimeManager::Instance();
    auto device = clock.Time();
    // Moves the clock by 3600 seconds against what it showed before.
    clock.TakeServerTime(3600);
    auto server = clock.Time();
    EXPECT_NEAR(double((server - device) / std::chrono::seconds(1)), 3600, 2);
    play.Seconds(5);
    EXPECT_NEAR(double((clock.Time() - server) / std::chrono::milliseconds(1)), 5000, 20);
    EXPECT_EQ(TimeManager::ConvertToDateTime(clock.NowInSeconds()),
              std::chrono::floor<std::chrono::seconds>(clock.Time()));
    // Set back, so that the hour doesn't carry over into later tests.
    clock.TakeServerTime(0);
}
