/*
 * Sends real requests to a small server inside the test and checks what comes back as a short
 * text: outcome, status and body. A request is started by Note, which waits for the answer as a
 * task and stores it, while Frame moves the clock, the requests and the tasks on by hand. Await
 * puts both together for tests that want just the answer. Server, clock and tasks are shared with
 * the process, so the fixture takes everything down again after each test.
 */
#include "engine/net/Http.h"
#include "engine/app/Time.h"

#include "tests/Common.h"

#include <httplib.h>

#include <thread>

namespace
{
// A web service on the loopback address, on a thread of its own.
class HttpTest : public testing::Test
{
protected:
    HttpTest()
    {
        _server.Get("/hello", [](const httplib::Request& request, httplib::Response& response)
                    { response.set_content("hello " + request.get_header_value("Name"), "text/plain"); });
        _server.Get("/moved",
                    [](const httplib::Request&, httplib::Response& response) { response.set_redirect("/hello"); });
        _server.Get("/large", [](const httplib::Request&, httplib::Response& response)
                    { response.set_content(std::string(5000, 'x'), "text/plain"); });
        _server.Get("/slow", [](const httplib::Request&, httplib::Response&)
                    { std::this_thread::sleep_for(std::chrono::milliseconds(150)); });
        _server.Post("/form",
                     [](const httplib::Request& request, httplib::Response& response)
                     {
                         response.set_content(request.get_param_value("a b") + "|" + request.get_param_value("c"),
                                              "text/plain");
                     });
        // The system picks a free port, so the address can be put together only after binding;
        // listening starts on the thread afterwards.
        _address = "http://127.0.0.1:" + std::to_string(_server.bind_to_any_port("127.0.0.1"));
        _thread = std::thread([this] { _server.listen_after_bind(); });
        while (!_server.is_running())  // else stop() does nothing, and nobody ends the thread
            std::this_thread::yield();
        setenv("http_proxy", "http://127.0.0.1:1", 1);  // which must not be asked for this computer's own
    }
    ~HttpTest() override
    {
        // The variable holds for the whole process and would otherwise reach later tests.
        unsetenv("http_proxy");
        // Must come before join, which waits until listen_after_bind returns.
        _server.stop();
        _thread.join();
        Tasks::UnwindAll();
        Http::Clear();
        Time::Reset();
    }

    static std::string Text(const HttpAnswer& answer)
    {
        // The outcome is used as an index, so the names must stand in the order of the
        // enumeration.
        constexpr const char* OUTCOMES[] = {"done", "failed", "timed out"};
        return fmt::format("{} {} {}", OUTCOMES[int(answer.outcome)], answer.status, answer.body);
    }
    // Writes through a reference when the answer arrives, so the string must outlive the task or
    // the task must be cancelled or unwound first.
    static Task<> Note(std::string& to, Task<HttpAnswer> request)
    {
        HttpAnswer answer = co_await request;
        to = Text(answer);
    }
    // Gives back an empty text if nothing arrives within 5000 frames, which take at least 5
    // seconds because each sleeps for 1 ms. The comparison in the test then fails instead of
    // hanging.
    std::string Await(Task<HttpAnswer> request)
    {
        std::string text;
        Note(text, std::move(request)).Forget();
        EXPECT_EQ(text, "") << "it answered inside the call";
        for (int i = 0; i < 5000 && text.empty(); i++)
            Frame();
        return text;
    }
    static void Frame()
    {
        Time::BeginFrame(0.001);
        Http::Poll();
        Tasks::RunWaiting();
        // The server works in real time, which the clock's artificial millisecond does not grant
        // it.
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }

    std::string _address;

private:
    httplib::Server _server;
    std::thread _thread;
};
}

TEST_F(HttpTest, AnswersTellDoneFromFailedFromTimedOut)
{
    EXPECT_EQ(Await(Http::Get(_address + "/hello", {.headers = {"Name: you"}})), "done 200 hello you");
    // Done means that an answer came, whatever its status; failures and timeouts carry status 0.
    EXPECT_EQ(Await(Http::Get(_address + "/nowhere")), "done 404 ");
    EXPECT_EQ(Await(Http::PostForm(_address + "/form", {{"a b", "1&2=3"}, {"c", "é"}})), "done 200 1&2=3|é");
    // The page sleeps for 150 ms and the request gives up after 50.
    EXPECT_EQ(Await(Http::Get(_address + "/slow", {.timeoutSeconds = 0.05})), "timed out 0 ");
    EXPECT_EQ(Await(Http::Get("http://127.0.0.1:1")), "failed 0 ");
}

TEST_F(HttpTest, TakesNoMoreThanAskedAndGoesNowhereElse)
{
    // The redirect itself is the answer; had it been followed, this would read \"done 200 hello
    // \".
    EXPECT_EQ(Await(Http::Get(_address + "/moved")), "done 302 ");
    // The page has 5000 bytes, one more than allowed, and nothing of the body is handed over.
    EXPECT_EQ(Await(Http::Get(_address + "/large", {.maxBodyBytes = 4999})), "failed 0 ");
    EXPECT_EQ(Await(Http::Get("file:///etc/passwd")), "failed 0 ");
}

// Otherwise the answer's frame would depend on how busy the computer is, and no journey could be repeated.
TEST_F(HttpTest, ARunThatCountsFramesHasEveryAnswerInTheNextOne)
{
    Time::CountByFrames(true);
    for (auto& [page, answer] :
         std::map<std::string, std::string>{{"/hello", "done 200 hello "}, {"/slow", "done 200 "}})
    {
        std::string text;
        Note(text, Http::Get(_address + page)).Forget();
        // A single frame has to do, even for the page that sleeps for 150 ms, so the frame must
        // wait for the answer.
        Frame();
        EXPECT_EQ(text, answer);
    }
}

TEST_F(HttpTest, CancellingDropsTheRequest)
{
    CancelSource source;
    std::string text;
    Note(text, Http::Get(_address + "/slow", {}, source.Token())).Forget();
    Frame();
    source.Cancel();
    Frame();
    // The cancelled task must be gone one frame later, not when the server has finished.
    EXPECT_EQ(Tasks::WaitingCount(), 0u);
    for (int i = 0; i < 20; i++)
        Frame();
    EXPECT_EQ(text, "");
}
