/*
 * Drives the hero windows of a simulated village: the tests click objects by name, let frames or
 * seconds pass, then compare the player's data with the texts and buttons on screen. The fixture
 * supplies four heroes, a player level, food and fragments; tests overwrite these fields directly,
 * mostly before opening a window, so that it starts from the new state. One test without the
 * fixture pins down the level cap, which decides many of the upgrades tried later. Several tests
 * are about timing: which of several quick presses count, and how long the player must wait before
 * the next one does.
 */
#include "game/core/GameActionMessages.h"
#include "game/core/LocalizationUtils.h"
#include "game/gameplay/GameplayDataManager.h"
#include "game/player/AdsManager.h"
#include "game/player/HeroConstant.h"
#include "game/player/HeroesData.h"
#include "game/player/ShopData.h"
#include "game/player/WalletData.h"
#include "game/player/WalletMessages.h"
#include "game/screens/heroes/HeroInfoModal.h"
#include "game/screens/heroes/ManageHeroesModal.h"
#include "game/ui/WindowIds.h"

#include "services/OnlineServices.h"

#include "tests/game/screens/Village.h"

namespace
{
// The position in this list matters: tests reach a hero by index, so 1001 is [0], 1014 is [1],
// 1005 is [2] and 1022 is [3]. The last one gets no third argument and stands by in the roster
// test without being deselected first.
SharedList<UserHeroFragmentData> Four()
{
    return {Village::Hero("1001", 3, 0), Village::Hero("1014", 8, 1), Village::Hero("1005", 9, 2),
            Village::Hero("1022", 1)};
}

// The base class is constructed first with the four heroes, so the members below can already look
// them up.
struct HeroesTest : Village
{
    Subjects<HeroesData, WalletData> player;
    // Refers into the player's own data, so writing to it changes what the windows and HeroUpgrade
    // read. It must stay declared after player, from which it is initialised.
    UserHeroFragmentData& cinder = *player.HeroFragments()[1];  // an epic hero

    HeroesTest() : Village(Four())
    {
        // Level 5 caps heroes at level 10. This hero starts at 8, so a test can raise it twice
        // before the cap stops it.
        player.SetPlayerLevel(5);
        player.SetResource(ResourceType::Food, 0, 1000);
        cinder.fragmentsCount = 20;
    }
    // The half second lets the window settle before a test presses something. Tests about hasty
    // presses load the window themselves instead of coming through here.
    void OpenInfo(std::shared_ptr<UserHeroFragmentData> hero, bool isUpgradeMode = true)
    {
        Open(ModalId::HERO_INFO, std::make_shared<HeroInfoModalData>(hero, isUpgradeMode));
        Seconds(0.5f);
    }
    // Sums up the visible controls in one string, so that one comparison also catches a button
    // that should be hidden.
    std::string Buttons()
    {
        std::string names;
        // The order of this list fixes the order in the result, whatever the layout. Names are cut
        // at the first underscore: insufficient_level_button gives "insufficient " and
        // resource_bar gives "resource ", with a trailing space.
        for (auto* name : {"upgrade_button", "ads_button", "claim_button", "insufficient_level_button", "resource_bar"})
            if (IsShown(name))
                names += std::string(name).substr(0, std::string_view(name).find('_')) + " ";
        return names;
    }
};
}

// The cap is the next multiple of ten strictly above the player's level: 9 gives 10, but 10
// already gives 20. A hero that has reached the cap has to wait for the player.
TEST(HeroUpgrade, HeroesReachTheNextTenOfThePlayersLevel)
{
    std::string caps;
    for (int64_t level : {1, 9, 10, 19, 20})
        caps += std::to_string(Constant::CalculateBlockLevelUpperBound(level)) + " ";
    EXPECT_EQ(caps, "10 10 20 20 30 ");
}

