/*
 * Plays dungeons, the mimic and the towers, mostly from the village's windows or by loading their
 * scenes directly, and checks what the player is paid. The fixture collects the game's state
 * events in `told`; Hears waits for the next one, BeatAll and LoseAll decide the fight, and Opens
 * and Told read the window at the end. Rewards are compared both in the window and in the player's
 * data, at times after a restart, which keeps only what was saved. The last tests check the rules
 * for sharing rewards and for kill streaks without a fight.
 */
#include "game/config/ModeTables.h"
#include "game/config/PlayerTables.h"
#include "game/config/ZoneTables.h"
#include "game/core/GameManager.h"
#include "game/core/GameStateMessages.h"
#include "game/core/SceneManager.h"
#include "game/core/TransitionedData.h"
#include "game/entities/EntitiesManager.h"
#include "game/entities/EntityMessages.h"
#include "game/entities/HeroEntity.h"
#include "game/entities/ObjectEntity.h"
#include "game/modes/DungeonGameResourceManager.h"
#include "game/modes/DungeonMapManager.h"
#include "game/modes/GuidedHint.h"
#include "game/player/ChallengesData.h"
#include "game/player/HeroesData.h"
#include "game/player/InventoryData.h"
#include "game/player/MapData.h"
#include "game/player/QuestsData.h"
#include "game/player/ShopData.h"
#include "game/player/WalletData.h"
#include "game/screens/trials/FloorShares.h"
#include "game/screens/trials/HeroSelectionChallengeModal.h"
#include "game/screens/trials/KillStreak.h"
#include "game/ui/ReturnResourcesObj.h"
#include "game/ui/WindowIds.h"

#include "tests/game/screens/Village.h"

namespace
{
// The last argument becomes 0, 4 and 7, from the end of each id. The leader is 1005, the second in
// the list and not the first.
SharedList<UserHeroFragmentData> Team()
{
    SharedList<UserHeroFragmentData> heroes;
    for (int id : {1001, 1005, 1008})
        heroes.push_back(Village::Hero(std::to_string(id), 20, id % 1000 - 1));
    heroes[1]->isLeader = true;
    return heroes;
}

// Begins in the village and uses the game's windows. Heroes and enemies die only when the test kills them.
struct TrialsTest : Village
{
    Subjects<ChallengesData, HeroesData, MapData, QuestsData, ShopData, WalletData> player;
    std::vector<GameStateEventType> told;
    // Declared after `told`, so that it is destroyed first and its lambda cannot write to a list
    // that is gone.
    MessageRegistry telling = Messenger::Subscribe<GameStateChangedMessage>(
        [this](auto& message) { told.push_back(message.GameStateEventType); });

    TrialsTest() : Village(Team())
    {
        player.SetPlayerLevel(12);
        // These steps are completed beforehand, so that none of the three hints is still pending
        // when a test opens the windows.
        for (auto step :
             {SoftTutorialStep::DungeonPortal, SoftTutorialStep::ChallengeTower, SoftTutorialStep::ChallengeMimic})
            GuidedHint::Complete(step);
    }

