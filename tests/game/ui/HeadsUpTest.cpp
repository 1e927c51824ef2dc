/*
 * Drives the header of the world screen through the player's data and reads back its labels, bars
 * and colours. The fixture fills the player first and enters the scene afterwards, so that the
 * header starts from known values. The tests then change the wallet, heroes or windows and step
 * the clock by fractions of a second, because numbers, glows, bars and flying icons each follow at
 * their own pace. All of them share the one player held by the fixture.
 */
#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "engine/objects/Registry.h"
#include "game/config/PlayerTables.h"
#include "game/core/GameActionMessages.h"
#include "game/core/GameManager.h"
#include "game/core/GameStateMessages.h"
#include "game/core/ResourceSource.h"
#include "game/core/SceneManager.h"
#include "game/gameplay/ModeGameplayDataManagers.h"
#include "game/player/HeroRecords.h"
#include "game/player/HeroesData.h"
#include "game/player/MapData.h"
#include "game/player/PlayerService.h"
#include "game/player/WalletData.h"
#include "game/ui/Modal.h"
#include "game/ui/ResourceVisualDisplayer.h"
#include "game/ui/Toast.h"
#include "game/ui/WindowNavigator.h"

#include "tests/game/Beginning.h"

namespace
{
// Shows the top of the screen to a new player.
struct HeadsUpTest : testing::Test
{
    Play play;
    Subjects<HeroesData, MapData, WalletData> player;

    void SetUp() override
    {
        // The player must exist and own exactly 100 gold before the scene is entered, as the first
        // test expects the counter to start at 100.
        LoadPlayer();
        player.SetResource(ResourceType::Gold, 0, 100);
        Enter(play, R"(
object data
    WorldGameplayDataManager
object screen
    Canvas
    use ui_windows
        WorldWindowNavigator headerPanelCanvasGroup=header containersHolderTransformTopMost=TopMost
        object ScreensContainer
            use heads_up
    use ui_collect_visuals
)");
        EXPECT_EQ(play.Find("experience").Find("fill")->Get<Image>()->fill, 0) << "it does not drain at first sight";
        // Gives the header time to settle, so that the tests do not measure its opening animation.
        play.Seconds(0.7f);
    }
    const std::string& Text(const char* counter) { return play.Get<Label>(counter).Text(); }
    // With isDelayAdd the amount is owned at once but the counter holds it back until the flying
    // icons have landed.
    void Earn(ResourceType type, int64_t number, bool isDelayAdd = false)
    {
        player.AddResource({type, 0, number}, ResourceEarnSourceType::Gameplay, isDelayAdd);
    }
};
}

TEST_F(HeadsUpTest, CountersFollowTheWallet)
{
    EXPECT_EQ(Text("gold"), "100");
    Earn(ResourceType::Gold, 50);
    // The text is right without any time passing. Only the colour takes time: clearly green after
    // 0.15 s, and red is back above 0.9 after 0.45 s in all.
    EXPECT_EQ(Text("gold"), "150");
    play.Seconds(0.15f);
    Color glow = play.Get<Label>("gold").GetColor();
    EXPECT_GT(glow.g, glow.r + 0.2f);
    play.Seconds(0.3f);
    EXPECT_GT(play.Get<Label>("gold").GetColor().r, 0.9f);

    // Adds just the difference, so the wood is exactly 250 whatever the new player began with.
    // Half a bar then means a capacity of 500.
    Earn(ResourceType::Wood, 250 - player.GetResource(ResourceType::Wood));
    auto& store = *play.Find("wood").Find("fill")->Get<Image>();
    EXPECT_FLOAT_EQ(store.fill, 0.5f);
    // Two storages raise the capacity from 500 to 1000: after another 250 wood the player has 500,
    // and the bar is at one half again.
    player.UnlockBuilding(BuildingType::StorageFirst);
    player.UnlockBuilding(BuildingType::StorageSecond);
    Earn(ResourceType::Wood, 250);
    EXPECT_FLOAT_EQ(store.fill, 0.5f);
}

TEST_F(HeadsUpTest, WhatFliesInIsCountedWhenItArrives)
{
    // The flow of the game is held during the whole flight, so the icons must move and land
    // without it.
    GameManager::Instance().StopGameFlow();
    ResourceVisualDisplayer::Instance().ShowVisualResources({ResourceType::Gold, 0, 5}, {}, 0.1f);
    Earn(ResourceType::Gold, 50, true);
    // After 0.6 s the 50 gold are still in the air, so the counter must show the old 100.
    play.Seconds(0.6f);
    EXPECT_EQ(Text("gold"), "100");

    // What is spent while icons fly stays spent.
    player.RemoveResource({ResourceType::Gold, 0, 30}, ResourceSpendSourceType::Shop);
    Vec2 landing, icon = play.Find("gold").Find("icon")->Position();
    auto& icons = ResourceVisualDisplayer::Instance().Object();
    // An icon that has landed can no longer be asked for its place. Each step therefore notes the
    // place of the first icon still flying, and the last note made before the list runs empty
    // serves as the landing point.
    ASSERT_TRUE(play.Until(
        [&]
        {
            auto flying = icons.GetAllInChildren<RewardVisualCollectItem>();
            landing = flying.empty() ? landing : flying.front()->Object().Position();
            return flying.empty();
        },
        3));
    EXPECT_LT(Distance(landing, icon), 150);
    // 100 at the start, 50 flown in and 30 spent on the way make 120. A counter that went back to
    // the sum noted at take-off would show 150.
    EXPECT_EQ(Text("gold"), "120");
    GameManager::Instance().ContinueGameFlow();
}

