/*
 * Plays short scenes with heroes, enemies and trees in a field built from text, and checks who
 * stands, who leads, who returns and what the player gains. The fixture loads the player, then the
 * scene and its data, and only then do tests create characters through the roster that Start was
 * given by name. Creation yields a Task, so Wait plays frames until it is done. Kill and Seconds
 * then drive the game on, while WhoStands and Tombs read the outcome from the world. Messages are
 * caught by subscriptions that fill a list or a string.
 */
#include "game/core/GameActionMessages.h"
#include "game/core/GameActionType.h"
#include "game/core/GameManager.h"
#include "game/core/GameStateMessages.h"
#include "game/core/TransitionedData.h"
#include "game/entities/HeroEntity.h"
#include "game/entities/HeroTomb.h"
#include "game/entities/ObjectEntity.h"
#include "game/entities/RewardVisuals.h"
#include "game/entities/WarningMessages.h"
#include "game/gameplay/GameResourceManager.h"
#include "game/gameplay/GameplayDataManager.h"
#include "game/gameplay/WorldEntitiesManager.h"
#include "game/gameplay/WorldMapTeam.h"
#include "game/modes/ChallengeEntitiesManagers.h"
#include "game/player/HeroRecords.h"
#include "game/player/HeroesData.h"
#include "game/player/InventoryData.h"
#include "game/player/PlayerService.h"
#include "game/player/WalletData.h"
#include "game/skills/SkillModel.h"

#include "tests/Play.h"

namespace
{
// A field in the valley with all parts of a play scene. Heroes and enemies have the numbers of the game's tables.
struct RosterTest : testing::Test, Play
{
    Subjects<HeroesData, InventoryData, WalletData> player;
    std::vector<GameStateEventType> told;
    // Declared after the list it fills, so it is destroyed before that list.
    MessageRegistry _telling = Messenger::Subscribe<GameStateChangedMessage>(
        [this](auto& message) { told.push_back(message.GameStateEventType); });

    // The roster is the type name of a component, set into the "flow" object of the scene text,
    // where the indentation makes it a sibling of the other managers. The player is loaded before
    // the scene is added, and the config is awaited last, so a test can create characters as soon
    // as this returns.
    void Start(const std::string& roster)
    {
        auto& service = Singleton::Of<PlayerService>();
        service.Init();
        service.LoadPlayerFromLocal();
        Add("object camera\n"
            "    Camera\n"
            "    CameraRig\n"
            "object data\n"
            "    WorldGameplayDataManager\n"
            "object flow\n"
            "    BaseGameplayFlowProcessor\n"
            "    " +
            roster +
            "\n"
            "    WorldGameResourceManager\n"
            "    MapManager\n"
            "    CameraManager\n"
            "    use play_flow\n"
            "object screen\n"
            "    Canvas\n"
            "    InputManager\n"
            "    use ui_windows\n"
            "        WindowNavigator\n");
        Frames();
        Wait(Get<GameplayDataManager>().LoadConfig({}));
    }
    void SetUp() override { Start("WorldEntitiesManager"); }

    // Plays frames until the task is done and then takes its result. Code that wants to act while
    // a task is still running must keep the Task and not call this.
    template<class T> T Wait(Task<T> task)
    {
        EXPECT_TRUE(Until([&] { return task.IsDone(); }));
        return task.await_resume();
    }
    static EntitiesManager& Roster() { return EntitiesManager::Instance(); }
    std::shared_ptr<HeroModel> Hero(const std::string& id, Vec2 at = {}, int32_t level = 1)
    {
        return Wait(Roster().CreateHeroAsync(id, level, MovementStrategyType::GoToFormation, at, {}));
    }
    // An enemy that notices nobody.
    std::shared_ptr<EnemyModel> Enemy(EnemySpawn spawn)
    {
        // The spawn came by value, so the caller's own copy keeps its range.
        spawn.detectedSqrRange = 0;
        return Wait(Roster().CreateEnemyAsync(spawn, {}));
    }
    // Damage is a share of full health here: 1 takes all of it, while 0.5f elsewhere leaves a hero
    // wounded but standing.
    static void Kill(const std::shared_ptr<CharacterModel>& who) { who->DeductHp(1); }
    // Sorted, so the expected texts do not depend on the order of creation or return. Ids that
    // occur twice stay twice, which is how a hero who came back once too often would show up. With
    // nobody left the text is empty.
    static std::string WhoStands()
    {
        std::vector<std::string> ids;
        for (auto* hero : Roster().Heroes())
            ids.push_back(hero->Model().entityId);
        for (auto& enemy : Roster().EnemyModels())
            ids.push_back(enemy->entityId);
        for (auto* object : World::FindAll<ObjectEntity>())
            ids.push_back(object->Model().entityId);
        std::ranges::sort(ids);
        return fmt::format("{}", fmt::join(ids, " "));
    }
    static int Tombs() { return int(World::FindAll<HeroTomb>().size()); }
};
}

