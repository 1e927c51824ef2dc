/*
 * Checks the shared network check and the asking of servers for the time, running frames of a
 * small play until the asynchronous answers are done. TimeServer puts a real HTTP server on a free
 * local port, so the requests to it travel over HTTP. One test lets several callers wait on the
 * same NetworkChecker; the other hands lists of servers to LocationHostedSync and compares the
 * time that comes back.
 */
#include "game/config/ServiceTables.h"
#include "game/core/TimeManager.h"
#include "game/player/LocationHostedSync.h"
#include "game/ui/NetworkChecker.h"
#include "services/OnlineServices.h"

#include "tests/Play.h"

#include <httplib.h>

namespace
{
// A time server that always sends the given answer.
struct TimeServer
{
    httplib::Server http;
    int port;
    std::thread thread;

    // The handler copies body and status, since it runs on the server's thread after the
    // constructor has returned. The loop waits until the server runs, so that neither a request
    // nor the destructor's stop comes too early.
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

TEST(TimeServerTest, ACancelledCheckReleasesTheOthersThatWait)
{
    Play play("object network\n    NetworkChecker connectionTimeout=2 delayToReconnectMillisecond=500\n"
              "object screen\n    Canvas\n    use ui_windows\n");
    OnlineServices::Instance().Start();
    auto& network = play.Get<NetworkChecker>();
    CancelSource gone;
    auto first = network.RunCheckConnectionAsync(gone.Token());
    auto second = network.RunCheckConnectionAsync({});
    gone.Cancel();
    // The wait of 1 is shorter than the connectionTimeout of 2, so the cancel must release the
    // second caller, not the timeout.
    ASSERT_TRUE(play.Until([&] { return second.IsDone(); }, 1));
    EXPECT_FALSE(second.await_resume());
    // A check begun after the cancelled one runs anew and doesn't inherit its false.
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
    // The dead port comes first, so a time can only come from the second server. The same body
    // counts with status 200 but not with 403, and half a million open brackets must be refused
    // without exhausting the stack.
    for (auto& [body, status, time] : {Row{R"({"code":0,"7":1800000000123})", 200, 1800000000123},
                                       {R"({"code":5,"4":null,"7":1800000000123,"new":[]})", 200, 1800000000123},
                                       {R"({"7":1800000000123})", 403, {}},
                                       {R"({"7":"soon"})", 200, {}},
                                       {R"({"7":)" + std::string(500'000, '['), 200, {}},
                                       {"<html>", 200, {}}})
    {
        TimeServer server(body, status);
        EXPECT_EQ(ask({{"127.0.0.1", nobody}, {"127.0.0.1", server.port}}), time) << body;
    }
    TimeServer proper(R"({"7":1800000000123})");
    for (auto* body : {"{}", R"({"7":99999999999999999})", R"({"7":0})"})
    {
        TimeServer noClock(body);
        // The leeway of a minute is there because now was read at the start of the test.
        EXPECT_NEAR(double(ask({{"127.0.0.1", noClock.port}}).value_or(0)), double(now), 60000)
            << "the device's own time, for the server is there: " << body;
        if (body != std::string_view("{}"))
            EXPECT_EQ(ask({{"127.0.0.1", noClock.port}, {"127.0.0.1", proper.port}}), 1800000000123);
    }
    // Where no server answers at all, the device's time doesn't step in.
    EXPECT_EQ(ask({{"127.0.0.1", nobody}}), std::nullopt);
    EXPECT_EQ(ask({}), std::nullopt);
}
