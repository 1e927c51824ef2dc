/*
 * Checks that game-state messages for new days, new weeks and refreshed recruits are raised when
 * the clock passes their moments or the game resumes from a pause. The fixture loads a small
 * scene, starts the online services and collects the messages as text. Tests then shift the shared
 * clock or raise pauses, let play run, and compare the text, so both order and repeats count.
 */
#include "game/gameplay/WorldTimers.h"
#include "engine/app/Application.h"
#include "game/config/ShopTables.h"
#include "game/core/GameStateMessages.h"
#include "game/core/TimeManager.h"
#include "game/core/TransitionedData.h"
#include "game/player/AccountData.h"
#include "game/player/HeroesData.h"
#include "game/player/MapData.h"
#include "game/player/PlayerService.h"
#include "game/ui/NetworkChecker.h"
#include "services/OnlineServices.h"

#include "tests/Play.h"

using namespace std::chrono;

namespace
{
struct WorldTimersTest : testing::Test
{
    Play play{"object network\n    NetworkChecker connectionTimeout=2 delayToReconnectMillisecond=500\n"
              "object screen\n    Canvas\n    use ui_windows\n"
              "object camera\n    Camera\n    CameraRig\nuse world_flow\n"};
    TimeManager& clock = TimeManager::Instance();
    WorldTimers& timers = WorldTimers::Instance();
    // Declared before the subscription that appends to it, so it is built first and destroyed
    // last. Each message adds a trailing space, which the expected strings must include.
    std::string heard;
    MessageRegistry states = Messenger::Subscribe<GameStateChangedMessage>(
        [this](auto& message) { heard += ToText(message.GameStateEventType) + " "; });

    WorldTimersTest()
    {
        Singleton::Of<PlayerService>().Player = {};
        OnlineServices::Instance().Start();
        timers.HandleDataLoaded();
        // The first day and week messages arrive during play, so they are awaited and taken here
        // to let each test start with an empty record.
        play.Until([&] { return !heard.empty(); });
        EXPECT_TRUE(clock.HasServerTime());
        EXPECT_EQ(Take(), "NewDayReset NewWeekReset ");
    }
    // The clock is a singleton that outlives the fixture, so a shift left in place would reach the
    // next test.
    ~WorldTimersTest() { clock.TakeServerTime(0); }

    std::string Take() { return std::exchange(heard, {}); }

    // Sets the server's clock to a moment before `time`, and returns what happens then.
    std::string WaitFor(DateTime time)
    {
        clock.TakeServerTime(0);
        // The shift is measured from the clock after the reset above. It lands about 4 seconds
        // early: 2.5 seconds of play leave roughly 1.5, and the next 4.5 run past the moment.
        clock.TakeServerTime(duration_cast<seconds>(time - clock.Time()).count() - 4);
        play.Seconds(2.5f);
        Take();  // forgets the days that the clock jumped over
        play.Seconds(4.5f);
        return Take();
    }
};
}

TEST_F(WorldTimersTest, DaysTurnAtMidnightAndWeeksOnMondays)
{
    const auto midnight = floor<days>(clock.Time()) + days(1);
    // Weekday subtraction gives 0 to 6 days: from a Thursday midnight it adds 4. At 0 the coming
    // midnight also starts a week, so the day-only check is skipped.
    const auto monday = midnight + (Monday - weekday(midnight));
    if (monday != midnight)
        EXPECT_EQ(WaitFor(midnight), "NewDayReset ");
    EXPECT_EQ(WaitFor(monday), "NewDayReset NewWeekReset ");
    EXPECT_EQ(WaitFor(monday + days(1)), "NewDayReset ");
}

TEST_F(WorldTimersTest, AfterAPauseItLooksOnceWhetherTheDayHasTurned)
{
    Singleton::Of<PlayerService>().Player.Auth->LoginTime -= days(1);
    for (bool isPaused : {true, false, true, false})
        Application::Paused().Raise(isPaused);
    EXPECT_TRUE(play.Until([&] { return !heard.empty(); }));
    // Leaves time for a second message, which the two resumes must not cause.
    play.Seconds(1);
    EXPECT_EQ(Take(), "NewDayReset ");
}

TEST_F(WorldTimersTest, RecruitsAreFreshAgain)
{
    auto tables = DataManager::Config().LoadAll<GachaInfoConfig>({});
    play.Until([&] { return tables.IsDone(); });
    DataManager::Transitioned().IsAvailableRefreshGacha = false;
    timers.BeginGuestsStay();
    // The target is computed before WaitFor resets the clock, so it stays a fixed moment.
    EXPECT_EQ(WaitFor(clock.Time() + seconds(DataManager::Local<HeroesData>().GetRefreshGachaRemainingTime())),
              "RefreshGachaCompleted ");
    EXPECT_TRUE(DataManager::Transitioned().IsAvailableRefreshGacha);
}

TEST_F(WorldTimersTest, RecruitsAreFreshUntilThePlayerHasSeenThem)
{
    auto tables = DataManager::Config().LoadAll<GachaInfoConfig>({});
    play.Until([&] { return tables.IsDone(); });
    DataManager::Local<MapData>().UnlockBuilding(BuildingType::Pub);
    DataManager::Local<HeroesData>().EndTimeRefreshGacha();
    // The stay is ended only once, before the loop, so the second pass shows that raising the flag
    // does not use up the refresh.
    for (int start = 0; start < 2; start++)  // the player looks at the pub without seeing the new guests
    {
        DataManager::Transitioned().IsAvailableRefreshGacha = false;
        for (bool isPaused : {true, false})
            Application::Paused().Raise(isPaused);
        EXPECT_TRUE(play.Until([] { return DataManager::Transitioned().IsAvailableRefreshGacha; })) << start;
    }
}

TEST_F(WorldTimersTest, GuestsFromAClockFarAheadStillLeave)
{
    auto tables = DataManager::Config().LoadAll<GachaInfoConfig>({});
    play.Until([&] { return tables.IsDone(); });
    auto& player = DataManager::Local<HeroesData, MapData>();
    player.UnlockBuilding(BuildingType::Pub);
    DataManager::Transitioned().IsAvailableRefreshGacha = false;
    clock.TakeServerTime(40 * Constant::TIME_OF_A_DAY_IN_SECONDS);
    timers.BeginGuestsStay();

    // The player sets the clock right and comes back to the game.
    Application::Paused().Raise(true);
    Application::Paused().Raise(false);
    // The remaining time below is only meaningful once the 40-day shift is gone, so the test stops
    // here otherwise.
    ASSERT_TRUE(play.Until([&] { return clock.Time() < DeviceNow() + days(1); }));
    EXPECT_EQ(WaitFor(clock.Time() + seconds(player.GetRefreshGachaRemainingTime())), "RefreshGachaCompleted ");
}
