/*
 * Tests the game against services that run on this computer: documents and accounts in a database
 * file, remote settings, analytics reports and rewarded advertisements. The fixture starts the
 * services before a test, and Await lets frames go by until a request has ended. A test may then
 * damage the file or put a service of its own in place of the real one, and looks at results,
 * logged errors and toasts. LoadPlayer comes first where a test uses the player's progress, since
 * the fixture does not load it.
 */
#include "engine/base/Files.h"
#include "engine/base/Preferences.h"
#include "game/core/GameManager.h"
#include "game/player/AccountData.h"
#include "game/player/AdsManager.h"
#include "game/player/HeroRecords.h"
#include "game/player/HeroesData.h"
#include "game/player/PlayerBasicInfo.h"
#include "game/player/PlayerService.h"
#include "game/player/SaveLoadListenerService.h"
#include "game/player/ShopData.h"
#include "game/player/TrackingData.h"
#include "game/player/VersionService.h"
#include "services/Database.h"
#include "services/local/LocalServices.h"

#include "tests/game/player/Online.h"

namespace
{
struct OnlineServicesTest : testing::Test, Online
{
    FirebaseManager& manager = FirebaseManager::Instance();
    AdsManager& ads = AdsManager::Instance();
    std::string outcome;

    std::string DataFile() const { return Application::Options().dataFolder + "/services.db"; }

    void LoadPlayer()
    {
        Singleton::Of<PlayerService>().Init();
        Singleton::Of<PlayerService>().LoadPlayerFromLocal();
    }
    void Watch()
    {
        outcome = "";
        ads.ShowRewardAds(
            "map_fog", EarnSource::AdsMapFog, "", [&] { outcome += "rewarded"; }, [&] { outcome += "failed"; });
    }
};

// Remote settings that arrive only when the test says so.
struct SlowSettings : RemoteSettings
{
    int asked = 0, failures;
    explicit SlowSettings(int failures) : failures(failures) {}
    Task<Values> Ask() override
    {
        // Counts the failing questions too: with three failures, asked is 4 when the first answer
        // comes.
        if (asked++ < failures)
            throw std::runtime_error("nobody there");
        co_return Values{{"game_lowest_version", "99.0"}, {"battle_pass", "{}"}};
    }
};
}

TEST_F(OnlineServicesTest, AMissingDocumentIsNoFailureAndAFailureIsNotMissing)
{
    EXPECT_EQ(Await(manager.GetDocument("player_map", "me")), std::nullopt);
    // 9007199254740993 is 2^53 + 1, which a double can't hold, so whole numbers must stay whole on
    // the way. The second save drops a: saving replaces the document, while UpdateDocument only
    // adds its field.
    EXPECT_TRUE(Await(manager.SaveDocument("player_map", "me", R"({"a":1,"b":{"0":9007199254740993}})")));
    EXPECT_TRUE(Await(manager.SaveDocument("player_map", "me", R"({"b":{"0":9007199254740993}})")));
    // Not awaited, yet the next request already sees the change.
    manager.UpdateDocument("player_map", "me", {{"c", "é"}});
    EXPECT_EQ(Await(manager.GetDocument("player_map", "me"))->dump(), R"({"b":{"0":9007199254740993},"c":"é"})");
    EXPECT_EQ(Await(manager.GetDocument("player_map", "you")), std::nullopt);

    // The second text is no complete JSON, so the whole group is refused and the map keeps its
    // fields b and c.
    EXPECT_FALSE(Await(manager.SaveDocuments("me", {{"player_map", "{}"}, {"player_auth", "half a rec"}})));
    EXPECT_EQ(Await(manager.GetDocument("player_map", "me"))->size(), 2u) << "none is stored without the others";

    // Without their table the requests fail. Reading must throw, since nullopt would mean that
    // there is no such document; saving answers false.
    Database(DataFile()).Run("DROP TABLE documents");
    EXPECT_THROW(Await(manager.GetDocument("player_map", "me")), std::runtime_error);
    EXPECT_FALSE(Await(manager.SaveDocument("player_map", "me", "{}")));
}

TEST_F(OnlineServicesTest, ADamagedFileIsKeptAsideAndTheAccountGoesOn)
{
    std::string me = Await(manager.LoginGoogle(10, "")).PlayerId;
    // The first round leaves nothing readable, the second cuts the file in half. Each start logs
    // one error and goes on with a new file, and the second damaged file must not replace the
    // first one kept.
    for (int damage = 0; damage < 2; damage++)
    {
        LocalServices::Remove(OnlineServices::Instance());  // closes the file
        std::string content = *Files::Read(DataFile());
        Files::Write(DataFile(), damage == 0 ? std::string(5000, '?') : content.substr(0, content.size() / 2));
        StartServices();
        EXPECT_THAT(TakeErrors(), testing::ElementsAre(testing::HasSubstr(DataFile() + " is damaged")));
    }
    EXPECT_TRUE(Files::Exists(DataFile() + ".broken"));
    EXPECT_TRUE(Files::Exists(DataFile() + ".broken2"));

    LoseDataFolder();
    EXPECT_EQ(Await(manager.LoginGoogle(10, "")).PlayerId, me) << "also on the next computer";
}

