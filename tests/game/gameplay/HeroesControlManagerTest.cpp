/*
 * Plays short scenes of the real game, frame by frame, and checks how a team of heroes moves,
 * fights, rests and stays together. Each test builds a TeamPlay from a named scene or from rows of
 * ground letters, places enemies, trees or walls, then steers, lets go or waits, and afterwards
 * measures positions and targets. An angle of 0 leads east and 90 north, and the expected
 * distances rest on a pace of about four units a second. The managers that the tests reach through
 * Instance() share one game state, so the TeamPlay has to exist before they are used. Nothing
 * happens between two calls unless one of them lets time pass, and many checks depend on that.
 */
#include "engine/drawing/Camera.h"
#include "engine/drawing/Ground.h"
#include "game/core/GameActionMessages.h"
#include "game/core/GameActionType.h"
#include "game/core/GameManager.h"
#include "game/core/ScreenUtility.h"
#include "game/entities/EnemyEntity.h"
#include "game/gameplay/TeamMessages.h"
#include "game/gameplay/WorldMapTeam.h"
#include "game/player/HeroRecords.h"
#include "game/player/HeroesData.h"
#include "game/skills/SkillModel.h"

#include "tests/game/gameplay/TeamPlay.h"

#include <random>

namespace
{
// Ten rows of sixteen letters, with a space between rows. The compiler joins the two literals, so
// the space at the end of the first one matters: without it rows five and six would become one row
// of 32 letters.
constexpr const char* MEADOW = "gggggggggggggggg gggggggggggggggg gggggggggggggggg gggggggggggggggg gggggggggggggggg "
                               "gggggggggggggggg gggggggggggggggg gggggggggggggggg gggggggggggggggg gggggggggggggggg";
// Land with a brook from north to south.
constexpr const char* BROOK = "gggggggg~ggggggg gggggggg~ggggggg gggggggg~ggggggg gggggggg~ggggggg gggggggg~ggggggg "
                              "gggggggg~ggggggg gggggggg~ggggggg gggggggg~ggggggg gggggggg~ggggggg gggggggg~ggggggg";

// Brings one enemy into the game and returns its model, which the test can still ask after the
// enemy has died. The level of 30 is for tests that don't care about it; those that want a weaker
// foe pass a low one.
std::shared_ptr<EnemyModel> Enemy(TeamPlay& play, Vec2 at, int32_t level = 30, const char* id = "2001", float court = 0)
{
    // Creation is asynchronous, so the game has to run until the task is done. Only then may its
    // result be taken.
    auto arrival =
        EntitiesManager::Instance().CreateEnemyAsync({.id = id, .level = level, .position = at, .court = court}, {});
    play.Until([&] { return arrival.IsDone(); });
    return arrival.await_resume();
}
}

TEST(HeroesControlManager, TheStickLeadsTheTeamAndTheCamera)
{
    // The same expectations hold for one, three and seven heroes, so the size of a team may change
    // neither its pace nor how the camera follows.
    for (auto [scene, count] : {std::pair("WorldMap", 1u), {"WorldMap", 3u}, {"WorldMap", 7u}, {"TutorialMap", 1u}})
    {
        TeamPlay play(scene, count);
        // The loop goes over a copy, because a death may change the manager's own list in the
        // middle of it. DeductHp takes a share of the full health, so 1 kills.
        for (auto& foe : std::vector(EntitiesManager::Instance().EnemyModels()))
            foe->DeductHp(1);  // a fight would lead them away
        auto& camera = play.Get<Camera>().Object();
        Vec2 start = play.Centre();
        play.Steer(90, 1);
        // A second at four units a second, give or take 0.6. A team that gathered speed slowly
        // would stay below 3.4.
        EXPECT_NEAR(play.Centre().y - start.y, 4, 0.6f) << scene << count;  // full speed at once
        play.Steer(0, 0.5f);
        EXPECT_TRUE(play.Heroes()[0]->Hero().faceRight) << scene << count;
        EXPECT_LT(Distance(camera.Position(), play.Centre()), 3) << scene << count;

        play.Release();
        Vec2 rest = play.Centre(), view = camera.Position();
        EXPECT_LT(Distance(view, rest), 3) << scene << count;
        EXPECT_LT(play.Spread(), 3) << scene << count;
        play.Seconds(1);
        // A hero who finds something to do after the release may walk to it, so the limit of 1.5
        // units binds only a team without any target.
        bool isBusy =
            std::ranges::any_of(play.Heroes(), [](auto* hero) { return bool(hero->Hero().currentTargetedTarget); });
        EXPECT_TRUE(isBusy || Distance(play.Centre(), rest) < 1.5f) << scene << count;
        EXPECT_LT(Distance(camera.Position(), view), 0.5f) << scene << count;
        // Heroes who have come to rest must not stand inside one another. Comparing a hero with
        // himself would give a distance of 0, hence the first half of the condition.
        for (auto* one : play.Heroes())
            for (auto* other : play.Heroes())
                EXPECT_TRUE(one == other || Distance(one->Position(), other->Position()) > 0.4f) << scene << count;
    }
}