TEST_F(RosterTest, SomebodyAlwaysLeadsUntilTheLastOneFalls)
{
    auto whoWearsTheCrown = []
    {
        std::vector<std::string> ids;
        for (auto* hero : Roster().Heroes())
            if (hero->Object().Find("crown")->IsActive())
                ids.push_back(hero->Model().entityId);
        return ids;
    };
    // The first to arrive leads for as long as "1001" is absent. When "1001" comes last of the
    // four, the lead, the crown and the following all pass to him.
    auto first = Hero("1004", {1, 0}), second = Hero("1005", {3, 0}), third = Hero("1006", {5, 0});
    EXPECT_EQ(Roster().MainHeroModel(), first) << "the player's leader is not here";
    auto leader = Hero("1001", {7, 0});
    EXPECT_EQ(Roster().MainHeroModel(), leader);
    EXPECT_EQ(first->followingModel, leader);
    EXPECT_EQ(whoWearsTheCrown(), std::vector{leader->entityId});

    Kill(second);
    Kill(leader);
    auto next = Roster().MainHeroModel();
    // Either survivor may take over. The checks below hold for both: the other one follows, and
    // the new leader follows nobody.
    ASSERT_TRUE(next == first || next == third);
    EXPECT_EQ((next == first ? third : first)->followingModel, next);
    EXPECT_EQ(next->followingModel, nullptr);
    EXPECT_EQ(whoWearsTheCrown(), std::vector{next->entityId});
    EXPECT_EQ(Tombs(), 2);
    EXPECT_EQ(std::ranges::count(told, GameStateEventType::GameLost), 0);

    Kill(next);
    auto last = Roster().MainHeroModel();
    // Moved away from where he was created, so that the position remembered below can only match
    // if it was taken at his fall.
    last->body->Object().Get<HeroEntity>()->PlaceAt({9, 9});
    Kill(last);
    EXPECT_EQ(std::ranges::count(told, GameStateEventType::GameLost), 1);
    EXPECT_EQ(GameManager::Instance().GetGameMomentType(), GameMomentType::LostGame);
    EXPECT_EQ(Roster().MainHeroModel(), nullptr);
    EXPECT_EQ(DataManager::Transitioned().LastHeroStandPosition, Vec2(9, 9));
    // Longer than the time after which a fallen companion returns in the valley test below, where
    // he is absent at 59 seconds and back at 61.
    Seconds(61);
    EXPECT_TRUE(Roster().Heroes().empty()) << "nobody waits for them";
}