    static EntitiesManager& Roster() { return EntitiesManager::Instance(); }
    // Forgets earlier events, so only one that comes after the call counts. An event published at
    // once by the line before would be missed; the events awaited here come in a later frame.
    bool Hears(GameStateEventType event)
    {
        told.clear();
        return Until([&] { return std::ranges::count(told, event) > 0; });
    }
    // Gives two scrolls and checks that entering costs one, so a test that goes on from here has
    // one left. It returns when the first floor is loaded and its enemies can be beaten.
    void GoDown(ResourceType scroll)
    {
        player.SetResource(scroll, 0, 2);
        Open(ModalId::DUNGEON_PORTAL);
        Tap("select");
        Tap("item");
        Click("enter");
        Click("enter");
        EXPECT_TRUE(Hears(GameStateEventType::DungeonFloorLoaded));
        EXPECT_EQ(player.GetResource(scroll), 1);
    }
    static void BeatAll()
    {
        // Goes through a copy, since a death can change the roster's list during the loop. The
        // tests rely on one point being enough to kill.
        for (auto& enemy : std::vector(Roster().EnemyModels()))
            enemy->DeductHp(1);
    }
    void LoseAll()
    {
        for (auto* hero : std::vector(Roster().Heroes()))
            hero->Model().DeductHp(1);
    }
    // The extra second lets the window finish opening before a test taps in it or reads it.
    bool Opens(const char* window)
    {
        bool isOpen = Until([&] { return WindowNavigator::Instance().IsShowingModal(window); });
        Seconds(1);
        return isOpen;
    }
    // The amounts in the open window, by the names of their pictures.
    std::map<std::string, int64_t> Told()
    {
        std::map<std::string, int64_t> all;
        for (auto* cell : Find("rewards").GetAllInChildren<ReturnResourcesObj>())
        {
            auto* icon = cell->Object().Find("icon");
            // A cell shows either an icon or, for a hero's fragments, a portrait. Cells with the
            // same picture are added up, and a picture that is not there reads as 0 in the map.
            auto* shown = icon->IsActive() ? icon : cell->Object().Find("portrait");
            all[shown->Get<Image>()->GetSprite().Key()] += cell->NumberReturn();
        }
        return all;
    }
    // The player closes the game at this moment and starts it again later.
    void ComeBack()
    {
        // What has not been saved by now is lost, which is what the callers want to find out.
        Quit();
        auto& service = Singleton::Of<PlayerService>();
        service.Init();
        service.LoadPlayerFromLocal();
    }
    // Skips the windows and hands the scene its floor through the transitioned data, where floors
    // are counted from 0. The team is stored for this tower, with 1005 first as leader. A failed
    // ASSERT here leaves only Climb, and the test goes on.
    void Climb(int32_t floor, TowerTrialChallengeModeType tower = TowerTrialChallengeModeType::TowerOfAgility)
    {
        auto& past = DataManager::Transitioned();
        past.GoneToTowerTrialChallengeModeType = tower;
        past.GoneToTowerTrialChallengeFloorIndex = floor;
        player.SetHeroesIdOnChallenge({"1005", "1001"}, ChallengeType::TowerTrial, int32_t(tower));
        LoadScene("TowerTrialChallengeMap");
        ASSERT_TRUE(Hears(GameStateEventType::ChallengeModeLoaded));
    }
    bool GoesTo(const char* scene)
    {
        // The new scene becomes active while the cover is still closed, so both are awaited.
        return Until([&] { return World::Active().name == scene && !SceneManager::IsSceneCovered(); });
    }
};
}

// Dungeons

TEST_F(TrialsTest, ADungeonIsWonFloorByFloor)
{
    // Leaves room for only 10 green crystals, so that the reward of 90 has to be cut.
    player.SetResource(ResourceType::GreenCrystal, 0, player.GetResourceCapacity() - 10);
    GoDown(ResourceType::LostCityScrollRare);
    auto& map = DungeonMapManager::Instance();
    for (int floor = 1; floor <= 3; floor++)
    {
        EXPECT_EQ(TextOf("floor_number"), fmt::format("{}F", floor));
        // 12, 12 and 4 enemies make the 28 that the bonuses below are reckoned from.
        EXPECT_EQ(map.TotalEnemyInCurrentFloor(), floor < 3 ? 12 : 4);
        EXPECT_EQ(int64_t(Roster().EnemyModels().size()), map.TotalEnemyInCurrentFloor());
        // The range is squared: 225 stands for a distance of 15.
        for (auto& enemy : Roster().EnemyModels())
            EXPECT_EQ(enemy->spawn.detectedSqrRange, 225) << enemy->entityId << " looks round the whole floor";
        BeatAll();
        // There is no floor after the third, so waiting for one would fail.
        if (floor < 3)
            ASSERT_TRUE(Hears(GameStateEventType::DungeonFloorLoaded));
        EXPECT_EQ(World::FindAll<DungeonFloor>().size(), 1u);
    }
    LoseAll();  // too late to lose
    ASSERT_TRUE(Opens(ModalId::REWARD_DUNGEON));
    EXPECT_FALSE(WindowNavigator::Instance().IsShowingModal(ModalId::REWARD_DUNGEON_REVIVE));

    // 28 enemies fell in a row: five bonuses of 68 gold, the last three of them larger.
    auto told = Told();
    EXPECT_EQ(told["SpriteIconAtlas[RedCrystal]"], 4);
    EXPECT_EQ(told["SpriteIconAtlas[GreenCrystal]"], 10) << "the stores had no room for 90";
    EXPECT_EQ(told["SpriteIconAtlas[PlayerExp]"], 280);
    // The extras are 26, 26 and 52, so the whole comes to 340 + 104 = 444.
    EXPECT_EQ(told["SpriteIconAtlas[Gold]"], 5 * 68 + 26 + 26 + 2 * 26);
    EXPECT_EQ(player.GetResource(ResourceType::RedCrystal), 4);
    EXPECT_EQ(player.GetResource(ResourceType::Gold), told["SpriteIconAtlas[Gold]"]);
    EXPECT_EQ(player.GetResource(ResourceType::GreenCrystal), player.GetResourceCapacity());
    EXPECT_FALSE(IsShown("bonus")) << "nor for more";
    Tap("home");
    EXPECT_TRUE(GoesTo("WorldMap"));
}