// Though the game is paused when they come, until the cover has lifted.
TEST(HeroesControlManager, ThePictureRestsUntilThePlayerSteersANewTeam)
{
    TeamPlay play("WorldMap", 1);
    auto& camera = play.Get<Camera>().Object();
    // Taken before the five join, so that a jump of the camera to the middle of the larger team
    // would show.
    Vec2 view = camera.Position();
    play.Invite(5);
    EXPECT_LT(Distance(camera.Position(), view), 0.1f);
}

// Else the sign of a gate disappears before the player's finger has come to it.
TEST(HeroesControlManager, ATeamStaysWhereThePlayerLetsGo)
{
    for (size_t count : {3u, 5u, 7u})
    {
        TeamPlay play(MEADOW, {16, 8});
        play.Invite(count);
        // Nine directions, from 0 to 320 degrees. Legs of equal length that turn by 40 degrees
        // close a ring, so the team ends about where it began and doesn't run off the meadow.
        for (float degrees = 0; degrees < 360; degrees += 40)
        {
            play.Steer(degrees, 0.8f);
            // The place is noted while the stick is still held. Two seconds later the team may be
            // at most a quarter of a unit away, so it may neither slide on nor draw back to form
            // up.
            Vec2 goal = play.Centre();
            play.Release(2);
            EXPECT_LT(Distance(play.Centre(), goal), 0.25f) << count << " " << degrees;
        }
    }
}

// Steers in many directions, a long time each.
TEST(HeroesControlManager, NobodyLeavesTheLandOrTheOthers)
{
    // A scene and the part of it where heroes may be. The second pair of the box is its size, not
    // its far corner: {36, 0} with {36, 72} reaches to (72, 72).
    struct Place
    {
        const char* scene;
        Box land;
    };
    for (auto& [scene, land] : {Place{"WorldMap", {{36, 0}, {36, 72}}}, Place{"TutorialMap", {{4, -2}, {28, 46}}}})
    {
        TeamPlay play(scene, 3);
        auto& ground = play.Get<Ground>();
        // The small margin forgives rounding when the camera's view ends exactly at the edge of
        // the ground.
        Box drawn = ground.Bounds().Grown(0.01f);
        float north = 0;
        for (float way : {90, 90, 0, 90, 180, 250, 180, 80, 0, 300, 340, 90, 200, 270, 180, 270, 0, 270, 180})
        {
            play.Steer(way, 8);
            for (auto* hero : play.Heroes())
            {
                Vec2 at = hero->Position();
                // Kinds of ground can blend at one point, so a hero may touch the edge of these
                // three as long as they make up less than half of it.
                EXPECT_TRUE(land.Contains(at) && ground.ShareOf("~f.", at) < 0.5f) << scene << at.x << " " << at.y;
            }
            EXPECT_LT(play.Spread(), 4) << scene << way;
            Box seen = play.Get<Camera>().VisibleArea();
            EXPECT_TRUE(drawn.Contains(seen.min) && drawn.Contains(seen.Max())) << scene;
            // The highest point of the whole walk counts, since later directions lead south again
            // and the last position would prove nothing.
            north = std::max(north, play.Centre().y);
        }
        // The middle is at y = 36 in the first scene and at -2 + 46 / 2 = 21 in the second. This
        // also keeps the test from passing with a team that never got away from its start.
        EXPECT_GT(north, land.Centre().y) << scene;  // the way north is open
    }
}

TEST(HeroesControlManager, NobodyWalksThroughAHouse)
{
    TeamPlay play("WorldMap", 3);
    for (const char* house : {"Pub", "StorageFirst", "GuardianStatue"})
    {
        // Just south of the house, so that the first steps north press the team against its front.
        play.PutAt(play.Find(house).Position() - Vec2{0, 1.5f});
        play.Steer(270, 0.5f);  // the camera follows, and the chunk there is shown
        auto* walls = play.Find(house).GetInChildren<Collider2D>();
        ASSERT_TRUE(walls) << house;
        // First straight at the wall, then aslant to both sides, where a hero could slip in at a
        // corner, and at last back south.
        for (float way : {90, 90, 90, 45, 45, 135, 135, 270, 270, 270})
        {
            play.Steer(way, 0.4f);
            for (auto* hero : play.Heroes())
                EXPECT_FALSE(walls->Contains(hero->Position())) << house;
        }
        EXPECT_LT(play.Spread(), 4) << house;
    }
}

// The hero starts to move beside the corner, as on the edge of a camp.
TEST(HeroesControlManager, NobodyHaltsAtACorner)
{
    // The wall covers x from 10 to 14 and y from 7 to 9. The hero stands 0.3 left of it and half a
    // unit below its upper corner, so a course of 30 degrees runs into the side and he has to
    // slide up and over.
    TeamPlay play(MEADOW, {6, 8}, "object wall layer=Walls at=(12, 8)\n    BoxCollider2D size=(4, 2)\n");
    // Heroes() is asked again in each round because every removal shortens it. Taking from the
    // back keeps the first hero.
    while (play.Heroes().size() > 1)
        EntitiesManager::Instance().RemoveEntity(*play.Heroes().back());
    play.PutAt({9.7f, 8.5f});
    play.Steer(30, 0.1f);
    // Setting the strategy in the middle of the steering makes him begin his movement anew right
    // at the corner.
    play.Heroes()[0]->Hero().SetForceMovementStrategyType(MovementStrategyType::Follow);
    play.Steer(30, 0.35f);
    EXPECT_GT(play.Centre().y, 9.2f);
}

