/*
 * Plays whole episodes on the world map: portal journeys, revivals, chests that come and go, and
 * windows that wait for a quiet moment. The tests set the player's progress, publish the messages
 * that buttons and portals would send, and then wait on conditions with a time limit. Journeys are
 * followed by two signs, the presence of heroes and the time scale, which is 0 on the way. Several
 * tests put two such processes on top of each other and check that both come to an end.
 */
#include "tests/game/gameplay/Valley.h"

#include "engine/app/Time.h"
#include "engine/interface/Label.h"
#include "game/config/ChestType.h"
#include "game/core/GameActionMessages.h"
#include "game/core/GameActionType.h"
#include "game/core/GameStateMessages.h"
#include "game/core/LocalizationUtils.h"
#include "game/core/LocalizeKeys.h"
#include "game/core/SceneManager.h"
#include "game/core/TransitionedData.h"
#include "game/entities/NavigationManager.h"
#include "game/entities/WarningMessages.h"
#include "game/gameplay/CalmMoment.h"
#include "game/gameplay/CameraSequences.h"
#include "game/gameplay/PortalMessages.h"
#include "game/gameplay/WorldMapTeam.h"
#include "game/gameplay/gates/ChestGate.h"
#include "game/player/AdsManager.h"
#include "game/player/DataManager.h"
#include "game/player/HeroRecords.h"
#include "game/player/HeroesData.h"
#include "game/player/MapData.h"
#include "game/player/PlayerBasicInfo.h"
#include "game/player/PlayerService.h"
#include "game/player/ShopData.h"
#include "game/player/WalletData.h"
#include "game/ui/ScreenInteractionBlocker.h"
#include "game/ui/WindowIds.h"
#include "game/ui/WindowNavigator.h"
#include "services/OnlineServices.h"
#include "services/local/LocalServices.h"

#include "tests/game/gameplay/TeamPlay.h"

namespace
{
void Trigger(PortalTriggerType what)
{
    Messenger::Publish(PortalTriggeredMessage{what});
}

// Moves only the bodies. Unlike TeamPlay::PutAt it leaves each hero's formationPosition as it was.
void PlaceTeam(Vec2 at)
{
    for (auto* hero : EntitiesManager::Instance().Heroes())
        hero->PlaceAt(at);
}

// Meant to run before the scene loads: it opens the chunks in which chests may lie and resets the
// count of chests that remain.
void LetChestsCome()
{
    for (const char* fog : {"1_2_1", "2_1_1"})
        DataManager::Local<MapData>().UnlockFog(fog);
    DataManager::Local<MapData>().ResetValueCurrentRemainingChest();
}

// The team is on the road, far from a chest that comes and goes.
void MissAChest(Valley& valley)
{
    // Only messages with IsShown false are counted, so the wait below ends when a chest's warning
    // is taken away and not when it appears.
    int32_t missed = 0;
    auto listening =
        Messenger::Subscribe<ObjectWarningUpdatedMessage>([&](auto& message) { missed += !message.IsShown; });
    PlaceTeam({60, 7});
    valley.LookAt({74, 54});
    ASSERT_TRUE(valley.Until([&] { return missed > 0; }, 300));
}

// Other tests know no advertisements.
struct Advertisements
{
    // The configuration and the manager are added before InitAsync is started, and the local
    // service is in place by then too.
    Advertisements(Valley& valley)
    {
        valley.Add("object config\n    GameConfig rewardedAdUnitAndroid=unit\nobject ads\n    AdsManager\n");
        OnlineServices::Instance().rewardedAds = LocalServices::MakeRewardedAds();
        AdsManager::Instance().InitAsync().Forget();
    }
    // The services are a singleton that outlives the test, so the advertisements are taken out
    // again for the tests that follow.
    ~Advertisements() { OnlineServices::Instance().rewardedAds.reset(); }
};
}

