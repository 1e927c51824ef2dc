/*
 * Follows the battle pass from its settings text to the player's purse. Fetch delivers a season's
 * dates and number, the player is moved to that season, and the later tests open BattlePassModal,
 * press its rows and buttons and compare the wallet and the PlayerBattlePass. Time is an input
 * too: play.Seconds lets the game run on, and TimeManager shifts its clock. Points are set after
 * the season is current, because a new season starts from zero.
 */
#include "game/core/LocalizationUtils.h"
#include "game/player/BattlePassUtil.h"
#include "game/player/FeatureUnlockChecker.h"
#include "game/player/PlayerBasicInfo.h"
#include "game/player/ShopData.h"
#include "game/player/WalletData.h"
#include "game/screens/shop/BattlePassModal.h"
#include "game/ui/WindowIds.h"

#include "tests/game/screens/shop/ShopTest.h"

using namespace std::chrono;

namespace
{
struct BattlePassTest : ShopTest
{
    Subjects<ShopData, WalletData> player;

    PlayerBattlePass& Pass() { return *service.Player.BattlePass; }

    void Fetch(std::string season) { ShopTest::Fetch({{"battle_pass", std::move(season)}}); }
    // i counts from zero while steps count from one: Row(6) is the seventh step.
    BattlePassRowElement& Row(size_t i) { return *World::FindAll<BattlePassRowElement>().at(i); }
    void Press(BattlePassRowElement& row, const char* button)
    {
        row.Object().Find(button)->Get<Button>()->Click();
        play.Seconds(0.6f);
    }
    std::string Text(const char* label) { return play.Find(label).Get<Label>()->Text(); }
};
}

TEST_F(BattlePassTest, ASeasonRunsBetweenItsDates)
{
    service.Player.BasicInfo->playerLevel = 10;
    EXPECT_FALSE(BattlePassUtil::IsUnlocked()) << "nobody has said anything yet";
    EXPECT_EQ(BattlePassUtil::GetDataId(), -1);
    struct Row
    {
        std::string setting;
        bool isUnlocked, isReset;
    };
    // The offsets count from now: -1h to 1h is running, 1h to 2h is still to come, -2h to -1h is
    // over. Number 0 runs but resets nothing. A missing start counts as begun, while a missing
    // end, unreadable dates or an empty setting mean no season. The first entry names Row so that
    // the type of the braced list can be deduced.
    for (auto& [setting, isUnlocked, isReset] : {Row{Season(-hours(1), hours(1), 3), true, true},
                                                 {Season(-hours(1), hours(1), 0), true, false},
                                                 {Season(hours(1), hours(2), 3), false, false},
                                                 {Season(-hours(2), -hours(1), 3), false, false},
                                                 {R"({"end":"29990101000000","season":2})", true, true},
                                                 {R"({"start":"20200101000000"})", false, false},
                                                 {R"({"start":"soon","end":"late"})", false, false},
                                                 {"", false, false}})
    {
        // No case names season 7, so another number afterwards shows a reset. The case before may
        // have changed it: the first turns 7 into 3.
        Pass().Season = 7;
        Fetch(setting);
        EXPECT_EQ(BattlePassUtil::IsUnlocked(), isUnlocked) << setting;
        EXPECT_EQ(FeatureUnlockChecker::IsBattlePassActive(), isUnlocked) << setting;
        EXPECT_EQ(Pass().Season != 7, isReset) << setting;
    }
    // Broken JSON reads as no season, and asking twice must not report the same error twice.
    Fetch("{no season");
    EXPECT_FALSE(BattlePassUtil::IsUnlocked());
    EXPECT_FALSE(BattlePassUtil::IsUnlocked());
    EXPECT_EQ(play.TakeErrors().size(), 1);
}

TEST_F(BattlePassTest, ASeasonThatComesBackIsAsItWasLeft)
{
    auto points = [&] { return Has(ResourceType::BattlePassExp); };
    player.ResetBattlePass(3);
    player.SetResource(ResourceType::BattlePassExp, 0, 740);
    Pass().IsActivePremium = true;
    Pass().FreeReceived = {1, 2};
    // Two changes in a row, because remembering just the season before would hold 8 by now and
    // have lost the 740 points of 3.
    player.ResetBattlePass(8);  // the clock was wrong
    player.ResetBattlePass(9);  // and wrong again
    EXPECT_FALSE(Pass().IsActivePremium);
    EXPECT_TRUE(Pass().FreeReceived.empty());
    EXPECT_EQ(points(), 0);
    player.SetResource(ResourceType::BattlePassExp, 0, 20);
    service.SaveToDevice();
    service.Init();
    service.LoadPlayerFromLocal();
    player.ResetBattlePass(3);
    EXPECT_TRUE(Pass().IsActivePremium);
    EXPECT_EQ(Pass().FreeReceived, (std::vector{1, 2}));
    EXPECT_EQ(points(), 740);
    player.ResetBattlePass(9);
    EXPECT_EQ(points(), 20);
}

// The settings may name a season before its first day, and the game may sleep over midnight.
TEST_F(BattlePassTest, ASeasonThatWasAnnouncedBeginsWithItsDay)
{
    player.ResetBattlePass(3);
    player.SetResource(ResourceType::BattlePassExp, 0, 740);
    Fetch(Season(hours(24), days(30), 4));
    EXPECT_EQ(Pass().Season, 3);
    // 25 hours ahead is one hour past the start. Nothing is fetched again, so the setting already
    // held has to bring the new season.
    TimeManager::Instance().TakeServerTime(duration_cast<seconds>(hours(25)).count());
    service.CheckResetDaily();
    EXPECT_EQ(Pass().Season, 4);
    EXPECT_EQ(Has(ResourceType::BattlePassExp), 0);
    TimeManager::Instance().TakeServerTime(0);
}