// The ground behind a thin wall may be nearer than the ground before it.
TEST(HeroesControlManager, WhoIsSteeredAslantIntoAFogGoesAlongIt)
{
    for (size_t count : {1u, 3u})
        for (float angle : {120.0f, 60.0f})
        {
            // The wall fills y from 11.5 to 12.5 and is far wider than the walk, so nobody gets
            // round its end. The 1.5 seconds north would lead from y = 8 to 14, which means that
            // the team already presses against it when the course turns.
            TeamPlay play(MEADOW, {16, 8}, "object wall layer=Walls at=(16, 12)\n    BoxCollider2D size=(40, 1)\n");
            while (play.Heroes().size() > count)
                EntitiesManager::Instance().RemoveEntity(*play.Heroes().back());
            play.Steer(90, 1.5f);
            float from = play.Centre().x;
            play.Steer(angle, 2);
            // The sign turns the way west at 120 degrees into a positive number. Unhindered, the
            // team would go 2 * 4 * cos 60 = 4 units sideways; one is enough to show that it
            // glides along.
            EXPECT_GT((play.Centre().x - from) * (angle < 90 ? 1 : -1), 1) << count << " at " << angle;
            EXPECT_LT(play.Centre().y, 11.5f);
        }
}

TEST(HeroesControlManager, NobodyTremblesInACorner)
{
    for (float thickness : {0.2f, 1.0f})
        for (float angle : {30.0f, 75.0f})
        {
            // The rock overlaps the fog, and together they form a corner that narrows to the east.
            // With a thickness of 1 the fog begins at y = 11.5 and the rock's centre is at (18,
            // 11).
            TeamPlay play(MEADOW, {16, 8},
                          fmt::format("object fog layer=Walls at=(16, 12)\n    BoxCollider2D size=(40, {})\n"
                                      "object rock layer=Walls at=(18, {})\n    CircleCollider2D radius=1.5\n",
                                      thickness, 12 - thickness));
            while (play.Heroes().size() > 1)
                EntitiesManager::Instance().RemoveEntity(*play.Heroes().back());
            // Long enough to reach the corner and come to rest there with the stick still held.
            play.Steer(angle, 6);
            Vec2 place = play.Centre();
            for (int frame = 0; frame < 10; frame++)
            {
                play.Frames();
                // Each frame is compared with the same place, not with the frame before, so slow
                // creeping fails as well as trembling.
                EXPECT_LT(Distance(play.Centre(), place), 0.005f) << thickness << " at " << angle;
            }
        }
}

// In a crowd that presses round a corner. His prey stands still, so nothing else makes him look for another way.
TEST(HeroesControlManager, AnEnemyWhoIsPushedBehindAWallComesAllTheSame)
{
    TeamPlay play(MEADOW, {16, 8}, "object wall layer=Walls at=(16, 12)\n    BoxCollider2D size=(4, 1)\n");
    while (play.Heroes().size() > 1)
        EntitiesManager::Instance().RemoveEntity(*play.Heroes().back());
    auto enemy = Enemy(play, {20, 12});
    // Time for him to choose his prey and set out from the open side, before he is moved behind
    // the wall.
    play.Seconds(0.2f);
    enemy->position = {play.Centre().x, 13};
    EXPECT_TRUE(play.Until([&] { return Distance(enemy->position, play.Centre()) < 2; }, 5));
}

TEST(HeroesControlManager, AHeroWhoGetsPastAWallTakesTheOthersAlong)
{
    // The wall covers x from 11 to 13 and y from 7 to 17, so the only short way past it is at its
    // southern end.
    TeamPlay play(MEADOW, {6, 8}, "object wall layer=Walls at=(12, 12)\n    BoxCollider2D size=(2, 10)\n");
    float height = 6;
    // exchange hands out the old height and stores the next: 6, 9 and 12. The first hero is below
    // the wall and walks on freely, while the others stand 0.4 before it. A course of 10 degrees
    // alone would push them north, away from the opening.
    for (auto* hero : play.Heroes())
        hero->PlaceAt({10.6f, std::exchange(height, height + 3)});
    play.Steer(10, 2.5f);
    EXPECT_GT(play.Centre().x, 15);
    EXPECT_LT(play.Spread(), 3);
}

// Seven heroes crowd between a house and a fence, at few frames a second.
TEST(HeroesControlManager, NobodyIsHeldUpAtAWall)
{
    // Frames a second, with the seed for the directions. Both are fixed so that a failure can be
    // repeated.
    for (auto [pictures, seed] : {std::pair(10, 2u), {20, 7u}})
    {
        TeamPlay play("WorldMap", 7);
        std::mt19937 dice(seed);
        float most = 0;
        for (int i = 0; i < 24; i++)
        {
            // The short call only sets a new direction; the frames below then keep to it for three
            // seconds. The generator's numbers are laid down by the standard, and a plain
            // remainder, unlike a distribution, gives the same angles with every library.
            play.Steer(float(dice() % 360), 0.02f);
            for (int picture = 0; picture < 3 * pictures; picture++)
            {
                Application::RunFrame(1.0 / pictures);
                // Measured after every long frame, since a hero who was held up for a while may
                // have caught up again by the end.
                most = std::max(most, play.Spread());
            }
        }
        EXPECT_LT(most, 8) << pictures;
    }
}

