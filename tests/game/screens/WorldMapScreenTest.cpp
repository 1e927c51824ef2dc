/*
 * Runs the world map's screen on a map with fixed places and checks the story panel, the arrows,
 * the menu, the portal, the lessons and the announcements. A test first prepares the player's
 * data, then calls Enter() to build the scene, and from there acts through taps and published
 * messages. Two subscriptions in the fixture connect the parts: one records where the story's
 * arrow should point, the other passes deeds on to the QuestManager. Many waits are close to the
 * screen's own timing, so their lengths are part of what is tested.
 */
#include "engine/interface/CanvasParticles.h"
#include "engine/interface/Image.h"
#include "engine/objects/Registry.h"
#include "game/core/GameActionMessages.h"
#include "game/core/GameManager.h"
#include "game/core/GameStateMessages.h"
#include "game/core/LocalizationUtils.h"
#include "game/core/LocalizeKeys.h"
#include "game/core/SceneManager.h"
#include "game/entities/EntitiesManager.h"
#include "game/entities/HeroEntity.h"
#include "game/entities/WarningMessages.h"
#include "game/gameplay/CameraManager.h"
#include "game/gameplay/CameraSequences.h"
#include "game/gameplay/HeroesControlManager.h"
#include "game/gameplay/MapManager.h"
#include "game/gameplay/ModeGameplayDataManagers.h"
#include "game/gameplay/PortalMessages.h"
#include "game/gameplay/QuestPointer.h"
#include "game/gameplay/TeamMessages.h"
#include "game/player/FeatureMessages.h"
#include "game/player/HeroesData.h"
#include "game/player/MapData.h"
#include "game/player/PlayerService.h"
#include "game/player/QuestsData.h"
#include "game/player/SkillTreeData.h"
#include "game/player/TrackingData.h"
#include "game/player/TutorialData.h"
#include "game/player/WalletData.h"
#include "game/presentation/VisualConstant.h"
#include "game/quests/QuestManager.h"
#include "game/quests/QuestMessages.h"
#include "game/screens/map/NavigationImage.h"
#include "game/screens/map/ReviveModal.h"
#include "game/screens/map/UnlockFeaturesAwaitableModal.h"
#include "game/ui/HardTutorialPanel.h"
#include "game/ui/LevelUpActivity.h"
#include "game/ui/Toast.h"
#include "game/ui/WindowIds.h"
#include "game/ui/WindowNavigator.h"

#include "tests/game/Beginning.h"
#include "tests/game/gameplay/TeamPlay.h"

namespace
{
// A map with fixed places: enemies far in the east, buildings in the west.
class SmallMap : public MapManager
{
public:
    Vec2 foe{60, 0};

    Vec2 GetPositionForQuestToTarget(const QuestConfigItem&) const override { return foe; }
    Vec2 GetBuildingPosition(const std::string& chunk, const std::string& building) const override
    {
        // Just chunk "1_2" with a named building has a place; other requests get the zero vector.
        return chunk == "1_2" && !building.empty() ? Vec2{-60, 10} : Vec2{};
    }
};

// A new player's valley: its screen and a map, without the land.
struct WorldMapScreenTest : testing::Test, Play
{
    Subjects<HeroesData, MapData, QuestsData, SkillTreeData, TrackingData, TutorialData, WalletData> player;
    Vec2 arrowTarget;
    // Declared after arrowTarget, so it is destroyed first and no message can write to a member
    // that is already gone.
    MessageRegistry hearing =
        Messenger::Subscribe<StoryQuestUpdateMessage>([this](auto& message) { arrowTarget = message.Position; });

    // Lets the tests advance quests by publishing a deed, without a fight or a harvest.
    MessageRegistry counting = Messenger::Subscribe<GameActionNotifiedMessage>(
        [](auto& message) { Singleton::Of<QuestManager>().HandleQuestChanged(message); });

