/*
 * Plays through the pub, where heroes are hired for gold: the rules of the draw on their own, and
 * then the window with its buttons, prices and waiting times. The fixture loads a player, enters
 * the valley and opens the pub; the object "block" tells whether guests are still on the move, and
 * the tests wait for it before they press on. After that the books are compared: gold, number of
 * recruits, cards marked as received, and fragments must fit together. Several tests leave the
 * game and come back to see what has been saved.
 */
#include "engine/physics/Physics2D.h"
#include "game/core/GameActionMessages.h"
#include "game/core/GameActionType.h"
#include "game/core/GameStateMessages.h"
#include "game/core/ResourceSource.h"
#include "game/core/TransitionedData.h"
#include "game/gameplay/ModeGameplayDataManagers.h"
#include "game/player/FeatureMessages.h"
#include "game/player/HeroesData.h"
#include "game/player/MapData.h"
#include "game/player/PlayerService.h"
#include "game/player/ShopData.h"
#include "game/player/WalletData.h"
#include "game/screens/heroes/GachaModal.h"
#include "game/ui/HardTutorialPanel.h"
#include "game/ui/WindowIds.h"
#include "game/ui/WindowNavigator.h"

#include "tests/game/Beginning.h"

namespace
{
struct RecruitingTest : testing::Test
{
    Play play;
    Subjects<HeroesData, MapData, ShopData, WalletData> player;

    // Separate from SetUp, because tests call it again after they have quit. The gold is not set
    // here, or a return would hide what was really saved.
    void Start()
    {
        LoadPlayer();
        Enter(play, VALLEY_INTERFACE);
        DataManager::Transitioned() = {};
    }
    void SetUp() override
    {
        Start();
        player.SetResource(ResourceType::Gold, 0, 1000);
    }
    // Opens the pub, and waits until the new guests have come in.
    void Open(bool isExplained = false)
    {
        // The tutorial appears for a player who hasn't recruited anyone, and would keep the
        // buttons from him. Tests that aren't about it remove it; after the first recruit there is
        // nothing to remove.
        if (!isExplained && player.TotalRecruit() == 0)
            play.Get<HardTutorialPanel>().Object().Destroy();
        WindowNavigator::Instance().LoadModal({ModalId::GACHA_HERO}).Forget();
        // "block" must exist before IsBusy may look at it, so the order of the two conditions
        // matters. A failed ASSERT leaves only this helper, and the test itself goes on.
        ASSERT_TRUE(play.Until([&] { return World::FindObject("block") && !IsBusy(); }, 5));
    }
    bool IsBusy() { return play.Find("block").IsActive(); }
    void Recruit(const char* button)
    {
        play.Click(button);
        // The draw needs a moment to begin; asked at once, IsBusy could still say no and the wait
        // would be over too early.
        play.Seconds(0.3f);
        ASSERT_TRUE(play.Until([&] { return !IsBusy(); }, 12));
        play.Seconds(1);  // to read what the next one costs
    }
    int64_t Gold() { return player.GetResource(ResourceType::Gold); }
    // The player's fragments of all heroes.
    int64_t Fragments()
    {
        int64_t sum = 0;
        for (auto& hero : player.HeroFragments())
            sum += hero->fragmentsCount;
        return sum;
    }
    // Cards stay in the offer after they were drawn and are only marked, so this is the number of
    // heroes hired from the present offer.
    int64_t Received()
    {
        return std::ranges::count_if(player.UserGachaHeros(), [](auto& card) { return card->previouslyReceived; });
    }
};
}