TEST(HeroesControlManager, TheyFightWhatIsNearUntilTheyAreLedAway)
{
    TeamPlay play(MEADOW);
    play.Steer(0, 0.1f);
    auto enemy = Enemy(play, play.Centre() + Vec2{2.5f, 0});
    float before = enemy->CurrentHp();
    play.Release(2);
    EXPECT_LT(enemy->CurrentHp(), before);

    play.Steer(0, 0.1f);
    for (float passed = 0; passed < 1.5f; passed += 0.1f)
    {
        play.Steer(0, 0.1f);
        for (auto* hero : play.Heroes())
            EXPECT_EQ(hero->Hero().State(), CharacterState::Move);
    }
    // The enemy stood at about x = 11, so the team has gone past him and wasn't held by the fight.
    EXPECT_GT(play.Centre().x, 12.5f);
    EXPECT_LT(play.Spread(), 3);
}

TEST(HeroesControlManager, SomebodyWhoFightsMattersMoreThanATree)
{
    TeamPlay play(MEADOW);
    // Plants a tree and gives the team a second to notice it. The heroes may thus have chosen a
    // target by the time this returns.
    auto plant = [&](Vec2 at)
    {
        auto tree = EntitiesManager::Instance().CreateObjectAsync("4001", ObjectType::Tree, at, false, {});
        play.Until([&] { return tree.IsDone(); });
        play.Seconds(1);
    };
    plant({15, 8});
    EXPECT_LT(play.Spread(), 3) << "nobody goes far for a tree";
    plant({9.5f, 8});
    auto target = [&] { return play.Heroes()[0]->Hero().currentTargetedTarget.Get(); };
    ASSERT_TRUE(target() && target()->Model().IsObjectTree());
    auto* begun = target();
    // The new tree is nearer than any other could be, so only loyalty to the work already begun
    // can keep the old target.
    plant(play.Heroes()[0]->Position());
    EXPECT_EQ(target(), begun) << "who works finishes it";
    // He stands on the other side, farther off than the trees, and still has to win within 0.2
    // seconds.
    auto enemy = Enemy(play, {5.5f, 8});
    play.Seconds(0.2f);
    EXPECT_TRUE(target() && &target()->Model() == enemy.get());
}

TEST(HeroesControlManager, AHeroWhoCantShootGoesToTheEnemyThatShootsAtHim)
{
    TeamPlay play(MEADOW);
    while (play.Heroes().size() > 1)
        EntitiesManager::Instance().RemoveEntity(*play.Heroes().back());
    auto slinger = Enemy(play, play.Centre() + Vec2{6, 0}, 5, "2003");
    EXPECT_TRUE(play.Until([&] { return slinger->IsDead(); }, 15));
}

TEST(HeroesControlManager, AHeroWhoIsShotAtLeavesHisWork)
{
    TeamPlay play(MEADOW);
    while (play.Heroes().size() > 1)
        EntitiesManager::Instance().RemoveEntity(*play.Heroes().back());
    auto tree =
        EntitiesManager::Instance().CreateObjectAsync("4023", ObjectType::Tree, play.Centre() + Vec2{1, 0}, false, {});
    ASSERT_TRUE(play.Until([&] { return tree.IsDone(); }));
    play.Steer(0, 0.1f);
    play.Release();
    auto archer = Enemy(play, play.Centre() + Vec2{-4.4f, 0}, 1, "2012");
    play.Seconds(4);
    EXPECT_LT(archer->CurrentHp(), archer->MaxHp());
}

// The boss's flails reach farther than heroes notice enemies while they work.
TEST(HeroesControlManager, WoodcuttersAnswerABossWhoStrikesFromAfar)
{
    TeamPlay play(MEADOW);
    auto tree =
        EntitiesManager::Instance().CreateObjectAsync("4023", ObjectType::Tree, play.Centre() + Vec2{1, 0}, false, {});
    ASSERT_TRUE(play.Until([&] { return tree.IsDone(); }));
    // The heroes must be at work before the boss comes, or they would choose between him and the
    // tree from the start.
    play.Seconds(1);
    auto boss = Enemy(play, play.Centre() + Vec2{-5, 0}, 1, "3002");
    // The answer is due only once he has picked somebody. From then on the whole team has one
    // second, not just the one who was picked.
    ASSERT_TRUE(play.Until([&] { return bool(boss->currentAttackedTarget); }));
    play.Seconds(1);
    for (auto* hero : play.Heroes())
    {
        auto* target = hero->Hero().currentTargetedTarget.Get();
        EXPECT_TRUE(target && &target->Model() == boss.get()) << hero->Hero().entityId;
    }
}

// Heroes and enemies that stand in one spot must spread out.
TEST(HeroesControlManager, NoHeroIsHiddenBehindHisEnemy)
{
    TeamPlay play(MEADOW);
    std::vector<std::shared_ptr<EnemyModel>> bandits;
    // Puts a bandit a little to the left and below each hero, which is the very position that the
    // check at the end forbids: with an offset of (0.1, 0.5) the hero is 0.5 behind and only 0.1
    // aside. So they pass only by moving apart.
    for (auto* hero : play.Heroes())
        bandits.push_back(Enemy(play, hero->Position() - Vec2{0.1f, 0.5f}, 25, "2006"));
    play.Seconds(2);
    for (auto* hero : play.Heroes())
        for (auto& bandit : bandits)
            if (Vec2 behind = hero->Position() - bandit->position; behind.y > 0 && behind.y < 0.8f)
                EXPECT_GT(std::abs(behind.x), 0.5f) << hero->Hero().entityId;
}