TEST_F(RosterTest, InTheValleyAllComeBackInTheirTime)
{
    Hero("1001");
    auto companion = Hero("1004", {1, 0});
    // Four enemies with different fates: the slime and the elite return in time, the guard is
    // marked not to, and the boss stays away until he is called back by name.
    auto slime = Enemy({.id = "2001", .position = {-15, 0}});
    auto elite = Enemy({.id = "2002", .position = {-15, 5}, .isElite = true});
    auto guard = Enemy({.id = "2003", .position = {15, 5}, .markRespawnable = false});
    auto boss = Enemy({.id = "3001", .position = {-15, -5}, .isImmortal = true});
    Wait(Roster().CreateObjectAsync("4001", ObjectType::Tree, {15, -5}, true, {}));
    for (std::shared_ptr<CharacterModel> who :
         std::initializer_list<std::shared_ptr<CharacterModel>>{companion, slime, elite, guard, boss})
        Kill(who);
    // The tree is the only object in the field, so it is the one found. It stands apart from Kill
    // because objects are felled by a hit.
    Get<ObjectEntity>().GetHit({.damage = 1000}, {});
    EXPECT_EQ(WhoStands(), "1001");
    EXPECT_EQ(Tombs(), 1);

    // The seconds add up: the first look is after 59, the second after 59 + 2 = 61. Together they
    // pin the return between the two.
    struct
    {
        float seconds;
        const char* standing;
    } const steps[] = {{59, "1001"}, {2, "1001 1004 2001 2002 4001"}};
    for (auto& step : steps)
    {
        Seconds(step.seconds);
        EXPECT_EQ(WhoStands(), step.standing) << "after " << step.seconds << " seconds more";
    }
    EXPECT_EQ(Tombs(), 0);
    EXPECT_EQ(Roster().EnemyModels().front()->originalPosition, Vec2(-15, 0));

    // The answer is the place where the boss stands again. A zero vector means that nobody was
    // brought back, as the second call shows, so his spawn must lie away from the origin for the
    // two to differ.
    EXPECT_EQ(Roster().RespawnBossInstantly("3001"), Vec2(-15, -5));
    EXPECT_EQ(WhoStands(), "1001 1004 2001 2002 3001 4001");
    EXPECT_FALSE(Roster().EnemyModels().back()->spawn.isImmortal);
    EXPECT_EQ(Roster().RespawnBossInstantly("3001"), Vec2()) << "he is back already";
}

TEST_F(RosterTest, NobodyComesBackIntoABossFightButSoonAfterwards)
{
    constexpr int UNTIL_AN_ELITE_IS_DUE = 180;
    auto hero = Hero("1001");
    auto boss = Enemy({.id = "3001", .position = {3, 0}, .court = 8});
    Kill(Enemy({.id = "2001", .position = {-15, 0}, .isElite = true}));
    for (int i = 0; i < UNTIL_AN_ELITE_IS_DUE + 5; i++)
    {
        // Both are healed before each blow, so the fight goes on for all 185 turns. Without that,
        // ten blows of 0.1 would add up to the boss's whole health and end it early.
        hero->RestoreHp();
        boss->RestoreHp();
        boss->DeductHp(0.1f);
        Seconds(1);
    }
    // The elite's time has run out by now, but he is held back while the boss fight lasts.
    EXPECT_EQ(WhoStands(), "1001 3001");
    Kill(boss);
    // The elite needs no second full wait once the boss has fallen, and the boss himself does not
    // return.
    Seconds(21);
    EXPECT_EQ(WhoStands(), "1001 2001");
}

TEST_F(RosterTest, QuestsHearWhoFell)
{
    Hero("1001");
    std::string heard;
    // Each message is added as "action id, ", so one comparison checks the kinds, their order and
    // that nothing else was sent.
    auto listening = Messenger::Subscribe<GameActionNotifiedMessage>(
        [&](auto& message) { heard += fmt::format("{} {}, ", ToText(message.GameActionType), message.TargetId); });
    Kill(Enemy({.id = "2001", .position = {15, 0}}));
    EXPECT_EQ(heard, "KillEnemy 2001, Hunt 2001, ");
    // The second spawn is not marked as elite, yet "3001" must count as an elite hunt too.
    for (auto& spawn : {EnemySpawn{.id = "2002", .isElite = true}, EnemySpawn{.id = "3001"}})
    {
        heard.clear();
        Kill(Enemy(spawn));
        EXPECT_EQ(heard, fmt::format("KillEnemy {0}, Hunt {0}, HuntElite {0}, ", spawn.id));
    }
}