TEST(WorldMap, PortalsLeadHomeAndBackOnce)
{
    Valley valley;
    auto& player = DataManager::Local<MapData>();
    Vec2 beach = Valley::Leader(), village = Valley::Map().BasePortalGatePosition();
    player.UnlockBuilding(BuildingType::GuardianStatue);
    Vec2 home = beach + Vec2{2, 1};
    auto wolf = EntitiesManager::Instance().CreateEnemyAsync({.id = "2002", .position = home}, {});
    ASSERT_TRUE(valley.Until([&] { return wolf.IsDone(); }));
    // Taking the whole share of 1 kills the wolf. His return is recognised by originalPosition,
    // which still equals home when the new wolf has already walked away from it.
    wolf.await_resume()->DeductHp(1);
    auto isWolfBack = [&]
    {
        return std::ranges::any_of(EntitiesManager::Instance().EnemyModels(),
                                   [&](auto& enemy) { return enemy->originalPosition == home; });
    };
    Trigger(PortalTriggerType::TriggerPortalButton);
    EXPECT_LT(Distance(Valley::Map().OutBasePortalPosition(), beach), 0.5f);
    EXPECT_LT(Distance(player.SavedOutBasePortalGatePosition(), beach), 0.5f);

    auto hasArrived = [&](Vec2 place)
    {
        return valley.Until(
            [&]
            {
                // There may be no leader during a journey, so the pointer is tested first. The
                // time scale must be above 0 as well, because a hero may already stand at the goal
                // while time is still halted.
                auto& leader = EntitiesManager::Instance().MainHeroModel();
                return leader && Distance(leader->position, place) < 2 && Time::Scale() > 0;
            },
            15);
    };
    Trigger(PortalTriggerType::TriggerOutBasePortalGate);
    Trigger(PortalTriggerType::TriggerOutBasePortalGate);  // ignored, because the team is already on its way
    valley.Frames(5);
    EXPECT_EQ(Time::Scale(), 0);
    ASSERT_TRUE(hasArrived(village));
    EXPECT_EQ(EntitiesManager::Instance().Heroes().size(), 1u);
    EXPECT_TRUE(valley.IsShown("1_2"));
    for (Vec2 place : NavigationManager::PlacesAround(village))
        EXPECT_TRUE(Valley::Map().CampAt(place)) << "who comes home rests there, wherever he appears";
    EXPECT_TRUE(Valley::Map().HasOutBasePortal());
    // These 70 seconds are longer than the 62 that the wolf gets after the journey back. If his
    // wait ran on while the team was at home, he would already stand there on its return.
    valley.Seconds(70);

    Trigger(PortalTriggerType::TriggerInBasePortalGate);
    ASSERT_TRUE(hasArrived(beach));
    EXPECT_FALSE(isWolfBack()) << "he finds the place as he left it";
    EXPECT_TRUE(valley.Until(isWolfBack, 62));
    // The way back uses up both ends of the portal, and the saved place is cleared with them.
    EXPECT_FALSE(Valley::Map().HasOutBasePortal() || Valley::Map().HasInBasePortal());
    EXPECT_FALSE(player.HasOutBasePortalGate());
}

// Each zooms until the picture has the size that it wants.
TEST(WorldMap, AJourneyAndAGateShareNoPicture)
{
    Valley valley;
    Vec2 gate = Valley::Leader();
    Trigger(PortalTriggerType::TriggerPortalButton);
    // Both orders are tried: with false the gate is shown first and the journey follows 0.9
    // seconds later, with true it is the other way round.
    for (bool isJourneyFirst : {false, true})
    {
        for (bool isJourney : {isJourneyFirst, !isJourneyFirst})
        {
            if (isJourney)
                Trigger(PortalTriggerType::TriggerOutBasePortalGate);
            else
                CameraSequences::Instance().Show(gate, true, [] { return Task<>(); }).Forget();
            valley.Seconds(0.9f);
        }
        // Long enough for both to finish. A time scale other than 1 would mean that one of them
        // had left the game halted or slowed.
        valley.Seconds(12);
        EXPECT_EQ(Time::Scale(), 1) << isJourneyFirst;
    }
}

// It waits only five seconds for an answer.
TEST(WorldMap, ARevivalCanBeAnsweredThoughAGateHasJustBeenPaid)
{
    Valley valley;
    Vec2 gate = Valley::Leader();
    // The only hero falls first and the gate is shown in the same frame, so the window for the
    // revival has to open while the camera sequence is under way.
    EntitiesManager::Instance().Heroes().front()->Model().DeductHp(1);
    CameraSequences::Instance().Show(gate, true, [] { return Task<>(); }).Forget();
    auto& windows = WindowNavigator::Instance();
    ASSERT_TRUE(valley.Until([&] { return windows.IsShowingModal(ModalId::WORLD_REVIVE); }));
    valley.Seconds(0.5f);
    EXPECT_FALSE(ScreenInteractionBlocker::Instance().IsBlocking());
}