TEST(HeroesControlManager, NobodyWatchesAFriendFight)
{
    TeamPlay play(MEADOW);
    Vec2 away = play.Centre() + Vec2{5.5f, 0};
    auto enemy = Enemy(play, away);
    // One hero is put beside the enemy, 5.5 units from his friends, who have to come after him
    // without being steered.
    play.Heroes().back()->PlaceAt(away);
    play.Seconds(3);
    for (auto* hero : play.Heroes())
    {
        auto* target = hero->Hero().currentTargetedTarget.Get();
        EXPECT_TRUE(target && &target->Model() == enemy.get()) << hero->Hero().entityId;
    }
}

// They come from one side, and the first ones stand in the way.
TEST(HeroesControlManager, NobodyWaitsBehindHisFriendsForLong)
{
    constexpr float WAY = 4;  // seconds that it may take
    TeamPlay play(MEADOW, {16, 8});
    // Three more heroes make six, enough for the first ones to block the way to a single foe.
    for (const char* id : {"1002", "1003", "1007"})
    {
        auto arrival =
            EntitiesManager::Instance().CreateHeroAsync(id, 10, MovementStrategyType::GoToFormation, play.Centre(), {});
        play.Until([&] { return arrival.IsDone(); });
    }
    play.Steer(0, 0.5f);
    play.Release(0);
    auto foe = Enemy(play, play.Centre() + Vec2{6, 0}, 1, "2005");
    // He has to outlive the fifteen seconds of the test, or the heroes would stand idle and the
    // times would mean nothing.
    foe->BuffStat(StatType::HealthPoint, 1e6f, StatModifyType::BaseBonus);
    std::map<HeroEntity*, double> lastBlows;
    for (int i = 0; i < 150; i++)
    {
        play.Seconds(0.1f);
        // try_emplace starts the clock when a hero is first seen and later leaves the stored time
        // alone. The reference leads into the map, so assigning to it updates the entry. Any state
        // but Move counts as being in action, so only walking without a break for four seconds
        // fails.
        for (auto* hero : play.Heroes())
            if (double& last = lastBlows.try_emplace(hero, Time::ScaledNow()).first->second;
                hero->Hero().State() != CharacterState::Move)
                last = Time::ScaledNow();
            else
                ASSERT_LT(Time::ScaledNow() - last, WAY) << hero->Hero().entityId;
    }
}

// A large team sees farther than a small one.
TEST(HeroesControlManager, WhoIsTheLastInAFightDoesNotTurnHisBackOnTheFoe)
{
    TeamPlay play(MEADOW, {16, 8});
    play.Invite(7);
    play.Steer(0, 0.3f);
    play.Release();
    Vec2 place = HeroesControlManager::Instance().HeroGroupCenterPoint() + Vec2{8.6f, 0};
    auto foe = Enemy(play, place, 1);
    foe->BuffStat(StatType::HealthPoint, 1e6f, StatModifyType::BaseBonus);
    for (auto* hero : play.Heroes())
        hero->PlaceAt(place - Vec2{1, 0});
    play.Seconds(1);
    // The dead leave Heroes(), which is what ends this loop. The first hero remains as the last
    // fighter.
    while (play.Heroes().size() > 1)
        play.Heroes().back()->Model().DeductHp(1);
    for (int i = 0; i < 20; i++)
    {
        play.Seconds(0.1f);
        // Checked every tenth of a second for two seconds, as a target that is dropped and found
        // again would go unnoticed at the end.
        ASSERT_TRUE(play.Heroes().front()->Hero().currentTargetedTarget) << i;
    }
}

// Alone he would be shot at from where nobody sees the archer.
TEST(HeroesControlManager, WhoComesBackInAFightJoinsTheOthersAfterwards)
{
    TeamPlay play(MEADOW, {16, 8});
    play.Steer(0, 0.3f);
    play.Release();
    Vec2 place = play.Centre() + Vec2{6, 0};
    auto foe = Enemy(play, place, 1);
    foe->BuffStat(StatType::HealthPoint, 1e6f, StatModifyType::BaseBonus);
    for (auto* hero : play.Heroes())
        hero->PlaceAt(place - Vec2{1, 0});
    play.Seconds(0.5f);
    // The id is copied because the hero's entity is not to be used after his death, while the
    // respawn still needs it.
    std::string fallen = play.Heroes().back()->Model().entityId;
    play.Heroes().back()->Model().DeductHp(1);
    EntitiesManager::Instance().RespawnDiedHeroInstantly(true, fallen, 1);
    play.Seconds(0.5f);
    // With his million health he can't be beaten in time, so he is taken away to end the fight.
    EntitiesManager::Instance().RemoveEntity(*foe->body);
    play.Seconds(4);
    EXPECT_EQ(play.Heroes().size(), 3u);
    EXPECT_LT(play.Spread(), 2);
}

