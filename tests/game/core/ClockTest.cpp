#include "engine/app/Application.h"
#include "game/config/ServiceTables.h"
#include "game/config/ShopTables.h"
#include "game/core/GameStateMessages.h"
#include "game/core/LocationHostedSync.h"
#include "game/core/NetworkChecker.h"
#include "game/core/TimeManager.h"
#include "game/player/LocalDataManager.h"
#include "game/player/OfferMessages.h"
#include "game/player/PlayerService.h"
#include "services/OnlineServices.h"

#include "tests/Play.h"

#include <httplib.h>

using namespace std::chrono;

namespace
{
struct ClockTest : testing::Test
{
    Play play{"object network\n    NetworkChecker connectionTimeout=2 delayToReconnectMillisecond=500\n"
              "object screen\n    Canvas\n    use ui_windows\n"
              "object camera\n    Camera\n    CameraRig\nuse world_flow\n"};
    TimeManager& clock = TimeManager::Instance();
    std::string heard;
    MessageRegistry states = Messenger::Subscribe<GameStateChangedMessage>(
        [this](auto& message) { heard += ToText(message.GameStateEventType) + " "; });
    MessageRegistry sales = Messenger::Subscribe<EndFlashSaleMessage>(
        [this](auto& message) { heard += fmt::format("Sale{} ", message.UniquePackId); });

    ClockTest()
    {
        Singleton::Of<PlayerService>().Player = {};
        OnlineServices::Instance().Start();
        clock.HandleDataLoaded();
        play.Until([&] { return !heard.empty(); });
        EXPECT_TRUE(clock.HasServerTime());
        EXPECT_EQ(Take(), "NewDayReset NewWeekReset ");
    }
    ~ClockTest() { clock.TakeServerTime(0); }

    std::string Take() { return std::exchange(heard, {}); }

    // The server's clock jumps to a moment before `time`; what happens then?
    std::string WaitFor(DateTime time)
    {
        clock.TakeServerTime(0);
        clock.TakeServerTime(duration_cast<seconds>(time - clock.Time()).count() - 4);
        play.Seconds(2.5f);
        Take();  // the days that it jumped over
        play.Seconds(4.5f);
        return Take();
    }
};

// Answers as it is told to.
struct TimeServer
{
    httplib::Server http;
    int port;
    std::thread thread;

    TimeServer(std::string body, int status = 200)
    {
        http.Get("/location/get",
                 [=](auto&, auto& response)
                 {
                     response.status = status;
                     response.set_content(body, "application/json");
                 });
        port = http.bind_to_any_port("127.0.0.1");
        thread = std::thread([this] { http.listen_after_bind(); });
        while (!http.is_running())
            std::this_thread::yield();
    }
    ~TimeServer()
    {
        http.stop();
        thread.join();
    }
};
}

TEST_F(ClockTest, DaysTurnAtMidnightAndWeeksOnMondays)
{
    const auto midnight = floor<days>(clock.Time()) + days(1);
    const auto monday = midnight + (Monday - weekday(midnight));
    if (monday != midnight)
        EXPECT_EQ(WaitFor(midnight), "NewDayReset ");
    EXPECT_EQ(WaitFor(monday), "NewDayReset NewWeekReset ");
    EXPECT_EQ(WaitFor(monday + days(1)), "NewDayReset ");
}

TEST_F(ClockTest, AfterAPauseItLooksOnceWhetherTheDayHasTurned)
{
    Singleton::Of<PlayerService>().Player.Auth->LoginTime -= days(1);
    for (bool isPaused : {true, false, true, false})
        Application::Paused().Raise(isPaused);
    EXPECT_TRUE(play.Until([&] { return !heard.empty(); }));
    play.Seconds(1);
    EXPECT_EQ(Take(), "NewDayReset ");
}

TEST_F(ClockTest, SalesEndAndRecruitsAreFreshAgain)
{
    auto tables = DataManager::Config().LoadAll<PackShopConfig, GachaInfoConfig>({});
    play.Until([&] { return tables.IsDone(); });
    auto& counter = *play.Add("object sale\n    TimeCounter\n").Get<TimeCounter>();
    clock.AddNewTimeCounterFlashSale(14, counter);
    DataManager::Local().SaveTimeFlashSaleStart(14);
    clock.StartLoadFlashSaleTime(14);
    clock.StartLoadFlashSaleTime(20);  // shows no countdown
    EXPECT_EQ(WaitFor(clock.Time() + seconds(DataManager::Local().GetFlashSaleRemainingTime(14))), "Sale14 ");

    clock.StartLoadFlashSaleTime(14);
    counter.Object().Destroy();
    DataManager::Transitioned().IsAvailableRefreshGacha = false;
    clock.StartLoadRefreshGachaTime();
    EXPECT_EQ(WaitFor(clock.Time() + seconds(DataManager::Local().GetRefreshGachaRemainingTime())),
              "RefreshGachaCompleted ");
    EXPECT_TRUE(DataManager::Transitioned().IsAvailableRefreshGacha);
}