// Enemies live near the gate of a dungeon.
TEST(WorldMap, WhoComesBackFromADungeonIsNotHurtBehindTheCover)
{
    Valley valley;
    DataManager::Local<MapData>().UnlockFog("6_2_2");
    DataManager::Transitioned().HasGoneToDungeon = true;
    // These fields are what a finished dungeon leaves behind. They are set before the scene is
    // loaded again, which then puts the team at this place among the enemies.
    DataManager::Transitioned().LastStandDungeonPositions = {{139, 139}};
    SceneManager::LoadSceneAsync(SceneName::WORLD_MAP_SCENE_NAME).Forget();
    valley.Seconds(1);
    // The health is read as soon as the cover is gone, so a loss can only have happened behind it.
    ASSERT_TRUE(valley.Until([] { return !SceneManager::IsSceneCovered(); }));
    ASSERT_FALSE(EntitiesManager::Instance().Heroes().empty());
    auto& hero = EntitiesManager::Instance().Heroes().front()->Hero();
    EXPECT_EQ(hero.CurrentHp(), hero.MaxHp());
}

// Its sign would lie on the face of whoever stands at the back.
TEST(WorldMap, APortalOpensBehindTheTeam)
{
    TeamPlay play("WorldMap", 6);
    play.PutAt({62, 22});
    // The walk upwards and the three seconds of rest let the six find their formation before the
    // portal is placed.
    play.Steer(90, 1);
    play.Release(3);
    Trigger(PortalTriggerType::TriggerPortalButton);
    Vec2 portal = Valley::Map().OutBasePortalPosition();
    EXPECT_LT(Distance(portal, play.Centre()), 2.5f);
    // A larger y lies further back in the picture, so every hero must stand below the portal's own
    // y.
    for (auto* hero : play.Heroes())
        EXPECT_LT(hero->Position().y, portal.y);
}

// The player may use a portal before the window for a lost fight opens.
TEST(WorldMap, ADeadTeamCantTravel)
{
    Valley valley;
    auto& player = DataManager::Local<MapData>();
    Trigger(PortalTriggerType::TriggerPortalButton);
    EntitiesManager::Instance().Heroes().front()->Hero().DeductHp(1);
    valley.Seconds(0.3f);
    ASSERT_TRUE(EntitiesManager::Instance().Heroes().empty());
    // Both ends are tried. Neither may bring back a hero, and neither may use up the saved portal.
    Trigger(PortalTriggerType::TriggerOutBasePortalGate);
    Trigger(PortalTriggerType::TriggerInBasePortalGate);
    valley.Seconds(5);
    EXPECT_TRUE(EntitiesManager::Instance().Heroes().empty());
    EXPECT_TRUE(player.HasOutBasePortalGate()) << "the way back stays";
}

TEST(WorldMap, ChestsLieOutOfSightForAWhile)
{
    Valley valley(
        []
        {
            for (const char* fog : {"1_2_1", "2_1_1", "2_1_2"})
                DataManager::Local<MapData>().UnlockFog(fog);
            // With advertisements skipped, a missed chest is paid without asking the player.
            DataManager::Local<ShopData>().SetHasApplySkipAds(true);
            DataManager::Local<MapData>().ResetValueCurrentRemainingChest();
            // This stands for a chest that was opened but not yet paid when the game ended. Its 20
            // gold must be in the wallet once the scene has loaded.
            DataManager::Local<MapData>().SetOpenChest({{{ResourceType::Gold, 0, 20}, ChestType::Boss}});
        });
    EXPECT_EQ(DataManager::Local<WalletData>().GetResource(ResourceType::Gold), 20)
        << "the last run was killed over a chest";
    valley.LookAt({74, 54});

    std::vector<std::pair<Vec2, bool>> warnings;
    auto listening = Messenger::Subscribe<ObjectWarningUpdatedMessage>(
        [&](auto& message) { warnings.emplace_back(message.ObjectTransform->Position(), message.IsShown); });
    bool hasOpened = false;
    auto onAction = Messenger::Subscribe<GameActionNotifiedMessage>(
        [&](auto& message) { hasOpened |= message.GameActionType == GameActionType::OpenTreasureChest; });
    int32_t before = DataManager::Local<MapData>().GetValueCurrentRemaining();
    // The timetable runs 182, 243 and 423 seconds after the look: a chest appears within the first
    // wait, disappears within the next 61 seconds, and another one comes within 180 more.
    valley.Seconds(182);
    ASSERT_EQ(warnings.size(), 1u);
    EXPECT_EQ(warnings[0], (std::pair{Vec2{97, 40.5f}, true}));  // the nearest place
    valley.Seconds(61);                                          // a chest that nobody opened is given to the player
    ASSERT_EQ(warnings.size(), 2u);
    EXPECT_FALSE(warnings[1].second);
    EXPECT_EQ(DataManager::Local<MapData>().GetValueCurrentRemaining(), before - 1);
    // The missed chest lowers the remaining count by one, but it must not be reported as one that
    // the player opened.
    EXPECT_FALSE(hasOpened);
    valley.Seconds(180);
    ASSERT_EQ(warnings.size(), 3u);
    EXPECT_EQ(warnings[2], warnings[0]) << "still the nearest: only the story leads from one to another";
}