// A dungeon with a gate on the map can be won once.
TEST_F(TrialsTest, AGateIsWonForGood)
{
    auto& past = DataManager::Transitioned();
    past.GoneToDungeonGateId = past.GoneToDungeonId = "2.3";
    past.IsOnDungeonScrollMode = false;
    LoadScene("DungeonMap");
    for (int floor = 1; floor <= 3; floor++)
    {
        // Polls the floor's index instead of using Hears, because the first floor may be ready
        // before Hears could start to listen. The map's existence is asked first, as there is none
        // while the scene loads.
        ASSERT_TRUE(Until(
            [&]
            {
                auto* map = MapManager::Existing();
                return map && DungeonMapManager::Instance().CurrentLoadedFloorIdIndex() == floor &&
                       DungeonMapManager::Instance().IsLoaded();
            }));
        BeatAll();
    }
    ASSERT_TRUE(Opens(ModalId::REWARD_DUNGEON));
    // Checked before the window is touched: the victory must not depend on a tap.
    EXPECT_EQ(Singleton::Of<PlayerService>().Player.Map->unlockedDungeonIds, std::vector<std::string>{"2.3"})
        << "whatever happens to this window";
    EXPECT_EQ(player.GetResource(ResourceType::RedCrystal), 15);
    EXPECT_FALSE(IsShown("bonus")) << "there would be more green crystals, but there are none";
    Tap("home");
    EXPECT_TRUE(GoesTo("WorldMap"));
}

TEST_F(TrialsTest, WhoLeavesAGateSeesWhatHeFound)
{
    auto& past = DataManager::Transitioned();
    past.GoneToDungeonGateId = past.GoneToDungeonId = "2.3";
    past.IsOnDungeonScrollMode = false;
    LoadScene("DungeonMap");
    ASSERT_TRUE(Hears(GameStateEventType::DungeonFloorLoaded));
    // The same living enemy is reported dead 200 times. At one in thirty that gives about 7 finds
    // on average, and none at all in about one run of 900.
    for (int i = 0; i < 200; i++)  // one of thirty leaves something
        DungeonGameResourceManager::Instance().HandleEnemyDied(*Roster().EnemyModels().front());
    told.clear();
    BeatAll();
    ASSERT_TRUE(Hears(GameStateEventType::DungeonFloorLoaded));
    // Counted once the next floor is loaded, when the finds of the first are in the inventory. The
    // window must then show one cell for each of them and nothing else.
    size_t found = DataManager::Local<InventoryData>().EquipmentItems().size();
    EXPECT_GT(found, 0u);
    Messenger::Publish(GameStateChangedMessage{GameStateEventType::GameQuit});
    ASSERT_TRUE(Opens(ModalId::REWARD_DUNGEON));
    EXPECT_EQ(Find("rewards").GetAllInChildren<ReturnResourcesObj>().size(), found);
    EXPECT_EQ(player.GetResource(ResourceType::RedCrystal), 0) << "that is for winners";
}

TEST_F(TrialsTest, QuickHandsSkipNoFloor)
{
    player.SetResource(ResourceType::LostCityScrollRare, 0, 1);
    DataManager::Transitioned().GoneToDungeonId = "1.0";
    DataManager::Transitioned().IsOnDungeonScrollMode = true;
    LoadScene("DungeonMap");
    ASSERT_TRUE(Until([] { return EntitiesManager::Existing() && !Roster().HasNoEnemies(); }));
    told.clear();
    // Strikes in each frame while the floor is still loading. Hears would only wait, so the event
    // is counted here by hand.
    while (std::ranges::count(told, GameStateEventType::DungeonFloorLoaded) == 0)
    {
        BeatAll();
        Frames();
    }
    BeatAll();
    EXPECT_TRUE(Hears(GameStateEventType::DungeonFloorLoaded));
    // One floor was announced in the loop and one after it. A 3 would mean that the early kills
    // had counted for a floor too many.
    EXPECT_EQ(DungeonMapManager::Instance().CurrentLoadedFloorIdIndex(), 2);
}