TEST_F(OnlineServicesTest, ChangesFromOtherDevicesAreNoticed)
{
    Await(manager.LoginGuest());
    Await(SaveLoadListenerService::Instance().InitAsync());
    auto account = manager.Document("player_auth", manager.GetPlayerId());
    Await(account->Write("{}"));
    // News from the cache or of a missing document is not taken for another device; only the last
    // one, which exists and does not come from the cache, logs an error.
    account->Changed.Raise({.exists = true, .isFromCache = true});
    account->Changed.Raise({.exists = false});
    EXPECT_EQ(TakeErrors().size(), 0u);
    account->Changed.Raise({.exists = true});
    EXPECT_EQ(TakeErrors().size(), 1u);
}

TEST_F(OnlineServicesTest, WithoutServicesTheGameGoesOn)
{
    // With a folder in the place of their file, the services can't start.
    std::filesystem::remove_all(DataFile());
    std::filesystem::create_directory(DataFile());
    StartServices();
    EXPECT_FALSE(manager.IsInitialized());
    EXPECT_EQ(TakeErrors().size(), 1u);

    // Callers learn of the missing services in different ways: events and fetching return
    // normally, logins answer with code 1, and reading a document throws.
    FirebaseManager::TrackLevelUpEvent(2);
    Await(manager.FetchData());
    EXPECT_FALSE(manager.GetConfigSuccess());
    Await(manager.CheckVersion());
    EXPECT_EQ(Await(manager.LoginGuest()).ResultCode, 1);
    EXPECT_EQ(Await(manager.LoginGoogle(10, "")).ResultCode, 1);
    EXPECT_THROW(Await(manager.GetDocument("player_map", "me")), std::runtime_error);
    EXPECT_EQ(TakeErrors().size(), 2u);
    LoadPlayer();
    Await(ads.InitAsync());
    Watch();
    EXPECT_EQ(outcome, "failed");
    EXPECT_TRUE(ShowsToast("ads_fail"));
    Singleton::Of<PlayerService>().FillPlayerId("me", 10);
    Await(Singleton::Of<PlayerService>().Save(true, true));
    EXPECT_TRUE(ShowsToast("save_data_failed"));
    // The destructor of OnlinePlay starts the services again and needs the place of the file free.
    std::filesystem::remove_all(DataFile());
}

TEST_F(OnlineServicesTest, RemoteSettingsAreAskedForUntilTheyCome)
{
    Await(manager.FetchData());
    EXPECT_TRUE(manager.GetConfigSuccess());
    Json season = Json::parse(manager.GetValueAsString("battle_pass"));
    EXPECT_LT(season["start"], season["end"]);
    EXPECT_EQ(Json::parse(manager.GetValueAsString("grow_pack")), Json({1}));
    EXPECT_TRUE(manager.GetValueAsBool("gift_code_enabled"));
    EXPECT_EQ(Preferences::GetText("game_lowest_version"), "0.0.0");

    Templates::Add("object prefab_popup_update_version\n    Rect\n");
    auto settings = std::make_unique<SlowSettings>(3);
    // Refers into the object, which stays where it is when its owner is moved, so the count can
    // still be read.
    auto& asked = settings->asked;
    OnlineServices::Instance().remoteSettings = std::move(settings);
    auto fetch = manager.FetchData();
    Seconds(2);
    EXPECT_EQ(asked, 2) << "it pauses, longer each time";
    EXPECT_FALSE(World::FindObject("prefab_popup_update_version"));
    Seconds(6);
    EXPECT_EQ(asked, 4);
    EXPECT_TRUE(World::FindObject("prefab_popup_update_version")) << "this version is too old";
    EXPECT_EQ(Preferences::GetText("game_lowest_version"), "0.0.0") << "a limit not met is not kept";
    LoadScene("Gallery");
    Seconds(0.1f);
    EXPECT_TRUE(World::FindObject("prefab_popup_update_version")) << "nor does another scene lead past it";
    // Drops the popup added above, so later tests get the game's own templates.
    Templates::Reload();
}

TEST_F(OnlineServicesTest, VersionsCompareByTheirCommonNumbers)
{
    auto compare = [](const char* version, const char* other)
    {
        try
        {
            return VersionService::Compare(version, other);
        }
        catch (const std::invalid_argument&)
        {
            // Marks a version that can't be read. It can't be mistaken for equality, as equal
            // versions give 1.
            return 0;
        }
    };
    EXPECT_EQ(compare("1.2.3", "1.2.3"), 1);
    EXPECT_EQ(compare("1.2.3", "1.2.4"), -1);
    EXPECT_EQ(compare("1.10.0", "1.9.9"), 1);
    // Only the first two numbers are compared, and being equal they count as new enough.
    EXPECT_EQ(compare("1.2", "1.2.5"), 1);
    // 3 against 2 decides before the x is reached; in the next line the x is reached and fails.
    EXPECT_EQ(compare("1.3.x", "1.2.0"), 1);
    EXPECT_EQ(compare("1.2.0", "1.2.x"), 0);
    EXPECT_EQ(compare("1.2.0", ""), 0);
    // Too large for the number it is read into, so it fails instead of counting as newer.
    EXPECT_EQ(compare("1.2.0", "1.99999999999"), 0);
}

