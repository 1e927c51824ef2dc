/*
 * Plays a hero who walks up to gates, buildings, traders, captives and portals, taps their signs
 * and gets what he paid for. A test shows a piece of map as an area, places one hero, sets his
 * resources and compares signs, stores and saved progress before and after a tap. Restart closes
 * the game and shows the same piece again, which proves that something was saved and not only
 * displayed. Signs are found by name, so a test that shows several gates in turn destroys each
 * before the next one comes.
 */
#include "engine/drawing/Camera.h"
#include "engine/interface/Label.h"
#include "game/core/GameActionMessages.h"
#include "game/core/InputUtility.h"
#include "game/core/LocalizationUtils.h"
#include "game/core/TimeManager.h"
#include "game/core/TransitionedData.h"
#include "game/entities/EntitiesManager.h"
#include "game/entities/HeroEntity.h"
#include "game/entities/NavigationManager.h"
#include "game/gameplay/CameraManager.h"
#include "game/gameplay/CameraSequences.h"
#include "game/gameplay/ModeGameplayDataManagers.h"
#include "game/gameplay/PortalMessages.h"
#include "game/gameplay/TeamMessages.h"
#include "game/gameplay/gates/ChestGate.h"
#include "game/gameplay/gates/FogGate.h"
#include "game/gameplay/gates/MapGates.h"
#include "game/gameplay/gates/MiningCheck.h"
#include "game/gameplay/gates/PortalGate.h"
#include "game/player/FeatureMessages.h"
#include "game/player/HeroRecords.h"
#include "game/player/HeroesData.h"
#include "game/player/MapData.h"
#include "game/player/MiningData.h"
#include "game/player/PlayerService.h"
#include "game/player/QuestsData.h"
#include "game/player/ShopData.h"
#include "game/player/TrackingData.h"
#include "game/player/WalletData.h"
#include "game/quests/QuestManager.h"
#include "game/screens/map/ReviveModal.h"
#include "game/ui/WindowIds.h"
#include "game/ui/WindowNavigator.h"

#include "tests/game/Beginning.h"

namespace
{
// A piece of the valley around (0, 0). Each test adds its gates, and puts the hero Rowan anywhere.
struct GatesTest : testing::Test
{
    Play play;
    Subjects<HeroesData, MapData, MiningData, QuestsData, ShopData, TrackingData, WalletData> player;
    std::string gates, area;

    void SetUp() override { Begin(); }

    // Used at the start of a test and again by Restart. The player is loaded first, so that the
    // scene finds his progress when it is created.
    void Begin()
    {
        LoadPlayer();
        Enter(play, R"(
object camera
    Camera
    CameraRig
    AudioListener
object data
    WorldGameplayDataManager
object screen
    Canvas
    use ui_windows windows
        WindowNavigator containersHolderTransformTopMost=TopMost
        object ScreensContainer
            object root
                Rect anchor=Fill
                Screen isPreloaded=true isDisplayedFullScreen=false
    use ui_collect_visuals
)");
    }

    // Adds the content and shows it as that area.
    SceneObject& Show(const std::string& content, const std::string& areaId = "1_2")
    {
        // Remembered so that Restart can show the same content as the same area.
        gates = content;
        area = areaId;
        auto& object = play.Add(content);
        for (auto* part : object.GetAllInChildren<IMapAreaPart>(true))
            part->Init(area);
        return object;
    }
    // The player closes the game and comes back.
    void Restart()
    {
        play.Quit();
        Begin();
        // Copies are passed because Show takes references and writes to these very fields.
        Show(std::string(gates), std::string(area));
    }

    // Removes whoever is there and creates a new hero, so a reference from an earlier call no
    // longer means the one on the field. The two frames let the gates notice him.
    HeroModel& StandAt(Vec2 place)
    {
        auto& entities = EntitiesManager::Instance();
        entities.RemoveAllHeroes();
        auto hero = entities.CreateHeroAsync("1001", 1, MovementStrategyType::GoToFormation, place, {});
        play.Until([&] { return hero.IsDone(); });
        play.Frames(2);
        return *hero.await_resume();
    }
    // Sets the amounts and does not add to them: 1 light followed by 2 makes 2, not 3.
    void Own(std::initializer_list<ResourceData> resources)
    {
        for (auto& resource : resources)
            player.SetResource(resource.resourceType, resource.resourceId, resource.resourceNumber);
    }
    bool IsShown(std::string_view name) { return play.IsShown(name); }
    bool Says(const std::string& text) { return play.Says(text); }
    int64_t Has(ResourceType type) { return player.GetResource(type); }
};

constexpr const char *STATUE = "use building_guardian_statue statue\n",
                     *SCHOOL = "use building_training_ground house\n";
}