    void SetUp() override
    {
        Components::Register<SmallMap>("SmallMap");
        LoadPlayer();
    }
    // Kept out of SetUp() because the screen reads the player's data as it opens: a test sets
    // level, quests or features first. It hides the free function of the same name, hence the ::
    // in the call.
    void Enter()
    {
        ::Enter(*this, R"(
object camera
    Camera
    CameraRig
    AudioListener
use play_flow
object map
    SmallMap
object data
    WorldGameplayDataManager
object screen
    Canvas
    use ui_windows
        WorldWindowNavigator headerPanelCanvasGroup=header containersHolderTransformTopMost=TopMost
        object ScreensContainer
            use world_map_screen
    use ui_collect_visuals
)");
        CameraManager::Instance().HandleDataLoaded(HeroesControlManager::Instance().HeroesGroupCenterHolder());
        Seconds(0.7f);
    }
    void Rest(bool isResting, bool isBase = false)
    {
        // The flag is set before the message goes out, so a listener that asks the manager sees
        // the same state as the message.
        HeroesControlManager::Instance().IsInRestStation = isResting;
        Messenger::Publish(ChangeRestStateMessage{isResting, isBase, "2_2_1"});
    }
    // The visible buttons of the menu.
    std::string Menu()
    {
        // Active buttons are listed in menu order, each followed by a space. The portal button
        // stands outside the menu and is added last, as in "quests map shop portal".
        std::string shown;
        for (auto& button : Find("menu").Children())
            shown += button->IsActive() ? button->Name() + " " : "";
        return shown + (IsShown("portal") ? "portal" : "");
    }
};
}

TEST_F(WorldMapScreenTest, TheStoryCountsPaysOnceAndGoesOn)
{
    Enter();
    EXPECT_EQ(TextOf("description"), LocalizationUtils::GetQuestDescription(GameActionType::KillEnemy, "2001", 3));
    Messenger::Publish(GameActionNotifiedMessage{GameActionType::KillEnemy, "2001", 1});
    EXPECT_EQ(TextOf("progress_text"), "1/3");
    // Another enemy's kills must not count, however many: 9 of 2002 leave the quest for 2001 at
    // 1/3.
    Messenger::Publish(GameActionNotifiedMessage{GameActionType::KillEnemy, "2002", 9});
    EXPECT_EQ(TextOf("progress_text"), "1/3");

    Messenger::Publish(GameActionNotifiedMessage{GameActionType::KillEnemy, "2001", 2});
    // Claiming takes several steps: the first tap brings up the sign that the quest is done, the
    // second comes before the reward is shown and pays nothing, and after 1.5 seconds the hand
    // invites the tap that pays.
    Tap("story_quest");
    EXPECT_EQ(player.GetResource(ResourceType::Food), 0) << "it first shows that it is done";
    EXPECT_TRUE(IsShown("done"));
    Tap("story_quest");
    EXPECT_EQ(player.GetResource(ResourceType::Food), 0) << "nobody has seen yet what he gets";
    Seconds(1.5f);
    EXPECT_TRUE(Find("story_quest").Find("hand")->IsActive());
    EXPECT_EQ(TextOf("reward_amount"), "6");
    // One of these clicks takes the reward. The others must neither pay the 6 food again nor count
    // as a tap on quest 2, which would move the camera there and set the time scale to 0.
    for (float pause : {0.0f, 0.25f, 0.5f})
    {
        Click("story_quest");
        Seconds(pause);
    }
    EXPECT_EQ(Time::Scale(), 1) << "a double click doesn't lead to the next quest";
    EXPECT_EQ(player.GetResource(ResourceType::Food), 6);
    EXPECT_EQ(player.GetResource(ResourceType::PlayerExp), 6);
    EXPECT_EQ(player.CurrentStoryQuestId(), 2);
    EXPECT_EQ(TextOf("description"),
              LocalizationUtils::GetQuestDescription(GameActionType::GatherResource, "Wood", 12));
}

// A level from a trial is reached behind the valley's cover.
TEST_F(WorldMapScreenTest, NewsWaitUntilTheyCanBeSeen)
{
    player.SetPlayerLevel(9);
    Enter();
    // Counts three independent signs, so 0 means that all are held back and 3 that all have come.
    auto seen = [&]
    {
        return int(World::Find<LevelUpActivity>() != nullptr) + int(World::Find<Toast>() != nullptr) +
               int(Find("challenges").GetInChildren<CanvasParticles>() != nullptr);
    };
    // The cover lasts 2000 ms. The check for 0 comes after 0.5 + 1 seconds, while it is still up,
    // although level and rest state have already changed.
    auto flash = SceneManager::LoadFlashbangAsync([] { return Task<>(); }, 2000);
    Seconds(0.5f);
    player.SetPlayerLevel(10);
    Rest(true, true);
    Seconds(1);
    EXPECT_EQ(seen(), 0);
    ASSERT_TRUE(Until([&] { return flash.IsDone(); }));
    Seconds(0.5f);
    EXPECT_EQ(seen(), 3) << "the banner, the place's name and the new button's light";
}