// From level 20 on, nearly each level costs something else than the one before.
TEST_F(HeroesTest, WhoTapsOnRaisesAHeroWhateverThatCosts)
{
    // The cap, the resources and the fragments are all put far out of reach, so a press that
    // raises nobody was refused for its timing and not for a shortage.
    player.SetPlayerLevel(100);
    for (auto type : {ResourceType::Food, ResourceType::Gold, ResourceType::RedCrystal})
        player.SetResource(type, 0, 1'000'000);
    cinder.level = 20;
    cinder.fragmentsCount = 10'000;
    Click(Vec2{300, 900});  // what opens the window
    // Loaded without waiting, because the test has to press while the window is still opening.
    WindowNavigator::Instance()
        .LoadModal({ModalId::HERO_INFO}, std::make_shared<HeroInfoModalData>(player.HeroFragments()[1], true))
        .Forget();
    ASSERT_TRUE(Until([] { return World::Find<HeroInfoModal>() && World::Find<HeroInfoModal>()->IsGrowing(); }));
    // Two clicks three frames apart stand for a double click. The first must count although the
    // window has just appeared, and the second must not buy another level: 20 becomes 21, not 22.
    for (int click = 0; click < 2; click++)
    {
        Frames(3);
        Click("upgrade_button");
    }
    Seconds(1);
    EXPECT_EQ(cinder.level, 21) << "who knows his way is heard at once, also if he always clicks twice";
    // Fourteen taps must bring at least ten levels. The four to spare allow for taps that are
    // ignored because the next level is paid in another kind of resource.
    for (int tap = 0; tap < 14; tap++)
    {
        Click("upgrade_button");
        Seconds(0.5f);
    }
    EXPECT_GE(cinder.level, 21 + 10) << "only a new kind of price has to be read first";
}

TEST_F(HeroesTest, ALevelIsPaidOnceAndStrengthensAll)
{
    auto rowan = player.HeroFragments()[0];
    // Power is worked out from the hero's id and current level, so calling this again after an
    // upgrade gives the new value. The stats arrive asynchronously and have to be awaited before
    // they are read.
    auto powerOf = [&](auto& hero)
    {
        auto stats = GameplayDataManager::Instance().GetHeroStatsAsync(hero.id, hero.level, {});
        EXPECT_TRUE(Until([&] { return stats.IsDone(); }));
        return Constant::GetHeroPowerValueAsync(stats.await_resume());
    };
    // One below 10, the level whose bonus reaches the other heroes too. Rowan's power is noted
    // before the upgrade, since his own level does not change.
    cinder.level = 9;
    int32_t rowansPower = powerOf(*rowan);
    std::string actions;
    auto listening = Messenger::Subscribe<GameActionNotifiedMessage>(
        [&](auto& message)
        { actions += ToText(message.GameActionType) + message.TargetId + std::to_string(message.Value) + " "; });
    OpenInfo(player.HeroFragments()[1]);
    player.SetPlayerLevel(10);  // otherwise the hero could not rise above 10
    int32_t fragments = cinder.fragmentsCount;
    // Has to be fetched before the click, as the price depends on the level the hero has at that
    // moment.
    auto price = HeroUpgrade::NextPrice(cinder);

    // Two clicks with no time between them may buy one level at most. The sums below would show a
    // second payment in fragments or food.
    Click("upgrade_button");
    Click("upgrade_button");
    Seconds(1.5f);
    EXPECT_EQ(cinder.level, 10);
    EXPECT_EQ(cinder.fragmentsCount, fragments - price->numberFragment);
    EXPECT_EQ(player.GetResource(ResourceType::Food), 1000 - HeroUpgrade::CostOf(*price).resourceNumber);
    // Action, hero id and amount run together: "UpgradeHero", "1014" and "1". A second upgrade
    // would append a second entry.
    EXPECT_EQ(actions, "UpgradeHero10141 ");
    EXPECT_EQ(TextOf("level_text"), "10");
    EXPECT_EQ(TextOf("power_text"), std::to_string(powerOf(cinder)));
    EXPECT_GT(powerOf(*rowan), rowansPower) << "level 10 gives something to everybody";
}

TEST_F(HeroesTest, NothingIsPaidInVain)
{
    auto row = GameplayDataManager::Instance().GetHeroConfigItem("1014", {});
    ASSERT_TRUE(Until([&] { return row.IsDone(); }));
    auto hero = row.await_resume();
    using enum HeroUpgrade::Payment;
    {
        // The listener throws in the middle of the payment. The upgrade must still finish, with
        // one error recorded, the food gone and the level raised from 8 to 9. The block keeps this
        // listener away from the upgrades that follow.
        auto clumsy = Messenger::Subscribe<ResourceUpdatedMessage>([](auto&) { throw std::runtime_error("oops"); });
        EXPECT_TRUE(HeroUpgrade::Upgrade("1014", *hero, Resource));
        EXPECT_EQ(TakeErrors().size(), 1u);
        EXPECT_LT(player.GetResource(ResourceType::Food), 1000);
        EXPECT_EQ(cinder.level, 9) << "who hears of the payment fails, the goods are there";
    }
    int64_t food = player.GetResource(ResourceType::Food);
    // One fragment is too few for either kind of payment: an advertisement replaces the resource,
    // not the fragments.
    cinder.fragmentsCount = 1;
    EXPECT_FALSE(HeroUpgrade::Upgrade("1014", *hero, Resource));
    EXPECT_FALSE(HeroUpgrade::Upgrade("1014", *hero, Advertisement));
    // With enough fragments the advertisement lifts the hero to 10, the cap for player level 5.
    // The next attempt therefore fails although fragments and food may be left, and it must not
    // take any food.
    cinder.fragmentsCount = 50;
    EXPECT_TRUE(HeroUpgrade::Upgrade("1014", *hero, Advertisement));
    EXPECT_FALSE(HeroUpgrade::Upgrade("1014", *hero, Resource)) << "the player's level comes first";
    EXPECT_EQ(player.GetResource(ResourceType::Food), food);
    EXPECT_EQ(cinder.level, 10);
    // The advertisement refused for want of fragments has not used up one of the day's viewings.
    EXPECT_EQ(Singleton::Of<PlayerService>().Player.Heroes->adsUpgradeDaily, 1);
}

