/*
 * Plays through the windows that open during an expedition: revival, defeat, loot, treasure chests
 * and portals. Each test opens a window with its data and callbacks, answers by button, back key
 * or waiting, and checks what was paid, granted or reported. The recurring demand is that every
 * way of closing has one definite outcome that happens once. Other tests reload the player from
 * local storage, to see that a reward outlives the game, or press before the window has finished
 * opening.
 */
#include "engine/base/AtEnd.h"
#include "engine/interface/Button.h"
#include "game/config/WorldTables.h"
#include "game/core/GameStateMessages.h"
#include "game/core/TransitionedData.h"
#include "game/gameplay/PortalMessages.h"
#include "game/player/MapData.h"
#include "game/player/ShopData.h"
#include "game/player/WalletData.h"
#include "game/screens/map/ReviveModal.h"
#include "game/screens/map/TreasureChestModal.h"
#include "game/screens/map/WorldResultModal.h"
#include "game/screens/trials/TrialResultModal.h"
#include "game/ui/WindowIds.h"
#include "services/OnlineServices.h"
#include "services/local/LocalServices.h"

#include "tests/game/screens/Village.h"

namespace
{
struct MapWindowsTest : Village
{
    Subjects<MapData, WalletData> player;

    MapWindowsTest() : Village({Hero("1001", 3, 0)}) {}
    // Publishes the message for the back key directly, so the windows react without a key event.
    void Back() { Messenger::Publish(GameStateChangedMessage{GameStateEventType::PressBackKey}); }
};
}

TEST_F(MapWindowsTest, AFallenTeamGetsUpOrGivesUpOnce)
{
    // One way of answering the offer. A row that leaves out gemsLeft expects the gems to stay as
    // they were. An empty outcome means that the answer itself decides nothing and the countdown
    // has to.
    struct Case
    {
        const char* what;
        std::function<void()> act;
        int64_t gems;
        std::string outcome;
        int64_t gemsLeft = gems;
    };
    // Revival costs 20 gems, so 19 are one too few. The countdown is bracketed from both sides:
    // paying 4.93 seconds after the window has opened still works, while after 6 seconds the team
    // has given up.
    for (auto& [what, act, gems, outcome, gemsLeft] :
         {Case{"pays", [&] { Tap("pay"); }, 20, "up ", 0},
          Case{"pays in the last moment", [&] { Seconds(4.13f), Tap("pay"); }, 20, "up ", 0},
          Case{"is short of a gem", [&] { Tap("pay"); }, 19, ""},
          Case{"gives up", [&] { Tap("give_up"); }, 20, "down "}, Case{"goes back", [&] { Back(); }, 20, "down "},
          Case{"thinks too long", [&] { Seconds(5.2f); }, 20, "down "}})
    {
        // The callbacks write into this string by reference. The window must be closed before the
        // round ends, or a late callback would write into a string that is gone.
        std::string heard;
        player.SetResource(ResourceType::Gem, 0, gems);
        Open(ModalId::WORLD_REVIVE,
             std::make_shared<WorldReviveModalData>([&] { heard += "up "; }, [&] { heard += "down "; }));
        Seconds(0.8f);  // to read it
        act();
        EXPECT_EQ(heard, outcome) << what;
        EXPECT_EQ(player.GetResource(ResourceType::Gem), gemsLeft) << what;
        // A team that has paid or given up must not hear a second answer when the time runs out.
        // The player who was short of a gem gets "down " now.
        Seconds(6);  // long enough for the countdown to end
        EXPECT_EQ(heard, outcome.empty() ? "down " : outcome) << what;
        EXPECT_FALSE(WindowNavigator::Instance().IsOpenAWindowAbove()) << what;
    }
}