TEST_F(TrialsTest, WhoFallsInADungeonCanGetUpOnce)
{
    player.SetResource(ResourceType::Gem, 0, 200);
    GoDown(ResourceType::LostCityScrollRare);
    BeatAll();
    ASSERT_TRUE(Hears(GameStateEventType::DungeonFloorLoaded));
    Roster().EnemyModels().front()->DeductHp(1);
    LoseAll();
    ASSERT_TRUE(Opens(ModalId::REWARD_DUNGEON_REVIVE));
    Tap("pay");
    Seconds(1);
    // Getting up costs 99 of the 200 gems.
    EXPECT_EQ(player.GetResource(ResourceType::Gem), 101);
    EXPECT_EQ(Roster().Heroes().size(), 3u);
    // The enemy killed before the defeat stays dead: 11 of 12 are left, so the floor does not
    // begin anew.
    EXPECT_EQ(Roster().EnemyModels().size(), 11u);

    // After the second defeat the team goes home with a third of the rewards, because it had won the first floor.
    LoseAll();
    ASSERT_TRUE(Opens(ModalId::REWARD_DUNGEON));
    EXPECT_EQ(Told()["SpriteIconAtlas[GreenCrystal]"], 30);
    EXPECT_EQ(player.GetResource(ResourceType::GreenCrystal), 30);
    EXPECT_EQ(TextOf("bonus_text"), "200% loot!");
    player.SetHasApplySkipAds(true);  // advertisements then count as watched at once
    Tap("bonus");
    // The bonus adds the same 30 once more, which makes the 200% of the text.
    EXPECT_EQ(player.GetResource(ResourceType::GreenCrystal), 60);
    EXPECT_TRUE(GoesTo("WorldMap"));
}

TEST_F(TrialsTest, WhatAFloorIsWorthIsSafe)
{
    GoDown(ResourceType::LostCityScrollRare);
    BeatAll();
    // No window has opened and nothing was tapped; two frames after the last kill the first
    // floor's share must already be saved.
    Frames(2);
    ComeBack();
    EXPECT_EQ(player.GetResource(ResourceType::GreenCrystal), 30);
    // 12 kills complete two blocks of five, and the two kills left over pay nothing.
    EXPECT_EQ(player.GetResource(ResourceType::Gold), 2 * 68);
    EXPECT_EQ(player.GetResource(ResourceType::LostCityScrollRare), 1);
}

TEST_F(TrialsTest, WhoFallsWithTheLastEnemyHasWon)
{
    // There are gems enough to get up, so an empty wallet cannot be the reason why the offer is
    // missing.
    player.SetResource(ResourceType::Gem, 0, 200);
    GoDown(ResourceType::LostCityScrollRare);
    for (int floor = 1; floor < 3; floor++)
    {
        BeatAll();
        ASSERT_TRUE(Hears(GameStateEventType::DungeonFloorLoaded));
    }
    Seconds(1);
    // Heroes and enemies fall without a frame in between, the heroes first. The victory must still
    // prevail, and it pays the full 90, not the third that a defeat leaves.
    LoseAll();
    BeatAll();
    Seconds(2);
    EXPECT_FALSE(WindowNavigator::Instance().IsShowingModal(ModalId::REWARD_DUNGEON_REVIVE))
        << "it would be for nothing";
    ASSERT_TRUE(Opens(ModalId::REWARD_DUNGEON));
    EXPECT_EQ(Told()["SpriteIconAtlas[GreenCrystal]"], 90);
}

TEST_F(TrialsTest, WhoGivesUpAtOnceHasAGoodStory)
{
    GoDown(ResourceType::LostCityScrollRare);
    // The pause button can only be tapped once the cover has gone.
    ASSERT_TRUE(Until([] { return !SceneManager::IsSceneCovered(); }));
    Tap("pause");
    Tap("no");
    ASSERT_TRUE(Opens(ModalId::REWARD_DUNGEON_FAIL));
    Click("home");
    // Stops at the first moment when time runs again. By then the dungeon must have been left,
    // although the cover may still be closed.
    EXPECT_TRUE(Until([] { return Time::Scale() > 0; }));
    EXPECT_EQ(World::Active().name, "WorldMap") << "nobody fights on behind the cover";
    EXPECT_TRUE(GoesTo("WorldMap"));
    EXPECT_EQ(player.GetResource(ResourceType::GreenCrystal), 0);
}

