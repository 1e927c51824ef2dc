/*
 * Checks when the map's offers begin, when they open by themselves and what their buttons show.
 * Begin puts the team at rest and adds a WorldMapOffers to the screen; the tests then change the
 * level, the fog, the rest flag or the clock and watch for a modal. A level or a lifted fog begins
 * an offer, which opens once if the team rests and nothing else is going on. Later rests bring
 * reminders, spaced by time, so the seconds spent in the helpers count as well.
 */
#include "game/core/GameManager.h"
#include "game/core/GameStateMessages.h"
#include "game/core/TransitionedData.h"
#include "game/gameplay/HeroesControlManager.h"
#include "game/gameplay/TeamMessages.h"
#include "game/player/MapData.h"
#include "game/player/PlayerBasicInfo.h"
#include "game/player/ShopData.h"
#include "game/player/WalletData.h"
#include "game/quests/QuestMessages.h"
#include "game/screens/map/WorldMapOffers.h"
#include "game/ui/LevelUpActivity.h"
#include "game/ui/WindowIds.h"

#include "tests/game/screens/shop/ShopTest.h"

using namespace std::chrono;

namespace
{
constexpr int64_t DAY = Constant::TIME_OF_A_DAY_IN_SECONDS;

struct OffersTest : ShopTest
{
    Subjects<MapData, ShopData, WalletData> player;

    OffersTest() { DataManager::Transitioned() = {}; }
    // The clock is shared by the tests, and a destructor puts it right even when an ASSERT ends a
    // test early.
    ~OffersTest() override { TimeManager::Instance().TakeServerTime(0); }

    // The team comes to the valley and rests. Returns whether an offer will open.
    bool Begin()
    {
        HeroesControlManager::Instance().IsInRestStation = true;
        return play.Add("use running_offers offers\n", &play.Find("screen")).Get<WorldMapOffers>()->Begin();
    }
    // Returns as soon as the modal is open, so an expected false costs the full 1.5 seconds of
    // game time.
    bool IsOpenSoon(const char* key)
    {
        return play.Until([&] { return IsOpen(key); }, 1.5f);
    }
    void CloseAll()
    {
        WindowNavigator::Instance().PopAllModals();
        play.Seconds(1);
    }
    bool IsShown(std::string_view name) { return play.Find(name).IsActiveInHierarchy(); }
    std::string Text(std::string_view name) { return play.Get<Label>(name).Text(); }
    OrderedMap<int32_t, int64_t>& Starts() { return service.Player.Shop->timeFlashSaleStartDictionary; }
};
}

TEST_F(OffersTest, WhatBeganElsewhereEndsToo)
{
    service.Player.BasicInfo->playerLevel = 10;  // reached in a dungeon
    // No message tells of the new level here; the offers have to find it out when they begin.
    Begin();
    ASSERT_TRUE(Starts().Contains(14) && Starts().Contains(20));
    EXPECT_TRUE(IsOpenSoon(ModalId::FLASH_SALE));
    CloseAll();
    EXPECT_FALSE(IsOpenSoon(ModalId::FLASH_SALE)) << "one is enough";
    EXPECT_EQ(World::FindAll<FlashSaleButton>().size(), 2u);

    for (auto& [id, start] : Starts())
        start -= DAY;
    play.Frames();
    EXPECT_EQ(World::FindAll<FlashSaleButton>().size(), 0u);
    play.Find("offers").Destroy();
    play.Frames();
    // The old start times are still in the dictionary, so level 10 doesn't begin the same two
    // sales a second time.
    EXPECT_FALSE(Begin());
    EXPECT_FALSE(IsOpenSoon(ModalId::FLASH_SALE));
}

