/*
 * Checks gift codes from the request to the player's wood. The fixture reaches the local web
 * service in two ways: Claim sends a request straight to it and returns the answer, while Enter
 * goes through GiftCodeManager, which notes the claim in the player's data, pays the gift and
 * shows a toast. Starting the game again, losing its data folder and dropping answers show that a
 * gift is neither lost nor paid twice. Claims that still wait are in GiftCodeClaims, so an empty
 * list means that they are settled.
 */
#include "engine/base/AtEnd.h"
#include "engine/base/Crypto.h"
#include "engine/net/Http.h"
#include "game/core/DateTime.h"
#include "game/player/PlayerService.h"
#include "game/player/ServiceMessages.h"
#include "game/player/WalletData.h"
#include "game/player/WalletMessages.h"
#include "game/ui/GiftCodeManager.h"
#include "services/Database.h"
#include "services/local/LocalWebService.h"

#include "tests/game/player/Online.h"

#include <httplib.h>

#include <arpa/inet.h>

namespace
{
struct GiftCodeTest : testing::Test, Online
{
    GiftCodeOption option{"127.0.0.1", OnlineServices::Instance().PortOf(0), 1, 1, "lantern-vale-local"};
    PlayerService& service = Singleton::Of<PlayerService>();
    GiftCodeManager& codes = Singleton::Of<GiftCodeManager>();

    // Also as if the game had been killed before.
    void StartGame()
    {
        service.Init();
        service.LoadPlayerFromLocal();
        Await(codes.InitAsync());
    }
    void StartSignedIn()
    {
        StartGame();
        service.FillPlayerId("Me", 10);
    }
    void LoadProgress()
    {
        Await(service.LoadFromFirestore("Me"));
        // ClaimAgain returns before the service has answered, so the list has to be watched until
        // it is empty.
        Await(codes.ClaimAgain());
        EXPECT_TRUE(WaitFor([&] { return service.Player.Auth->GiftCodeClaims.empty(); }));
    }
    // Returns at once; a test must wait for a toast, the wood or the list of claims to learn how
    // it ended.
    void Enter(const char* code) { codes.ClaimGiftCode(AuthProvider::ANDROID_DEVICE, "Me", code); }
    static int64_t Wood() { return DataManager::Local<WalletData>().GetResource(ResourceType::Wood); }

    GiftCodeInbound Claim(std::string code, std::string token = "Me")
    {
        // A new GiftCodeService is made for each call, so a change to option counts from the next
        // claim on. The manager has no part in it, and the wallet stays as it is.
        return Await(GiftCodeService(option).ClaimGiftCode({AuthProvider::ANDROID_DEVICE, token, code}));
    }
};
}

TEST_F(GiftCodeTest, EachPlayerUsesACodeOnce)
{
    auto check = GiftCodeService(option).CheckGiftCode({AuthProvider::ANDROID_DEVICE, "Me", "lantern"});
    EXPECT_EQ(Await(std::move(check)).Code, 0) << "a look uses nothing up";
    auto answer = Claim("  lantern ");
    EXPECT_EQ(answer.Code, 0);
    Json payload = Json::parse(answer.Data.value());
    EXPECT_EQ(payload["items"][0], Json({{"resource_type", 0}, {"resource_id", 0}, {"resource_number", 500}}));
    // Spaces at the ends and the case of letters make no difference, so this is the code used
    // above, and 51 says that the player has had it. The next line shows that another player still
    // can.
    EXPECT_EQ(Claim("LANTERN").Code, 51);
    EXPECT_EQ(Claim("LANTERN", "You").Code, 0);
    StartServices();
    // The services may come back on another port, so it is asked for again.
    option.Port = OnlineServices::Instance().PortOf(0);
    EXPECT_EQ(Claim("LANTERN").Code, 51) << "also in the next run";
    EXPECT_EQ(Claim("FIRSTSNOW").Code, 52);
    // The quote and what follows stay part of the text that is looked up, and no code is called
    // that.
    EXPECT_EQ(Claim("LANTERN' OR 1=1 --").Code, 50);
}