TEST_F(GatesTest, ThePanelIsForThoseWhoAreNearAndDoNotFight)
{
    Show(STATUE);
    // The two distances lie just within and just beyond the limit of 6.
    for (auto [distance, isSeen] : {std::pair(5.99f, true), {6.01f, false}})
    {
        StandAt({distance, 0});
        EXPECT_EQ(IsShown("price"), isSeen) << distance;
    }
    auto& hero = StandAt({0, -1});
    EXPECT_TRUE(IsShown("pay"));
    CameraSequences::Instance().LockViewRegion();
    play.Frames();
    EXPECT_TRUE(IsShown("pay")) << "a quest may lead to it";
    CameraSequences::Instance().UnlockViewRegion(true);
    // A hero who has an enemy as his target is fighting. One slime only replaces the button by
    // another that says why he can't pay, and the price stays readable. The boss afterwards takes
    // the whole panel away.
    auto slime = EntitiesManager::Instance().CreateEnemyAsync({.id = "2001", .position = {3, -1}}, {});
    play.Until([&] { return slime.IsDone(); });
    hero.currentTargetedTarget = slime.await_resume()->body;
    play.Frames();
    EXPECT_FALSE(IsShown("pay"));
    play.Click("busy");
    EXPECT_TRUE(Says(Localization::Text("Toast", "kill_enemy_nearby")));
    EXPECT_TRUE(IsShown("price"));
    auto boss = EntitiesManager::Instance().CreateEnemyAsync({.id = "3001", .position = {4, -1}, .court = 8}, {});
    play.Until([&] { return boss.IsDone(); });
    play.Frames(3);
    EXPECT_FALSE(IsShown("price")) << "it would cover who fights";

    EntitiesManager::Instance().RemoveAllHeroes();
    play.Frames(2);
    EXPECT_FALSE(IsShown("price")) << "nobody is near";
}

// The panel is over the heroes' heads while they are near, and never behind the counters at the top.
TEST_F(GatesTest, ThePanelComesDownWhenTheViewLiesLower)
{
    Show(STATUE);
    StandAt({0, -1});
    // The second gives the panel time to glide to its new place before it is measured. The height
    // is one on the map, not on the screen.
    auto heightSeenFrom = [&](float y)
    {
        play.Get<CameraRig>().PlaceAt({0, y});
        play.Seconds(1);
        return play.Find("price").Position().y;
    };
    EXPECT_GT(heightSeenFrom(-0.5f), 1);
    EXPECT_LT(heightSeenFrom(-2.6f), 0.6f);
    heightSeenFrom(-4.2f);
    auto room = [&](const char* name) { return play.Find(name).Get<Collider2D>()->Bounds(); };
    EXPECT_LT(room("name").Max().y, room("pay").min.y + 0.1f) << "the building's name can be read";

    // The view now lies 3 to the right. The panel may follow it in height, but not sideways, or it
    // would seem to belong to something else.
    play.Get<CameraRig>().PlaceAt({3, -3});
    play.Seconds(1);
    EXPECT_NEAR(play.Find("price").Position().x, 0, 0.1f) << "it stays before its building";
}

// Who comes by portal stands before it, and reads where he is.
TEST_F(GatesTest, ANameMovesBelowTheLeaderWhoStandsOnIt)
{
    player.UnlockBuilding(BuildingType::GuardianStatue);
    Show(STATUE);
    StandAt({0, -3});
    play.Seconds(1);
    auto top = [&] { return play.Find("name").Get<Collider2D>()->Bounds().Max().y; };
    // The height of the name while nobody stands on it. The next hero is put 0.4 below this edge,
    // so that he covers the name.
    float free = top();
    auto& hero = StandAt({0, free - 0.4f});
    play.Seconds(1);
    EXPECT_LT(top(), hero.position.y);
    // With a direction he counts as walking, and the name goes back to its old place although he
    // is near.
    hero.SetMoveDirection({1, 0});
    play.Seconds(1);
    EXPECT_NEAR(top(), free, 0.1f) << "he only walks past";
}

// If the player sees a gate, he can tap its panel.
TEST_F(GatesTest, NothingOnTheScreenCoversAPanel)
{
    player.UnlockBuilding(BuildingType::GuardianStatue);
    Show(STATUE);
    StandAt({0, -1});
    play.Get<CameraRig>().PlaceAt({4, -1});
    // Works out the button's place on the canvas at each call, because the panel may have moved in
    // the meantime.
    auto sign = [] { return Camera::Main()->WorldToCanvas(World::FindObject("open")->Find("go")->Position()); };
    play.Add("object cards\n"
             "    Canvas order=1\n"
             "    object card\n"
             "        Rect anchor=BottomLeft pivot=(0.5, 0.5) size=(300, 140)\n"
             "        Image\n");
    play.Get<RectTransform>("card").SetPlace(sign());
    // Makes sure that the card really covers the button at first; otherwise the click below would
    // prove nothing.
    EXPECT_TRUE(InputUtility::IsUIObjectAt(sign()));
    play.Seconds(1);
    play.Click(sign());
    EXPECT_TRUE(play.Until([] { return WindowNavigator::Instance().IsOpenAWindowAbove(); }, 2));
}