TEST_F(RecruitingTest, OffersHoldThreeHeroesAndNowAndThenACertainOne)
{
    struct Case
    {
        // How many have been hired before the draw. The certain hero is the one who must come next
        // at exactly this number, and no card may be rarer than the best.
        int32_t recruits;
        const char* certain;
        RarityType best;
    };
    int32_t recruits = 0;
    for (auto [wanted, certain, best] :
         {Case{0, "1005", RarityType::Rare}, Case{5, "", RarityType::Rare}, Case{11, "1007", RarityType::Epic},
          Case{31, "1014", RarityType::Legend}, Case{82, "1010", RarityType::Legend}})
    {
        SCOPED_TRACE(wanted);
        // AddTotalRecruit wants the difference, and exchange gives the former number while it
        // stores the new one. The rows thus add 0, 5, 6, 20 and 51.
        player.AddTotalRecruit(wanted - std::exchange(recruits, wanted));
        std::set<std::string> seen;
        // The offers are drawn by lot, so a rule that holds once proves little; 300 offers make a
        // rare breach likely to show.
        for (int i = 0; i < 300; i++)
        {
            HeroGacha::ProcessGachaHeroDataToShow();
            std::set<std::string> heroes;
            for (auto& card : player.UserGachaHeros())
            {
                heroes.insert(card->fragmentId);
                EXPECT_LE(card->rarityType, best);
                EXPECT_TRUE(card->numberFragment >= 4 && card->numberFragment <= 8);
            }
            // The set drops duplicates, so three entries mean three different heroes.
            EXPECT_EQ(heroes.size(), 3u);
            EXPECT_FALSE(heroes.contains("") || heroes.contains("1002")) << "a captive is freed, not hired";
            if (*certain)
                EXPECT_EQ(HeroGacha::ProcessGachaHeroToRecruit()->fragmentId, certain);
            else
                seen.insert(HeroGacha::ProcessGachaHeroToRecruit()->fragmentId);
        }
        // Where no hero is certain the draw has to vary: at least eight different ones must have
        // come in the 300 rounds.
        if (!*certain)
            EXPECT_GE(seen.size(), 8u);
    }
    for (auto& card : player.UserGachaHeros())
        card->previouslyReceived = true;
    // With all cards taken there is nobody left to draw, and the result is null.
    EXPECT_FALSE(HeroGacha::ProcessGachaHeroToRecruit());
    auto& nobody = *player.UserGachaHeros().front();
    // One free card is enough to keep the offer. If that card has no hero, it doesn't count as
    // free, and new guests are due.
    nobody.previouslyReceived = false;
    EXPECT_FALSE(HeroGacha::IsRefreshGacha());
    nobody.fragmentId.clear();
    EXPECT_TRUE(HeroGacha::IsRefreshGacha()) << "nobody waits for him";
}

TEST_F(RecruitingTest, OneAfterTheOtherComesAlongForMoreAndMore)
{
    Open();
    std::string heard;
    auto actions = Messenger::Subscribe<GameActionNotifiedMessage>(
        [&](auto& message)
        {
            // This message is about the display of the power and not about recruiting, so it stays
            // out of the expected text.
            if (message.GameActionType != GameActionType::UpdatePlayerPowerUI)
                heard += ToText(message.GameActionType) + " ";
        });
    EXPECT_EQ(player.UserGachaHeros().size(), 3u);

    // Taken once before the first step: the sum below runs over all cards received so far, so it
    // has to be compared with the beginning and not with the step before.
    int64_t fragments = Fragments();
    struct Step
    {
        const char* button;
        int64_t price;
    };
    int32_t recruits = 0;
    // The three prices come to 375, so the 1000 gold from SetUp are enough without buying any.
    for (auto [button, price] : {Step{"recruit_button", 100}, Step{"reroll_button", 75}, Step{"reroll_button", 200}})
    {
        // The copy keeps the old cards alive. After the third recruit the player's list already
        // holds new guests, but the marks on the old cards are still needed for the sum.
        auto offer = player.UserGachaHeros();
        int64_t gold = Gold();
        Recruit(button);
        EXPECT_EQ(Gold(), gold - price);
        EXPECT_EQ(player.TotalRecruit(), ++recruits);
        int64_t gained = 0;
        for (auto& card : offer)
            gained += card->previouslyReceived ? card->numberFragment : 0;
        EXPECT_EQ(Fragments(), fragments + gained);
        EXPECT_TRUE(player.HasHeroFragment("1005")) << "Linnet is always the first";
    }
    EXPECT_EQ(heard, "Recruit Recruit Recruit RefreshPub ") << "each joins the team; all are taken: new ones come";
    ASSERT_TRUE(play.Until([&] { return !IsBusy(); }, 5));
    EXPECT_EQ(Received(), 0);
    EXPECT_TRUE(play.Find("recruit_button").IsActive());
}