// The player's finger may be there as soon as the window is. It must not hit what costs something.
TEST_F(MapWindowsTest, AHastyPlayerGetsUp)
{
    Add("object ads\n    AdsManager\n");
    DataManager::Local<ShopData>().SetHasApplySkipAds(true);  // advertisements count as watched at once
    player.SetResource(ResourceType::Gem, 0, 20);
    // Watching costs nothing and works from the first frame. Paying, giving up and the back key,
    // written here as an empty name, are ignored this early, so those rounds end with the
    // countdown. The waits try three moments, from one frame to thirty.
    for (auto& [button, outcome] :
         {std::pair("watch", "up "), std::pair("pay", "down "), std::pair("give_up", "down "), std::pair("", "down ")})
        for (int wait : {1, 8, 30})
        {
            std::string heard;
            Click(Vec2{300, 900});  // at an enemy, as in other games
            WindowNavigator::Instance()
                .LoadModal({ModalId::WORLD_REVIVE},
                           std::make_shared<WorldReviveModalData>([&] { heard += "up "; }, [&] { heard += "down "; }))
                .Forget();
            ASSERT_TRUE(Until(
                []
                {
                    auto* window = World::Find<ReviveModal>();
                    return window && window->IsGrowing();
                }));
            Frames(wait);
            *button ? Click(button) : Back();
            // Shorter than the countdown: a "down " heard by now would come from the hasty press
            // itself.
            Seconds(1);
            EXPECT_EQ(heard, outcome == std::string("up ") ? outcome : "") << button << " after frame " << wait;
            Seconds(6);
            EXPECT_EQ(heard, outcome);
        }
    // None of the early presses on the pay button may have cost a gem.
    EXPECT_EQ(player.GetResource(ResourceType::Gem), 20);

    bool hasGivenUp = false;
    auto& windows = WindowNavigator::Instance();
    windows
        .LoadModal({ModalId::WORLD_REVIVE}, std::make_shared<WorldReviveModalData>([] {}, [&] { hasGivenUp = true; }))
        .Forget();
    // Neither the screen that loads late nor the window lying above the offer may let the time run
    // out unseen. Eight seconds would be more than enough for the countdown.
    windows.LoadScreen({ScreenId::HERO_SELECTION}).Forget();  // he had pressed "Team" just before,
    windows.LoadModal({ModalId::REWARD}).Forget();            // or what opens above the offer
    Seconds(8);
    EXPECT_FALSE(hasGivenUp);
    // Once the offer is on top again the countdown goes on and ends as usual.
    windows.PopTopmostModal();
    Seconds(8);
    EXPECT_TRUE(hasGivenUp);
}

TEST_F(MapWindowsTest, WhoLacksGemsReadsItInHisLanguage)
{
    // The language is chosen before the window opens, and the expected text is looked up in that
    // same language.
    Localization::Select(1);
    player.SetResource(ResourceType::Gem, 0, 19);
    Open(ModalId::WORLD_REVIVE, std::make_shared<WorldReviveModalData>([] {}, [] {}));
    Seconds(0.8f);
    Tap("pay");
    EXPECT_TRUE(Says(LocalizationUtils::GetShortageLocalized(ResourceType::Gem)));
}

TEST_F(MapWindowsTest, WhoLeavesTheAdvertisementEarlyCanStillPayOrWatchAnother)
{
    Add("object config\n    GameConfig rewardedAdUnitAndroid=unit\nobject ads\n    AdsManager\n");
    // Has to be in place before the manager is initialised in the lines below.
    OnlineServices::Instance().rewardedAds = LocalServices::MakeRewardedAds();
    AtEnd silence{[] { OnlineServices::Instance().rewardedAds.reset(); }};  // other tests know no advertisements
    Await(AdsManager::Instance().InitAsync());
    bool isUp = false;
    player.SetResource(ResourceType::Gem, 0, 20);
    Open(ModalId::WORLD_REVIVE, std::make_shared<WorldReviveModalData>([&] { isUp = true; }, [] {}));
    Seconds(0.8f);
    Tap("watch");
    // Long enough for the advertisement to be running, but not to its end, so Escape leaves it
    // without a reward.
    Seconds(3);
    Press(Key::Escape);
    Seconds(0.5f);
    EXPECT_FALSE(isUp);
    // The offer must have survived the broken-off viewing and still take gems.
    Tap("pay");
    EXPECT_TRUE(isUp);

    auto loot = std::make_shared<RewardDungeonModalData>();
    // Ten gold with a ratio of 2. Breaking off brings nothing, and a full viewing brings 10.
    loot->resourcesData = {{ResourceType::Gold, 0, 10}};
    loot->resourceTypeAllowAds = {ResourceType::Gold};
    loot->ratioAds = 2;
    Open(ModalId::REWARD_DUNGEON, loot);
    Seconds(0.8f);
    Tap("bonus");
    Press(Key::Escape);
    Seconds(0.5f);
    EXPECT_EQ(player.GetResource(ResourceType::Gold), 0);
    Tap("bonus");
    // Waits for the whole viewing; the gold may arrive at any moment before the limit.
    EXPECT_TRUE(Until([&] { return player.GetResource(ResourceType::Gold) == 10; }, 7));
}