TEST_F(ClockTest, RecruitsAreFreshUntilThePlayerHasSeenThem)
{
    auto tables = DataManager::Config().LoadAll<GachaInfoConfig>({});
    play.Until([&] { return tables.IsDone(); });
    DataManager::Local().UnlockBuilding(BuildingType::Pub);
    DataManager::Local().EndTimeRefreshGacha();
    for (int start = 0; start < 2; start++)  // he only looks in between
    {
        DataManager::Transitioned().IsAvailableRefreshGacha = false;
        for (bool isPaused : {true, false})
            Application::Paused().Raise(isPaused);
        EXPECT_TRUE(play.Until([] { return DataManager::Transitioned().IsAvailableRefreshGacha; })) << start;
    }
}

TEST_F(ClockTest, WhatBeganWhileItWasFarAheadStillEnds)
{
    auto tables = DataManager::Config().LoadAll<PackShopConfig, GachaInfoConfig>({});
    play.Until([&] { return tables.IsDone(); });
    auto& player = DataManager::Local();
    player.UnlockBuilding(BuildingType::Pub);
    DataManager::Transitioned().IsAvailableRefreshGacha = false;
    clock.TakeServerTime(40 * Constant::TIME_OF_A_DAY_IN_SECONDS);
    clock.StartLoadRefreshGachaTime();
    clock.AddNewTimeCounterFlashSale(14, *play.Add("object sale\n    TimeCounter\n").Get<TimeCounter>());
    player.SaveTimeFlashSaleStart(14);
    clock.StartLoadFlashSaleTime(14);

    // The player sets it right and comes back.
    Application::Paused().Raise(true);
    Application::Paused().Raise(false);
    ASSERT_TRUE(play.Until([&] { return clock.Time() < DeviceNow() + days(1); }));
    EXPECT_EQ(WaitFor(clock.Time() + seconds(player.GetRefreshGachaRemainingTime())), "RefreshGachaCompleted ");
    EXPECT_EQ(WaitFor(clock.Time() + seconds(player.GetFlashSaleRemainingTime(14))), "Sale14 ");
}

TEST_F(ClockTest, WhoWaitsForAnAnswerIsReleasedWhateverBecomesOfTheFirst)
{
    auto& network = play.Get<NetworkChecker>();
    CancelSource gone;
    auto first = network.RunCheckConnectionAsync(gone.Token());
    auto second = network.RunCheckConnectionAsync({});
    gone.Cancel();
    ASSERT_TRUE(play.Until([&] { return second.IsDone(); }, 1));
    EXPECT_FALSE(second.await_resume());
    auto third = network.RunCheckConnectionAsync({});
    ASSERT_TRUE(play.Until([&] { return third.IsDone(); }, 1));
    EXPECT_TRUE(third.await_resume());
}

TEST(TimeServerTest, TheFirstProperAnswerCounts)
{
    Play play;
    const int64_t now = TimeInMilliseconds(DeviceNow());
    struct Row
    {
        std::string body;
        int status;
        std::optional<int64_t> time;
    };
    auto ask = [&](std::vector<ApiUtilsConfigItem> servers) -> std::optional<int64_t>
    {
        auto answer = LocationHostedSync::Ask(std::move(servers), 3, {});
        EXPECT_TRUE(play.Until([&] { return answer.IsDone(); }, 2)) << "before the time is up";
        auto inbound = answer.await_resume();
        return inbound ? std::optional(inbound->CurrentTimeInMillisecond) : std::nullopt;
    };
    const int nobody = 1;
    for (auto& [body, status, time] : {Row{R"({"code":0,"7":1800000000123})", 200, 1800000000123},
                                       {R"({"code":5,"4":null,"7":1800000000123,"new":[]})", 200, 1800000000123},
                                       {R"({"7":1800000000123})", 403, {}},
                                       {R"({"7":"soon"})", 200, {}},
                                       {R"({"7":99999999999999999})", 200, {}},
                                       {R"({"7":0})", 200, {}},
                                       {R"({"7":)" + std::string(500'000, '['), 200, {}},
                                       {"<html>", 200, {}}})
    {
        TimeServer server(body, status);
        EXPECT_EQ(ask({{"127.0.0.1", nobody}, {"127.0.0.1", server.port}}), time) << body;
    }
    TimeServer silentOnTime("{}");
    EXPECT_NEAR(double(ask({{"127.0.0.1", silentOnTime.port}}).value_or(0)), double(now), 60000);
    EXPECT_EQ(ask({{"127.0.0.1", nobody}}), std::nullopt);
    EXPECT_EQ(ask({}), std::nullopt);
}