// The right time is known only a moment after the valley has been loaded.
TEST_F(OffersTest, AClockThatIsPutRightLeavesNoWrongTimes)
{
    Fetch({{"grow_pack", "[1]"}});
    service.Player.BasicInfo->playerLevel = 10;
    player.UnlockFog("2_2_1");
    auto& clock = TimeManager::Instance();
    int64_t now = clock.NowInSeconds();
    for (int64_t wrong : {400 * DAY, -400 * DAY})
    {
        // Start times and the login time are all off by the same 400 days, ahead in one round and
        // behind in the other, as a wrong clock would have written them.
        Starts()[14] = Starts()[20] = service.Player.Shop->growPackStartTime[1] = now + wrong;
        service.Player.Auth->LoginTime = clock.ConvertToDateTime(now + wrong);
        Begin();
        service.CheckResetDaily();
        play.Seconds(2);
        auto sales = World::FindAll<FlashSaleButton>();
        EXPECT_EQ(sales.size(), 2u) << wrong;
        // A sale that began anew two seconds ago has about 23:59:58 left, so ":59:" shows that its
        // start was put right.
        for (auto* sale : sales)
            EXPECT_THAT(sale->Object().GetInChildren<Label>()->Text(), testing::HasSubstr(":59:")) << wrong;
        EXPECT_TRUE(IsShown("grow_time"));
        EXPECT_FALSE(IsShown("grow_days"));
        play.Find("offers").Destroy();
        play.Frames();
    }
}

TEST_F(OffersTest, NoneShowsItselfWhileThereIsSomethingElseToSee)
{
    Begin();
    GameManager::Instance().StopGameFlow();  // as while the camera shows a lifted fog
    service.Player.BasicInfo->playerLevel = 3;
    Messenger::Publish(GameStateChangedMessage{GameStateEventType::PlayerLevelChanged});
    EXPECT_FALSE(IsOpenSoon(ModalId::FLASH_SALE));
    EXPECT_TRUE(IsShown("flash_sale_button")) << "the player may look himself";
    GameManager::Instance().ContinueGameFlow();
    EXPECT_TRUE(play.Until([&] { return !World::Find<LevelUpActivity>(); }));
    EXPECT_FALSE(IsOpen(ModalId::FLASH_SALE)) << "the banner of the new level comes first";
    EXPECT_TRUE(IsOpenSoon(ModalId::FLASH_SALE));
    CloseAll();

    // An offer that the player has taken meanwhile doesn't open again.
    GameManager::Instance().StopGameFlow();
    service.Player.BasicInfo->playerLevel = 10;
    Messenger::Publish(GameStateChangedMessage{GameStateEventType::PlayerLevelChanged});
    player.AddCountBuyShopPackageItemById(20);
    GameManager::Instance().ContinueGameFlow();
    // Sale 20 was bought while it waited for its turn, so it has to be looked at again before it
    // opens.
    EXPECT_FALSE(IsOpenSoon(ModalId::FLASH_SALE));
}

TEST_F(OffersTest, NoneComesBetweenTwoStrokesOfHisHand)
{
    service.Player.BasicInfo->playerLevel = 3;
    Begin();
    // Five rounds of 0.9 seconds make 4.5, far longer than an offer takes to open at rest. So it
    // is the strokes that hold it back, and half a second's pause is too short.
    for (int stroke = 0; stroke < 5; stroke++)
    {
        play.Drag({300, 300}, {400, 300}, 0.4f);
        play.Seconds(0.5f);
        EXPECT_FALSE(IsOpen(ModalId::FLASH_SALE));
    }
    EXPECT_TRUE(IsOpenSoon(ModalId::FLASH_SALE)) << "many a player rests only for a few seconds";
}

// The story's arrow follows them wherever they stroll.
TEST_F(OffersTest, PreyOfTheStoryKeepsNoneAway)
{
    Begin();
    service.Player.BasicInfo->playerLevel = 3;
    Messenger::Publish(GameStateChangedMessage{GameStateEventType::PlayerLevelChanged});
    // Until asks again and again, so the story's message keeps coming for as long as the test
    // waits.
    auto isOpen = [&]
    {
        Messenger::Publish(StoryQuestUpdateMessage{});
        return IsOpen(ModalId::FLASH_SALE);
    };
    EXPECT_TRUE(play.Until(isOpen, 10));
}