TEST_F(RecruitingTest, WhoLeavesInTheMiddleHasPaidOnceForOneHeroOrNothing)
{
    using Leave = std::function<void()>;
    // Going back closes the window in the middle of the draw, but the recruit that was begun must
    // still be completed.
    Leave escape = [&]
    {
        Messenger::Publish(GameStateChangedMessage{GameStateEventType::PressBackKey});
        play.Seconds(0.5f);
        EXPECT_FALSE(WindowNavigator::Instance().IsOpenAWindowAbove());
    };
    Leave quit = [&]
    {
        play.Quit();
        Start();
    };
    // Here the game ends without play.Quit(), so the recruit may be lost. It must then be lost as
    // a whole: no gold gone, no card marked, no fragments gained.
    Leave kill = [&]
    {
        Application::Clear();
        Physics2D::LoadLayers();
        Start();
    };
    int counted = 0;
    auto quests = Messenger::Subscribe<GameActionNotifiedMessage>(
        [&](auto& message) { counted += message.GameActionType == GameActionType::Recruit; });
    for (auto& [name, leave, isAlwaysDone] :
         {std::tuple{"escape", escape, true}, std::tuple{"quit", quit, true}, std::tuple{"kill", kill, false}})
        for (float after : {0.2f, 0.5f, 1.5f, 4.0f, 5.3f, 5.9f, 7.0f, 8.4f})
        {
            SCOPED_TRACE(fmt::format("{} after {} s", name, after));
            // Gives the round an offer without received cards and the same gold, so that the
            // expected numbers don't depend on the rounds before.
            player.ResetUserGachaHeros();
            player.SetResource(ResourceType::Gold, 0, 1000);
            Open();
            play.Seconds(1);
            int64_t fragments = Fragments();
            int32_t recruits = player.TotalRecruit();
            play.Click("recruit_button");
            counted = 0;
            play.Seconds(after);
            leave();
            bool isDone = player.TotalRecruit() > recruits;
            if (isAlwaysDone)
            {
                EXPECT_TRUE(isDone);
                EXPECT_EQ(counted, 1) << "for the quests";
            }
            // isDone counts as 0 or 1, so the same lines check both outcomes: 1000 gold, no card
            // and the old total, or 900 gold, one card and one more.
            EXPECT_EQ(player.TotalRecruit(), recruits + isDone);
            EXPECT_EQ(Gold(), isDone ? 900 : 1000);
            EXPECT_EQ(Received(), isDone);
            int64_t gained = 0;
            for (auto& card : player.UserGachaHeros())
                gained += card->previouslyReceived ? card->numberFragment : 0;
            EXPECT_EQ(Fragments(), fragments + gained);
        }
}

TEST_F(RecruitingTest, WhoTapsOnInHasteHasHiredOneHero)
{
    // Somebody has been hired before, so there is no tutorial and taps can shorten the draw, which
    // is how haste becomes dangerous.
    player.AddTotalRecruit(1);
    player.SetResource(ResourceType::Gold, 0, 1000);
    Open();
    play.Seconds(4);
    Vec2 spot = play.Get<RectTransform>("recruit_button").WorldBox().Centre();
    // Taps on until two of them have found the pub at rest. While it is busy late stays as it is,
    // so the loop covers the entire draw and also the dangerous moment just after it, when a tap
    // could hire the next hero.
    for (int late = 0; late < 2; late += !IsBusy())
    {
        play.Click(spot);
        play.Seconds(0.3f);
    }
    EXPECT_EQ(Received(), 1);
    play.Seconds(1);
    // After a pause the same wish is meant seriously and has to be obeyed.
    play.Tap("reroll_button");
    EXPECT_TRUE(IsBusy());
}