TEST_F(BattlePassTest, StepsGiveTheirPresentsOnce)
{
    Fetch(Season(-days(3), days(12), 3));
    player.ResetBattlePass(3);
    // 740 points at 100 a step make seven whole steps and 40 towards the eighth, as the two labels
    // show.
    player.SetResource(ResourceType::BattlePassExp, 0, 740);
    Open(ModalId::BATTLE_PASS_MODAL);
    EXPECT_EQ(Text("level_text"), "7");
    EXPECT_EQ(Text("experience_text"), "40/100");
    EXPECT_EQ(play.Find("pay_level_object").Parent(), &Row(7).Object()) << "between the seventh and the eighth step";

    auto& seventh = Row(6);
    // rewards counts from zero like Row. Both presents of this step are gold, so one balance can
    // be compared with free and then with all.
    auto& presents = DataManager::Config().Loaded<BattlePassConfig>()->items[0].rewards[6];
    auto free = presents.freeReward.resourceNumber, all = free + presents.premiumReward.resourceNumber;
    auto* button = seventh.Object().Find("free_button")->Get<Button>();
    play.Click(button->Rect().WorldBox().Centre());
    play.Seconds(0.2f);
    EXPECT_EQ(Has(ResourceType::Gold), free);
    EXPECT_TRUE(seventh.Object().Find("free_tick")->IsActive());
    EXPECT_FALSE(button->IsInteractable());
    // Click() is called although the button is no longer interactable, so its look alone must not
    // be what guards the gold.
    button->Click();  // like a second finger in the same moment
    EXPECT_EQ(Has(ResourceType::Gold), free);
    play.Click(Row(7).Object().Find("free_button")->Get<RectTransform>()->WorldBox().Centre());
    EXPECT_EQ(Pass().FreeReceived, std::vector{7}) << "the eighth is not reached";

    // The pass opens the premium side.
    Press(seventh, "premium_button");
    ASSERT_TRUE(IsOpen(ModalId::BATTLE_PASS_ACTIVE_PACK_MODAL));
    play.Seconds(0.5f);
    // No time passes between the clicks, so the second pack is pressed while the modal is still
    // there.
    for (const char* pack : {"pack_2", "pack_1"})
        play.Find(pack).Find("action_button")->Get<Button>()->Click();
    play.Seconds(1);
    EXPECT_FALSE(IsOpen(ModalId::BATTLE_PASS_ACTIVE_PACK_MODAL));
    EXPECT_TRUE(Pass().IsActivePremium);
    EXPECT_EQ(Has(ResourceType::BattlePassExp), 740) << "the head start is behind the player";
    Press(seventh, "premium_button");
    EXPECT_EQ(Has(ResourceType::Gold), all);
    EXPECT_EQ(Pass().PremiumReceived, std::vector{7});

    // Nothing here calls SaveToDevice: the game must have stored the presents itself when they
    // were taken.
    play.Seconds(1);
    service.Init();  // as if the game had been killed now
    service.LoadPlayerFromLocal();
    EXPECT_EQ(Has(ResourceType::Gold), all);
    EXPECT_EQ(Pass().PremiumReceived, std::vector{7});
}

TEST_F(BattlePassTest, GemsBuyStepsUpToTheLast)
{
    Pass().IsActivePremium = true;
    Pass().FreeReceived = {1, 2};
    Fetch(Season(-days(3), seconds(12), 3));
    player.SetResource(ResourceType::Gem, 0, 50);
    Open(ModalId::BATTLE_PASS_MODAL);
    EXPECT_FALSE(Pass().IsActivePremium) << "a new season begins anew";
    EXPECT_TRUE(Pass().FreeReceived.empty());
    EXPECT_EQ(play.Find("pay_level_object").Parent(), &Row(0).Object());

    // A step costs 30: the first round takes 50 gems down to 20 and the level to 1, the second
    // changes neither.
    for (int64_t left : {20, 20})  // the second time there are too few gems
    {
        play.Find("pay_level_object").Get<Button>()->Click();
        play.Seconds(0.5f);
        play.Find("yes").Get<Button>()->Click();
        play.Seconds(0.7f);
        EXPECT_EQ(Has(ResourceType::Gem), left);
        EXPECT_EQ(Text("level_text"), "1");
    }
    EXPECT_TRUE(play.Says(LocalizationUtils::GetShortageLocalized(ResourceType::Gem)));

    player.SetResource(ResourceType::BattlePassExp, 0, 100'000);
    play.Get<BattlePassModal>().Close(false);
    play.Seconds(0.3f);
    Open(ModalId::BATTLE_PASS_MODAL);
    EXPECT_EQ(Text("level_text"), "30");
    EXPECT_FALSE(play.Find("pay_level_object").IsActive());
    EXPECT_TRUE(play.Until([&] { return !IsOpen(ModalId::BATTLE_PASS_MODAL); }, 12)) << "it ends with its season";
}

TEST_F(BattlePassTest, NothingIsPaidForASeasonThatIsOver)
{
    Fetch(Season(-days(3), seconds(3), 3));
    player.SetResource(ResourceType::Gem, 0, 50);
    Open(ModalId::BATTLE_PASS_MODAL);
    play.Find("pay_level_object").Get<Button>()->Click();
    // The question opens while the season runs its three seconds and is answered after five, so
    // the season has to be checked at the answer too.
    play.Seconds(5);
    play.Find("yes").Get<Button>()->Click();
    play.Seconds(0.7f);
    EXPECT_EQ(Has(ResourceType::Gem), 50);
    EXPECT_FALSE(IsOpen(ModalId::BATTLE_PASS_MODAL));
}