// Heroes whom a rest has brought back must not come back a second time when their own time is over.
TEST_F(RosterTest, ARestBringsTheFallenBackAndHealsTheOthers)
{
    auto leader = Hero("1001"), companion = Hero("1004", {1, 0}), third = Hero("1005", {2, 0});
    // Wounded but alive, to show that a rest heals those who never fell.
    leader->DeductHp(0.5f);
    Kill(companion);
    Kill(third);
    // The record becomes the last in the player's list and is raised to level 3, while the fallen
    // hero was created at level 1. The returning hero must therefore take his level from the
    // player's records, not from his old model.
    player.AddHeroFragmentCount("1004", 1, false);
    player.HeroFragments().back()->level = 3;
    Wait(WorldEntitiesManager::Instance().HandleHeroesMoveIntoBase());
    EXPECT_EQ(WhoStands(), "1001 1004 1005");
    EXPECT_EQ(leader->CurrentHp(), leader->MaxHp());
    EXPECT_EQ(Roster().Heroes()[1]->Hero().level, 3) << "trained while he was away";
    EXPECT_EQ(Tombs(), 0);
    // Waits past the fallen heroes' own time. A return still pending would put "1004" or "1005"
    // into the text twice.
    Seconds(61);
    EXPECT_EQ(WhoStands(), "1001 1004 1005");
}

TEST_F(RosterTest, NewHeroesWalkInAndRemovedHeroesStayAway)
{
    auto leader = Hero("1001"), companion = Hero("1004", {1, 0});
    bool isFree = false;
    // The hero appears at the first position and walks to the second, so he is still at {6, 0}
    // when the task ends. The callback must have run by then.
    auto joining = Wait(Roster().CreateHeroSaveAsync("1005", 1, MovementStrategyType::GoToFormation, {6, 0}, {2, 0}, {},
                                                     [&] { isFree = true; }));
    EXPECT_TRUE(isFree);
    EXPECT_EQ(joining->position, Vec2(6, 0));
    EXPECT_EQ(joining->followingModel, leader);
    Seconds(4);
    EXPECT_LT(Distance(joining->position, {2, 0}), 0.5f);

    Kill(companion);
    // The companion's return is still pending at this point. Removing the team has to cancel it
    // and clear his tomb, or he would join the new team after 61 seconds.
    Roster().RemoveAllHeroes();  // as if the player had chosen another team
    Hero("1001");
    Seconds(61);
    EXPECT_EQ(WhoStands(), "1001");
    EXPECT_EQ(Tombs(), 0);
}

// A hero may be called twice before he appears, and the team may be gone before he does.
TEST_F(RosterTest, NobodyComesTwiceOrTooLate)
{
    auto leader = Hero("1001");
    // Returns the Task without waiting, so that calls can overlap.
    auto come = [](const char* id)
    { return Roster().CreateHeroAsync(id, 1, MovementStrategyType::GoToFormation, {1, 0}, {}); };
    auto first = come("1004"), second = come("1004");
    Seconds(0.5f);
    EXPECT_EQ(WhoStands(), "1001 1004");
    // Both calls must yield the same model, not merely leave one hero standing.
    EXPECT_EQ(first.await_resume(), second.await_resume());

    // The team is removed while this hero is still on his way, so his creation must end without
    // placing him in the field.
    auto late = come("1005");
    Roster().RemoveAllHeroes();
    Seconds(0.5f);
    EXPECT_EQ(WhoStands(), "");
}

// SetUp is emptied because the roster differs from test to test: each one calls Start itself,
// before anything else.
struct TrialRosterTest : RosterTest
{
    void SetUp() override {}
};

TEST_F(TrialRosterTest, InTheTowersBothSidesReviveTheirOwn)
{
    Start("TowerTrialChallengeEntitiesManager");
    auto first = Hero("1004"), marked = Hero("1001", {1, 0});
    EXPECT_EQ(Roster().MainHeroModel(), first);
    // The opponent shares the id "1004" with a living hero of the player, so only the side tells
    // them apart in the calls below.
    EnemySpawn place{.id = "1004", .level = 8, .position = {9, 0}, .zoneLevel = -1, .markRespawnable = false};
    place.detectedSqrRange = 0;
    auto opponent = Wait(Roster().CreateHeroBossAsync(place, 2, {}));
    place.id = "1005";
    auto other = Wait(Roster().CreateHeroBossAsync(place, 2, {}));
    // The opponent is counted among his own allies: two opponents give 2.
    EXPECT_EQ(Roster().AlliesOf(*opponent).size(), 2u);

    Kill(marked);
    Kill(opponent);
    // The flag chooses the side: false for the opponents, true for the player's heroes.
    EXPECT_EQ(Roster().GetSkillHeroModelsDied(false).size(), 1u);
    // The player's own "1004" has not fallen, so this must change nothing for the opponents, whose
    // "1004" has.
    Roster().RespawnDiedHeroInstantly(true, "1004", 1);
    EXPECT_EQ(Roster().EnemyModels().size(), 1u) << "not the heroes' own";
    // The last argument is the share of health he returns with: from a maximum of 400 he would
    // have 100.
    Roster().RespawnDiedHeroInstantly(false, "1004", 0.25f);
    ASSERT_EQ(Roster().EnemyModels().size(), 2u);
    auto& back = *Roster().EnemyModels().back();
    EXPECT_NEAR(back.CurrentHp() / opponent->MaxHp(), 0.25f, 0.001f);
    // The hero "1001" is still among the fallen, as neither call was for him.
    EXPECT_EQ(Roster().GetSkillHeroModelsDied(true).size(), 1u);
}

