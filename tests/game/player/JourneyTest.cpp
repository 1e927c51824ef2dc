#include "game/core/SceneManager.h"
#include "game/player/AdsManager.h"
#include "game/player/LocalDataManager.h"
#include "game/player/PlayerService.h"
#include "game/ui/SelectLanguageModal.h"

#include "tests/game/player/Online.h"

namespace
{
// The whole game from its title on, and again from there after it was left.
struct Journey : testing::Test, OnlinePlay
{
    LocalDataManager& Player() { return DataManager::Local(); }

    static bool IsShown(std::string_view name)
    {
        auto* object = World::FindObject(name);
        return object && object->IsActiveInHierarchy();
    }

    void Begin()
    {
        LoadScene("Start");
        ASSERT_TRUE(WaitFor([] { return IsShown("tap_to_start"); }));
    }
    // To the valley, also for who has not seen the street.
    void Enter()
    {
        Player().UpdatePassTutorialMap();
        Click("tap_to_start");
        ASSERT_TRUE(StandsInTheValley());
    }
    bool StandsInTheValley()
    {
        return WaitFor([] { return World::Active().name == "WorldMap" && !SceneManager::IsLoadingScene(); }) &&
               WaitFor([] { return !IsShown("loading_cover") && !IsShown("fade"); });
    }

    void Tap(std::string_view name)
    {
        Click(name);
        Seconds(0.5f);
    }
    void SignIn()
    {
        Tap("settings");
        Click("login");
        ASSERT_TRUE(WaitFor([&] { return Player().IsLogon() && !Find("loading").IsActive(); }));
    }

    // All that is saved but for the time spent, which goes on.
    static std::vector<std::string> Progress()
    {
        std::vector<std::string> documents;
        Singleton::Of<PlayerService>().Player.ForEach(
            [&](auto& component, auto)
            {
                Json document = Json::parse(SaveLoadService::ToDocument(*component));
                document.erase("online_time");
                documents.push_back(document.dump());
            });
        return documents;
    }
};
}

TEST_F(Journey, WhatWasBoughtRightBeforeQuittingIsThere)
{
    Begin();
    Enter();
    Player().SetResource(ResourceType::Gem, 0, 100);
    Seconds(1);
    Player().RemoveResource(ResourceType::Gem, ResourceSpendSourceType::Shop, 0, 30);
    Player().AddResource(ResourceType::Gold, ResourceEarnSourceType::Shop, 0, 700);
    Quit();

    Begin();
    EXPECT_EQ(Player().GetResource(ResourceType::Gem), 70);
    EXPECT_EQ(Player().GetResource(ResourceType::Gold), 700);
}

TEST_F(Journey, ThePlayersNextComputerGetsAllFromTheCloud)
{
    Begin();
    Enter();
    SignIn();
    Player().AddResource(ResourceType::Gold, ResourceEarnSourceType::Quest, 0, 5'000'000'000);
    Player().AddHeroFragmentCount("1003", 12, true);
    Player().SetIndexPositionHeroInTeam("1003");
    Player().AddCountBuyShopPackageItemById(16);
    Player().SetSelectedLanguage("French");
    Tap("music_switch");
    Click("save");
    ASSERT_TRUE(ShowsToast("save_data_success"));
    auto before = Progress();
    Quit();

    LoseDataFolder();
    Begin();
    Enter();
    EXPECT_FALSE(Player().HasHeroFragment("1003"));
    SignIn();
    Tap("load");
    Click("yes");
    ASSERT_TRUE(WaitFor([] { return SceneManager::IsLoadingScene(); }));
    ASSERT_TRUE(StandsInTheValley());
    EXPECT_GT(Time::Delta(), 0);
    EXPECT_EQ(Progress(), before);
    EXPECT_EQ(Localization::Selected().name, "French");
    Quit();

    Begin();
    EXPECT_EQ(Progress(), before) << "and keeps it";
}

TEST_F(Journey, ALanguageAndAGiftAreThereTheNextTime)
{
    Begin();
    Enter();
    SignIn();
    Tap("language_choice");
    Click(World::FindAll<LanguageElement>()[1]->Object().Get<RectTransform>()->WorldBox().Centre());
    Seconds(0.5f);
    Tap("gift_code");
    Click("code");
    Type("nightwatch");
    int64_t tickets = Player().GetResource(ResourceType::TicketRefresh);
    Click("yes");
    ASSERT_TRUE(ShowsToast("gift_code_success"));
    Quit();

    Begin();
    EXPECT_EQ(Localization::Selected().name, "French");
    EXPECT_EQ(Player().GetResource(ResourceType::TicketRefresh), tickets + 3);
    EXPECT_TRUE(Player().IsLogon());
}

TEST_F(Journey, AnAdvertisementRewardsOnlyWhoWatchesItToItsEnd)
{
    Begin();
    Enter();
    Tap("settings");
    std::string outcome;
    auto watch = [&]
    {
        outcome = "";
        AdsManager::Instance().ShowRewardAds(
            "map_fog", EarnSource::AdsMapFog, "", [&] { outcome += "rewarded"; }, [&] { outcome += "failed"; });
        Seconds(2);
    };
    watch();
    Press(Key::Escape);
    Seconds(6);
    EXPECT_FALSE(IsShown("sponsor_card"));
    EXPECT_EQ(outcome, "") << "left early";
    EXPECT_TRUE(IsShown("music_switch")) << "the window that asked for it is still there";

    watch();
    EXPECT_EQ(outcome, "");
    Seconds(4);
    EXPECT_EQ(outcome, "rewarded");

    watch();
    SceneManager::LoadSceneAsync("WorldMap").Forget();
    ASSERT_TRUE(WaitFor([] { return SceneManager::IsLoadingScene(); }));
    ASSERT_TRUE(StandsInTheValley());
    EXPECT_FALSE(IsShown("sponsor_card"));
    EXPECT_GT(Time::Delta(), 0) << "the game goes on without it";

    watch();
    Quit();  // an error in the log would fail the test
}