TEST_F(WorldMapScreenTest, ARewardIsOfferedOnceItCanBeTaken)
{
    Enter();
    auto& hand = *Find("story_quest").Find("hand");
    // The deed is done in the middle of a camera sequence that goes on for another 3 seconds. The
    // hand may appear only when a click is accepted, so the single click below has to be enough to
    // reach quest 2.
    auto done = []() -> Task<>
    {
        Messenger::Publish(GameActionNotifiedMessage{GameActionType::KillEnemy, "2001", 3});
        co_await DelayUnscaled(3000);
    };
    CameraSequences::Instance().Show({10, 0}, false, done).Forget();
    ASSERT_TRUE(Until([&] { return hand.IsActive(); }, 10));
    Click("story_quest");
    Seconds(0.5f);
    EXPECT_EQ(player.CurrentStoryQuestId(), 2);
}

// A quest of the day may count the same deeds on.
TEST_F(WorldMapScreenTest, ARewardStaysOfferedWhileThePlayerGoesOn)
{
    int32_t earning = QuestFor(GameActionType::EarnResource, "Gold");
    TellUpTo(earning);
    Enter();
    Singleton::Of<QuestManager>().HandleDataLoaded();
    auto earn = [](int64_t amount)
    { Messenger::Publish(GameActionNotifiedMessage{GameActionType::EarnResource, "Wood", amount}); };
    earn(250);
    // Eight more deeds, half a second apart, arrive after the reward has been earned. If one of
    // them started the offer anew, the single tap that follows would not claim it.
    for (int more = 0; more < 8; more++)
    {
        Seconds(0.5f);
        earn(1);
    }
    Tap("story_quest");
    EXPECT_EQ(player.CurrentStoryQuestId(), earning + 1);
}

TEST_F(WorldMapScreenTest, WhoLooksAtHisQuestAsTheTeamFallsDoesNotGiveUp)
{
    player.AddTotalRecruit(1);
    TellUpTo(QuestFor(GameActionType::UpgradeHero));
    Enter();
    Click("story_quest");
    auto& windows = WindowNavigator::Instance();
    // Not awaited, and started right after the click, so that the quest's window and the revive
    // window open at the same time. Neither may close or replace the other.
    windows.LoadModal({ModalId::WORLD_REVIVE}, std::make_shared<WorldReviveModalData>([] {}, [] {})).Forget();
    Seconds(2);
    EXPECT_TRUE(windows.IsShowingModal(ModalId::MANAGE_HEROES));
    EXPECT_TRUE(windows.IsShowingModal(ModalId::WORLD_REVIVE));
}

TEST_F(WorldMapScreenTest, AfterTheLastQuestThePanelRests)
{
    TellUpTo(QuestFor(GameActionType::KillEnemy, "3003") + 1);
    Enter();
    // The language changes while the panel is open, so its closing text has to be translated again
    // and not just once at the start.
    for (int32_t language : {0, 1})
    {
        Localization::Select(language);
        EXPECT_EQ(TextOf("progress_text"), LocalizationUtils::GetQuestLocalized(LocalizeKeys::STORY_QUEST_COMPLETE));
    }
    Tap("story_quest");
    EXPECT_EQ(Time::Scale(), 1);
    EXPECT_FALSE(WindowNavigator::Instance().IsOpenAWindowAbove());
}