TEST_F(TrialRosterTest, TheLastEnemiesOfAFloorArePointedAt)
{
    Start("DungeonEntitiesManager");
    std::string pointed;
    auto listening = Messenger::Subscribe<ObjectWarningUpdatedMessage>(
        [&](auto& message)
        { pointed += message.IsShown ? message.ObjectEntityModel->IsDead() ? "dead " : "alive " : "none"; });
    std::vector<std::shared_ptr<EnemyModel>> enemies;
    for (int i = 0; i < 6; i++)
        enemies.push_back(Enemy({.id = "2001", .position = {10, float(i)}}));
    for (auto& enemy : enemies)
        Kill(enemy);
    // Six deaths give five messages. This fits silence with five enemies left, a pointer to a
    // living one with four, three, two and one left, and "none" after the last.
    EXPECT_EQ(pointed, "alive alive alive alive none");
}

// Rewards

TEST_F(RosterTest, PlayersFarFromAZonesLevelGainLessExperience)
{
    // Up to five levels above the player costs nothing, and the sixth takes a tenth. Below the
    // player each level takes a tenth, so three levels turn 100 into 70 and ten leave 0. Zones of
    // level 0 or less pay in full. Halves go to the even number: 15 gives 13.5 and so 14, 25 gives
    // 22.5 and so 22.
    struct
    {
        int32_t player, zone;
        int64_t experience, learnt;
    } const cases[] = {{20, 20, 100, 100}, {20, 25, 100, 100}, {20, 26, 100, 90},  {20, 17, 100, 70}, {20, 10, 100, 0},
                       {20, 1, 100, 0},    {20, 0, 100, 100},  {20, -1, 100, 100}, {20, 19, 15, 14},  {20, 19, 25, 22}};
    player.SetPlayerLevel(20);
    for (auto& c : cases)
        EXPECT_EQ(GameResourceManager::CalculatorExpResource({ResourceType::PlayerExp, 0, c.experience}, c.zone)
                      .resourceNumber,
                  c.learnt)
            << c.experience << " in a zone of level " << c.zone;
}

TEST_F(RosterTest, WhatAnEnemyLeavesIsThePlayersOnceItHasLanded)
{
    Hero("1001");
    // Level and zone level differ on purpose: the item found below must have the enemy's level, 5.
    // A drop rate of 1 makes the item certain.
    auto wolf = Enemy({.id = "2002", .level = 5, .position = {-5, 0}, .zoneLevel = 1, .dropEquipmentRate = 1});
    int64_t food = player.GetResource(ResourceType::Food), exp = player.GetResource(ResourceType::PlayerExp);
    Kill(wolf);
    // Nothing is paid at the moment of death; the food arrives only after the drop has had time to
    // land.
    EXPECT_EQ(player.GetResource(ResourceType::Food), food);
    Seconds(2);
    EXPECT_EQ(player.GetResource(ResourceType::Food), food + wolf->diedResourcesData.front().resourceNumber);
    EXPECT_EQ(player.GetResource(ResourceType::PlayerExp), exp + wolf->expResourcesData.resourceNumber);
    ASSERT_EQ(player.EquipmentItems().size(), 1u);
    EXPECT_EQ(player.EquipmentItems().front()->Level, 5);
}