TEST_F(GatesTest, FogIsLiftedOnceAndForGood)
{
    auto& chunk = Show(R"(
object chunk
    use fog_gate gate
    object 1 off
        MapFog fogGate=gate
        FogLayer outline=((-8, 0), (8, 0), (8, 8), (-8, 8))
        use wall at=(0, 0.5)
            BoxCollider2D size=(8, 1)
)",
                       "2_1");
    StandAt({0, -1});
    // The map of ways is made while the wall still stands, so the place is blocked. After the
    // lifting it must be free without another call from here.
    NavigationManager::Instance().GenerateNavigationMap();
    EXPECT_FALSE(NavigationManager::IsWalkable({0, 0.5f}));
    EXPECT_EQ(MapGates::GetFogGatePosition(chunk, "1"), (Vec2{0, 0}));

    // There is enough wood but one light too few. The refusal must leave the wood untouched, so a
    // price is taken as a whole or not at all.
    Own({{ResourceType::Wood, 0, 50}, {ResourceType::PieceOfLight, 0, 1}});
    play.Frames();
    play.Click("pay");
    EXPECT_TRUE(Says("Not enough: Light. From fog wraiths, who stole it."));
    EXPECT_EQ(Has(ResourceType::Wood), 50);

    Own({{ResourceType::PieceOfLight, 0, 2}});
    play.Seconds(0.5f);
    // The ids are joined, so a second message would show as a doubled text.
    std::string lifted;
    auto onAction = Messenger::Subscribe<GameActionNotifiedMessage>(
        [&](auto& message)
        {
            if (message.GameActionType == GameActionType::UnlockMapFog)
                lifted += message.TargetId;
        });
    play.Click("pay");
    // The second tap comes right after the first and must not pay again: 50 - 40 leaves 10.
    play.Click("pay");
    EXPECT_EQ(Has(ResourceType::Wood), 10);
    EXPECT_EQ(Has(ResourceType::PieceOfLight), 0);
    // The id is made of the area and the name of the fog object, here 2_1 and 1.
    EXPECT_TRUE(player.IsFogUnlocked("2_1_1"));
    EXPECT_EQ(player.CurrentFogId(), "2_1_1");
    int landFrames = 0;  // frames in which the player sees the land behind the fog
    auto& fog = play.Find("1");
    EXPECT_TRUE(play.Until(
        [&]
        {
            float clouds = fog.Get<FogLayer>()->GetColor().a;
            // Counts the frames in which the camera is still held at the gate and the clouds are
            // almost gone. More than 15 of them, about a quarter of a second, must pass before the
            // view leaves.
            landFrames += CameraManager::Instance().IsCameraViewLocked() && clouds < 0.3f;
            return !fog.IsActive();
        },
        8));
    EXPECT_GT(landFrames, 15) << "the view left too early";
    EXPECT_EQ(lifted, "2_1_1");
    EXPECT_TRUE(NavigationManager::IsWalkable({0, 0.5f}));
    EXPECT_TRUE(IsShown("lit"));
    EXPECT_FALSE(IsShown("price"));

    // The restart replaces the scene, so references such as fog are no longer valid and everything
    // is looked up by name again.
    Restart();
    StandAt({0, -1});
    EXPECT_FALSE(play.Find("1").IsActive());
    EXPECT_FALSE(IsShown("price"));
    EXPECT_TRUE(IsShown("lit"));
}

TEST_F(GatesTest, APriceCanBeReadWhileTheTeamStandsBehindTheGate)
{
    Show(R"(
object chunk
    use fog_gate gate
    object 1
        MapFog fogGate=gate
        FogLayer outline=((-8, -8), (8, -8), (8, -1), (-8, -1))
)",
         "2_1");
    StandAt({0, 0.4f});
    ASSERT_TRUE(play.Until([&] { return IsShown("price") && play.Find("closed").Get<WorldGroup>()->alpha < 0.5f; }, 3));
    // The opacity of a group also dims what lies below it, so each group from the price up to the
    // root must be opaque. Only the gate itself may fade.
    for (auto* object = &play.Find("price"); object; object = object->Parent())
        if (auto* group = object->Get<WorldGroup>())
            EXPECT_EQ(group->alpha, 1);
}

TEST_F(GatesTest, TheFarthestFogIsRemembered)
{
    // Each case names an area, a fog in it and the farthest id expected afterwards. Lifting fog in
    // 3_2 after 5_1 must not set the memory back, so 5_1_2 stays.
    for (auto [area, fog, farthest] :
         {std::tuple("4_1", "1", "4_1_1"), {"5_1", "2", "5_1_2"}, {"3_2", "2", "5_1_2"}, {"7_1", "1", "7_1_1"}})
    {
        Show(fmt::format("object chunk\n    use fog_gate gate\n    object {}\n        MapFog fogGate=gate\n", fog),
             area)
            .GetInChildren<MapFog>()
            ->SaveUnlockGateData();
        EXPECT_EQ(player.CurrentFogId(), farthest);
    }
}