// The next level may want red crystals.
TEST_F(HeroesTest, AHastySecondPressSpendsNoOtherTreasure)
{
    player.SetPlayerLevel(60);
    auto hero = player.HeroFragments()[1];
    // Tells which resource the upgrade to the given level costs, according to the configuration.
    auto kindOf = [](int32_t level)
    { return HeroUpgrade::CostOf(*DataManager::Config().Find<ResourceUpgradeHeroConfig>(level)).resourceType; };
    hero->level = 20;
    // Looks for a level whose next upgrade costs something other than red crystals while the one
    // after it does cost them. Searching keeps the test valid when the price table changes.
    while (kindOf(hero->level + 1) == ResourceType::RedCrystal || kindOf(hero->level + 2) != ResourceType::RedCrystal)
        hero->level++;
    int32_t before = hero->level;
    hero->fragmentsCount = 1000;
    // Every kind is in good supply, so a lack of crystals cannot be what stops the second press.
    for (auto kind : {ResourceType::Gold, ResourceType::Food, ResourceType::RedCrystal})
        player.SetResource(kind, 0, 5000);
    OpenInfo(hero);
    Seconds(1);
    // The first press buys a level and changes the price to crystals. The other two follow at
    // intervals of 0.4 seconds, too soon for the new price to have been read, and must be ignored.
    for (int press = 0; press < 3; press++)
    {
        Click("upgrade_button");
        Seconds(0.4f);
    }
    EXPECT_EQ(hero->level, before + 1);
    EXPECT_EQ(player.GetResource(ResourceType::RedCrystal), 5000);
    // After this pause a press counts again and may spend crystals.
    Seconds(1.5f);
    Tap("upgrade_button");
    EXPECT_EQ(hero->level, before + 2) << "he has seen the price";
}

TEST_F(HeroesTest, OneButtonSaysWhatComesNext)
{
    Singleton::Of<PlayerService>().Player.Shop->hasApplySkipAds = true;  // advertisements are always ready
    // Each case sets the hero, the food and the advertisements already watched today, then names
    // the visible controls and a text that must appear. In "20/4" the hero has 20 fragments and
    // needs 4. Three viewings a day take the advertisement away. Level 10 is the cap for player
    // level 5. At level 70 the price bar stands alone, without even the hint about the player's
    // level.
    struct Case
    {
        int32_t level, fragments;
        int64_t food;
        int32_t adsToday;
        const char *buttons, *text;
    } cases[] = {
        {8, 20, 1000, 0, "upgrade resource ", "20/4"},
        {8, 1, 0, 0, "upgrade resource ", "1/4"},  // fragments come first
        {8, 20, 0, 0, "upgrade ads resource ", "20/4"},
        {8, 20, 0, 3, "upgrade resource ", "20/4"},
        {10, 20, 1000, 0, "insufficient resource ", "10"},
        {70, 20, 1000, 0, "resource ", "20/999"},
    };
    for (auto& c : cases)
    {
        SCOPED_TRACE(fmt::format("level {}, {} fragments, {} food", c.level, c.fragments, c.food));
        cinder.level = c.level;
        cinder.fragmentsCount = c.fragments;
        player.SetResource(ResourceType::Food, 0, c.food);
        Singleton::Of<PlayerService>().Player.Heroes->adsUpgradeDaily = c.adsToday;
        OpenInfo(player.HeroFragments()[1]);
        EXPECT_EQ(Buttons(), c.buttons);
        EXPECT_TRUE(Says(c.text));
        Tap("close");
    }
    // A hero the player does not own gets a claim button in place of the upgrade, and no preview
    // of gained attack.
    auto stranger = std::make_shared<UserHeroFragmentData>("1024");
    stranger->isUnobtainedHeroElements = true;
    OpenInfo(stranger);
    EXPECT_EQ(Buttons(), "claim resource ");
    EXPECT_FALSE(IsShown("attack_gain"));
    Tap("claim_button");
    EXPECT_TRUE(Says(LocalizationUtils::GetToastLocalized("please_unlock_gacha_building")));
    Tap("close");
    // Outside upgrade mode the same owned hero shows none of these controls, not even the price
    // bar.
    OpenInfo(player.HeroFragments()[1], false);
    EXPECT_EQ(Buttons(), "");
}