// The mimic

TEST_F(TrialsTest, TheMimicPaysForEachBlow)
{
    Open(ModalId::GOLDEN_CHALLENGE_SELECT);
    Tap("enter");
    Seconds(1);
    // The window underneath has a button named "enter" as well, so the right one is looked up
    // inside this window and tapped at its centre.
    Tap(Get<HeroSelectionChallengeModal>().Object().Find("enter")->Get<RectTransform>()->WorldBox().Centre());
    ASSERT_TRUE(Hears(GameStateEventType::ChallengeModeLoaded));
    auto& mimic = *Roster().EnemyModels().front();
    int blows = 0;
    // The mimic drops something for each blow, so these messages count the blows. The counter
    // keeps running after the wait and takes in any that come before the result is shown.
    auto counting = Messenger::Subscribe<ResourceDropHoldMessage>([&](auto&) { blows++; });
    ASSERT_TRUE(Until([&] { return blows > 5; }));
    // A blow costs the mimic exactly one point, however strong the hero is.
    EXPECT_EQ(mimic.MaxHp() - mimic.CurrentHp(), blows);
    mimic.DeductHp(1);
    Messenger::Publish(GameStateChangedMessage{GameStateEventType::GameQuit});  // quitting now loses nothing
    ASSERT_TRUE(Opens(ModalId::GOLDEN_CHALLENGE_RESULT));
    EXPECT_EQ(player.GetResource(ResourceType::Gold), blows);
    EXPECT_EQ(Told()["SpriteIconAtlas[Gold]"], blows);
    EXPECT_EQ(player.GetChallengeCountUsedTimes(ChallengeType::Golden), 1);
    EXPECT_EQ(player.GetLastReachChallengeMilestoneIndex(ChallengeType::Golden, -1), 1);
}

TEST_F(TrialsTest, TheMimicDoesNotWait)
{
    DataManager::Transitioned().GoneToGoldenChallengeStageIndex = 0;
    player.SetHeroesIdOnChallenge({"1001"}, ChallengeType::Golden, -1);
    LoadScene("GoldenChallengeMap");
    ASSERT_TRUE(Until([] { return EntitiesManager::Existing() && !Roster().Heroes().empty(); }));
    Roster().Heroes().front()->Object().SetActive(false);  // the hero does not fight
    told.clear();
    // 58 seconds must pass without a defeat, and the window has to follow soon after. This
    // brackets the time limit from both sides.
    EXPECT_FALSE(Until([&] { return std::ranges::count(told, GameStateEventType::GameLost) > 0; }, 58));
    EXPECT_TRUE(Opens(ModalId::REWARD_DUNGEON_FAIL));
    // The defeat must be announced once only, though the game goes on running behind the window.
    EXPECT_EQ(std::ranges::count(told, GameStateEventType::GameLost), 1);
    EXPECT_EQ(player.GetChallengeCountUsedTimes(ChallengeType::Golden), 0) << "it costs no attempt";
}

// The towers