TEST_F(GatesTest, BuildingsWaitForTheStatueAndTheirLevel)
{
    Show("object village\n    use building_pub pub\n    use building_gold_mine mine at=(3, 0)\n");
    StandAt({1, -1});
    // Both buildings have signs of the same names, so a sign is looked for below its own building.
    auto shows = [&](const char* building, const char* sign)
    { return play.Find(building).Find(sign)->IsActiveInHierarchy(); };
    // Before the statue is built, no building shows anything, not even the level it needs.
    // Afterwards the pub has its price, while the mine first asks for level 5 and shows the price
    // only then.
    EXPECT_FALSE(shows("pub", "price") || shows("pub", "name") || shows("mine", "level"));
    player.UnlockBuilding(BuildingType::GuardianStatue);
    play.Frames();
    EXPECT_TRUE(shows("pub", "price") && shows("pub", "name"));
    EXPECT_TRUE(shows("mine", "level"));
    EXPECT_FALSE(shows("mine", "price"));
    EXPECT_EQ(play.Find("mine").Find("text")->Get<WorldLabel>()->Text(), "From level 5");
    player.SetPlayerLevel(5);
    play.Frames();
    EXPECT_TRUE(shows("mine", "price"));
    EXPECT_FALSE(shows("mine", "level"));
}

// Looking for wood would not help.
TEST_F(GatesTest, WhoHasNoRoomForAPriceHearsOfStorehouses)
{
    player.UnlockBuilding(BuildingType::GuardianStatue);
    player.SetPlayerLevel(30);
    Show("use building_storehouse house\n    StorageGate buildingType=StorageThird\n");
    StandAt({0, -1});
    // The store is full and yet holds less than the price, so collecting more is impossible.
    Own({{ResourceType::Wood, 0, player.GetResourceCapacity()}});
    play.Frames();
    play.Click("pay");
    EXPECT_TRUE(Says(LocalizationUtils::GetToastLocalized("stores_too_small")));
    // The first storehouse makes enough room for the price. The wood has not changed, but now it
    // is really wood that is missing, and the message has to change.
    player.UnlockBuilding(BuildingType::StorageFirst);
    play.Seconds(0.5f);
    play.Click("pay");
    EXPECT_TRUE(Says(LocalizationUtils::GetShortageLocalized(ResourceType::Wood)));
}

// The other portals are no news.
TEST_F(GatesTest, TheMapOpensWithTheFirstPortal)
{
    player.UnlockBuilding(BuildingType::GuardianStatue);
    player.SetPlayerLevel(6);
    // Counts over both rounds: the first portal brings the news, and the second must leave the
    // count at 1.
    int news = 0;
    auto listening = Messenger::Subscribe<FeatureUnlockedMessage>([&](auto&) { news++; });
    for (std::string portal : {"2_2", "3_2"})
    {
        auto& gate = Show("use building_teleport_portal " + portal);
        StandAt({0, -1});
        Own({{ResourceType::Wood, 0, 200}, {ResourceType::GreenCrystal, 0, 100}});
        play.Frames();
        play.Click("pay");
        EXPECT_TRUE(play.Until([&] { return IsShown("open"); }, 8));
        play.Seconds(2);
        EXPECT_EQ(news, 1) << portal;
        // Without this, the signs of the first portal would still be found by name in the second
        // round.
        gate.Destroy();
        play.Frames();
    }
}

// Two signs beside each other, and one of them lets no tap in.
TEST_F(GatesTest, AtTheDoorTheMarkGivesWayToTheSign)
{
    player.UnlockBuilding(BuildingType::GuardianStatue);
    player.UnlockBuilding(BuildingType::Pub);
    Own({{ResourceType::Gold, 0, 100}});
    Show("object village\n    use building_pub pub\n    use soft_hint_pub\n");
    // Far, near and far again: the mark must not only give way at the door but also come back when
    // the hero leaves.
    for (float distance : {20, 1, 20})
    {
        StandAt({distance, -1});
        EXPECT_EQ(IsShown("marker"), distance > 6) << distance;
        EXPECT_EQ(IsShown("open"), distance < 6) << distance;
    }
}