TEST_F(HeroesTest, AnAdvertisementPaysTheFoodAndWhatIsMissingCanBeBought)
{
    Singleton::Of<PlayerService>().Player.Shop->hasApplySkipAds = true;
    // Without food the upgrade can be paid by an advertisement or by buying the missing food with
    // gems; the test takes both ways in turn, from 8 to 9 and from 9 to 10.
    player.SetResource(ResourceType::Food, 0, 0);
    player.SetResource(ResourceType::Gem, 0, 100);
    OpenInfo(player.HeroFragments()[1]);
    Tap("ads_button");
    EXPECT_EQ(cinder.level, 9);
    EXPECT_EQ(player.GetResource(ResourceType::Food), 0);

    Tap("upgrade_button");
    // Buying the food completes the upgrade as well, with no second press on the upgrade button.
    Tap("buy_button");
    EXPECT_EQ(cinder.level, 10);
    EXPECT_LT(player.GetResource(ResourceType::Gem), 100);
    EXPECT_EQ(Buttons(), "insufficient resource ");
}

TEST_F(HeroesTest, TheNextAdvertisementIsOfferedAsSoonAsItIsThere)
{
    OnlineServices::Instance().Start();
    Add("object ads\n    AdsManager\n");
    Await(AdsManager::Instance().InitAsync());
    // Level 15 moves the cap to 20, so the second upgrade, from 9 to 10, is not the last one
    // allowed.
    player.SetPlayerLevel(15);
    player.SetResource(ResourceType::Food, 0, 0);
    cinder.fragmentsCount = 99;
    OpenInfo(player.HeroFragments()[1]);
    // The window stays open between the rounds. The second round therefore checks that the
    // advertisement button returns by itself once the first viewing has been rewarded.
    for (int32_t level : {9, 10})
    {
        ASSERT_EQ(Buttons(), "upgrade ads resource ");
        Tap("ads_button");
        ASSERT_TRUE(Until([] { return !AdsManager::Instance().IsShowing(); }, 7));
        Seconds(1);
        EXPECT_EQ(cinder.level, level);
    }
}

TEST_F(HeroesTest, SkillsAndBonusesGrowWithHim)
{
    cinder.level = 11;
    player.SetPlayerLevel(10);
    OpenInfo(player.HeroFragments()[1]);
    // Collected once, before the upgrade. The later checks on rows[3] rely on the window updating
    // these same rows.
    auto rows = World::FindAll<ItemUnlockUpgradeHeroInfo>();
    ASSERT_EQ(rows.size(), 18u);
    auto caption = [&](size_t i) { return rows[i]->Object().Find("caption")->Get<Label>()->Text(); };
    EXPECT_EQ(caption(0), "Unlocks <color=#C0562A>Scorched Earth</color>");
    EXPECT_EQ(caption(1), "This hero: Quicker skills +5% (always)");
    EXPECT_EQ(caption(3), "<color=#C0562A>Fire Blast</color> Lv. 1");
    EXPECT_TRUE(rows[2]->IsUnlock);
    EXPECT_FALSE(rows[3]->IsUnlock);
    // The star names repeat under each skill button, so the search has to start from the button.
    auto stars = [&](const char* button)
    {
        int count = 0;
        for (auto* star : {"star_1", "star_2", "star_3", "star_4"})
            count += Find(button).Find(star)->IsActive();
        return count;
    };
    EXPECT_EQ(stars("first_skill"), 1);
    // Going from 11 to 12 unlocks row 3 and gives the first skill its second star. The skill
    // window opened next must agree: level 2 is open, level 3 still locked.
    Tap("upgrade_button");
    EXPECT_TRUE(rows[3]->IsUnlock);
    EXPECT_EQ(stars("first_skill"), 2);

    Tap("first_skill");
    EXPECT_TRUE(IsShown("prefab_modal_hero_skill"));
    EXPECT_FALSE(Find("level_2").Find("lock")->IsActive());
    EXPECT_TRUE(Find("level_3").Find("lock")->IsActive());
    auto told = [&](const char* level) { return Find(level).Find("description")->Get<Label>()->Text(); };
    EXPECT_EQ(told("level_1"), "Every 7 s, damage 240%, stuns for 0.5 s");
    EXPECT_EQ(told("level_2"), "A quarter stronger:\ndamage 300%") << "only what is new";
}