TEST_F(OnlineServicesTest, EventsBringThePlayersPropertiesAlong)
{
    LoadPlayer();
    auto& player = Singleton::Of<PlayerService>().Player;
    player.Auth->PlayerId = "ABC";
    player.BasicInfo->resourcesDictionary[0] = 70;
    player.Heroes->heroFragments.clear();
    // The fourth character decides: 1001 and 1005 are selected, 1003 is not, which gives the team
    // text below.
    for (auto id : {"1001", "1003", "1005"})
        player.Heroes->heroFragments.emplace_back(std::make_shared<UserHeroFragmentData>(id))->isSelected =
            id[3] != '3';
    FirebaseManager::TrackDungeonStartEvent("cave", FirebaseManager::HeroTeam(), 3);
    FirebaseManager::TrackAdsImpression(0.5, "here");
    Application::LastSave().Raise();

    auto reports =
        Database(DataFile() + "-reports").Run("SELECT name, details FROM reports WHERE service = 'analytics'");
    ASSERT_EQ(reports.size(), 2u);
    Json details = Json::parse(reports[0][1]);
    EXPECT_EQ(details["user"]["player_id"], "abc");
    EXPECT_EQ(details["user"]["remaining_gold"], "70");
    EXPECT_EQ(details["user"]["age_in_game"], "0");
    // Taken out so that the rest can be compared as text, in which the order of the keys counts.
    details.erase("user");
    EXPECT_EQ(reports[0][0] + details.dump(),
              R"(dungeon_start{"dungeon_id":"cave","team_hero":"1001 ,1005 ,","battle_id":3})");
    EXPECT_EQ(reports[1][1], R"({"revenue":0.5,"value":0.5,"placement":"here"})") << "nothing else has changed";
}

TEST_F(OnlineServicesTest, AnAdvertisementRewardsWhoWatchesItToItsEnd)
{
    LoadPlayer();
    Await(ads.InitAsync());
    EXPECT_TRUE(ads.IsRewardAdsAvailable());
    Watch();
    Seconds(2);
    EXPECT_EQ(outcome, "");
    EXPECT_EQ(Time::Delta(), 0) << "nobody fights behind it";
    Seconds(4);
    EXPECT_EQ(outcome, "rewarded");
    EXPECT_GT(Time::Delta(), 0);
    EXPECT_FALSE(World::FindObject("sponsor_card"));
    EXPECT_EQ(Singleton::Of<PlayerService>().Player.Tracking->numberAdsCount, 1);

    Watch();
    Frames(5);
    Click("close");
    Seconds(6);
    EXPECT_EQ(outcome, "") << "closed early";
    EXPECT_FALSE(World::FindObject("sponsor_card"));
    EXPECT_TRUE(ads.IsRewardAdsAvailable()) << "the next one is ready";

    Singleton::Of<PlayerService>().Player.Shop->hasApplySkipAds = true;
    Watch();
    // Checked without a single frame in between: a player who skips advertisements is rewarded at
    // once.
    EXPECT_EQ(outcome, "rewarded");
    EXPECT_TRUE(ShowsToast("call_skip_ads"));
}

TEST_F(OnlineServicesTest, FailedLoadsPauseLongerAndLonger)
{
    struct NoAds : RewardedAds
    {
        std::vector<double> loads;
        void SetPrivacy(Privacy) override {}
        void Initialize(const std::string&) override { Initialized.Raise(); }
        void SetUserId(const std::string&) override {}
        void Load(const std::string&) override
        {
            // Fails inside the call itself, so a manager that tried again at once, without a
            // pause, would never return.
            loads.push_back(Time::UnscaledNow());
            LoadFailed.Raise();
        }
        bool IsReady(const std::string&) override { return false; }
        void Show(const std::string&, const std::string&) override {}
    };
    auto service = std::make_unique<NoAds>();
    auto& loads = service->loads;
    OnlineServices::Instance().rewardedAds = std::move(service);
    Await(ads.InitAsync());
    // 2000 frames of 0.1 seconds are 200 seconds. The seven pauses take 190 of them, and an eighth
    // of 64 would end at 254. They double from 2 and stay at 64.
    for (int i = 0; i < 2000; i++)
        Application::RunFrame(0.1);
    std::vector<int> pauses;
    for (size_t i = 1; i < loads.size(); i++)
        pauses.push_back(int(std::round(loads[i] - loads[i - 1])));
    EXPECT_EQ(pauses, (std::vector{2, 4, 8, 16, 32, 64, 64}));
}