TEST_F(WorldMapScreenTest, ATapOnTheStoryShowsTheWayAndAnotherLeadsBack)
{
    Enter();
    auto& arrow = Get<StoryQuestNavigation>();
    auto& holder = *arrow.Object().Find("holder");
    EXPECT_EQ(arrowTarget, (Vec2{60, 0}));
    Get<SmallMap>().foe = {0, -60};  // the quest's target has moved
    Seconds(0.6f);
    EXPECT_EQ(arrowTarget, (Vec2{0, -60}));
    Get<SmallMap>().foe = {60, 0};
    Seconds(0.6f);
    EXPECT_TRUE(holder.IsActive());
    // The target lies far to the east, so the arrow rests on the right edge: half the width of its
    // area, measured from the centre.
    EXPECT_NEAR(holder.Get<RectTransform>()->Place().x, arrow.Object().Get<RectTransform>()->Size().x / 2, 1);

    auto& camera = Find("camera");
    Tap("story_quest");
    Seconds(1);
    EXPECT_LT(Distance(camera.Position(), {60, 0}), 0.1f);
    EXPECT_EQ(Time::Scale(), 0);
    EXPECT_FALSE(holder.IsActive()) << "the place is on the screen";
    EXPECT_TRUE(World::FindObject("arrow_down")->IsActive());
    // Two clicks in quick succession must still bring the camera back just once, to the team at
    // the origin, and let time run again.
    Click({960, 300});
    Click({960, 300});
    Seconds(1.5f);
    EXPECT_LT(Distance(camera.Position(), {}), 0.1f);
    EXPECT_EQ(Time::Scale(), 1);
    EXPECT_FALSE(World::FindObject("arrow_down")->IsActive());

    // The quests of the day lead there the same way.
    QuestConfigItem recruit{.questType = GameActionType::Recruit, .required = 1};
    EXPECT_FALSE(QuestPointer::Instance().GoToQuest(recruit)) << "it says nowhere";
    Seconds(0.2f);
    EXPECT_TRUE(Says(LocalizationUtils::GetQuestDescription(GameActionType::Recruit, "", 1)));
    // With chunk and building filled in, the map knows a place: the Pub at (-60, 10). The camera
    // stops 2 units above it, at (-60, 12).
    recruit.chunkViewId = "1_2", recruit.targetViewId = "Pub";
    EXPECT_TRUE(QuestPointer::Instance().GoToQuest(recruit));
    Seconds(1);
    EXPECT_LT(Distance(camera.Position(), {-60, 12}), 0.1f);
}

TEST_F(WorldMapScreenTest, TheArrowsStandBesideSigns)
{
    Enter();
    auto& holder = *Get<StoryQuestNavigation>().Object().Find("holder");
    Vec2 before = holder.Position();
    auto& sign = Add("object sign layer=Clickable\n    BoxCollider2D size=(1.5, 1.5)\n");
    // The sign is put exactly where the arrow stands, converted from canvas to world coordinates.
    // The arrow must step aside by 100 to 250 canvas units and return once the sign is inactive.
    sign.SetPosition(Camera::Main()->CanvasToWorld(before));
    Seconds(0.2f);
    EXPECT_GT(Distance(holder.Position(), before), 100);
    EXPECT_LT(Distance(holder.Position(), before), 250);
    sign.SetActive(false);
    Seconds(0.2f);
    EXPECT_LT(Distance(holder.Position(), before), 1);
}

TEST_F(WorldMapScreenTest, TheChestsArrowStandsBesideTheStorys)
{
    Enter();
    auto& chest = Add("object chest\n");
    // One unit apart at a distance of 60 is almost the same direction, so both arrows would cover
    // each other at the screen's edge if the chest's did not move aside.
    chest.SetPosition(arrowTarget + Vec2{0, 1});
    Messenger::Publish(ObjectWarningUpdatedMessage{ObjectWarningType::Chest, chest, {}, true});
    Seconds(1.5f);
    auto& toChest = *Find("chest_arrow").Find("holder");
    float apart = Distance(toChest.Position(), Find("quest_arrow").Find("holder")->Position());
    EXPECT_GT(apart, 110);
    EXPECT_LT(apart, 200);
    chest.SetPosition(arrowTarget);
    Frames(2);
    EXPECT_FALSE(toChest.IsActive()) << "one is enough where the story wants a chest";
}

