/*
 * Goes through the shop and the windows that sell or give things: packages, heaps of gems,
 * treasure chests, a traveller's offer and gifts that follow one another. Tests set the wallet and
 * the purchase counts, open a window through the base fixture, press buttons and then compare
 * wallet, counts and open windows. Waiting is part of the checks, because things move up when
 * others are taken and presses in quick succession must not pay twice. Where an advertisement has
 * to run, Watch() provides its manager and waits for the end; elsewhere the right to skip them
 * takes its place.
 */
#include "game/screens/shop/ShopModal.h"
#include "game/config/WorldTables.h"
#include "game/core/GameStateMessages.h"
#include "game/core/LocalizationUtils.h"
#include "game/player/AdsManager.h"
#include "game/player/HeroesData.h"
#include "game/player/ShopData.h"
#include "game/player/WalletData.h"
#include "game/presentation/VisualConstant.h"
#include "game/screens/shop/GrowPackModal.h"
#include "game/screens/shop/InsufficientResource.h"
#include "game/screens/shop/SaleByNPCModal.h"
#include "game/ui/TreasureChestModalData.h"
#include "game/ui/WindowIds.h"

#include "tests/game/screens/shop/ShopTest.h"

namespace
{
struct ShopModalTest : ShopTest
{
    Subjects<HeroesData, ShopData, WalletData> player;
    // Presses, and watches the advertisement that follows to its end.
    void Watch(const std::function<void()>& press)
    {
        play.Add("object ads\n    AdsManager\n");
        // The manager has to be ready before the press, for the advertisement is expected to be
        // showing as soon as press() returns.
        play.Await(AdsManager::Instance().InitAsync());
        press();
        // A failed ASSERT leaves just this function and not the test that called it, so later
        // lines there, such as setting the clock back, still run.
        ASSERT_TRUE(AdsManager::Instance().IsShowing());
        ASSERT_TRUE(play.Until([] { return !AdsManager::Instance().IsShowing(); }, 7));
        play.Seconds(1);
    }
};
}

TEST_F(ShopModalTest, PackagesAreHadOnceAndTheFirstEndsTheAdvertisements)
{
    Open(ModalId::SHOP);
    EXPECT_EQ(play.Find("package_1").Find("value_text")->Get<Label>()->Text(), "A gift");
    // Measured once, before anything is taken. Both taps go to this same point, so the second
    // reaches package_2 only if it has moved up.
    Vec2 at = play.Find("package_1").Find("select_button")->Get<RectTransform>()->WorldBox().Centre();
    for (const char* next : {"package_1", "package_2"})  // which moves up under the finger
    {
        EXPECT_TRUE(play.Find(next).IsActive());
        play.Tap(at);
        EXPECT_FALSE(play.Find(next).IsActive()) << "who goes on collecting gifts gets each";
    }
    EXPECT_EQ(Has(ResourceType::Gold), Gift(1, ResourceType::Gold) + Gift(2, ResourceType::Gold));
    // This package brings the right to skip advertisements. Its place is measured anew, since the
    // list has changed.
    play.Tap(play.Find("package_0").Find("select_button")->Get<RectTransform>()->WorldBox().Centre());
    EXPECT_TRUE(player.HasApplySkipAds());
    Open(ModalId::SHOP);
    EXPECT_FALSE(play.Find("package_1").IsActive());
    EXPECT_FALSE(play.Find("sold_out").IsActive());
    // The last package left: "sold_out" is hidden before this purchase and shown after it.
    play.Find("package_3").Find("select_button")->Get<Button>()->Click();
    EXPECT_TRUE(play.Find("sold_out").IsActive());
}