TEST_F(GatesTest, APaidBuildingStandsWhateverIsCutShort)
{
    player.UnlockBuilding(BuildingType::GuardianStatue);
    // In the first round the building is watched until it stands, in the second the game is closed
    // right after the payment. Both must end with a building that stands and was paid for once.
    for (bool isCutShort : {false, true})
    {
        SCOPED_TRACE(isCutShort);
        Show(isCutShort ? "use building_storehouse house\n    StorageGate buildingType=StorageFirst\n" : SCHOOL);
        player.SetPlayerLevel(5);
        StandAt({0, -1});
        Own({{ResourceType::Wood, 0, 200}, {ResourceType::GreenCrystal, 0, 50}, {ResourceType::Food, 0, 50}});
        EXPECT_TRUE(IsShown("ruin"));
        play.Frames();
        play.Click("pay");
        // The price is gone at once, before anything has been shown: 160 of 200 wood for the
        // storehouse, 60 for the school. The same amounts are checked again at the end.
        EXPECT_EQ(Has(ResourceType::Wood), isCutShort ? 40 : 140);
        // The game closes while the price is still flying, so only what was saved with the payment
        // can bring the building back.
        if (isCutShort)
            Restart();
        else
            ASSERT_TRUE(play.Until([&] { return IsShown("open"); }, 8));
        play.Seconds(2);  // until the view is back at the team
        StandAt({0, -1});
        EXPECT_TRUE(IsShown("built"));
        EXPECT_FALSE(IsShown("ruin"));
        EXPECT_FALSE(IsShown("price"));
        EXPECT_EQ(Has(ResourceType::Wood), isCutShort ? 40 : 140);
        play.Click("go");
        play.Seconds(0.5f);
        // A storehouse opens no window; its button tells the new limit, 750 instead of 500. The
        // school opens the skill tree, and the restart behind it closes that window again, so that
        // the next round starts without one.
        if (isCutShort)
            EXPECT_TRUE(Says("Wood: there is room for 750"));
        else
        {
            EXPECT_TRUE(WindowNavigator::Instance().IsShowingModal(ModalId::SKILL_TREE));
            Restart();
        }
        play.Find("house").Destroy();
        play.Frames();
    }
}

// The last hero may die while the price still flies; then a window opens.
TEST_F(GatesTest, TheCameraWaitsWhileAWindowIsOpen)
{
    player.UnlockBuilding(BuildingType::GuardianStatue);
    player.SetPlayerLevel(5);
    Show(SCHOOL);
    StandAt({0, -1});
    Own({{ResourceType::Wood, 0, 200}, {ResourceType::GreenCrystal, 0, 50}, {ResourceType::Food, 0, 50}});
    play.Frames();
    play.Click("pay");
    bool hasGivenUp = false;
    // The window opens while the price is still on its way, and the test leaves it open for three
    // seconds. The building must neither be lost nor stay closed for good: once the window is
    // gone, it opens as usual.
    WindowNavigator::Instance()
        .LoadModal({ModalId::WORLD_REVIVE}, std::make_shared<WorldReviveModalData>([] {}, [&] { hasGivenUp = true; }))
        .Forget();
    play.Seconds(3);
    play.Click("give_up");
    play.Seconds(0.3f);
    EXPECT_TRUE(hasGivenUp);
    EXPECT_TRUE(play.Until([&] { return IsShown("open"); }, 8));
}

TEST_F(GatesTest, ADoubleClickThatClosesAWindowPaysNothingBelowIt)
{
    player.UnlockBuilding(BuildingType::GuardianStatue);
    player.SetPlayerLevel(5);
    Show(SCHOOL);
    StandAt({0, -1});
    Own({{ResourceType::Wood, 0, 200}, {ResourceType::GreenCrystal, 0, 50}, {ResourceType::Food, 0, 50}});
    play.Seconds(1);
    Vec2 sign = Camera::Main()->WorldToCanvas(play.Find("pay").Position());
    // From 8 to 24 frames are about 0.13 to 0.4 seconds, the time between the two taps of a double
    // click.
    for (int pause = 8; pause <= 24; pause += 4)  // frames
    {
        auto opening = WindowNavigator::Instance().LoadModal({ModalId::REWARD});
        ASSERT_TRUE(play.Until([&] { return opening.IsDone(); }));
        play.Seconds(0.5f);
        // The window's button is laid exactly over the gate's sign, so the first tap closes the
        // window and the second one falls on the sign below.
        play.Find("confirm").SetPosition(sign);
        play.Click(sign);
        play.Frames(pause);
        play.Click(sign);
        play.Seconds(0.5f);
        EXPECT_FALSE(WindowNavigator::Instance().IsOpenAWindowAbove());
        EXPECT_EQ(Has(ResourceType::Wood), 200) << pause;
    }
    // After a pause, a single tap on the same point does pay. So the sign could be reached all the
    // time, and the wood was not kept merely because the taps missed.
    play.Click(sign);
    EXPECT_EQ(Has(ResourceType::Wood), 140);
}