TEST(HeroesControlManager, ArchersHelpAgainstEnemiesNearTheTeam)
{
    TeamPlay play(MEADOW);
    // The iterator is used again in the loop below. It stays valid there because only enemies are
    // added and the team's list doesn't change.
    auto archer = std::ranges::find_if(play.Heroes(), [](auto* hero) { return hero->Hero().IsRangedAttack(); });
    ASSERT_NE(archer, play.Heroes().end());
    // The first enemy is not removed when the second comes, so the archer must first reach for a
    // distant one and then turn to the nearer one within 0.2 seconds.
    for (Vec2 place : {Vec2{7, 0}, Vec2{-3, 0}})
    {
        auto enemy = Enemy(play, play.Centre() + place);
        play.Seconds(0.2f);
        auto* target = (*archer)->Hero().currentTargetedTarget.Get();
        EXPECT_TRUE(target && &target->Model() == enemy.get()) << place.x;
    }
}

TEST(HeroesControlManager, NobodyRunsAroundTheWaterForAFight)
{
    TeamPlay play(BROOK, {13, 8});
    // He is 5.5 units away, a distance that heroes do cover on open ground to help a friend. Here
    // the brook lies between, and it has no gap in any row.
    auto enemy = Enemy(play, {18.5f, 8});
    enemy->BuffStat(StatType::MoveSpeed, -1, StatModifyType::BaseMultiply);
    play.Seconds(3);
    EXPECT_LT(play.Spread(), 3);
    EXPECT_LT(play.Centre().x, 15);
}

// Arrows fly across it, but a tree is felled by hand.
TEST(HeroesControlManager, NoArcherWantsATreeBeyondTheWater)
{
    TeamPlay play(BROOK, {14, 8});
    auto tree = EntitiesManager::Instance().CreateObjectAsync("4001", ObjectType::Tree, {17.5f, 8}, false, {});
    ASSERT_TRUE(play.Until([&] { return tree.IsDone(); }));
    play.Seconds(1);
    for (auto* hero : play.Heroes())
        EXPECT_FALSE(hero->Hero().currentTargetedTarget.Get()) << hero->Hero().entityId;
}

TEST(HeroesControlManager, AHeroWhoIsCutOffComesBack)
{
    TeamPlay play(BROOK, {4, 8});
    auto& lost = *play.Heroes()[1];
    // Beyond the brook and 24 units from the team. He can't walk back, so the team has to get him
    // back in another way while it is steered.
    lost.PlaceAt({28, 10});
    play.Steer(90, 1);
    play.Steer(270, 2);
    EXPECT_LT(play.Spread(), 4);
}

// The hero who leads the way dies while the player still holds the stick.
TEST(HeroesControlManager, TheOthersGoOnWithoutTheFallen)
{
    TeamPlay play(MEADOW, {6, 8});
    play.Steer(0, 0.5f);
    auto ahead = HeroesControlManager::Instance().MovementBiasHeroModel;
    ahead->DeductHp(1);
    // The leader is asked for after the first death, so if the hero ahead was the leader, this is
    // his successor. Three heroes become two and then one in either case.
    if (auto leader = EntitiesManager::Instance().MainHeroModel(); play.Heroes().size() == 2)
        leader->DeductHp(1);
    // Measured after the deaths, because the centre shifts when heroes drop out of it.
    Vec2 start = play.Centre();
    play.Steer(0, 1);
    ASSERT_EQ(play.Heroes().size(), 1u);
    EXPECT_GT(play.Centre().x, start.x + 3);
}

TEST(HeroesControlManager, AStunnedLeaderHoldsThemUp)
{
    TeamPlay play(MEADOW, {6, 8});
    auto& leader = *EntitiesManager::Instance().MainHeroModel();
    int stops = 0;
    // The subscription lasts as long as this variable. It is declared after the counter that it
    // refers to, so it is gone before the counter is.
    auto listening = Messenger::Subscribe<HeroesControllingStatusUpdatedMessage>(
        [&](auto& message) { stops += message.HeroesControllingType == HeroesControllingType::DissolveToFormation; });
    play.Steer(0, 0.3f);
    leader.StartGetting(Stunned);
    Vec2 at = leader.position;
    play.Steer(0, 1);
    EXPECT_LT(Distance(leader.position, at), 0.3f);
    play.Release();
    // Stun and release together may announce the stop just once, though the stick was held for a
    // whole second in between.
    EXPECT_EQ(stops, 1);
    leader.StopGetting(Stunned);
    play.Steer(0, 1);
    EXPECT_GT(leader.position.x, at.x + 3);
}

// If the player never lets go of the stick, the team moves on when the game does.
TEST(HeroesControlManager, TheyStopWithTheGameAndGoOnWithIt)
{
    for (bool isHeld : {true, false})
    {
        TeamPlay play(MEADOW, {6, 8});
        play.Steer(0, 0.3f);
        GameManager::Instance().StopGameFlow();
        Vec2 at = play.Centre();
        play.Seconds(0.2f);
        EXPECT_LT(Distance(play.Centre(), at), 0.1f);
        // One team lets go during the pause and must stay where it is when the game continues; the
        // other has held on and must walk without a new push.
        if (!isHeld)
            play.Release(0.1f);
        GameManager::Instance().ContinueGameFlow();
        play.Seconds(1);
        EXPECT_EQ(Distance(play.Centre(), at) > 1.5f, isHeld);
    }
}