// Each drop says what arrived, also when another one fills the stores while it falls.
TEST_F(RosterTest, DropsThatFallTogetherPromiseNoMoreThanTheStoresHold)
{
    Hero("1001");
    // Leaves room for 8 wood. One drop promises 6 and the other the remaining 2; a second "+6"
    // would promise 12.
    player.SetResource(ResourceType::Wood, 0, player.GetResourceCapacity() - 8);
    for (float x : {2.0f, 5.0f})
        Wait(Roster().CreateObjectAsync("4001", ObjectType::Tree, {x, 0}, false, {}));
    for (auto* tree : World::FindAll<ObjectEntity>())
        tree->GetHit({.damageSource = DamageSource::FromInteraction, .damage = 1000}, {1, 0});
    std::multiset<std::string> said;
    // Runs again after each frame, so it starts from an empty set; otherwise one drop seen twice
    // would count as two. A text counts only once it has grown beyond scale zero. The multiset
    // keeps equal texts apart.
    auto hasSaid = [&]
    {
        said.clear();
        for (auto* drop : World::FindAll<RewardResourceVisual>())
            if (drop->_rewardNumberText->Object().LocalScale().x > 0)
                said.insert(drop->_rewardNumberText->Text());
        return said.size() == 2;
    };
    ASSERT_TRUE(Until(hasSaid));
    EXPECT_EQ(said, (std::multiset<std::string>{"+2", "+6"}));
}

// Her first skill recharges with each blow at somebody who fights back.
TEST_F(RosterTest, FellingTreesReadiesNoSkill)
{
    auto archer = Hero("1005");
    auto& skill = *archer->SkillModels().front();
    for (int tree = 0; tree < 8; tree++)
    {
        Wait(Roster().CreateObjectAsync("4001", ObjectType::Tree, {1, 0}, false, {}));
        auto& standing = *World::Find<ObjectEntity>();
        // Leaves the tree with 1 health, so that the archer's next blow fells it.
        standing.GetHit({.damageSource = DamageSource::FromInteraction, .damage = standing.Model().CurrentHp() - 1},
                        {1, 0});
        archer->currentTargetedTarget = standing;
        archer->UpdateState(CharacterState::Attack);
        // The tree must be gone before the next turn, because World::Find is expected to give the
        // new one.
        ASSERT_TRUE(Until([] { return !World::Find<ObjectEntity>(); }));
        Seconds(1);
    }
    EXPECT_FALSE(skill.IsReady(false));
}

TEST_F(RosterTest, ItemsDropAsTheTablesSay)
{
    EXPECT_FALSE(GameResourceManager::CreateNewEquipmentData(0));
    std::map<int32_t, std::set<int32_t>> levels;
    std::set<EquipmentType> types;
    for (int i = 0; i < 400; i++)
    {
        // Odd turns draw from zone 12 and even ones from zone 50, 200 items each.
        int32_t zone = i % 2 ? 12 : 50;
        auto item = *GameResourceManager::CreateNewEquipmentData(zone);
        levels[zone].insert(item.Level);
        types.insert(item.EquipmentType);
        EXPECT_EQ(item.IsNeedIdentify, item.EquipmentRarity == RarityType::Legend);
        // The rarity's own number is the count of extra options, so the order of that enum
        // matters.
        EXPECT_EQ(item.subOpts.size(), size_t(item.EquipmentRarity)) << "one more for each rarity";
        std::set<int32_t> options;
        for (auto& subOpt : item.subOpts)
            options.insert(subOpt.id);
        // The set drops repeated ids, so equal sizes mean that no item has the same option twice.
        EXPECT_EQ(options.size(), item.subOpts.size());
        EXPECT_GT(item.EquipmentStat.value, 0);
    }
    // Zone 12 lies between two item levels and must yield both 10 and 15, while zone 50 yields
    // only its own. The test relies on 200 draws being enough to meet both levels, and all 400 to
    // meet six types.
    EXPECT_EQ(levels, (std::map<int32_t, std::set<int32_t>>{{12, {10, 15}}, {50, {50}}}));
    EXPECT_EQ(types.size(), 6u);
    EXPECT_FALSE(types.contains(EquipmentType::Ring));
}