// The valley's navigator offers a revival before the team goes home.
TEST(WorldWindowNavigator, LeadsABeatenTeamHomeOrBackToItsFeet)
{
    // Builds a scene of its own instead of using the fixture, because the navigator itself is
    // under test: it must open the windows in answer to messages.
    Play play(R"(
object interface
    Canvas
    object header
        CanvasGroup
    use ui_windows windows
        WorldWindowNavigator headerPanelCanvasGroup=header containersHolderTransformTopMost=TopMost
)");
    // Gathers the states of the whole test, so checking that one is absent also covers everything
    // that happened earlier.
    std::vector<GameStateEventType> events;
    auto onState = Messenger::Subscribe<GameStateChangedMessage>([&](auto& message)
                                                                 { events.push_back(message.GameStateEventType); });
    // Reports the defeat and checks after half a second that the offer is not there yet. A further
    // 1.4 seconds give it time to open and accept a press.
    auto lose = [&]
    {
        Messenger::Publish(GameStateChangedMessage{GameStateEventType::GameLost});
        play.Seconds(0.5f);
        EXPECT_FALSE(WindowNavigator::Instance().IsShowingModal(ModalId::WORLD_REVIVE)) << "nobody sees him fall";
        play.Seconds(1.4f);
    };
    auto answer = [&](const char* button)
    {
        play.Click(button);
        play.Seconds(0.6f);
    };
    // Exactly one revival. The second defeat has to end in giving up.
    DataManager::Local<WalletData>().SetResource(ResourceType::Gem, 0, 20);
    lose();
    answer("pay");
    EXPECT_THAT(events, testing::Contains(GameStateEventType::ReviveMapTriggered));
    lose();
    answer("give_up");
    EXPECT_TRUE(WindowNavigator::Instance().IsShowingModal(ModalId::WORLD_RESULT));
    // Giving up the revival leads to the result window first. The journey home is announced when
    // that window is left.
    EXPECT_THAT(events, testing::Not(testing::Contains(GameStateEventType::GiveUpWorldMapTriggered)));
    answer("home");
    EXPECT_THAT(events, testing::Contains(GameStateEventType::GiveUpWorldMapTriggered));
}

TEST_F(MapWindowsTest, EveryoneLimpsHomeHoweverTheWindowCloses)
{
    for (bool isBack : {false, true})
    {
        int homecomings = 0;
        Open(ModalId::WORLD_RESULT, std::make_shared<WorldResultModalData>([&] { homecomings++; }));
        // Button and back key must both send the team home, and neither may do it twice.
        isBack ? Back() : Tap("home");
        Seconds(0.5f);
        EXPECT_EQ(homecomings, 1);
    }
}

TEST_F(MapWindowsTest, AChestIsTheFindersHoweverItCloses)
{
    auto open = [&](ResourceData what)
    { Open(ModalId::TREASURE_CHEST, std::make_shared<TreasureChestModalData>(what, ChestType::Random, false)); };
    auto wood = [&] { return player.GetResource(ResourceType::Wood); };
    // Refers into the player's data and is not read again after the player is loaded anew at the
    // end.
    auto& skipped = Singleton::Of<PlayerService>().Player.Map->chestSkipAds;

    player.SetPlayerLevel(10);  // a chest holds more with every third player level
    player.SetResource(ResourceType::Wood, 0, 0);
    // At player level 10 three steps of three levels are complete, so 20 becomes 20 * (1 + 3) =
    // 80. The advertisement would triple that to 240.
    open({ResourceType::Wood, 0, 20});
    EXPECT_EQ(TextOf("amount"), "80");
    EXPECT_EQ(TextOf("more_amount"), "240");
    EXPECT_EQ(TextOf("left_number"), "25/25");
    Tap("claim");
    EXPECT_EQ(wood(), 80);
    EXPECT_EQ(skipped, 1);
    open({ResourceType::Wood, 0, 20});
    // Closing with the back key grants the same 80 as claiming, and uses up one of the day's
    // chests as well.
    Back();
    Seconds(0.5f);
    EXPECT_EQ(wood(), 160);
    EXPECT_EQ(player.GetValueCurrentRemaining(), 23);
    // The game ends with the chest still open. Loading the player again shows that its content was
    // granted and saved: 160 + 80 = 240.
    open({ResourceType::Wood, 0, 20});
    Quit();
    Singleton::Of<PlayerService>().Init();
    Singleton::Of<PlayerService>().LoadPlayerFromLocal();
    EXPECT_EQ(wood(), 240);
}