TEST(WorldMap, AFallenLeaderComesBackThoughABossLeavesAChest)
{
    Valley valley;
    auto& roster = EntitiesManager::Instance();
    // A copy, since the companion takes the lead when this hero falls and the roster then names
    // another model.
    auto leader = roster.MainHeroModel();
    auto companion = roster.CreateHeroAsync("1004", 5, MovementStrategyType::Follow, leader->position, {});
    auto boss = roster.CreateEnemyAsync({.id = "3001", .position = leader->position + Vec2{30, 0}}, {});
    ASSERT_TRUE(valley.Until([&] { return companion.IsDone() && boss.IsDone(); }));
    leader->DeductHp(1);
    boss.await_resume()->DeductHp(1);
    ASSERT_EQ(World::FindAll<ChestGate>().size(), 1u);
    // The comparison is by entityId, so it holds whether he returns with his old model or a new
    // one.
    EXPECT_TRUE(valley.Until([&] { return roster.MainHeroModel()->entityId == leader->entityId; }, 62));
}

TEST(WorldMap, AMissedChestIsOfferedWhereTheTeamRests)
{
    Valley valley(LetChestsCome);
    Advertisements advertisements(valley);
    auto isOffered = [] { return WindowNavigator::Instance().IsShowingModal(ModalId::TREASURE_CHEST); };
    MissAChest(valley);
    valley.Seconds(10);
    // Ten seconds have passed since the chest was missed, but the team is still on the road, so no
    // offer may come.
    EXPECT_FALSE(isOffered());

    // Between two hunts a team hardly stays a minute.
    valley.LookAt({48.6f, 6});
    PlaceTeam({54, 6});
    // The foe appears one unit from the team so that a fight begins. The offer has to come soon
    // after it, once the statue has opened the camp and the team is moved there.
    auto foe = EntitiesManager::Instance().CreateEnemyAsync({.id = "2001", .position = {55, 6}}, {});
    ASSERT_TRUE(valley.Until(WorldMapTeam::IsFighting));
    DataManager::Local<MapData>().UnlockBuilding(BuildingType::GuardianStatue);
    PlaceTeam({48.6f, 6});
    EXPECT_TRUE(valley.Until(isOffered, 10));

    // Windows that come by themselves come one after the other.
    auto& windows = WindowNavigator::Instance();
    windows.PopAllModals();
    CalmMoment calm;
    ASSERT_TRUE(valley.Until([&] { return calm.IsNow(); }, 10));
    // The window is only requested here and no frame runs before the check, so the calm must end
    // with the request itself.
    windows.LoadModal({ModalId::MANAGE_HEROES}).Forget();
    EXPECT_FALSE(calm.IsNow());
}