TEST(WorldMapScreen, TheArrowIsNotInTheWayOfAFight)
{
    TeamPlay play("gggggggg gggggggg gggggggg gggggggg gggggggg gggggggg gggggggg gggggggg");
    play.Add("object hints\n    Canvas\n    object arrow\n        Rect anchor=Fill size=(-960, -420)\n"
             "        StoryQuestNavigation holder=holder arrow=holder\n        object holder\n            Rect\n");
    auto& arrow = play.Get<StoryQuestNavigation>();
    auto& holder = *arrow.Object().Find("holder");
    arrow.Show({90, 0});
    play.Frames(2);
    EXPECT_TRUE(holder.IsActive());
    auto arrival = EntitiesManager::Instance().CreateEnemyAsync(
        {.id = "2001", .level = 30, .position = play.Centre() + Vec2{2, 0}}, {});
    ASSERT_TRUE(play.Until([&] { return arrival.IsDone(); }));
    play.Seconds(0.5f);
    EXPECT_FALSE(holder.IsActive());
    // The arrow comes back after a longer walk, not at the first movement: half a second is too
    // short, but with another second it shows again although the enemy was not removed.
    play.Steer(0, 0.5f);
    EXPECT_FALSE(holder.IsActive()) << "it would flash up with each step aside";
    play.Steer(0, 1);
    EXPECT_TRUE(holder.IsActive()) << "they walk on";
}

TEST_F(WorldMapScreenTest, OnlyTheVillageGreetsTheTeam)
{
    Enter();
    // The three rounds are a rest elsewhere, the first at the village and a second one right after
    // it. The number of matching labels is compared with isBase, so 0, 1 and again 1 are expected,
    // not 2.
    for (bool isBase : {false, true, true})  // once, when the team walks along its edge
    {
        Rest(true, isBase);
        Seconds(0.2f);
        std::string greeting = LocalizationUtils::GetToastLocalized(LocalizeKeys::BEGINNER_VILLAGE);
        EXPECT_EQ(std::ranges::count(World::FindAll<Label>(), greeting, [](auto* label) { return label->Text(); }),
                  isBase);
        Rest(false);
    }
}

// Each feature is announced, then its button shines.
TEST_F(WorldMapScreenTest, TheMenuGrowsWithTheFeatures)
{
    Enter();
    EXPECT_EQ(Menu(), "shop ");
    auto unlock = [&](FeatureUnlockedType type)
    {
        Messenger::Publish(FeatureUnlockedMessage{type});
        Seconds(0.1f);
    };
    // Waits up to 3 seconds for the title and then up to 5 until no window is open. Because it
    // returns after the window has closed, two calls in a row also check the order of two
    // announcements.
    auto isAnnounced = [&](const char* key)
    {
        std::string title = LocalizationUtils::GetEntityLocalized(key);
        auto isRead = [&]
        {
            auto* news = World::Find<UnlockFeaturesAwaitableModal>();
            auto* words = news ? news->Object().Find("title") : nullptr;
            return words && words->IsActive() && words->Get<Label>()->Text() == title;
        };
        return Until(isRead, 3) && Until([] { return !WindowNavigator::Instance().IsOpenAWindowAbove(); }, 5);
    };
    auto shines = [&](const char* button)
    {
        Seconds(0.1f);
        return Find("world_map_screen").Find(button)->Find(VFXKey::BUTTON_UNLOCKED_EFFECT) != nullptr;
    };
    player.UnlockBuilding(BuildingType::RequestBoard);
    unlock(FeatureUnlockedType::RequestBoard);
    EXPECT_EQ(Menu(), "quests shop ");
    EXPECT_TRUE(isAnnounced("request_board"));
    EXPECT_TRUE(shines("quests"));
    Tap("quests");
    EXPECT_TRUE(WindowNavigator::Instance().IsShowingModal(ModalId::QUEST));

    // Features that open meanwhile wait until the player is back, one after the other.
    player.SetHasUnlockedPortal();
    // The quest window is still open here. The new buttons appear at once, but their announcements
    // and light have to wait until it is closed.
    unlock(FeatureUnlockedType::PortalGate);
    for (const char* portal : {"1_2", "2_1"})
        player.SetTeleportationPortalUnlocked(portal);
    unlock(FeatureUnlockedType::AdventureMap);
    EXPECT_EQ(Menu(), "quests map shop portal");
    EXPECT_FALSE(shines("portal"));
    WindowNavigator::Instance().PopAllModals();
    EXPECT_TRUE(isAnnounced("portal_gate"));
    EXPECT_TRUE(shines("portal"));
    EXPECT_TRUE(isAnnounced("adventure_map"));
    EXPECT_TRUE(shines("map"));

    // The fifth hero joins far from home, but the team can be changed only where it rests.
    for (const char* hero : {"1002", "1003", "1004", "1005"})
        player.AddHeroFragmentCount(hero, 1, true);
    EXPECT_EQ(Menu(), "quests map shop portal");
    Rest(true);
    EXPECT_TRUE(isAnnounced("manager_team"));
    EXPECT_EQ(Menu(), "team quests map shop portal");
    EXPECT_TRUE(shines("team"));
    // Remembered while the team button is visible. When that button goes, the others must keep
    // their places and leave a gap.
    Vec2 place = Find("quests").Position();
    Rest(false);
    Seconds(0.5f);
    EXPECT_FALSE(IsShown("team"));
    EXPECT_EQ(Find("quests").Position(), place) << "a finger may be on its way there";
    Rest(true);
    Tap("team");
    EXPECT_TRUE(WindowNavigator::Instance().IsShowingScreen(ScreenId::HERO_SELECTION));
}