// Not on the road, between two fights.
TEST_F(OffersTest, NoneShowsItselfUntilTheTeamRests)
{
    Begin();
    // Begin has just set this flag, so it can be cleared only afterwards.
    HeroesControlManager::Instance().IsInRestStation = false;
    service.Player.BasicInfo->playerLevel = 3;
    Messenger::Publish(GameStateChangedMessage{GameStateEventType::PlayerLevelChanged});
    play.Seconds(30);
    EXPECT_FALSE(IsOpen(ModalId::FLASH_SALE));
    HeroesControlManager::Instance().IsInRestStation = true;
    EXPECT_TRUE(IsOpenSoon(ModalId::FLASH_SALE));
}

TEST_F(OffersTest, RestsBringTheTwoKindsInTurn)
{
    Fetch({{"grow_pack", "[1]"}});
    play.Seconds(250);  // the team was in a dungeon
    Begin();
    service.Player.BasicInfo->playerLevel = 3;
    // Written directly, so this sale already runs when the offers see it, and the grow pack is the
    // one that is new.
    player.SaveTimeFlashSaleStart(14);
    player.UnlockFog("2_2_1");
    EXPECT_TRUE(IsOpenSoon(ModalId::GROW_PACK)) << "it is new";
    CloseAll();
    auto rest = [&](float seconds)
    {
        play.Seconds(seconds);
        Messenger::Publish(ChangeRestStateMessage{.IsInRestStation = true});
        play.Seconds(0.5f);
        std::string open = IsOpen(ModalId::FLASH_SALE) ? "sale" : IsOpen(ModalId::GROW_PACK) ? "growth" : "";
        CloseAll();
        return open;
    };
    // This rest comes about 231 seconds after the grow pack was closed, the next one about 242: a
    // reminder falls due in between. The same wait follows the reminder itself, and then it is the
    // sale's turn.
    EXPECT_EQ(rest(230), "") << "too soon";
    EXPECT_EQ(rest(10), "growth");
    EXPECT_EQ(rest(230), "");
    EXPECT_EQ(rest(10), "sale");
}

// Then a reminder of one that runs would be due, too.
TEST_F(OffersTest, WhatBeginsOnTheWayOpensAtTheNextRest)
{
    Fetch({{"grow_pack", "[1]"}});
    player.UnlockFog("2_2_1");
    Begin();
    EXPECT_TRUE(IsOpenSoon(ModalId::GROW_PACK));
    CloseAll();
    HeroesControlManager::Instance().IsInRestStation = false;
    play.Seconds(250);
    service.Player.BasicInfo->playerLevel = 3;
    // The sale has to begin while the team is still on the road, so that it is already waiting
    // when the rest comes.
    play.Frames();
    HeroesControlManager::Instance().IsInRestStation = true;
    Messenger::Publish(ChangeRestStateMessage{.IsInRestStation = true});
    EXPECT_TRUE(IsOpenSoon(ModalId::FLASH_SALE));
}

TEST_F(OffersTest, WhatThePlayerOpensHimselfDoesNotOpenAgain)
{
    Fetch({{"grow_pack", "[1]"}});
    Begin();
    play.Seconds(250);  // a reminder would be due, too
    HeroesControlManager::Instance().IsInRestStation = false;
    auto look = [&](const char* button, const char* key)
    {
        play.Seconds(1);
        play.Click(button);
        EXPECT_TRUE(IsOpenSoon(key));
        CloseAll();
    };
    player.UnlockFog("2_2_1");
    look("grow_pack", ModalId::GROW_PACK);
    service.Player.BasicInfo->playerLevel = 3;
    look("flash_sale_button", ModalId::FLASH_SALE);
    // The player's own look has to count both as the first showing and as the reminder, otherwise
    // one of the two would open now.
    HeroesControlManager::Instance().IsInRestStation = true;
    Messenger::Publish(ChangeRestStateMessage{.IsInRestStation = true});
    play.Seconds(3);
    EXPECT_FALSE(IsOpen(ModalId::GROW_PACK) || IsOpen(ModalId::FLASH_SALE));
}