TEST(HeroesControlManager, TheyRestEachOnHisOwnAndLeaveTogether)
{
    TeamPlay play(MEADOW, {16, 8});
    auto& control = HeroesControlManager::Instance();
    int64_t battle = EntitiesManager::CurrentBattleIndex;
    Vec2 leader = EntitiesManager::Instance().MainHeroModel()->position;
    // Half a unit below the lower edge of the picture: his feet are outside, but he is tall enough
    // to be seen.
    Vec2 low{leader.x, Camera::Main()->VisibleArea().min.y - 0.5f};
    // The first round begins the rest and scatters two heroes; the second ends it and gathers
    // them. They have to be moved in between, since it is the end of the rest that fetches those
    // who are far away.
    for (bool isIn : {true, false})
    {
        control.SetInRestStation(isIn, false, "2_2_1", leader + Vec2{0, 3});
        for (auto* hero : play.Heroes())
            EXPECT_EQ(hero->Hero().GetMovementStrategyType() == MovementStrategyType::Spread, isIn);
        if (!isIn)
            continue;
        play.Heroes()[1]->PlaceAt({29, 16});  // strolls off the screen
        play.Heroes()[2]->PlaceAt(low);       // his head is still seen
    }
    // Coming and leaving together count as one new battle, not two.
    EXPECT_EQ(EntitiesManager::CurrentBattleIndex, battle + 1);
    Vec2 late = play.Heroes()[1]->Position();
    EXPECT_TRUE(ScreenUtility::IsPositionOffScreen(late));
    // He is brought nearer, but to a place still outside the picture, so that he walks in and
    // doesn't appear from nowhere.
    EXPECT_LT(Distance(late, leader), 9);
    EXPECT_EQ(play.Heroes()[2]->Position(), low) << "he vanishes before the player's eyes";
    play.Steer(180, 2);
    EXPECT_LT(play.Spread(), 4);
}

// The resting heroes stand in the leader's only way out.
TEST(HeroesControlManager, RestingHeroesMakeWayForTheLeaderAndNeverPushHim)
{
    // The walls leave a gap from x = 7.2 to 8.8 between y = 8.5 and 11.5, too narrow to walk
    // around the heroes who stand in it.
    TeamPlay play(MEADOW, {8, 8},
                  "object left layer=Walls at=(6.2, 10)\n    BoxCollider2D size=(2, 3)\n"
                  "object right layer=Walls at=(9.8, 10)\n    BoxCollider2D size=(2, 3)\n");
    HeroesControlManager::Instance().SetInRestStation(true, false, "", {});
    auto& leader = *EntitiesManager::Instance().MainHeroModel();
    float height = 9;
    // The height grows only for the others, as exchange isn't evaluated for the leader. He gets
    // (8, 8), they get (8, 9) and (8, 10), whatever their order.
    for (auto* hero : play.Heroes())
        hero->PlaceAt({8, &hero->Model() == &leader ? 8 : std::exchange(height, height + 1)});
    play.Seconds(1);
    // Exact on purpose: even the slightest push by a resting hero would fail.
    EXPECT_EQ(leader.position, Vec2(8, 8));
    play.Steer(90, 1.5f);
    // The gap ends at y = 11.5, so he has come all the way through.
    EXPECT_GT(leader.position.y, 12);
}

TEST(HeroesControlManager, TheyFightABossAndLetHisNeighboursBe)
{
    TeamPlay play(MEADOW);
    auto boss = Enemy(play, play.Centre() + Vec2{-4, 0}, 1, "3003", 8);
    play.Seconds(0.5f);
    auto neighbour = Enemy(play, play.Centre() + Vec2{1.5f, 0});
    // Steering breaks off the fight and leads towards the neighbour. When the heroes choose again,
    // he is nearer than the boss, and they still have to return to the boss.
    play.Steer(0, 0.2f);
    play.Release(0.5f);
    for (auto* hero : play.Heroes())
        EXPECT_EQ(hero->Model().currentTargetedTarget.Get(), boss->body.Get());
    EXPECT_EQ(neighbour->CurrentHp(), neighbour->MaxHp());
}

// Gates in a camp must work while an enemy is near.
TEST(HeroesControlManager, ATeamAtRestIsInNoFight)
{
    TeamPlay play(MEADOW);
    auto enemy = Enemy(play, play.Centre() + Vec2{3, 0});
    play.Seconds(0.5f);
    EXPECT_TRUE(WorldMapTeam::IsFighting());
    // No frame passes before the next check, so the rest has to end the fight at once and not at
    // the next look for targets.
    HeroesControlManager::Instance().SetInRestStation(true, false, "", {});
    EXPECT_FALSE(WorldMapTeam::IsFighting());
}

// He may have been stunned when the rest began, or have become the leader only then.
TEST(HeroesControlManager, WhoeverLeadsARestingTeamCanBeSteered)
{
    for (bool isNew : {false, true})
    {
        TeamPlay play(MEADOW);
        auto& first = *play.Heroes()[0];
        if (!isNew)
            first.GetAffected(first.Model(), {{StatusEffectType::Stun, 0, 1}}, {});
        HeroesControlManager::Instance().SetInRestStation(true, false, "", {});
        play.Seconds(3);
        // He dies during the rest, so his successor takes over a team that already rests and never
        // went through the start of it as leader.
        if (isNew)
            first.Model().DeductHp(1);
        auto leader = EntitiesManager::Instance().MainHeroModel();
        Vec2 from = leader->position;
        play.Steer(0, 1);
        EXPECT_GT(leader->position.x - from.x, 2) << isNew;
    }
}