TEST_F(ShopModalTest, WhoLacksGemsIsLedToTheShopAndHasEachHeapOnce)
{
    // Searches anew at each call, because heaps disappear once they are bought.
    auto gems = [&] { return World::FindAll<ShopGemItemObj>(); };
    Open(ModalId::INSUFFICIENT_GEMS);
    play.Click(play.Find("answers").Find("yes")->Position());
    play.Seconds(1);
    ASSERT_TRUE(IsOpen(ModalId::SHOP));
    ASSERT_EQ(gems().size(), 4u);
    EXPECT_FALSE(play.Find("hint").IsActive());

    int64_t all = 0;
    // The list is gathered once, before the first purchase, so the loop reaches the four heaps
    // although they vanish along the way. Each is pressed twice but added to the sum once, so a
    // double payment would show in the total.
    for (auto* item : gems())
    {
        all += Gift(item->uniquePackId, ResourceType::Gem);
        for (int finger = 0; finger < 2; finger++)
            item->Object().Find("button")->Get<Button>()->Click();
    }
    EXPECT_EQ(Has(ResourceType::Gem), all);
    EXPECT_TRUE(gems().empty());
    EXPECT_TRUE(play.Find("hint").IsActive()) << "it says where more come from";
    WindowNavigator::Instance().PopAllModals();
    play.Seconds(0.5f);
    play.Find("gem").GetInChildren<Button>()->Click();
    play.Seconds(1);
    EXPECT_TRUE(IsOpen(ModalId::SHOP)) << "the plus beside the counter leads there, too";
    WindowNavigator::Instance().PopAllModals();
    play.Seconds(0.5f);
    // In the first round package 3 can still be bought and offers gems, so the question appears.
    // The end of that round counts it as bought, and in the second there is nowhere left to lead
    // the player.
    for (bool isLeft : {true, false})  // among the packages
    {
        ShowInsufficientResource({ResourceType::Gem, 0, 1000});
        play.Seconds(0.5f);
        EXPECT_EQ(IsOpen(ModalId::INSUFFICIENT_GEMS), isLeft);
        WindowNavigator::Instance().PopAllModals();
        play.Seconds(0.5f);
        player.AddCountBuyShopPackageItemById(3);
    }
}

TEST_F(ShopModalTest, WhoLacksGemsInTheShopIsLedToThePackages)
{
    Open(ModalId::SHOP);
    auto& list = *play.Find("list").Get<ScrollView>();
    // Goes to the lower end of the list, where y is 0. Saying yes must bring it back up to the
    // packages, close to y = 1; starting at the top, the last check would prove nothing.
    list.SetNormalizedPosition({0, 0});
    play.Get<Button>("item_101").Click();
    play.Seconds(1);
    ASSERT_TRUE(IsOpen(ModalId::INSUFFICIENT_GEMS));
    play.Click(play.Find("answers").Find("yes")->Position());
    play.Seconds(2);
    EXPECT_TRUE(IsOpen(ModalId::SHOP));
    EXPECT_FALSE(IsOpen(ModalId::INSUFFICIENT_GEMS));
    EXPECT_GT(list.NormalizedPosition().y, 0.95f);
}

TEST_F(ShopModalTest, AdvertisementsEndWhereTheyAreOffered)
{
    ResourceData wood{ResourceType::Wood, 0, 20};
    // The first round buys the right to skip advertisements inside the chest's window, which must
    // change at once and stay open. The second finds the right already there, so no offer is
    // shown.
    for (bool isOffered : {true, false})
    {
        Open(ModalId::TREASURE_CHEST, std::make_shared<TreasureChestModalData>(wood, ChestType::Random, false));
        EXPECT_EQ(play.Find("offer").IsActiveInHierarchy(), isOffered);
        EXPECT_EQ(play.TextOf("watch_word"), isOffered ? "Watch" : "Free");
        if (isOffered)
            play.Click("offer");
        play.Seconds(0.5f);
        EXPECT_EQ(play.TextOf("watch_word"), "Free");
        EXPECT_FALSE(play.Find("offer").IsActiveInHierarchy());
        EXPECT_TRUE(IsOpen(ModalId::TREASURE_CHEST));
        play.Click("watch");
        play.Seconds(1);
    }
    // Two chests with 20 wood make 120, so each pays 60, three times its content.
    EXPECT_EQ(Has(ResourceType::Wood), 120) << "as much as an advertisement brings, without watching";
    EXPECT_EQ(player.GetCountBuyShopPackageItemById(0), 1);
}