TEST_F(MapWindowsTest, AChestOutlivesAGameThatIsKilled)
{
    auto& service = Singleton::Of<PlayerService>();
    // The day's count carries over between the rounds: the first chest leaves 24 and the second
    // 23.
    for (bool isClaimed : {true, false})
    {
        player.SetResource(ResourceType::Gold, 0, 0);
        Open(ModalId::TREASURE_CHEST,
             std::make_shared<TreasureChestModalData>(ResourceData{ResourceType::Gold, 0, 20}, ChestType::Boss, false));
        if (isClaimed)
            Tap("claim");
        Seconds(1);
        // Loads the stored player again without an orderly quit, as after a killed process.
        service.Init();
        service.LoadPlayerFromLocal();
        // Two starts in a row: a chest left open is paid at the first and not again at the second,
        // and a claimed one is not paid twice.
        for (int start = 0; start < 2; start++)
            TreasureChestReward::ClaimLeftOpen();
        EXPECT_EQ(player.GetResource(ResourceType::Gold), 20);
        EXPECT_EQ(player.GetValueCurrentRemaining(), isClaimed ? 24 : 23);
    }
}

TEST_F(MapWindowsTest, ChestsAreSoManyADay)
{
    auto open = [&](ResourceData what)
    { Open(ModalId::TREASURE_CHEST, std::make_shared<TreasureChestModalData>(what, ChestType::Random, false)); };
    auto& skipped = Singleton::Of<PlayerService>().Player.Map->chestSkipAds;

    // The more chests a player opens without an advertisement, the more gold the next advertisement pays.
    skipped = 13;
    open({ResourceType::Gold, 0, 10});
    EXPECT_EQ(TextOf("times"), "X6");
    EXPECT_TRUE(IsShown("bonus_glow"));
    Tap("claim");

    // Uses up the day's chests, so that the next one is empty and offers no advertisement.
    while (player.GetValueCurrentRemaining() > 0)
        player.SubtractValueCurrentRemaining();
    open({ResourceType::Wood, 0, 20});
    EXPECT_TRUE(IsShown("nothing"));
    EXPECT_FALSE(IsShown("watch"));
    // The count is reset before the message goes out, because the window shows the new number in
    // answer to it.
    player.ResetValueCurrentRemainingChest();  // midnight comes before the player closes the window
    Messenger::Publish(GameStateChangedMessage{GameStateEventType::NewDayReset});
    EXPECT_EQ(TextOf("left_number"), "25/25");
    // The chest was opened as an empty one and stays empty after midnight. It must not use up one
    // of the new day's 25 either.
    Tap("claim");
    EXPECT_EQ(player.GetResource(ResourceType::Wood), 0) << "there was only dust in it";
    EXPECT_EQ(player.GetValueCurrentRemaining(), 25);
}

TEST_F(MapWindowsTest, OneTravelsBetweenPortalsThatAreBuilt)
{
    // 2_2 is the one portal unlocked here. 1_2 is where the team stands, and 3_2 remains unbuilt.
    player.SetTeleportationPortalUnlocked("2_2");
    DataManager::Transitioned().SelectedTeleportGateId = "1_2";
    std::string journeys;
    auto onSelected =
        Messenger::Subscribe<TeleportationSelectedMessage>([&](auto& message) { journeys += message.PortalId + " "; });
    Open(ModalId::TELEPORTATION_PORTAL);
    Seconds(0.5f);
    // Finds an entry by its translated name and returns where to tap. The zero vector means that
    // no such label exists.
    auto portal = [&](const std::string& id)
    {
        for (auto* label : World::FindAll<Label>())
            if (label->Text() == Localization::Text("Teleportation", id))
                return label->Object().Position();
        return Vec2{};
    };
    EXPECT_NE(portal("1_2"), Vec2{}) << "the list begins where the team is";
    EXPECT_TRUE(Says(std::to_string(DataManager::Config().Find<WorldTeleportPortalConfig>("2_2")->powerRecomment)));
    EXPECT_FALSE(Says("0")) << "a village asks for no strength";
    // The present place and an unbuilt portal both answer with a text and leave the window open.
    // The journeys are still empty after both taps.
    Tap(portal("1_2"));
    EXPECT_TRUE(Says(Localization::Text("Teleportation", "unable_move_current_location")));
    Tap(portal("3_2"));
    EXPECT_TRUE(Says(Localization::Text("Toast", "need_build_teleport")));
    EXPECT_EQ(journeys, "");
    // A built portal announces the journey, becomes the selected gate and closes the window.
    Tap(portal("2_2"));
    EXPECT_EQ(journeys, "2_2 ");
    EXPECT_EQ(DataManager::Transitioned().SelectedTeleportGateId, "2_2");
    EXPECT_FALSE(WindowNavigator::Instance().IsOpenAWindowAbove());
}