TEST_F(WorldMapScreenTest, ThePortalLeadsHomeWhenTheStoryGoesOnThere)
{
    player.SetHasUnlockedPortal();
    TellUpTo(QuestFor(GameActionType::ConstructBuilding, "Pub"));
    Enter();
    int opened = 0;
    auto portals = Messenger::Subscribe<PortalTriggeredMessage>(
        [&](auto&)
        {
            // The handler also stores a gate outside the base, as if the portal had been opened
            // there. That is what makes the hint disappear.
            opened++;
            player.SaveOutBasePortalGatePosition({1, 1});
        });
    EXPECT_TRUE(IsShown("teleport_hint"));
    Tap("portal");
    EXPECT_EQ(opened, 1);
    EXPECT_FALSE(IsShown("teleport_hint"));
    Tap("portal");
    EXPECT_EQ(opened, 1) << "it takes its time";
    Seconds(2.5f);
    Tap("portal");
    EXPECT_EQ(opened, 2);

    auto hero = EntitiesManager::Instance().CreateHeroAsync("1001", 1, MovementStrategyType::GoToFormation, {}, {});
    auto slime = EntitiesManager::Instance().CreateEnemyAsync({.id = "2001", .position = {3, 0}}, {});
    ASSERT_TRUE(Until([&] { return hero.IsDone() && slime.IsDone(); }));
    Seconds(3);
    // The target is set by hand, so the team counts as fighting without waiting for the hero to
    // choose one. The portal's message still goes out, which makes 3, but a toast now speaks of
    // the enemy nearby.
    hero.await_resume()->currentTargetedTarget = slime.await_resume()->body;
    Tap("portal");
    EXPECT_EQ(opened, 3);
    EXPECT_TRUE(Says(LocalizationUtils::GetToastLocalized(LocalizeKeys::KILL_ENEMY_NEARBY)));

    // Without the stored gate the hint could return, but resting holds it back and the portal
    // button answers with a toast instead of a message. Both change as soon as the rest ends.
    player.ClearOutBasePortalGatePosition();
    Rest(true);
    Frames();
    EXPECT_FALSE(IsShown("teleport_hint"));
    Tap("portal");
    EXPECT_EQ(opened, 3);
    EXPECT_TRUE(Says(LocalizationUtils::GetToastLocalized(LocalizeKeys::CAN_NOT_USE_PORTAL_IN_BASE)));
    Rest(false);
    Frames();
    EXPECT_TRUE(IsShown("teleport_hint"));
}

TEST_F(WorldMapScreenTest, ANewcomerIsGreetedOnce)
{
    Enter();
    EXPECT_FALSE(IsShown("conversation"));
    Seconds(6);
    EXPECT_TRUE(IsShown("conversation"));
    // Stored as completed while the words are still on the screen, not after they have gone, so
    // leaving early does not bring them back.
    EXPECT_TRUE(player.IsTutorialCompleted(TutorialType::TutorialWorldMap));
    Seconds(6);
    EXPECT_FALSE(IsShown("conversation"));
}