TEST(WorldMap, WhatAMissedChestPaidIsToldWhereTheTeamRests)
{
    Valley valley(
        []
        {
            LetChestsCome();
            DataManager::Local<ShopData>().SetHasApplySkipAds(true);
        });
    valley.Add("object ads\n    AdsManager\n");
    auto isTold = [&]
    {
        auto said = LocalizationUtils::GetToastLocalized(LocalizeKeys::CLAIM_MISSING_TREASURE_SUCCESS);
        return std::ranges::any_of(World::FindAll<Label>(), [&](auto* label) { return label->Text() == said; });
    };
    MissAChest(valley);
    // The count below its maximum shows that the chest has been dealt with, so the message is
    // merely held back and not missing.
    EXPECT_LT(DataManager::Local<MapData>().GetValueCurrentRemaining(), Constant::VALUE_MAX_REMAINING_TREASURE_CHEST);
    valley.Seconds(1);
    EXPECT_FALSE(isTold());

    Singleton::Of<PlayerService>().Player.BasicInfo->playerLevel = 3;  // which begins an offer
    valley.LookAt({48.6f, 6});
    DataManager::Local<MapData>().UnlockBuilding(BuildingType::GuardianStatue);
    PlaceTeam({48.6f, 6});
    auto& windows = WindowNavigator::Instance();
    EXPECT_TRUE(valley.Until([&] { return windows.IsShowingModal(ModalId::FLASH_SALE); }, 10));
    valley.Seconds(1);
    EXPECT_FALSE(isTold()) << "the offer doesn't come from the chest";
    // The message has waited behind the sale window and may appear only after that is closed.
    windows.PopAllModals();
    EXPECT_TRUE(valley.Until(isTold, 10));
}

// During the journey there are no heroes to steer.
TEST(WorldMap, AThumbMayStayOnTheStickDuringAJourney)
{
    TeamPlay play("WorldMap", 3);
    play.Steer(90, 0.2f);
    Messenger::Publish(TeleportationSelectedMessage{"1_2", "1_2"});
    // No Release came before the journey, so these calls only push Move events for a stick that is
    // still held, while no hero exists to receive them.
    for (float way : {80, 70, 60})
        play.Steer(way, 0.5f);
    ASSERT_TRUE(play.Heroes().empty());
    play.Release();
    EXPECT_TRUE(play.Until([&] { return !play.Heroes().empty() && Time::Scale() > 0; }, 15));
    // After the release this is a fresh touch, which shows that the long one has left the stick
    // usable.
    play.Steer(270, 1);
    EXPECT_TRUE(play.Heroes()[0]->Hero().HasMoveInput());
}

TEST(WorldMap, NobodyArrivesBehindAWall)
{
    Valley valley;
    auto& player = DataManager::Local<HeroesData>();
    for (const char* id : {"1005", "1008", "1014", "1022"})
    {
        auto hero = std::make_shared<UserHeroFragmentData>(id);
        hero->isSelected = true;
        // Four selected heroes join the first one, which gives the team of five that expectOutside
        // waits for.
        player.HeroFragments().push_back(hero);
    }
    Vec2 gate{54, 43.7f};  // as near to the village's fog as a hero can get
    auto& entities = EntitiesManager::Instance();
    valley.LookAt(gate);
    // The sweep moves the gate up in steps of 0.1, because a place beside the wall may be free at
    // one distance and blocked at the next.
    for (float nearer = 0; nearer < 1; nearer += 0.1f)
        for (Vec2 place : NavigationManager::PlacesAround(gate + Vec2{0, nearer}))
            EXPECT_TRUE(NavigationManager::IsWalkable(place)) << nearer << ": " << place.x << ", " << place.y;
    // Waits for the full team and running time, then gives the heroes a second in which a wrong
    // place or a push would show. Anyone at y = 44 or above is behind the village's fog.
    auto expectOutside = [&](const char* how)
    {
        ASSERT_TRUE(valley.Until([&] { return entities.Heroes().size() == 5 && Time::Scale() > 0; }, 15)) << how;
        valley.Seconds(1);
        for (auto* hero : entities.Heroes())
            EXPECT_LT(hero->Position().y, 44) << how << hero->Model().entityId;
    };
    // First way of arriving: the team is gone and a revival puts it at the last place where it
    // stood.
    entities.RemoveAllHeroes();
    DataManager::Transitioned().SetLastHeroStandPosition(gate);
    Messenger::Publish(GameStateChangedMessage{GameStateEventType::ReviveMapTriggered});
    expectOutside("revived ");

    // Second way: the team opens a portal at the gate, goes home and returns.
    for (auto* hero : entities.Heroes())
        hero->PlaceAt(gate);
    Trigger(PortalTriggerType::TriggerPortalButton);
    Trigger(PortalTriggerType::TriggerOutBasePortalGate);
    valley.Seconds(6);
    Trigger(PortalTriggerType::TriggerInBasePortalGate);
    // The journey needs time to begin. Without this second the wait in expectOutside would be met
    // at once by the five who still stand at home with time running.
    valley.Seconds(1);
    expectOutside("back ");
}