TEST_F(RecruitingTest, TheBestPubPromisesNoBetterOne)
{
    // The last row but one holds the number of recruits at which the best guests begin to come;
    // the table needs two rows for this.
    auto last = DataManager::Config().Loaded<GachaRarityConfig>()->items.end()[-2].totalRecruit;
    for (auto [recruits, more] : {std::pair{last - 1, "1"}, {last, ""}, {last + 10'000, ""}})
    {
        // Again the difference to the present total is added. One recruit short of the limit the
        // sign promises better guests after 1 more; at the limit and far beyond it, it doesn't.
        player.AddTotalRecruit(recruits - player.TotalRecruit());
        Open();
        EXPECT_EQ(play.Get<Label>("level_description").Text(),
                  *more ? Localization::Text("Gacha", "higher_tier_heroes_after_recruits", {more})
                        : Localization::Text("Gacha", "finest_guests"));
        play.Get<GachaModal>().Close(false);
        play.Seconds(0.5f);
    }
}

// The stranger before him on the card lacks as many fragments.
TEST_F(RecruitingTest, WhoIsKnownIsNotNew)
{
    Open();
    // The same card is filled three times, so a mark left over from the hero before would be
    // noticed.
    auto& card = *World::FindAll<CardHeroGacha>().front();
    auto& rowan = *player.FindHero("1001");
    rowan.level = 2;
    // He has a level but no fragments, so the number of fragments alone can't tell whether a hero
    // is new.
    rowan.fragmentsCount = 0;
    for (auto [hero, isNew] : {std::pair{"1004", true}, {"1001", false}, {"1004", true}})
    {
        card.Init({.fragmentId = hero}, 1, false);
        EXPECT_EQ(card.Object().Find("new")->IsActive(), isNew) << hero;
    }
}

TEST_F(RecruitingTest, ATapEndsTheDrawButNotTheFirstTime)
{
    Open();
    // Returns how long the recruit took, in seconds. Because it returns a value it uses EXPECT, as
    // ASSERT is allowed only in functions without one.
    auto recruit = [&](const char* button)
    {
        double begin = Time::UnscaledNow();
        play.Click(button);
        play.Seconds(1);
        // At most eight taps, 0.3 seconds apart, on a place away from the button. They stop as
        // soon as the draw is over, so that none of them starts anything else.
        for (int taps = 0; taps < 8 && IsBusy(); taps++)
        {
            play.Click({960, 60});
            play.Seconds(0.3f);
        }
        EXPECT_TRUE(play.Until([&] { return !IsBusy(); }, 12));
        play.Seconds(0.3f);
        return Time::UnscaledNow() - begin;
    };
    // The taps end after about three and a half seconds. If they have no effect the draw runs its
    // full length of more than 7 seconds; if they have, it is over in less than 5.
    EXPECT_GT(recruit("recruit_button"), 7);
    EXPECT_LT(recruit("reroll_button"), 5);
    // Asked before the third recruit, for that one empties the offer and new guests without marks
    // take their places.
    EXPECT_EQ(Received(), 2);
    recruit("reroll_button");
    EXPECT_EQ(player.TotalRecruit(), 3);
}

TEST_F(RecruitingTest, WhatIsMissingIsBoughtAndWhatWasPressedGoesOn)
{
    auto& windows = WindowNavigator::Instance();
    Open();
    // A gem buys 10 gold, and a part counts as a whole one. The first recruit costs 100, so 30
    // gold lack 70, which is 7 gems. The next costs 75, and without gold that takes 8 gems, which
    // leaves 5 gold over.
    for (auto [button, gold, gems] : {std::tuple{"recruit_button", 30, 7}, std::tuple{"reroll_button", 0, 8}})
    {
        SCOPED_TRACE(button);
        int32_t recruits = player.TotalRecruit();
        player.SetResource(ResourceType::Gold, 0, gold);
        // One gem too few, so that the purchase is refused first and the second window opens above
        // the first.
        player.SetResource(ResourceType::Gem, 0, gems - 1);
        play.Click(button);
        play.Seconds(0.5f);
        play.Click("buy_button");
        play.Seconds(0.5f);
        EXPECT_TRUE(windows.IsShowingModal(ModalId::INSUFFICIENT_GEMS));
        // "no" is looked up inside its own window, as a button of the same name may stand in
        // another one.
        play.Click(play.Find(ModalId::INSUFFICIENT_GEMS).Find("no")->Position());
        play.Seconds(0.5f);

        // The missing gem arrives while the offer to buy is still open, and the offer has to
        // notice it.
        player.AddResource({ResourceType::Gem, 0, 1}, ResourceEarnSourceType::Cheat);
        // The second press comes too late and must neither buy nor hire again; the gems at 0 and
        // the single recruit below show it.
        play.Click("buy_button");
        play.Click("buy_button");
        play.Seconds(0.5f);
        EXPECT_TRUE(IsBusy());
        EXPECT_FALSE(windows.IsShowingModal(ModalId::INSUFFICIENT_RESOURCE));
        ASSERT_TRUE(play.Until([&] { return !IsBusy(); }, 12));
        play.Seconds(0.3f);
        EXPECT_EQ(player.TotalRecruit(), recruits + 1);
        EXPECT_EQ(player.GetResource(ResourceType::Gem), 0);
        EXPECT_EQ(Gold(), gold + gems * 10 - (gold ? 100 : 75));
    }
}

TEST_F(RecruitingTest, NewGuestsComeForATicketForGemsOrForAnAdvertisement)
{
    player.SetHasApplySkipAds(true);
    Open();
    struct Case
    {
        const char* pressed;
        int64_t tickets, gems, ticketsLeft, gemsLeft;
        bool comes;
    };
    // A ticket goes before gems: 2 tickets become 1 and the 50 gems stay. Without a ticket 10 gems
    // are taken, and 9 are too few, so nobody comes. "no" is the button for the advertisement,
    // which touches neither.
    for (auto [pressed, tickets, gems, ticketsLeft, gemsLeft, comes] :
         {Case{"yes", 2, 50, 1, 50, true}, Case{"yes", 0, 10, 0, 0, true}, Case{"yes", 0, 9, 0, 9, false},
          Case{"no", 1, 9, 1, 9, true}})
    {
        SCOPED_TRACE(fmt::format("{} with {} tickets and {} gems", pressed, tickets, gems));
        player.SetResource(ResourceType::TicketRefresh, 0, tickets);
        player.SetResource(ResourceType::Gem, 0, gems);
        auto offer = player.UserGachaHeros();
        play.Click("refresh_button");
        play.Seconds(0.5f);
        play.Click(play.Find(ModalId::REFRESH_GACHA).Find(pressed)->Position());
        play.Seconds(0.5f);
        // The lists hold pointers, so new guests differ from the old ones even if the same heroes
        // should come again.
        EXPECT_EQ(player.UserGachaHeros() != offer, comes);
        EXPECT_EQ(IsBusy(), comes);
        EXPECT_EQ(player.GetResource(ResourceType::TicketRefresh), ticketsLeft);
        EXPECT_EQ(player.GetResource(ResourceType::Gem), gemsLeft);
        // After a refusal something is still open above the pub and would catch the next press on
        // the refresh button.
        WindowNavigator::Instance().PopAllAboveModals(play.Find(ModalId::GACHA_HERO));
        ASSERT_TRUE(play.Until([&] { return !IsBusy(); }, 5));
        play.Seconds(1);
    }
    EXPECT_EQ(player.GetValueCurrentRemainingAdsRefreshGacha(), 2);
}

TEST_F(RecruitingTest, ATicketFromTheShopPaysAtOnce)
{
    Open();
    player.SetResource(ResourceType::Gem, 0, 10);
    // The window opens while gems are the only way to pay, and waits under the shop when the
    // ticket arrives. It must look at the tickets again when "yes" is pressed, or it would take
    // the 10 gems.
    play.Tap("refresh_button");
    WindowNavigator::Instance().LoadModal({ModalId::SHOP}).Forget();
    play.Seconds(0.5f);
    player.SetResource(ResourceType::TicketRefresh, 0, 1);
    play.Press(Key::Escape);
    play.Seconds(1);
    play.Tap(play.Find(ModalId::REFRESH_GACHA).Find("yes")->Position());
    EXPECT_EQ(player.GetResource(ResourceType::TicketRefresh), 0);
    EXPECT_EQ(player.GetResource(ResourceType::Gem), 10);
}

// The player has paid for new guests while others were still coming in.
TEST_F(RecruitingTest, GuestsWhoHadToWaitComeAlsoAfterARestart)
{
    player.UnlockBuilding(BuildingType::Pub);
    Open();
    play.Get<GachaModal>().Refresh();
    ASSERT_TRUE(IsBusy());
    auto offer = player.UserGachaHeros();
    // While guests are coming in the offer must not change under them, so this second call is only
    // remembered. The remembered wish has to survive the restart, and shows itself there as a
    // waiting time that is already over.
    play.Get<GachaModal>().Refresh();
    EXPECT_EQ(player.UserGachaHeros(), offer);
    play.Quit();
    Start();
    EXPECT_LE(player.GetRefreshGachaRemainingTime(), 0) << "the clock finds them at its first look";
}

TEST_F(RecruitingTest, TheFirstTimeIsExplained)
{
    std::string heard;
    auto features = Messenger::Subscribe<FeatureUnlockedMessage>(
        [&](auto& message) { heard += ToText(message.FeatureUnlockType) + " is open; "; });
    auto ends = Messenger::Subscribe<CloseFeatureByTutorialMessage>(
        [&](auto& message) { heard += ToText(message.FeatureUnlockedType) + " is explained; "; });
    // Keeps the tutorial, unlike the other tests.
    Open(true);
    play.Seconds(1);
    // The presses aim at a button which does something in the pub, to show that the tutorial
    // catches them: its text moves on, but no window opens and no guests come.
    play.Click("refresh_button");  // shows the whole text
    play.Click("refresh_button");
    play.Seconds(0.9f);
    play.Click("refresh_button");
    play.Seconds(0.5f);
    EXPECT_FALSE(IsBusy() || WindowNavigator::Instance().IsShowingModal(ModalId::REFRESH_GACHA));
    Recruit("recruit_button");
    play.Seconds(0.5f);
    // After the first recruit the lesson allows only the way out, so this press must not hire
    // anybody.
    play.Click("reroll_button");
    play.Seconds(0.5f);
    EXPECT_FALSE(IsBusy());
    EXPECT_EQ(heard, "");
    play.Click(play.Find(ModalId::GACHA_HERO).Find("close")->Position());
    play.Seconds(0.5f);
    // The order counts: the next feature is opened before the lesson about this one is reported as
    // finished.
    EXPECT_EQ(heard, "ManagerHero is open; Gacha is explained; ");
    EXPECT_FALSE(WindowNavigator::Instance().IsOpenAWindowAbove() || HardTutorialPanel::Instance().IsShowing());
}
