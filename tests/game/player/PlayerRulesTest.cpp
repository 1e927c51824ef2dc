/*
 * Checks shop, flash sale and challenge rules against small tables that each test writes itself,
 * so the expected numbers don't depend on the game's real tables. The fixture puts a new player
 * into the shared PlayerService, and the tests then reach it both through the local data manager
 * and directly through its components. A table has to be written and then loaded before a rule
 * that uses it is asked. Tear-down also demands that no error was logged.
 */
#include "game/player/PlayerRules.h"
#include "game/config/ModeTables.h"
#include "game/config/ShopTables.h"
#include "game/core/TimeManager.h"
#include "game/player/LocalDataManager.h"
#include "game/player/OfferConstant.h"
#include "game/player/PlayerService.h"

#include "tests/game/config/ConfigTest.h"

namespace
{
// A new player, and tables of the test's own.
struct PlayerRulesTest : ConfigTest
{
    LocalDataManager& data = DataManager::Local();
    int64_t now = 0;

    void SetUp() override
    {
        ConfigTest::SetUp();
        // Loading comes first, because it fills the components from the device. Each of them is
        // then replaced by a new one, so nothing stored there can reach a test.
        auto& service = Singleton::Of<PlayerService>();
        service.Init();
        service.LoadPlayerFromLocal();
        service.Player.ForEach([]<class T>(std::shared_ptr<T>& component, auto)
                               { (component = std::make_shared<T>())->InitNewPlayer(); });
        // Taken once per test. The clock runs on meanwhile, so a comparison with remaining time
        // needs a small tolerance.
        now = TimeManager::Instance().NowInSeconds();
    }
    void TearDown() override
    {
        ConfigTest::TearDown();
        EXPECT_EQ(Log::TakeErrorCount(), 0);
    }
};
}

TEST_F(PlayerRulesTest, WhatIsMissingIsBoughtInWholeUnitsOfThePrice)
{
    // Food has two rows, and the expected prices follow the first, 7 for 3 gems, although the
    // second is far cheaper. Wood costs nothing and RedCrystal returns nothing, so neither gives
    // an offer.
    Write("ShopResourcesConfig", "items:  requiredResourceData  returnResourceData  packageType=Resources "
                                 "uniquePackId=0 limitFree=0 limitAd=0 limit=0\n"
                                 "        Gem:3   Food:7\n"
                                 "        Gem:1   Food:1000\n"
                                 "        Gem:2   GreenCrystal:5\n"
                                 "        Gem:0   Wood:50\n"
                                 "        Gem:50  RedCrystal:0\n");
    Load<ShopResourcesConfig>();
    data.SetResource(ResourceType::Food, 0, 100);

    struct Case
    {
        ResourceData wanted;
        // With 0 the missing amount sets the price; otherwise this is the number of gems to spend,
        // whatever the player holds.
        int32_t units;
        int64_t price, received;  // 0: there is no offer
    };
    // 100 food are held, so 108 lacks 8: 8 * 3 / 7 is 3.4, rounded up to 4 gems, and 4 * 7 / 3 is
    // 9.3, rounded down to 9 food. At 163 the missing 63 cost exactly 27 gems.
    for (auto& c : std::vector<Case>{{{ResourceType::Food, 0, 107}, 0, 3, 7},
                                     {{ResourceType::Food, 0, 108}, 0, 4, 9},
                                     {{ResourceType::Food, 0, 163}, 0, 27, 63},
                                     {{ResourceType::Food, 0, 100}, 0, 0, 0},
                                     {{ResourceType::Food, 0, 30}, 0, 0, 0},
                                     {{ResourceType::Food, 0, 30}, 3, 3, 7},
                                     {{ResourceType::GreenCrystal, 0, 4}, 0, 2, 5},
                                     {{ResourceType::Wood, 0, 40}, 0, 0, 0},
                                     {{ResourceType::RedCrystal, 0, 40}, 0, 0, 0},
                                     {{ResourceType::KeyCage, 0, 1}, 0, 0, 0}})
    {
        auto offer = Constant::GetUnitResourceFastBuy(c.wanted, c.units);
        EXPECT_EQ(offer.has_value(), c.price > 0) << ToText(c.wanted.resourceType) << c.wanted.resourceNumber;
        if (!offer)
            continue;
        EXPECT_EQ(offer->price, (ResourceData{ResourceType::Gem, 0, c.price}));
        EXPECT_EQ(offer->received, (ResourceData{c.wanted.resourceType, 0, c.received}));
    }
}