// Each defeat and each floor of a tower ends at home.
TEST_F(OffersTest, WhoComesBackSoonIsLeftInPeace)
{
    Fetch({{"grow_pack", "[1]"}});
    auto leave = [&]
    {
        play.Find("offers").Destroy();
        play.Frames();
    };
    EXPECT_FALSE(Begin());
    leave();
    player.UnlockFog("2_2_1");  // which begins an offer: that opens all the same
    // At 0 the pack opens because it is new. After 60 seconds it is too soon to show it again; by
    // the third round some 260 have passed since it was first closed.
    for (auto [absence, opens] : {std::pair(0, true), {60, false}, {200, true}})
    {
        play.Seconds(float(absence));
        Begin();
        EXPECT_EQ(IsOpenSoon(ModalId::GROW_PACK), opens) << absence;
        CloseAll();
        leave();
    }
}

TEST_F(OffersTest, TheEdgeTellsHowLongTheyLast)
{
    service.Player.BasicInfo->playerLevel = 10;
    auto& clock = TimeManager::Instance();
    auto midnight = ceil<days>(clock.Time());
    // The season ends a day after the coming midnight. At 18:00 that is 30 hours, shown as "1d"; a
    // second past midnight less than a day is left, and the edge changes to the time.
    Fetch({{"battle_pass", Season(-hours(1), duration_cast<seconds>(midnight + days(1) - clock.Time()), 3)},
           {"grow_pack", "[1]"}});
    player.UnlockFog("2_2_1");
    service.Player.Shop->growPackStartTime[1] = clock.NowInSeconds() + DAY + 10;  // as if it lasted two days and a bit
    Begin();
    EXPECT_EQ(Text("season_days"), "1d");
    EXPECT_EQ(Text("grow_days"), "2d");
    EXPECT_FALSE(IsShown("season_time"));

    auto& taken = service.Player.Shop->growPackIndex[1];
    // The count goes from 6 back to 1, so the button must not only vanish but also return.
    for (int32_t gifts : {6, 1})
    {
        taken = gifts;
        service.Save(false, false).Forget();
        play.Seconds(0.5f);
        EXPECT_EQ(IsShown("grow_pack"), gifts < 6) << "with nothing left in it, or something";
    }

    // Midnight comes while the game is open.
    clock.TakeServerTime(duration_cast<seconds>(midnight - clock.Time()).count() + 1);
    play.Seconds(2);
    EXPECT_TRUE(IsShown("season_time"));
    // The start set above still lies at least nine seconds ahead, (DAY + 10) - (DAY + 1), and so
    // is put right like a wrong clock's time; counted from now, less than a day is left.
    EXPECT_TRUE(IsShown("grow_time"));
    EXPECT_FALSE(IsShown("season_days"));

    // The next midnight also brings the next season.
    static_cast<TestSettings&>(*OnlineServices::Instance().remoteSettings).values["battle_pass"] =
        Season(days(1) - seconds(10), days(40) + hours(1), 4);
    player.SetResource(ResourceType::BattlePassExp, 0, 500);
    // The shift counts from the unshifted clock, so it is taken back before the next one is worked
    // out from clock.Time().
    clock.TakeServerTime(0);
    clock.TakeServerTime(duration_cast<seconds>(midnight + days(1) - clock.Time()).count() + 1);
    play.Seconds(3);
    // The old season ended with midnight and the new setting has not arrived yet. No test code
    // fetches it: the game has to do so within the next ten seconds.
    EXPECT_FALSE(IsShown("season_pass"));
    play.Seconds(10);
    // 40 days and an hour, counted from the midnight before, less the day that has passed.
    EXPECT_EQ(Text("season_days"), "39d");
    EXPECT_TRUE(IsShown("season_days"));
    EXPECT_EQ(Has(ResourceType::BattlePassExp), 0);
}