TEST(HeroesControlManager, TheyStandOnTheNextFloorsPoints)
{
    TeamPlay play(MEADOW);
    auto& control = HeroesControlManager::Instance();
    // One point more than there are heroes. Each point is struck off when a hero is found on it,
    // so two heroes on the same one would fail.
    std::vector<Vec2> points{{20, 4}, {22, 4}, {24, 4}, {26, 4}};
    control.HandleHeroesPreMoveToNextFloor();
    play.Steer(90, 0.5f);
    // Between the two calls the stick has no effect. Half a second of walking would have led two
    // units away.
    EXPECT_LT(Distance(play.Centre(), {8, 8}), 1.5f);
    play.Release(0.1f);
    // The task isn't awaited and no frame follows, so the heroes must stand on their points as
    // soon as the call returns.
    control.HandleHeroesAfterMoveToNextFloorAsync(points).Forget();
    for (auto* hero : play.Heroes())
    {
        auto taken = std::ranges::find(points, hero->Position());
        ASSERT_NE(taken, points.end());
        points.erase(taken);
    }
    play.Steer(90, 1);
    EXPECT_GT(play.Centre().y, 6);
}

// They went on to a foe, and a fog closed behind them.
TEST(HeroesControlManager, WhoeverIsCutOffFightsOnWhereHeIs)
{
    TeamPlay play(BROOK, {5, 8});
    play.Release();
    // The team stopped at x = 5, and now all its heroes are across the water from there. They must
    // not give up the fight in order to go back.
    for (auto* hero : play.Heroes())
        hero->PlaceAt({21, 8});
    auto archer = Enemy(play, {25, 8}, 1, "2012");
    EXPECT_TRUE(play.Until([&] { return archer->IsDead(); }, 15));
}

// Nobody goes back to where the team stood before, neither who was stunned when it stopped nor who has come to a new
// floor.
TEST(HeroesControlManager, AfterAFightTheyStandWhereTheTeamIs)
{
    // 0 and 1 are the places in the team of the hero who is stunned; -1 stands for the change of
    // floor.
    for (int stunned : {0, 1, -1})
    {
        TeamPlay play(MEADOW, {5, 8});
        // Letting go here gives the team a resting place at x = 5, the wrong one to return to
        // later.
        play.Release();
        if (stunned >= 0)
        {
            // Four seconds lead from x = 5 to about 21, and the new floor's points are at 20 and
            // 21. The limit of 18 at the end thus fits both cases and is far from the old place.
            play.Steer(0, 4);
            auto& hero = *play.Heroes()[size_t(stunned)];
            hero.GetAffected(hero.Model(), {{StatusEffectType::Stun, 0, 1}}, {});
        }
        else
        {
            auto& control = HeroesControlManager::Instance();
            control.HandleHeroesPreMoveToNextFloor();
            control.HandleHeroesAfterMoveToNextFloorAsync({{20, 8}, {21, 8}, {20, 9}}).Forget();
        }
        auto enemy = Enemy(play, play.Centre() + Vec2{3, 0}, 1);
        play.Release();
        ASSERT_TRUE(play.Until([&] { return enemy->IsDead(); }));
        // Time enough for a hero who is drawn back to the old place to show it.
        play.Seconds(5);
        for (auto* hero : play.Heroes())
            EXPECT_GT(hero->Position().x, 18) << stunned << " " << hero->Model().entityId;
    }
}

TEST(HeroesControlManager, AnUpgradedHeroIsStrongerAtOnce)
{
    TeamPlay play("WorldMap", 1);
    auto& hero = play.Heroes()[0]->Hero();
    float before = hero.GetTotalStatValue(StatType::AttackDamage), health = hero.MaxHp();
    hero.DeductHp(0.5f);
    // Only the stored record changes here. The living hero learns of it through the message below,
    // within two seconds.
    DataManager::Local<HeroesData>().HeroFragments()[0]->level = 20;
    Messenger::Publish(GameActionNotifiedMessage{GameActionType::UpgradeHero, hero.entityId, 1});
    EXPECT_TRUE(play.Until([&] { return hero.GetTotalStatValue(StatType::AttackDamage) > before; }, 2));
    EXPECT_GT(hero.MaxHp(), health);
    // The share of health stays the same while the maximum grows: 50 of 100 would become 75 of
    // 150, neither healed nor left at 50.
    EXPECT_NEAR(hero.CurrentHp() / hero.MaxHp(), 0.5f, 0.01f) << "no rest";
}

// Else a ring that is put on and taken off would ready every skill.
TEST(HeroesControlManager, ASkillGoesOnRechargingWhenTheHeroIsEquipped)
{
    TeamPlay play("WorldMap", 1);
    auto& hero = play.Heroes().front()->Model();
    hero.SkillModels().front()->BeginRecharge();
    // No item changes hands; the message alone makes the game treat the hero as newly equipped,
    // and the recharging begun above has to survive that.
    Messenger::Publish(GameActionNotifiedMessage{GameActionType::Equip, "", 1});
    play.Seconds(0.5f);
    EXPECT_FALSE(hero.SkillModels().front()->IsReady(false));
}