TEST_F(TrialsTest, ATowerLeadsFromFloorToFloor)
{
    Climb(4);
    EXPECT_EQ(Roster().MainHeroModel()->entityId, "1005") << "the first one leads";
    EXPECT_EQ(std::ranges::count_if(Roster().EnemyModels(), &EnemyModel::IsHeroBoss), 2);
    // A second may already have passed when the text is read.
    EXPECT_THAT(TextOf("time_text"), testing::AnyOf("90", "89"));

    LoseAll();
    // The result must hold back for a moment: no window after half a second, but one soon
    // afterwards.
    Seconds(0.5f);
    EXPECT_FALSE(WindowNavigator::Instance().IsOpenAWindowAbove()) << "nobody sees him fall";
    ASSERT_TRUE(Opens(ModalId::TOWER_TRIAL_CHALLENGE_LOSE_RESULT));
    // A defeat uses up no attempt; the victory below uses up one.
    EXPECT_EQ(player.GetChallengeCountUsedTimes(ChallengeType::TowerTrial), 0);
    Tap("retry");
    ASSERT_TRUE(Hears(GameStateEventType::ChallengeModeLoaded));
    BeatAll();
    ASSERT_TRUE(Opens(ModalId::TOWER_TRIAL_CHALLENGE_WIN_RESULT));
    EXPECT_EQ(player.GetResource(ResourceType::Gold), 260);
    EXPECT_EQ(player.GetNumberFragmentHero("1010"), 3);
    EXPECT_EQ(Told()["SpriteHeroAtlas[1010]"], 3);
    EXPECT_EQ(player.GetChallengeCountUsedTimes(ChallengeType::TowerTrial), 1);
    EXPECT_EQ(player.GetLastReachChallengeMilestoneIndex(ChallengeType::TowerTrial, 2), 0);
    Seconds(1);
    Click({960, 1060});  // a tap beside the window must not close it
    Seconds(1);
    EXPECT_TRUE(IsShown("next_floor"));
    Tap("next_floor");
    ASSERT_TRUE(Hears(GameStateEventType::ChallengeModeLoaded));
    EXPECT_EQ(DataManager::Transitioned().GoneToTowerTrialChallengeFloorIndex, 5);
    // Moving on to the next floor must not pay the last one again.
    EXPECT_EQ(player.GetResource(ResourceType::Gold), 260);
    constexpr int32_t CHALLENGE_TOWERS = 10;  // a weekly quest
    // Three floors were entered: the first climb, the retry and the next floor. Only one of them
    // was won.
    EXPECT_EQ(player.GetQuestValue(GroupQuestType::WeeklyQuest, CHALLENGE_TOWERS, 10), 3);
}

// Common foes have to be beaten as well; what grows there may stay.
TEST_F(TrialsTest, OpponentsDoNotStandAlone)
{
    for (auto tower : AllOf<TowerTrialChallengeModeType>())
        for (int32_t floor : {0, 12})
        {
            Climb(floor, tower);
            std::map<std::string, int> expected, found;
            for (auto& row :
                 DataManager::Config().Find<TowerTrialChallengeZoneConfig>(tower)->towerTrialChallengeFloorZoneItems)
                for (auto& zone : row.zoneItems)
                    for (auto& kind : zone.zoneSpawnedEntitiesInfo)
                        expected[kind.spawnedEntityId] += row.floorIndex == floor ? kind.minSpawnedObjects : 0;
            std::erase_if(expected, [](auto& kind) { return kind.second == 0; });
            auto meet = [&](const std::string& id, Vec2 place)
            {
                found[id]++;
                // Nobody may start closer than 4 to the right of the leader. Enemies are judged by
                // their spawn point, because they may have moved by now.
                EXPECT_GT(place.x, Roster().MainHeroModel()->position.x + 4) << ToText(tower) << " " << id;
            };
            for (auto* object : World::FindAll<ObjectEntity>())
                meet(object->Model().entityId, object->Position());
            // Hero bosses are not in the zone table, so they are killed here instead of counted.
            // With only them dead the fight must go on, and it is won when the common foes have
            // fallen too, even though the objects still stand.
            for (auto& enemy : std::vector(Roster().EnemyModels()))
                if (enemy->IsHeroBoss())
                    enemy->DeductHp(1);
                else
                    meet(enemy->entityId, enemy->spawn.position);
            EXPECT_EQ(found, expected) << ToText(tower) << " " << floor;
            EXPECT_FALSE(GameManager::Instance().IsGameOver());
            BeatAll();
            EXPECT_EQ(GameManager::Instance().GetGameMomentType(), GameMomentType::WonGame);
        }
}

// Kills all enemies after that many frames.
class LastBlow : public Component
{
public:
    int frames = 0;

protected:
    void OnUpdate() override
    {
        // Counts down before it compares: 1 strikes in the first update, while 0 goes to -1 and
        // does not strike, which the first run below uses.
        if (--frames == 0)
            TrialsTest::BeatAll();
    }
};