TEST_F(ShopModalTest, WhoLacksWoodIsNotToldOfGems)
{
    Open(ModalId::SHOP);
    play.Get<Button>("item_104").Click();
    play.Seconds(0.5f);
    EXPECT_FALSE(IsOpen(ModalId::INSUFFICIENT_GEMS));
    EXPECT_EQ(Has(ResourceType::Food), 0);
    auto text = LocalizationUtils::GetShortageLocalized(ResourceType::Wood);
    // Looks through the labels of the whole world, so it doesn't matter which window or toast
    // carries the message.
    EXPECT_TRUE(std::ranges::any_of(World::FindAll<Label>(), [&](auto* label) { return label->Text() == text; }));
}

TEST_F(ShopModalTest, WhatOneBartersIsCountedAndRedWhileItIsShort)
{
    auto cost = [&] { return play.Find("item_104").Find("cost_text")->Get<Label>()->GetColor(); };
    // The price lies above 77 and is at most 200, so the first amount is too small and the second
    // is enough.
    player.SetResource(ResourceType::Wood, 0, 77);
    Open(ModalId::SHOP);
    EXPECT_EQ(WindowNavigator::Instance().Top()->Object().Find("wood")->Find("amount")->Get<Label>()->Text(), "77");
    EXPECT_EQ(cost(), Constant::PriceColor(false));
    player.SetResource(ResourceType::Wood, 0, 200);
    // The window stays open and gets two frames to notice the new amount by itself.
    play.Frames(2);
    EXPECT_NE(cost(), Constant::PriceColor(false));
}

TEST_F(ShopModalTest, AnAdvertisementOverMidnightTakesNothingFromTheNewDay)
{
    using namespace std::chrono;
    auto& clock = TimeManager::Instance();
    // Takes back an earlier shift first, since the next line computes the new one from the clock's
    // present time.
    clock.TakeServerTime(0);
    // Four to five seconds are left until midnight. Opening the shop uses at least one of them,
    // and the advertisement runs past the rest.
    clock.TakeServerTime(duration_cast<seconds>(ceil<days>(clock.Time()) - clock.Time()).count() - 4);
    // Uses up today's gift, so that the next press on this item starts an advertisement.
    player.AddCountBuyShopPackageItemById(16);
    Open(ModalId::SHOP);
    Watch([&] { play.Get<Button>("gold_16").Click(); });
    clock.TakeServerTime(0);
    EXPECT_EQ(Has(ResourceType::Gold), 100);
    // The reward has come, but the purchase is not counted for the new day, whose gift is still
    // free.
    EXPECT_EQ(player.GetCountBuyShopPackageItemById(16), 0);
    EXPECT_TRUE(play.Find("gold_16").Find("free_cost_sign")->IsActive());
    EXPECT_FALSE(play.Find("gold_16").Find("advertisement_icon")->IsActive());
}

TEST_F(ShopModalTest, AGiftThatWasWatchedForComesAlsoAfterItsTime)
{
    auto data = std::make_shared<GrowPackModalData>();
    data->data = DataManager::Config().Find<GrowPackConfig>(1);
    // Leaves four seconds of the offer. With a duration of 3600 and the time at 10000, it began at
    // 6404 and ends at 10004, while the advertisement is running.
    data->timeStart = TimeManager::Instance().NowInSeconds() - data->data->duration + 4;
    // Starts at the second gift, the 60 food that GiftsGrowOneAfterTheOther receives after the
    // gold.
    service.Player.Shop->growPackIndex[1] = 1;
    Open(ModalId::GROW_PACK, data);
    Watch([&] { play.Find("slot_1").Find("action_button")->Get<Button>()->Click(); });
    EXPECT_FALSE(IsOpen(ModalId::GROW_PACK));
    EXPECT_EQ(Has(ResourceType::Food), 60);
}