TEST_F(GiftCodeTest, RequestsThatAreNotTheGamesAreTurnedAway)
{
    EXPECT_EQ(Claim("").Code, 5);
    EXPECT_EQ(Claim("LANTERN", "").Code, 5);
    for (auto [change, code] : std::map<std::string, int>{{"secret", 22}, {"version", 20}, {"game", 40}, {"port", 1}})
    {
        // One field is made wrong in each round and put right at its end. For "version" the 1
        // becomes 2 and the service must answer 20. "secret" adds 0 to the port, which changes
        // nothing, and then spoils the key instead.
        auto good = option;
        (change == "version" ? option.ApiVersion
         : change == "game"  ? option.GameId
                             : option.Port) += change == "secret" ? 0 : 1;
        if (change == "secret")
            option.SecretKey += "?";
        if (change == "port")
            option.Port = 1;
        EXPECT_EQ(Claim("LANTERN").Code, code) << change;
        option = good;
    }
    // The code still works, so none of the refused requests has used it up.
    EXPECT_EQ(Claim("LANTERN").Code, 0);
}

TEST_F(GiftCodeTest, ABrokenAnswerIsAFailure)
{
    std::string body;
    int status = 200;
    httplib::Server server;
    server.Post("/giftcode/claim",
                [&](auto& request, auto& response)
                {
                    // The game must send the code just as it was typed; trimming is left to the
                    // service. If it came trimmed, the body would stay empty and the rows that
                    // expect 0 and 53 would fail.
                    if (request.get_param_value("code") != " as typed ")
                        return;
                    response.status = status;
                    response.set_content(body, "text/plain");
                });
    option.Port = server.bind_to_any_port("127.0.0.1");
    // The port is bound before the thread starts, so option has it in time. The handler reads body
    // and status on this thread; the test changes them only between claims, when no request is
    // under way.
    std::thread thread([&] { server.listen_after_bind(); });
    // An answer without a code, or whose data is no text, counts as 1, the same as no connection.
    // Data may be missing altogether, as in the row that expects 0. The 500,000 brackets must end
    // as a failure too, however deep they nest.
    for (auto& [answer, code] : std::vector<std::pair<std::string, int>>{{"", 1},
                                                                         {"null", 1},
                                                                         {"<html>", 1},
                                                                         {"{}", 1},
                                                                         {R"({"code":0,"data":{"items":[]}})", 1},
                                                                         {std::string(500'000, '['), 1},
                                                                         {R"({"code":0})", 0},
                                                                         {R"({"code":53,"data":"x"})", 53}})
    {
        body = answer;
        auto result = Claim(" as typed ");
        EXPECT_EQ(result.Code, code) << answer;
        EXPECT_FALSE(result.Data) << answer;
    }
    status = 500;
    body = R"({"code":52})";
    EXPECT_EQ(Claim(" as typed ").Code, 52) << "only the body counts";
    // The thread returns from listening only after stop, and it must be joined before it is
    // destroyed, or the program would be terminated.
    server.stop();
    thread.join();
}

// Any program on this computer can connect to the service and keep it waiting.
TEST_F(GiftCodeTest, NobodyHoldsTheServiceUp)
{
    auto connect = [&]
    {
        int line = socket(AF_INET, SOCK_STREAM, 0);
        sockaddr_in address{
            .sin_family = AF_INET, .sin_port = htons(uint16_t(option.Port)), .sin_addr = {htonl(INADDR_LOOPBACK)}};
        EXPECT_EQ(::connect(line, reinterpret_cast<sockaddr*>(&address), sizeof address), 0);
        return line;
    };
    // Tells whether the whole text was taken. MSG_NOSIGNAL makes a send on a closed line fail,
    // where a signal would otherwise end the test program.
    auto say = [](int line, std::string_view text)
    { return send(line, text.data(), text.size(), MSG_NOSIGNAL) == ssize_t(text.size()); };
    std::vector<int> lines;
    // Fifty requests break off in the middle of a header and stay open until the end of the test.
    for (int i = 0; i < 50; i++)
        say(lines.emplace_back(connect()), "POST /giftcode/claim HTTP/1.1\r\nslow");

    const std::string kilobyte(1000, 'x');
    for (auto& [head, piece] : std::map<std::string, std::string>{
             {"POST /giftcode/claim HTTP/1.1\r\nHost: me\r\nTransfer-Encoding: chunked\r\n\r\n",
              "3e8\r\n" + kilobyte + "\r\n"},
             {"GET /location/get HTTP/1.1\r\nHost: me\r\n", "more: " + kilobyte + "\r\n"}})
    {
        int line = lines.emplace_back(connect());
        say(line, head);
        int kilobytes = 0;
        // The loop ends when the service closes the line and a send fails. It must do so before
        // about 20 MB, for a body as well as for headers; the bound of 50,000 ends the test if it
        // never does.
        while (kilobytes < 50'000 && say(line, piece))
            kilobytes++;
        EXPECT_LT(kilobytes, 20'000) << "it listens without end to " << head;
    }
    // All 52 lines are still open on this side, and an honest claim must get through all the same.
    EXPECT_EQ(Claim("LANTERN").Code, 0);
    for (int line : lines)
        close(line);
}

TEST_F(GiftCodeTest, TheTimeIsToldToTheGameOnly)
{
    auto ask = [&](int64_t created, std::string hashed)
    {
        return Await(Http::Get(fmt::format("http://127.0.0.1:{}/location/get", option.Port),
                               {.headers = {"api_version: 1", fmt::format("created_time: {}", created),
                                            "hash: " + Crypto::Sha256(hashed + option.SecretKey)}}));
    };
    // The hash covers the sum of time and version, 1000 + 1 = 1001, followed by the key. The two
    // written one after the other, "10001", are refused with 403.
    auto answer = ask(1000, "1001");
    EXPECT_EQ(answer.status, 200);
    // The answer is in milliseconds; both sides are divided by 1000, so the clocks may differ by 5
    // seconds.
    EXPECT_NEAR(Json::parse(answer.body)["7"].get<double>() / 1000, double(TimeInMilliseconds(DeviceNow())) / 1000, 5);
    EXPECT_EQ(ask(1000, "10001").status, 403);
}

TEST_F(GiftCodeTest, ThePlayerGetsWhatACodeHoldsAndHearsOfIt)
{
    StartGame();
    bool hasOpenedCheats = false;
    auto cheats =
        Messenger::Subscribe<EnableCheatCodeMessage>([&](auto& message) { hasOpenedCheats = message.IsEnable; });

    int64_t wood = Wood();
    for (auto [code, toast] : std::vector<std::pair<const char*, const char*>>{{"warmbread", "gift_code_success"},
                                                                               {"warmbread", "gift_code_already_used"},
                                                                               {"firstsnow", "gift_code_expire"},
                                                                               {"nonsense", "gift_code_not_found"},
                                                                               {"underthemat", "gift_code_not_found"}})
    {
        Enter(code);
        EXPECT_TRUE(ShowsToast(toast)) << code;
        StartGame();  // as if the game was killed now: no code may give a second gift
    }
    // Of the five entries only the first pays, and the restarts in between add nothing.
    EXPECT_EQ(Wood(), wood + 150);
    Enter("");
    EXPECT_TRUE(ShowsToast("gift_code_error", " 5"));
    EXPECT_FALSE(hasOpenedCheats);

    LocalWebService::servesTesters = true;
    // The switch is static and would stay on for the tests that follow; AtEnd turns it off however
    // this test ends.
    AtEnd players{[] { LocalWebService::servesTesters = false; }};
    for (int start = 0; start < 2; start++, hasOpenedCheats = false)
    {
        // The code that was not found above now works, and does so twice, so it isn't used up like
        // the others.
        Enter("underthemat");
        EXPECT_TRUE(WaitFor([&] { return hasOpenedCheats; }));
    }
}

TEST_F(GiftCodeTest, AGiftThatGotLostOnItsWayComesTheNextTime)
{
    StartGame();
    int64_t wood = Wood();

    Enter("warmbread");
    // The claim is noted before any answer has come, which is what lets the game ask again after
    // it was killed. It is copied, since the list changes later.
    auto sent = service.Player.Auth->GiftCodeClaims.at(0);
    GiftCodeOutbound same(AuthProvider::ANDROID_DEVICE, "Me", sent.code);
    // With the same time this is the same request once more, and the service answers 0 again. The
    // claim two lines further on has a time of its own and gets 51.
    same.CreateTime = sent.createTime;
    Http::Clear();  // the answer never comes
    EXPECT_TRUE(ShowsToast("gift_code_error", " 1"));
    EXPECT_EQ(Await(GiftCodeService(option).ClaimGiftCode(same)).Code, 0) << "but the service has heard of it";
    EXPECT_EQ(Claim("warmbread").Code, 51);

    StartGame();  // as if the game was killed
    for (int start = 0; start < 2; start++)
    {
        Await(codes.ClaimAgain());
        Await(codes.ClaimAgain());  // another scene asks again before the answer comes
        EXPECT_TRUE(WaitFor([&] { return service.Player.Auth->GiftCodeClaims.empty(); }));
        // A second payment would need time to arrive, so some frames pass before the wood is
        // counted. In the second round no claim is left, and the sum must still be the same.
        Frames(60);
        EXPECT_EQ(Wood(), wood + 150);
        StartGame();
    }
}

// On his new computer the player may type a code before he loads his progress.
TEST_F(GiftCodeTest, AGiftIsPartOfWhateverProgressThePlayerGoesOnWith)
{
    StartSignedIn();
    // The cloud gets 7 wood, a number that shows later whether the saved progress and the gift
    // were both counted.
    DataManager::Local<WalletData>().SetResource(ResourceType::Wood, 0, 7);
    Await(service.Save(true, true));
    LoseDataFolder();
    StartSignedIn();
    Enter("warmbread");
    ASSERT_TRUE(WaitFor([&] { return Wood() == 150; }));
    for (int load = 0; load < 2; load++)
    {
        LoadProgress();
        // The first load adds the gift of 150 to the 7 from the cloud. That sum is then saved, so
        // the second load must give 157 again and not 307.
        EXPECT_EQ(Wood(), 157);
        Await(service.Save(true, true));
    }
}

TEST_F(GiftCodeTest, WhoKeepsHisGoodsBecauseTheCloudHasLostThemKeepsTheirGifts)
{
    StartSignedIn();
    Await(service.Save(true, true));
    LoseDataFolder();
    StartSignedIn();
    Enter("warmbread");
    ASSERT_TRUE(WaitFor([&] { return Wood() == 150; }));
    // The row is deleted behind the service's back, in its own database, so that LoadProgress
    // finds the player's saved progress gone.
    Database(Application::Options().dataFolder + "/services.db")
        .Run("DELETE FROM documents WHERE collection = 'player_basic_info'");
    LoadProgress();
    // The 150 must neither vanish with the lost progress nor be paid again when the claims are
    // repeated.
    EXPECT_EQ(Wood(), 150);
}

TEST_F(GiftCodeTest, AHastyPlayerGetsAGiftOnce)
{
    StartGame();
    int64_t wood = Wood();
    // The code is entered again at the very moment when the wood changes, while the first gift is
    // still being paid.
    auto onceMore = Messenger::Subscribe<ResourceUpdatedMessage>([&](auto&) { Enter("warmbread"); });
    Enter("warmbread");
    Enter("warmbread");  // before the first answer, and then again before the second
    EXPECT_TRUE(ShowsToast("gift_code_already_used"));
    EXPECT_TRUE(WaitFor([&] { return service.Player.Auth->GiftCodeClaims.empty(); }));
    Frames(60);
    EXPECT_EQ(Wood(), wood + 150);
}