TEST_F(TrialsTest, TheLastBlowMayComeInTheLastMoment)
{
    // Plays floor 0 with heroes who cannot fight and returns how many frames it took until the
    // game was over. Each run begins with a reload, so both start from saved data.
    auto watch = [&](int framesUntilBlow)
    {
        ComeBack();
        Climb(0);
        for (auto* hero : Roster().Heroes())
            hero->Object().SetActive(false);
        SceneObject::Create("blow").Add<LastBlow>().frames = framesUntilBlow;
        int frames = 0;
        // The frame is counted just before it runs and not when the game is found to be over, so
        // the result is the exact number of frames played. The limit of 6000 ends a game that does
        // not finish.
        while (!GameManager::Instance().IsGameOver() && ++frames < 6000)
        {
            for (auto* hero : Roster().Heroes())
                hero->Model().BuffHp(1000);  // common foes find them all the same
            Frames();
        }
        return frames;
    };
    int untilTimeIsOver = watch(0);
    EXPECT_EQ(GameManager::Instance().GetGameMomentType(), GameMomentType::LostGame);
    // The first run has measured the frame in which the time is up, and the second strikes in that
    // very frame. The same length proves that the blow came neither earlier nor later.
    EXPECT_EQ(watch(untilTimeIsOver), untilTimeIsOver);
    EXPECT_EQ(GameManager::Instance().GetGameMomentType(), GameMomentType::WonGame);
    ComeBack();
    // Read again from storage. The lost run has added neither gold nor an attempt; both come from
    // the victory alone.
    EXPECT_EQ(player.GetResource(ResourceType::Gold), 100);
    EXPECT_EQ(player.GetChallengeCountUsedTimes(ChallengeType::TowerTrial), 1);
    EXPECT_EQ(player.GetLastReachChallengeMilestoneIndex(ChallengeType::TowerTrial, 2), 0);
}

// Rules

TEST(DungeonMapManager, SharesRewardsOut)
{
    using Shares = std::vector<int64_t>;
    // What cannot be divided goes to the first shares: 7 among 3 is 2 each with 1 left over, thus
    // 3, 2, 2. Shares of 0 are left out, so 2 gives only two shares and 0 gives none.
    for (auto& [total, expected] :
         std::map<int64_t, Shares>{{7, {3, 2, 2}}, {6, {2, 2, 2}}, {3, {1, 1, 1}}, {2, {1, 1}}, {0, {}}})
        EXPECT_EQ(DungeonMapManager::DivResourceNumber(total, 3), expected) << total;
}

TEST(FloorShares, LieAboutTogether)
{
    Play play;
    FloorShares shares({{ResourceType::RedCrystal, 0, 7}, {ResourceType::GreenCrystal, 0, 100}}, 12);
    std::map<ResourceType, int64_t> all;
    int64_t inTheFirstHalf = 0;
    // Two kills more than the 12 that were announced. The totals below must still be exact, so
    // nothing gets lost by rounding and late kills add nothing.
    for (int kill = 0; kill < 14; kill++)
        for (auto& share : shares.TakeForKill())
        {
            all[share.resourceType] += share.resourceNumber;
            inTheFirstHalf += kill < 6 ? share.resourceNumber : 0;
        }
    EXPECT_EQ(all[ResourceType::RedCrystal], 7);
    EXPECT_EQ(all[ResourceType::GreenCrystal], 100);
    // Both resources count together: less than 50 of the 107 may come with the first six kills, so
    // the later ones are worth more.
    EXPECT_LT(inTheFirstHalf, 50);
}

TEST(KillStreak, PaysMoreTheLongerItLasts)
{
    Play play("object screen\n    Canvas\n    use dungeon_map_screen\n");
    auto& streak = play.Get<KillStreak>();
    streak.Init({.streakResetDuration = 2,
                 .streakBlock = 5,
                 .streakBlockRewardResourceData = {ResourceType::Gold, 0, 100},
                 .streakBlocksGroup = 2,
                 .streakBlocksGroupBonusNumber = 10});
    std::vector<int64_t> bonuses;
    auto kill = [&](int times)
    {
        for (int i = 0; i < times; i++)
            if (auto bonus = streak.AddKill())
                bonuses.push_back(bonus->resourceNumber);
    };
    kill(15);
    // Within a group of two blocks the bonus grows by 20, from 120 to 140. The step into the next
    // group adds the group's 10 as well, which gives 170.
    EXPECT_EQ(bonuses, (std::vector<int64_t>{120, 140, 170}));
    streak.Freeze();
    // Longer than the 2 seconds after which a streak ends, but frozen time does not count. Only
    // the 1.5 seconds after GoOn do, so the next five kills make the fourth block.
    play.Seconds(3);
    streak.GoOn();
    play.Seconds(1.5f);
    kill(5);
    EXPECT_EQ(bonuses.back(), 190) << "the way to the next floor cuts no streak";
    // Now nothing is frozen and 2.2 seconds are too long, so the streak starts again with its
    // first bonus.
    play.Seconds(2.2f);
    kill(5);
    EXPECT_EQ(bonuses.back(), 120);
}