TEST_F(HeroesTest, StrangersAreLookedForWhereTheyAre)
{
    // Heroes with a rate above zero in some pool can be recruited; those at zero or in no pool
    // count as captives, and their cards must say so.
    std::set<std::string> hired;
    for (auto& pool : DataManager::Config().Loaded<GachaHeroConfig>()->items)
        for (auto& hero : pool.fragmentsData)
            if (hero.rateValue > 0)
                hired.insert(hero.fragmentId);
    Open(ModalId::MANAGE_HEROES);
    for (auto& card : Find("unobtained_heroes").Children())
    {
        auto hero = card->Get<ManageHeroFragmentElement>()->OwnerUserHeroFragmentData;
        EXPECT_EQ(card->Find("unobtained")->Get<Label>()->Text(),
                  LocalizationUtils::GetUpgradeHeroLocalized(hired.contains(hero->id) ? "unobtained" : "captive"))
            << hero->id;
    }
    // Claiming a captive points to the quest that frees the hero, not to the recruiting building.
    auto captive = std::make_shared<UserHeroFragmentData>("1002");
    captive->isUnobtainedHeroElements = true;
    OpenInfo(captive);
    Tap("claim_button");
    EXPECT_TRUE(Says(LocalizationUtils::GetQuestDescription(GameActionType::SaveHero, "1002", 1)));
}

TEST_F(HeroesTest, TheRosterShowsFirstWhoCanLearn)
{
    // Both are taken out of the team. 1014 has too few fragments to learn, while 1005 at level 9
    // has plenty and is still below the cap of 10.
    cinder.isSelected = false;
    cinder.fragmentsCount = 1;
    player.HeroFragments()[2]->isSelected = false;
    player.HeroFragments()[2]->fragmentsCount = 30;
    Open(ModalId::MANAGE_HEROES);
    auto order = [&](const char* container)
    {
        std::string ids;
        for (auto& child : Find(container).Children())
            ids += child->Get<ManageHeroFragmentElement>()->OwnerUserHeroFragmentData->id + " ";
        return ids;
    };
    // Being able to learn outranks rarity, so the common hero leads. The other two follow by
    // rarity.
    EXPECT_EQ(order("active_heroes"), "1001 ");
    EXPECT_EQ(order("standby_heroes"), "1005 1022 1014 ") << "a common one who can learn, a legend, an epic one";
    EXPECT_EQ(TextOf("standby_count"), "3/4");

    // Who has no fragments left after an upgrade already stands farther back when the list is seen again.
    Click(Find("standby_heroes").Children()[0]->Get<RectTransform>()->WorldBox().Centre());
    Seconds(1);
    // Lowered while the info window is open, so that the upgrade uses up what is left. 1005 then
    // falls behind both others, and the list beneath must already be in the new order.
    player.HeroFragments()[2]->fragmentsCount = 5;
    Tap("upgrade_button");
    EXPECT_EQ(order("standby_heroes"), "1022 1014 1005 ");
}

TEST_F(HeroesTest, TheFirstLevelIsShownWithTheFinger)
{
    for (auto& hero : player.HeroFragments())
        hero->level = 1;
    // Enough for the step to level 2 that the lesson asks for.
    cinder.fragmentsCount = 3;
    player.AddTotalRecruit(1);
    Open(ModalId::MANAGE_HEROES);
    Seconds(1);
    Tap("close");  // the lesson blocks this button
    // The lesson marks the place to press with the spot. The first press there opens the hero's
    // window, the second buys the level, and then the spot has to disappear.
    Click(Find("spot").Get<RectTransform>()->WorldBox().Centre());
    Seconds(2);
    ASSERT_TRUE(IsShown("prefab_modal_hero_info"));
    Click(Find("spot").Get<RectTransform>()->WorldBox().Centre());
    Seconds(1);
    EXPECT_EQ(cinder.level, 2);
    EXPECT_FALSE(IsShown("spot"));
}