TEST_F(WorldMapScreenTest, WhoHasRecruitedIsShownWhereHeroesAreRaised)
{
    player.AddTotalRecruit(1);
    // One food short of the 5 that start the lesson. Once the fifth is there, the message about
    // the closed recruiting window makes the screen look again.
    player.SetResource(ResourceType::Food, 0, 4);
    Enter();
    EXPECT_FALSE(HardTutorialPanel::Instance().IsShowing());
    player.SetResource(ResourceType::Food, 0, 5);
    Messenger::Publish(CloseFeatureByTutorialMessage{FeatureUnlockedType::Gacha});
    Seconds(0.7f);
    EXPECT_TRUE(HardTutorialPanel::Instance().IsShowing());
    // A window opened above the lesson hides it. Escape closes that window first, and then the
    // lesson returns.
    WindowNavigator::Instance().LoadModal({ModalId::SETTING}).Forget();
    Seconds(1);
    EXPECT_FALSE(HardTutorialPanel::Instance().IsShowing()) << "first what lies above";
    Press(Key::Escape);
    Seconds(1);
    EXPECT_TRUE(HardTutorialPanel::Instance().IsShowing());
    auto* hand = HardTutorialPanel::Instance().Object().Find("hand");
    EXPECT_GT(hand->Get<RectTransform>()->WorldBox().min.y, 0) << "its button is low";
    Press(Key::Escape);
    Seconds(0.7f);
    EXPECT_TRUE(Find("toast_text").IsBelow(Find("window_toasts"))) << "the lesson's dark hides the others";
    Click("heroes_menu");
    Frames(20);
    EXPECT_TRUE(WindowNavigator::Instance().IsShowingModal(ModalId::MANAGE_HEROES));
}

TEST_F(WorldMapScreenTest, AnOpenedFeatureIsAnnouncedAndFliesToItsPlace)
{
    Enter();
    auto data = std::make_shared<UnlockedFeatureAwaitableModalData>();
    data->featureType = FeatureUnlockedType::AdventureMap;
    data->flyToTransform = Find("settings");
    data->timeDisplay = 1;
    WindowNavigator::Instance().LoadModal({UnlockFeaturesAwaitableModal::KEY}, data).Forget();
    Seconds(0.3f);
    auto& icon = *Get<UnlockFeaturesAwaitableModal>().Object().Find("icon");
    // The Ref becomes false once the window is destroyed, which tells the loop below when to stop.
    Ref<SceneObject> window = Get<UnlockFeaturesAwaitableModal>().Object();
    std::string title = LocalizationUtils::GetEntityLocalized("adventure_map");
    EXPECT_FALSE(Says(title));
    Seconds(1.5f);
    EXPECT_TRUE(Says(title));
    Vec2 last;
    // While the window exists, the comma expression stores the icon's position and yields false,
    // so the waiting goes on. Once the window is gone, the || skips the icon, which went with it,
    // and last holds the final position of its flight.
    ASSERT_TRUE(Until([&] { return !window || (last = icon.Position(), false); }, 5));
    EXPECT_LT(Distance(last, Find("settings").Position()), 1);
    EXPECT_EQ(Time::Scale(), 1);
}

// Fails for a quest that lacks its text or its picture.
TEST_F(WorldMapScreenTest, EveryQuestOfTheStoryCanBeShown)
{
    Enter();
    for (auto& quest : DataManager::Config().GetData<StoryQuestConfig>()->items)
    {
        // Claiming the quest before makes this one current, since the ids follow each other. The
        // screen stays open for the whole table, and the DataLoaded message has the panel read the
        // new quest.
        player.SetQuestHasClaimed(GroupQuestType::StoryQuest, quest.id - 1);
        Messenger::Publish(GameStateChangedMessage{GameStateEventType::DataLoaded});
        EXPECT_EQ(TextOf("description"),
                  LocalizationUtils::GetQuestDescription(quest.questType, quest.targetId, quest.required));
        EXPECT_NE(Get<Image>("mission_icon").GetSprite().Get(), nullptr) << quest.id;
    }
}
