/*
 * Plays the flash sale modal as a player does, first leafing through the running offers and then
 * taking one. An offer runs for 86400 seconds from its entry in timeFlashSaleStartDictionary, so
 * the tests start offers with Start and age them by moving that entry back. Buying is judged by
 * the wallet, the hero fragments and a reloaded save.
 */
#include "game/core/TimeManager.h"
#include "game/player/HeroesData.h"
#include "game/player/OfferConstant.h"
#include "game/player/PlayerBasicInfo.h"
#include "game/player/ShopData.h"
#include "game/screens/shop/FlashSaleModal.h"
#include "game/ui/WindowIds.h"

#include "tests/game/screens/shop/ShopTest.h"

namespace
{
struct FlashSaleTest : ShopTest
{
    Subjects<HeroesData, ShopData> player;

    void Open(int32_t id)
    {
        ShopTest::Open(ModalId::FLASH_SALE, std::make_shared<FlashSaleModalData>(*FlashSale::Find(id)));
    }
    void Start(std::initializer_list<int32_t> ids)
    {
        for (int32_t id : ids)
            player.SaveTimeFlashSaleStart(id);
    }
};
}

TEST_F(FlashSaleTest, ThePlayerLooksThroughAllThatRun)
{
    service.Player.BasicInfo->playerLevel = 20;
    player.AddHeroFragmentCount("1010", 1, true);
    Start({14, 20, 21, 24, 27});  // 27 is locked: its hero was never met
    player.AddCountBuyShopPackageItemById(20);
    Open(14);
    EXPECT_FALSE(play.Find("previous_button").IsActive());
    auto icon = [&] { return play.Get<Image>("mini_icon").GetSprite().Key(); };
    auto next = [&](const char* button)
    {
        play.Click(button);
        play.Seconds(0.7f);
        return icon();
    };
    // 20 has been bought, so the way from 14 leads to 21 and then to 24, the last because 27 is
    // locked.
    EXPECT_EQ(next("next_button"), "SpriteWorldMapAtlas[Flash_Sale_Lv]");
    EXPECT_FALSE(play.Find("img_hero").GetInChildren<Image>());
    EXPECT_EQ(next("next_button"), "SpriteWorldMapAtlas[pack_24]");
    EXPECT_TRUE(play.Find("img_hero").GetInChildren<Image>());
    EXPECT_FALSE(play.Find("next_button").IsActive());

    // The offer before this one ends while the player is here.
    service.Player.Shop->timeFlashSaleStartDictionary[21] -= 86400;
    // With 21 now a day old and 20 bought, the step back from 24 goes straight to 14.
    EXPECT_EQ(next("previous_button"), "SpriteWorldMapAtlas[pack_14]");
}

TEST_F(FlashSaleTest, AnOfferIsGivenOnceAndOnlyInTime)
{
    service.Player.BasicInfo->playerLevel = 10;
    Start({14, 20});
    Open(14);
    // Two clicks with no time between them must still give a single present.
    auto get = [&]
    {
        play.Get<Button>("action_button").Click();
        play.Get<Button>("action_button").Click();
        play.Seconds(1);
    };
    get();
    EXPECT_EQ(Has(ResourceType::Gold), Gift(14, ResourceType::Gold));
    EXPECT_EQ(player.GetNumberFragmentHero("1007"), 10);
    EXPECT_FALSE(IsOpen(ModalId::FLASH_SALE));
    service.Init();  // as if the game had been killed now
    service.LoadPlayerFromLocal();
    EXPECT_EQ(Has(ResourceType::Gold), Gift(14, ResourceType::Gold));
    EXPECT_FALSE(player.IsFlashSaleAvailable(14));

    // The start moves back 86394 seconds, which leaves about six: enough to open the offer, but
    // over after the 7.1 seconds below.
    service.Player.Shop->timeFlashSaleStartDictionary[20] -= 86400 - 6;
    Open(20);
    EXPECT_TRUE(play.Get<Button>("action_button").IsInteractable());
    play.Seconds(7.1f);
    EXPECT_FALSE(play.Get<Button>("action_button").IsInteractable());
    get();
    EXPECT_EQ(Has(ResourceType::Gold), Gift(14, ResourceType::Gold)) << "too late";
}