TEST_F(GatesTest, AnAdvertisementStandsInForOneThing)
{
    struct Case
    {
        const char* building;
        bool canBeWatched;
    };
    player.UnlockBuilding(BuildingType::GuardianStatue);
    player.SetPlayerLevel(4);
    player.SetHasApplySkipAds(true);  // an advertisement then counts as watched
    // The camp offers no advertisement, while the board does. It is then built without any wood,
    // and the day's count of advertisements goes up by one only.
    for (auto [building, canBeWatched] : {Case{"wood_camp", false}, {"quest_board", true}})
    {
        auto& gate = Show(fmt::format("use building_{} house\n", building));
        StandAt({0, -1});
        EXPECT_EQ(IsShown("watch"), canBeWatched) << building;
        if (canBeWatched)
            play.Click("watch");
        gate.Destroy();
        play.Frames();
    }
    EXPECT_FALSE(player.IsBuildingUnlocked(BuildingType::WoodCamp));
    EXPECT_TRUE(player.IsBuildingUnlocked(BuildingType::RequestBoard));
    EXPECT_EQ(Has(ResourceType::Wood), 0);
    EXPECT_EQ(Singleton::Of<PlayerService>().Player.Map->adsUnlockDaily, 1);
}

TEST_F(GatesTest, AWindowThatIsNotThereYetStopsNothing)
{
    player.UnlockBuilding(BuildingType::GuardianStatue);
    player.SetTeleportationPortalUnlocked("2_2");
    player.SetPlayerLevel(9);
    // Puts a simple prompt in the place of the portal's window, so that the window navigator finds
    // no such window to open.
    Templates::Add("use ui_prompt prefab_modal_teleportation_portal\n");
    Show("use building_teleport_portal 2_2\n");
    StandAt({0, -1});
    play.Click("go");
    play.Seconds(0.3f);
    EXPECT_TRUE(Says(Localization::Text("General", "coming_soon")));
    EXPECT_FALSE(WindowNavigator::Instance().IsOpenAWindowAbove());
    // The chosen portal is stored although the window did not come.
    EXPECT_EQ(DataManager::Transitioned().SelectedTeleportGateId, "2_2");
    // The templates are shared by all tests, so the replaced one has to be undone.
    Templates::Reload();
}