TEST_F(ShopModalTest, GoldIsAGiftThenForAdvertisementsThenForGemsUntilTheNextDay)
{
    player.SetHasApplySkipAds(true);  // advertisements count as watched at once
    player.SetResource(ResourceType::Gem, 0, 15);
    Open(ModalId::SHOP);
    play.Click("goto_resources");
    play.Seconds(1.5f);
    struct Step
    {
        // The amounts are what the wallet holds after the press, not what the press adds.
        const char* item;
        int64_t gold, gems;
    };
    // One gift and three advertisements bring 400 gold. The first press on gold_17 comes too soon
    // after them and is ignored; the next pays 10 of the 15 gems for 100 gold. With 5 gems left,
    // the last press buys nothing and opens the question about gems.
    for (auto& [item, gold, gems] : {Step{"gold_16", 100, 15}, Step{"gold_16", 200, 15}, Step{"gold_16", 300, 15},
                                     Step{"gold_16", 400, 15}, Step{"gold_17", 400, 15},  // meant for another gift
                                     Step{"gold_17", 500, 5}, Step{"gold_17", 500, 5}})
    {
        play.Click(item);
        play.Seconds(0.5f);
        EXPECT_EQ(Has(ResourceType::Gold), gold);
        EXPECT_EQ(Has(ResourceType::Gem), gems);
    }
    EXPECT_TRUE(IsOpen(ModalId::INSUFFICIENT_GEMS));
    // The count goes back before the message is published, because the open window reads it when
    // it hears of the new day. No time passes before the check, so the window has to answer at
    // once.
    player.ResetCountBuyShopResourcesGoldItemById();
    Messenger::Publish(GameStateChangedMessage{GameStateEventType::NewDayReset});
    EXPECT_TRUE(play.Find("gold_16").IsActive());
}

TEST_F(ShopModalTest, ATravellersOfferIsTakenOnce)
{
    int told = 0;
    auto& pack = *DataManager::Config().Find<NpcPackConfig>(2);
    auto data = std::make_shared<SaleByNPCModalData>(pack, [&] { told++; });
    Open("prefab_modal_sale_by_npc", data);
    play.Click("action_button");
    // No time passes between the two presses, so the second comes before the window has closed. It
    // must neither call back nor count again.
    play.Click("action_button");
    play.Seconds(1);
    EXPECT_EQ(told, 1);
    EXPECT_EQ(player.GetCountBuyShopPackageItemById(pack.uniquePackId), 1);
    EXPECT_TRUE(player.HasHeroFragment("1019"));
    EXPECT_FALSE(IsOpen("prefab_modal_sale_by_npc"));
}

TEST_F(ShopModalTest, GiftsGrowOneAfterTheOther)
{
    player.SetHasApplySkipAds(true);
    auto data = std::make_shared<GrowPackModalData>();
    data->data = DataManager::Config().Find<GrowPackConfig>(1);
    data->timeStart = TimeManager::Instance().NowInSeconds();
    Open(ModalId::GROW_PACK, data);
    auto take = [&](const char* slot)
    {
        // The place is looked up for each press, as the next gift moves into slot_1 when one has
        // been taken.
        play.Click(play.Find(slot).Find("action_button")->Get<RectTransform>()->WorldBox().Centre());
        play.Seconds(1.5f);
    };
    take("slot_2");
    EXPECT_EQ(Has(ResourceType::Food), 0) << "one step after the other";
    take("slot_1");
    EXPECT_EQ(Has(ResourceType::Gold), 100);
    take("slot_1");
    EXPECT_EQ(Has(ResourceType::Food), 60);
    // Stops as soon as the window closes, since its slots can't be pressed after that. The limit
    // of 20 keeps the test from running on if it stays open.
    for (int more = 0; more < 20 && IsOpen(ModalId::GROW_PACK); more++)
        take("slot_1");
    EXPECT_FALSE(IsOpen(ModalId::GROW_PACK)) << "there is nothing left to take";
    EXPECT_EQ(Has(ResourceType::TicketRefresh), 2);
}