TEST_F(HeadsUpTest, TheLevelRisesWithTheExperience)
{
    auto& levels = DataManager::Config().GetData<PlayerInfoConfig>()->items;
    auto& bar = *play.Find("experience").Find("fill")->Get<Image>();
    // Takes a total, not a gain: it earns the difference to what the player has. The calls must
    // therefore go upwards. The 0.7 s let the bar reach its new place before it is compared.
    auto expect = [&](int64_t experience, const std::string& level, const std::string& text, float fill)
    {
        Earn(ResourceType::PlayerExp, experience - player.GetResource(ResourceType::PlayerExp));
        play.Seconds(0.7f);
        EXPECT_EQ(Text("level"), level) << experience;
        EXPECT_EQ(Text("experience"), text) << experience;
        EXPECT_NEAR(bar.fill, fill, 0.01f) << experience;
    };
    // Entry 3 holds what level 4 requires and entry 4 what level 5 requires. Percent and fill
    // count from the level's own start, so exactly at a threshold they are 0, and halfway between
    // the two they are 50% and 0.5.
    int64_t low = levels[3].expRequire, high = levels[4].expRequire;
    expect(low, "4", "EXP 0%", 0);
    expect((low + high) / 2, "4", "EXP 50%", 0.5f);
    expect(high, "5", "EXP 0%", 0);
    // Beyond the last entry there is no next threshold to measure against: the level stays at the
    // last one and the bar is full.
    expect(levels.back().expRequire + 1000, std::to_string(levels.back().level), "EXP 100%", 1);
}

TEST_F(HeadsUpTest, TheBarWaitsUntilItCanBeSeen)
{
    auto& levels = DataManager::Config().GetData<PlayerInfoConfig>()->items;
    auto& bar = *play.Find("experience").Find("fill")->Get<Image>();
    // The flash covers the screen while the experience comes in. A whole second later the bar has
    // not moved, though in the open it would have arrived within 0.7 s.
    auto flash = SceneManager::LoadFlashbangAsync([] { return Task<>(); }, 2000);
    play.Seconds(0.5f);
    Earn(ResourceType::PlayerExp, levels[1].expRequire / 2);
    play.Seconds(1);
    EXPECT_EQ(bar.fill, 0);
    ASSERT_TRUE(play.Until([&] { return flash.IsDone(); }));
    // Catches the bar in the middle of its move. A fill that had jumped while covered would
    // already be past 0.45.
    play.Seconds(0.3f);
    EXPECT_GT(bar.fill, 0);
    EXPECT_LT(bar.fill, 0.45f) << "it is on its way";
}

TEST_F(HeadsUpTest, TheTeamsPowerRisesWithItsHeroes)
{
    int before = std::stoi(Text("power"));
    EXPECT_GT(before, 0);
    EXPECT_FALSE(World::Find<Toast>()) << "the first power is no news";
    // This is a copy, so the new level counts only once it is handed back. The message comes after
    // that, so whoever hears it finds the stronger hero already stored.
    auto hero = *player.HeroFragments().front();
    hero.level = 5;
    player.SetHeroFragmentInfo(hero);
    Messenger::Publish(GameActionNotifiedMessage{GameActionType::UpgradeHero, hero.id, 1});
    play.Seconds(0.3f);
    EXPECT_GT(std::stoi(Text("power")), before);
    EXPECT_TRUE(World::Find<Toast>());
}

TEST_F(HeadsUpTest, TheSettingsOpenAndTheWorldComesBack)
{
    // A plain modal takes the place of the real settings window under the same template name. The
    // test needs only a window that opens and closes, not its contents.
    Components::Register<Modal<>>("SettingsStandIn");
    Templates::Add("use ui_prompt prefab_modal_setting\n    SettingsStandIn\n");
    auto& header = play.Get<CanvasGroup>("header");
    play.Click("settings");
    play.Seconds(0.5f);
    EXPECT_TRUE(WindowNavigator::Instance().IsShowingModal("prefab_modal_setting"));
    EXPECT_EQ(header.alpha, 0);
    // The back key arrives as a game message here, not as a key press. The header has faded to 0
    // under the window and must be fully visible again once it is gone.
    Messenger::Publish(GameStateChangedMessage{GameStateEventType::PressBackKey});
    play.Seconds(0.5f);
    EXPECT_FALSE(WindowNavigator::Instance().IsOpenAWindowAbove());
    EXPECT_EQ(header.alpha, 1);
    // Drops the template added above, so that later tests get the real settings window.
    Templates::Reload();
}