TEST_F(GatesTest, AMineWorksWhileThePlayerIsAway)
{
    player.UnlockBuilding(BuildingType::GuardianStatue);
    player.UnlockBuilding(BuildingType::GoldMine);
    player.SetPlayerLevel(5);
    auto& clock = TimeManager::Instance();
    clock.TakeServerTime(0);
    auto& mine = Show("use building_gold_mine mine\n");
    auto& check = *mine.GetInChildren<MiningCheck>();
    auto stock = [&] { return player.GetMiningValueCanClaim(MiningResourceType::Gold); };
    auto sign = [&] { return play.Find("amount").Get<WorldLabel>()->Text(); };
    EXPECT_EQ(stock(), 160) << "a new one is full, also when the game was closed as it was built";

    // The mine brings 8 a minute. A cycle that has begun goes on.
    player.RemoveMiningValueCanClaim(MiningResourceType::Gold, 1000);
    // The number is the time that has passed, in seconds. 125 are two full minutes, which bring 2
    // * 8 = 16, and the 5 left over stay in the running cycle instead of being lost.
    player.SaveMiningCheckPointTime(MiningResourceType::Gold, 125);
    check.Mining();
    EXPECT_EQ(stock(), 16);
    EXPECT_EQ(clock.NowInSeconds() - player.GetMiningCheckPointTime(MiningResourceType::Gold), 5);
    // However long the player was away, the mine holds no more than 160.
    player.SaveMiningCheckPointTime(MiningResourceType::Gold, 2'000'000'000);
    check.Mining();
    EXPECT_EQ(stock(), 160);
    player.SaveMiningCheckPointTime(MiningResourceType::Gold, -500);  // as if the clock had been set back
    check.Mining();
    EXPECT_EQ(stock(), 160);
    EXPECT_EQ(sign(), "160 / 160");

    int64_t gold = Has(ResourceType::Gold);
    // Nothing is tapped: coming near is enough to collect all the gold.
    StandAt({0, -1});
    EXPECT_EQ(Has(ResourceType::Gold), gold + 160);
    EXPECT_EQ(stock(), 0);
    EXPECT_EQ(sign(), "0 / 160");
}

TEST_F(GatesTest, AFullStoreLeavesTheRestInTheMine)
{
    player.UnlockBuilding(BuildingType::GuardianStatue);
    player.UnlockBuilding(BuildingType::WoodCamp);
    player.SetPlayerLevel(5);
    // There is room for 10 more up to 500. The mine is full with 90, so 10 go to the store and 80
    // remain.
    Own({{ResourceType::Wood, 0, 490}});
    Show("use building_wood_camp camp\n");
    StandAt({0, -1});
    EXPECT_EQ(Has(ResourceType::Wood), 500);
    EXPECT_EQ(player.GetMiningValueCanClaim(MiningResourceType::Wood), 80);

    // Without the server's time, the sign shows the yield, but the player doesn't get it yet.
    player.SaveMiningCheckPointTime(MiningResourceType::Wood, 61);
    // After 61 seconds one cycle of 6 is complete. The sign already counts it, 80 + 6, while the
    // amount that can be claimed stays at 80.
    play.Frames(2);
    EXPECT_EQ(player.GetMiningValueCanClaim(MiningResourceType::Wood), 80);
    EXPECT_EQ(play.Find("amount").Get<WorldLabel>()->Text(), "86 / 90");
    // Now there is room. The hero, who is still near, gets the 80 that are certain, 400 + 80, and
    // the 6 remain on the sign.
    player.RemoveResource({ResourceType::Wood, 0, 100}, {});
    play.Frames(2);
    EXPECT_EQ(Has(ResourceType::Wood), 480);
    EXPECT_EQ(play.Find("amount").Get<WorldLabel>()->Text(), "6 / 90");
}

TEST_F(GatesTest, ATradersGoodsAreThePlayersWithThePayment)
{
    // The trader gives 40 food, but 470 + 40 is more than the 500 the store can hold. So the trade
    // is refused as a whole, and the wood stays.
    Own({{ResourceType::Wood, 0, 100}, {ResourceType::Food, 0, 470}});
    Show("use trader 2_1\n", "2_1");
    StandAt({0, -1});
    EXPECT_TRUE(IsShown("offer"));
    EXPECT_EQ(play.Find("offer").GetAllInChildren<WorldLabel>().front()->Text(), "+40") << "no price";
    // The distance between price and goods. They have to come down together when the view moves,
    // as one without the other can't be understood.
    auto apart = [&] { return play.Find("price").Position().y - play.Find("offer").Position().y; };
    float before = apart();
    play.Get<CameraRig>().PlaceAt({0, -4});
    play.Seconds(1);
    EXPECT_LT(play.Find("price").Position().y, 0.8f);
    EXPECT_NEAR(apart(), before, 0.2f) << "the goods stay beside their price";
    play.Get<CameraRig>().PlaceAt({0, 0});
    play.Seconds(1);
    play.Click("pay");
    EXPECT_EQ(Has(ResourceType::Wood), 100) << "nobody pays for what his stores can't hold";
    EXPECT_TRUE(Says("Food: there is room for 500"));
    // With an empty store the trade succeeds: 60 wood against 40 food.
    Own({{ResourceType::Food, 0, 0}});
    play.Seconds(0.5f);
    play.Click("pay");
    EXPECT_EQ(Has(ResourceType::Wood), 40);
    EXPECT_EQ(Has(ResourceType::Food), 40);
    // Neither the goods may be lost nor the offer come back: this trader trades once.
    Restart();
    StandAt({0, -1});
    EXPECT_EQ(Has(ResourceType::Food), 40);
    EXPECT_FALSE(IsShown("offer"));
    EXPECT_FALSE(IsShown("price"));
}

TEST_F(GatesTest, ACaptiveJoinsTheTeamWhileThereIsRoom)
{
    struct Case
    {
        bool isFull, isCutShort;
    };
    // The three cases are a team with room, a full team, and a team with room whose game is closed
    // right after the payment.
    for (auto [isFull, isCutShort] : {Case{false, false}, {true, false}, {false, true}})
    {
        SCOPED_TRACE(testing::Message() << isFull << isCutShort);
        SharedList<UserHeroFragmentData> team;
        // Fills all places or just one. The ids begin at 1003, so the captive 1002 is never among
        // them.
        for (int i = 0; i < (isFull ? player.HeroSlots() : 1); i++)
        {
            auto hero = std::make_shared<UserHeroFragmentData>(std::to_string(1003 + i));
            hero->isSelected = true;
            hero->indexPosition = i;
            team.push_back(hero);
        }
        player.SaveHeroFragments(team);
        Own({{ResourceType::KeyCage, 0, 1}});
        Show("use captive 1002\n");
        StandAt({0, -1});
        std::string spawned;
        // The test takes the part of whoever lets the new hero appear and calls back at once, so
        // that the sender need not wait.
        auto onSpawned = Messenger::Subscribe<SingleHeroSpawnedMessage>(
            [&](auto& message)
            {
                spawned += message.HeroId;
                message.Callback();
            });
        play.Click("pay");
        EXPECT_EQ(Has(ResourceType::KeyCage), 0);
        if (isCutShort)
            Restart();
        else
        {
            auto news = isFull ? LocalizationUtils::GetToastLocalized("hero_freed", "Alder", "Heroes")
                               : LocalizationUtils::GetToastLocalized("hero_joined", "Alder");
            EXPECT_TRUE(play.Until([&] { return Says(news); }, 8)) << news;
            EXPECT_TRUE(play.Until([&] { return !play.Find("1002").IsActive(); }, 8));
        }
        EXPECT_FALSE(play.Find("1002").IsActive());
        // The hero is only brought to the field if there was room and nothing was cut short. He
        // belongs to the player in all three cases, but is chosen for the team only where there
        // was room, also after a restart.
        EXPECT_EQ(spawned, isFull || isCutShort ? "" : "1002");
        auto& heroes = player.HeroFragments();
        EXPECT_EQ(heroes.back()->id, "1002");
        EXPECT_EQ(heroes.back()->isSelected, !isFull);
        play.Find("1002").Destroy();
        play.Seconds(2);  // until the view is back at the team
    }
}

TEST_F(GatesTest, ACaptiveWhomThePlayerAlreadyHasCostsNoKey)
{
    Own({{ResourceType::KeyCage, 0, 1}});
    Show("use captive 1002\n");
    StandAt({0, -1});
    // The player gets this hero in another way while the captive is already shown. The tap then
    // has to notice it, keep the key and remove the captive.
    player.AddHeroFragmentCount("1002", 5, false);
    play.Click("pay");
    EXPECT_EQ(Has(ResourceType::KeyCage), 1);
    EXPECT_FALSE(play.Find("1002").IsActive());
}

TEST_F(GatesTest, AChestIsOpenedWhereItLies)
{
    auto& chest = play.Add("use chest_random chest\n");
    bool isGone = false;
    // The last argument is called when the chest is gone. No window may be open by then, so the
    // player sees the chest open on the map first and the treasure window afterwards.
    chest.Get<ChestGate>()->Init({ResourceType::Wood, 0, 20}, ChestType::Random,
                                 [&]
                                 {
                                     isGone = true;
                                     EXPECT_FALSE(WindowNavigator::Instance().IsOpenAWindowAbove());
                                 });
    StandAt({0, -1});
    play.Click("go");
    play.Seconds(0.5f);
    EXPECT_TRUE(isGone);
    EXPECT_TRUE(WindowNavigator::Instance().IsShowingModal(ModalId::TREASURE_CHEST));
}

TEST_F(GatesTest, TheStoryPointsToThePortalHome)
{
    auto& portal = play.Add("use portal_gate portal\n");
    auto& hand = *portal.Find("hand");
    player.StoryQuests().clear();
    // Recruiting is done at home, so the hand may show only on the portal that is outside the
    // base, which is the second round of the loop.
    player.AddStoryQuest(QuestFor(GameActionType::Recruit), 1);
    Singleton::Of<QuestManager>().TrackStoryQuest();
    for (bool isOutBase : {false, true})
    {
        portal.Get<PortalGate>()->Init(isOutBase);
        play.Frames();
        EXPECT_EQ(hand.IsActive(), isOutBase);
    }
    // The first quest is claimed, so the next one counts. Enemies are not fought at home, and the
    // hand must go although the portal is still set up as outside.
    player.StoryQuests().front()->hasClaimed = true;
    player.AddStoryQuest(QuestFor(GameActionType::KillEnemy, "2001"), 1);
    Singleton::Of<QuestManager>().TrackStoryQuest();
    play.Frames();
    EXPECT_FALSE(hand.IsActive());

    auto& hero = StandAt({0, -1});
    auto coming = EntitiesManager::Instance().CreateEnemyAsync({.id = "2001", .position = {3, -1}}, {});
    play.Until([&] { return coming.IsDone(); });
    auto slime = coming.await_resume();
    hero.currentTargetedTarget = slime->body;
    play.Frames();
    EXPECT_FALSE(IsShown("open")) << "it would lie over the fight";
    // The fight ends without a blow, and the sign gets 1.2 seconds to come back before it is
    // tapped.
    EntitiesManager::Instance().RemoveEntity(*slime->body);
    play.Seconds(1.2f);

    std::vector<PortalTriggerType> triggered;
    auto onPortal = Messenger::Subscribe<PortalTriggeredMessage>([&](auto& message)
                                                                 { triggered.push_back(message.PortalTriggerType); });
    play.Click("go");
    // Exactly one message, and for the way out of the field, since the portal was last set up as
    // outside.
    EXPECT_THAT(triggered, testing::ElementsAre(PortalTriggerType::TriggerOutBasePortalGate));
}

TEST_F(GatesTest, ADungeonThatHasServedIsClosed)
{
    player.UnlockDungeonGate("2.3");
    auto& area = Show("object area\n    use dungeon_gate 1.3\n    use dungeon_gate 2.3 at=(4, 0)\n", "3_2");
    // Halfway between the two gates, so a difference between their signs can't come from the
    // distance.
    StandAt({2, -1});
    EXPECT_TRUE(play.Find("1.3").Find("open")->IsActiveInHierarchy());
    EXPECT_FALSE(play.Find("2.3").Find("open")->IsActiveInHierarchy());
    EXPECT_TRUE(play.Find("2.3").Find("fallen_in")->IsActive());
    auto data = MapGates::GetDungeonGatesData(area);
    // An ASSERT, because the next line reads both entries by index.
    ASSERT_EQ(data.size(), 2u);
    EXPECT_TRUE(!data[0].isUnlocked && data[1].isUnlocked);
}