TEST_F(PlayerRulesTest, OfTheRunningOffersTheLastStartedIsShown)
{
    Write("PackShopConfig", "items:  uniquePackId  resetInterval  rewards=() limit=1 packType=FlashSale profit=0 "
                            "salePercent=0\n"
                            "        20  3600\n        21  3600\n        23  50\n        24  3600\n");
    Load<PackShopConfig>();
    EXPECT_TRUE(data.IsFlashSalePackTriggerNearest(20)) << "none has started";
    auto& starts = Singleton::Of<PlayerService>().Player.Shop->timeFlashSaleStartDictionary;
    // All start at the same second, so the starts alone decide nothing. Pack 23 lasts 50 seconds
    // and is over, while the others have 3600 - 100 = 3500 left.
    for (int32_t pack : {24, 20, 21, 23})
        starts[pack] = now - 100;

    EXPECT_NEAR(double(data.GetFlashSaleRemainingTime(20)), 3500, 2);
    EXPECT_FALSE(data.IsFlashSaleAvailable(23)) << "it is over";
    auto isNewest = [&](int32_t pack) { return data.IsNewestOfItsKind(*FlashSale::Find(pack)); };
    // Packs 20 and 21 compete with each other, and 21 wins the tie. Pack 24 is the newest of
    // another kind, so it holds at the same time. Buying 21 reaches its limit of 1 and lets 20
    // move up.
    EXPECT_TRUE(isNewest(21));
    EXPECT_FALSE(isNewest(20));
    EXPECT_TRUE(isNewest(24));
    data.AddCountBuyShopPackageItemById(21);
    EXPECT_TRUE(isNewest(20));
    // A fresh start makes 20 later than 24, this time compared across kinds.
    data.SaveTimeFlashSaleStart(20);
    EXPECT_TRUE(data.IsFlashSalePackTriggerNearest(20));
    EXPECT_FALSE(data.IsFlashSalePackTriggerNearest(24));
}

TEST_F(PlayerRulesTest, OnlyTheTowersAndTheGoldenChallengeKeepProgress)
{
    Write("GoldenChallengeInfoConfig", "items:  stageIndex  time=60\n        1\n        2\n        10\n");
    Load<GoldenChallengeInfoConfig>();
    auto& golden = Singleton::Of<PlayerService>().Player.Challenge->LastReachGoldenChallengeStageIndex;
    // What is shown stays between the first and last stage of the table: 0 becomes 1 and 12
    // becomes 10. The 7 has no row of its own and is still shown as it is.
    for (auto [stored, shown] : {std::pair(0, 1), {7, 7}, {12, 10}})
    {
        golden = stored;
        EXPECT_EQ(data.GetLastReachChallengeMilestoneIndex(ChallengeType::Golden, 0), shown) << stored;
    }
    // The stored 12 moves on to 13, although 0 is passed and reading stops at 10.
    data.SetLastReachChallengeMilestoneIndex(ChallengeType::Golden, 0);
    EXPECT_EQ(golden, 13);

    for (auto type : AllOf<ChallengeType>())
    {
        bool isKept = type == ChallengeType::TowerTrial || type == ChallengeType::Golden;
        data.AddChallengeCountUsedTimes(type);
        data.AddHeroIdOnChallenge("1009", type, 0);
        EXPECT_EQ(data.GetChallengeCountUsedTimes(type), isKept) << ToText(type);
        EXPECT_EQ(data.GetHeroIdsOnChallenge(type, 0).size(), isKept) << ToText(type);
    }
    // Asking about the other types must not leave entries for them either.
    EXPECT_EQ(Singleton::Of<PlayerService>().Player.Challenge->ChallengeItemDictionary.Size(), 2u);
}
