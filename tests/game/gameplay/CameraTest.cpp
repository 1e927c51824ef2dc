/*
 * Checks where the camera looks, how much it shows and how fast it moves while a team walks,
 * fights and pays for gates. Many tests create an enemy at a chosen place, let frames pass and
 * compare the visible area with the heroes and the enemy; others call CameraManager or
 * CameraSequences directly. One fixture remembers the view at rest on a small meadow, the other
 * has 40 by 40 cells for long walks. Enemies come from tasks, so the tests play frames until a
 * task is done before they take its result.
 */
#include "engine/drawing/Camera.h"
#include "engine/drawing/Graphics.h"
#include "game/entities/EnemyEntity.h"
#include "game/entities/MarkedGround.h"
#include "game/entities/RewardVisuals.h"
#include "game/gameplay/CameraSequences.h"

#include "tests/game/gameplay/TeamPlay.h"

namespace
{
// The fields are built in the order of their declaration: play must come first because the camera
// is looked up in its scene, and camera must come before view, which reads its position. So view
// is where the camera rested before the test did anything.
struct CameraTest : testing::Test
{
    TeamPlay play{"gggggggggggggggg gggggggggggggggg gggggggggggggggg gggggggggggggggg gggggggggggggggg"};
    Camera& camera = play.Get<Camera>();
    CameraSequences& sequences = CameraSequences::Instance();
    const Vec2 gate{24, 6}, view = camera.Object().Position();

    // Being at the right place is not enough, as a camera that is still locked could stand there
    // too. So the team walks to the right for a second at the end, and the camera must have
    // followed to within 4 of its centre.
    void ExpectBackAtTheTeam()
    {
        EXPECT_EQ(Time::Scale(), 1);
        EXPECT_LT(Distance(camera.Object().Position(), view), 0.1f);
        EXPECT_EQ(camera.size, 5.5f);
        play.Steer(0, 1);
        EXPECT_LT(Distance(camera.Object().Position(), play.Centre()), 4);
    }
};

// The team walks over meadows without an end.
struct CameraOnTheWay : testing::Test
{
    // Builds 40 rows of 40 cells in the same form as the short maps, with a space after each row.
    // It is static because play needs the text while the fixture itself is still being built.
    static std::string Meadow()
    {
        std::string rows;
        for (int row = 0; row < 40; row++)
            rows += std::string(40, 'g') + " ";
        return rows;
    }
    TeamPlay play{Meadow(), {40, 40}};
    Camera& camera = play.Get<Camera>();
};

// The text is taken by value, so that the coroutine keeps its own copy over the wait; the list is
// only pointed to and must outlive the task. The note is written before the wait, so the list
// shows the order in which the steps began. The wait is unscaled because a sequence stops the
// game's time while it lifts a gate.
Task<> Note(std::vector<std::string>* notes, std::string note)
{
    notes->push_back(note);
    co_await DelayUnscaled(100);
}
}

TEST_F(CameraTest, MovesOfASequenceGoByRealTime)
{
    auto& manager = CameraManager::Instance();
    Vec2 start = camera.Object().Position();
    // With the game's time stopped, a movement that went by scaled time would never get on. Every
    // change seen below must therefore come from real time.
    Time::SetScale(0);
    // The last size is asked for twice: a zoom to the size the camera already has must leave it
    // there.
    for (auto [type, size] : {std::pair(OrthographicType::ZoomIn, 4.4f),
                              {OrthographicType::ZoomOutDeep, 7.7f},
                              {OrthographicType::Normal, 5.5f},
                              {OrthographicType::Normal, 5.5f}})
    {
        manager.ZoomToAsync(type).Forget();
        play.Seconds(1);
        EXPECT_FLOAT_EQ(camera.size, size);
    }
    // While it shakes, the camera must be off its place, but by no more than 0.5 on either axis. A
    // second later it must be back exactly, since a remainder would add up with each shake.
    manager.ShakeAsync(ShakeType::Normal).Forget();
    play.Seconds(0.2f);
    Vec2 shaken = camera.Object().Position() - start;
    EXPECT_TRUE(shaken != Vec2{} && std::max(std::abs(shaken.x), std::abs(shaken.y)) <= 0.5f);
    play.Seconds(1);
    EXPECT_EQ(camera.Object().Position(), start);
    // After 0.4 seconds the camera is only on its way, which shows that it glides instead of
    // jumping. After 1.4 seconds it must be there exactly.
    manager.MoveToAsync(gate).Forget();
    play.Seconds(0.4f);
    EXPECT_GT(camera.Object().Position().x, start.x);
    play.Seconds(1);
    EXPECT_EQ(camera.Object().Position(), gate);
    Time::SetScale(1);
}

TEST_F(CameraTest, NothingBeyondTheLandIsShown)
{
    auto& rig = play.Get<CameraRig>();
    // The land begins exactly at the lower left corner of the present view, so there is nothing to
    // spare on these two sides. Above and to the right there are 100 units, so only that corner
    // can be the limit.
    rig.from = camera.VisibleArea().min;
    rig.to = rig.from + Vec2{100, 100};
    auto isLand = [&] { return Distance(camera.VisibleArea().min, rig.from) < 0.01f; };
    Time::SetScale(0);
    // A larger picture around the same centre would reach past the corner, so the camera has to
    // move up and right while it zooms out.
    CameraManager::Instance().ZoomToAsync(OrthographicType::ZoomOut).Forget();
    play.Seconds(1);
    EXPECT_TRUE(isLand());
    // The corner itself is asked for as the centre. Without the limit, three quarters of the
    // picture would lie beyond the land; with it, the view's corner stays on the land's corner.
    CameraManager::Instance().MoveToAsync(rig.from).Forget();
    play.Seconds(1.5f);
    EXPECT_TRUE(isLand());
    Time::SetScale(1);
}

// The picture moves for a boss who can be shown. For one who would stay out of sight anyway, the team is not pushed to
// the edge.
TEST_F(CameraTest, ABossWhoIsNearHasRoom)
{
    // Each case holds the height of the boss above the team and the least and greatest distance
    // the picture may move. At 10 it has to stay within 0.1; at 5.5 it moves by 2 to 4.
    for (auto [above, least, most] : {std::tuple{10.0f, 0.0f, 0.1f}, {5.5f, 2.0f, 4.0f}})
    {
        // Measured anew for each case, because the first boss is still there when the second one
        // comes.
        float before = camera.Object().Position().y;
        auto arrival = EntitiesManager::Instance().CreateEnemyAsync(
            {.id = "3005", .position = play.Centre() + Vec2{0, above}, .detectedSqrRange = 0}, {});
        ASSERT_TRUE(play.Until([&] { return arrival.IsDone(); }));
        play.Seconds(1.5f);
        float aside = camera.Object().Position().y - before;
        EXPECT_TRUE(aside >= least && aside <= most) << above << ": " << aside;
    }
}

// The picture shows the giant and the team, even while he only stands there.
TEST_F(CameraTest, TheHeadOfAGiantStaysInThePicture)
{
    auto arrival = EntitiesManager::Instance().CreateEnemyAsync(
        {.id = "3003", .position = play.Centre() + Vec2{0, 5}, .detectedSqrRange = 0}, {});
    // This has to be an ASSERT: await_resume below takes the result of the task, and there is none
    // before the task is done.
    ASSERT_TRUE(play.Until([&] { return arrival.IsDone(); }));
    play.Seconds(3);
    auto giant = arrival.await_resume();
    EXPECT_TRUE(camera.VisibleArea().Contains(giant->TopPosition()));
    for (auto* hero : play.Heroes())
        EXPECT_TRUE(camera.VisibleArea().Contains(hero->Position()));
}

// The boss comes from below, where he would hide all heroes.
TEST_F(CameraTest, ABossFightHasTheMiddleOfThePictureAndHidesNobody)
{
    auto arrival = EntitiesManager::Instance().CreateEnemyAsync(
        {.id = "3006", .level = 6, .position = play.Centre() - Vec2{0, 3}}, {});
    ASSERT_TRUE(play.Until([&] { return arrival.IsDone(); }));
    auto boss = arrival.await_resume();
    play.Seconds(5);
    // Hides the fixture's field of the same name: here the view during the fight is meant, after
    // the camera had five seconds to settle.
    Vec2 view = camera.Object().Position();
    // A negative growth shrinks the area, so the head must be at least 0.5 inside the edges.
    EXPECT_TRUE(camera.VisibleArea().Grown(-0.5f).Contains(boss->TopPosition()));
    EXPECT_LT(std::abs(boss->position.x - view.x), 3);
    // What lies lower on the map is in front. Heroes with a smaller y than the boss are therefore
    // not hidden by him, although he came from below them.
    for (auto* hero : play.Heroes())
        EXPECT_LT(hero->Position().y, boss->position.y);
    for (int frame = 0; frame < 120; frame++)  // the heroes flee from the boss, straight down
    {
        // One frame at a time, so that the picture is checked at every step of the two seconds and
        // not only at their end.
        play.Steer(270, 1.0f / 60);
        for (auto* hero : play.Heroes())
            EXPECT_TRUE(camera.VisibleArea().Grown(0.1f).Contains(hero->Position())) << frame;
    }
    for (auto* hero : play.Heroes())
        EXPECT_GT(hero->Position().y - camera.VisibleArea().min.y, 1.5f) << "he sees where he runs";
}

TEST_F(CameraTest, WhoOnlyStrollsAboutDoesNotMoveThePicture)
{
    Vec2 view = camera.Object().Position();
    // He stands 11 to the side of the team, and a range of 0 keeps him from noticing it.
    auto arrival = EntitiesManager::Instance().CreateEnemyAsync(
        {.id = "2001", .position = play.Centre() + Vec2{11, 0}, .detectedSqrRange = 0}, {});
    ASSERT_TRUE(play.Until([&] { return arrival.IsDone(); }));
    play.Seconds(2);
    EXPECT_LT(Distance(camera.Object().Position(), view), 0.1f);
}

// Cards, the stick, buttons and speech cover the picture's edges.
TEST_F(CameraTest, WhoAttacksComesOutFromBehindTheInterface)
{
    play.Seconds(1);
    // One attacker comes from the upper left at (-5, 2.5) and one from the lower right at (5,
    // -2.5), so both sides and both edges are tried.
    for (Vec2 side : {Vec2{-1, 1}, {1, -1}})
    {
        auto arrival = EntitiesManager::Instance().CreateEnemyAsync(
            {.id = "2012", .level = 30, .position = play.Centre() + Vec2{5 * side.x, 2.5f * side.y}}, {});
        ASSERT_TRUE(play.Until([&] { return arrival.IsDone(); }));
        auto foe = arrival.await_resume();
        play.Seconds(1.5f);
        // The strip of 1.7 along each edge counts as covered. An attacker has to stand inside what
        // is left, and no more than 5 to the side of its centre.
        Box free = camera.VisibleArea().Grown(-1.7f);
        EXPECT_TRUE(free.Contains(foe->position)) << side.x;
        EXPECT_LT(std::abs(foe->position.x - free.Centre().x), 5) << side.x;
        // The number is a share of the health, so 1 fells him. Otherwise he would still draw the
        // picture to his side while the next one is tested.
        foe->DeductHp(1);
        play.Seconds(1);
    }
}

TEST_F(CameraTest, WhoIsHiddenInTheFogDoesNotMoveThePicture)
{
    // The outline is relative to the team's centre and begins 3 above it, so a boss 5.5 above
    // stands well inside the fog. Without fog, the same boss at the same distance moves the
    // picture by at least 2, as ABossWhoIsNearHasRoom shows.
    play.Add("object fog\n    MapFog\n    FogLayer outline=((-20, 3), (20, 3), (20, 20), (-20, 20))\n")
        .SetPosition(play.Centre());
    Vec2 view = camera.Object().Position();
    auto arrival = EntitiesManager::Instance().CreateEnemyAsync(
        {.id = "3005", .position = play.Centre() + Vec2{0, 5.5f}, .detectedSqrRange = 0}, {});
    ASSERT_TRUE(play.Until([&] { return arrival.IsDone(); }));
    play.Seconds(1);
    EXPECT_LT(Distance(camera.Object().Position(), view), 0.1f);
}

TEST_F(CameraTest, ABossShowsHisHealthWhereHisHeadIsOutOfThePicture)
{
    auto arrival = EntitiesManager::Instance().CreateEnemyAsync({.id = "3012", .position = gate}, {});
    ASSERT_TRUE(play.Until([&] { return arrival.IsDone(); }));
    auto& bar = *arrival.await_resume()->body->Object().Find("bar");
    // Otherwise the rig would move the view by itself between the frames, and the three views
    // below would not be kept.
    play.Get<CameraRig>().SetEnabled(false);
    // These are distances of the view below the boss. At -2 the view is above him and the bar
    // keeps its own place, a local position of zero. At 2 and 4 his head is too high, so the bar
    // must have been shifted into the picture.
    for (float below : {-2.0f, 2.0f, 4.0f})
    {
        play.Get<CameraRig>().PlaceAt(gate - Vec2{0, below});
        play.Frames(2);
        EXPECT_TRUE(camera.VisibleArea().Contains(bar.Position() + Vec2{0, 0.4f})) << below;
        EXPECT_EQ(bar.LocalPosition() == Vec2{}, below < 0) << below;
    }
}

// The heroes run after an enemy, come back and are then led away. All of them stay in the picture, which never moves
// too fast.
TEST(Camera, AFightIsSeenAndThePictureNeverJumps)
{
    TeamPlay play("gggggggg gggggggg gggggggg gggggggg gggggggg gggggggg gggggggg gggggggg gggggggg gggggggg", {8, 4});
    auto& camera = play.Get<Camera>();
    auto arrival = EntitiesManager::Instance().CreateEnemyAsync(
        {.id = "2001", .level = 30, .position = {8, 13}, .detectedSqrRange = 0}, {});
    ASSERT_TRUE(play.Until([&] { return arrival.IsDone(); }));
    for (auto* hero : play.Heroes())
        hero->Hero().currentTargetedTarget = World::Find<EnemyEntity>();
    // Plays the given time frame by frame and checks each step. The way of one frame times 60 is
    // the speed in a second: a step of 0.1 is 6 and passes, one of 0.14 is 8.4 and fails. So goOn
    // has to advance by exactly one frame.
    auto look = [&](float seconds, auto&& goOn)
    {
        for (int frame = 0; frame < int(seconds * 60); frame++)
        {
            Vec2 before = camera.Object().Position();
            goOn();
            EXPECT_LT(Distance(camera.Object().Position(), before) * 60, 8) << frame;
            for (auto* hero : play.Heroes())
                EXPECT_TRUE(camera.VisibleArea().Contains(hero->Position())) << frame;
        }
    };
    look(3, [&] { play.Frames(); });
    EXPECT_GT(play.Centre().y, 9);  // the fight is up there
    for (auto* hero : play.Heroes())
        EXPECT_LT(hero->Position().y, camera.VisibleArea().Max().y - 3);  // no counter covers the heroes
    // The id is copied before he falls, because it is needed to bring him back when he may no
    // longer be among the heroes.
    std::string fallen = play.Heroes()[1]->Model().entityId;
    play.Heroes()[1]->Hero().DeductHp(1);
    play.Seconds(0.5f);
    EntitiesManager::Instance().RespawnDiedHeroInstantly(true, fallen, 1);
    play.Seconds(0.5f);
    // With the enemy gone, the heroes have no reason to stay up there and walk back from above 9
    // to below 6.
    arrival.await_resume()->DeductHp(1);
    look(6, [&] { play.Frames(); });  // they come back
    EXPECT_LT(play.Centre().y, 6);
    EXPECT_GT(play.Centre().y, camera.VisibleArea().min.y + 1.9f);  // above the buttons
    look(1, [&] { play.Steer(270, 1.0f / 60); });
}

TEST_F(CameraOnTheWay, NoCounterHidesTheHeadsOfThoseWhoComeBackFromAFight)
{
    auto arrival = EntitiesManager::Instance().CreateEnemyAsync(
        {.id = "2001", .level = 30, .position = play.Centre() - Vec2{0, 9}, .detectedSqrRange = 0}, {});
    ASSERT_TRUE(play.Until([&] { return arrival.IsDone(); }));
    for (auto* hero : play.Heroes())
        hero->Hero().currentTargetedTarget = World::Find<EnemyEntity>();
    play.Seconds(3);
    arrival.await_resume()->DeductHp(1);
    play.Seconds(6);
    // Canvas heights grow upwards, so the difference is the distance of a head from the upper
    // edge. The counters lie there, which is why merely being in the picture would not do.
    for (auto* hero : play.Heroes())
        EXPECT_GT(Graphics::CANVAS_HEIGHT - camera.WorldToCanvas(hero->Model().TopPosition()).y, 120);
}

TEST_F(CameraOnTheWay, ATeamThatIsSteeredStaysInTheMiddle)
{
    for (float degrees : {90, 0, 180, 270})
    {
        // Five seconds are enough for a camera that is too slow to fall behind by more than 1.
        // Each way is followed by one in another direction, so it has to turn as well.
        play.Steer(degrees, 5);
        EXPECT_LT(Distance(play.Centre(), camera.Object().Position()), 1) << degrees;
    }
}

// The team walks on until the boss's first mark shows.
TEST_F(CameraOnTheWay, ABossInTheNorthIsSeenWhenHeStrikes)
{
    // The range is a square: 900 is 30 times 30, so a boss 18 away lies within it from the start.
    auto arrival = EntitiesManager::Instance().CreateEnemyAsync(
        {.id = "3005", .level = 6, .position = play.Centre() + Vec2{0, 18}, .activatedSqrRange = 900}, {});
    ASSERT_TRUE(play.Until([&] { return arrival.IsDone(); }));
    auto boss = arrival.await_resume();
    // The walk ends with the first mark, or after 600 frames, which are 10 seconds. The ASSERT
    // behind it tells these two ends apart, since without a mark the view would prove nothing.
    for (int frame = 0; frame < 600 && MarkedGround::All().empty(); frame++)
        play.Steer(90, 1.0f / 60);
    ASSERT_FALSE(MarkedGround::All().empty());
    EXPECT_TRUE(camera.VisibleArea().Contains(boss->CenterPosition()));
}

TEST_F(CameraOnTheWay, ABossWhoAlreadyStrikesMakesHisEntranceWhenHeIsSeen)
{
    Vec2 place = play.Centre();
    auto& rig = play.Get<CameraRig>();
    // The team stays beside the boss and is attacked, while the view is held 20 below them. So he
    // strikes unseen, and his entrance must wait until the view comes to him.
    rig.SetEnabled(false);
    rig.PlaceAt(place - Vec2{0, 20});
    auto arrival = EntitiesManager::Instance().CreateEnemyAsync({.id = "3005", .position = place}, {});
    ASSERT_TRUE(play.Until([&] { return arrival.IsDone(); }));
    auto boss = arrival.await_resume();
    ASSERT_TRUE(play.Until([&] { return boss->State() == CharacterState::Attack; }));
    EXPECT_FALSE(World::FindObject("boss_entrance"));
    rig.PlaceAt(place);
    play.Frames(2);
    EXPECT_TRUE(World::FindObject("boss_entrance"));
}

// The others come behind him, so that the team's middle is still far away.
TEST_F(CameraOnTheWay, ABossIsSeenAsSoonAsTheLeaderMeetsHim)
{
    Vec2 place = play.Centre();
    auto arrival = EntitiesManager::Instance().CreateEnemyAsync(
        {.id = "3005", .position = place + Vec2{0, 5.5f}, .detectedSqrRange = 0}, {});
    ASSERT_TRUE(play.Until([&] { return arrival.IsDone(); }));
    auto& leader = EntitiesManager::Instance().MainHeroModel();
    for (int frame = 0; frame < 180; frame++)
    {
        // The places are set again in every frame, because the heroes would otherwise close up or
        // run to the boss. The leader stays 5.5 below him, the others 9.
        for (auto* hero : play.Heroes())
            hero->PlaceAt(&hero->Model() == leader.get() ? place : place - Vec2{0, 3.5f});
        play.Frames();
    }
    EXPECT_TRUE(camera.VisibleArea().Contains(arrival.await_resume()->CenterPosition()));
    for (auto* hero : play.Heroes())
        EXPECT_TRUE(camera.VisibleArea().Contains(hero->Position()));
}

// Two heroes are too far away for a picture of all.
TEST_F(CameraOnTheWay, ABossComesFirstWhenThereIsNoRoomForAll)
{
    auto& leader = *EntitiesManager::Instance().MainHeroModel();
    Vec2 place = leader.position;
    auto arrival =
        EntitiesManager::Instance().CreateEnemyAsync({.id = "3003", .level = 6, .position = place + Vec2{0, 3}}, {});
    ASSERT_TRUE(play.Until([&] { return arrival.IsDone(); }));
    auto giant = arrival.await_resume();
    for (int frame = 0; frame < 240; frame++)
    {
        // The order counts: the whole team is put 6 below, and only then is the leader taken back
        // to his place. The giant is 3 above the leader, so 9 lie between him and the others.
        play.PutAt(place - Vec2{0, 6});
        leader.position = place;
        giant->position = place + Vec2{0, 3};
        // Four seconds beside a giant could cost a hero his life, and with him the arrangement
        // that is tested.
        for (auto* hero : play.Heroes())
            hero->Hero().RestoreHp();
        play.Frames();
    }
    EXPECT_LT(camera.WorldToCanvas(giant->TopPosition()).y, Graphics::CanvasSize().y - 90);
}

// Archers stand far below the giant, and the counters cover the upper edge.
TEST_F(CameraOnTheWay, AGiantsHealthIsSeenBelowTheCountersAndSoIsTheTeam)
{
    for (const char* id : {"1005", "1014"})
    {
        auto arrival = EntitiesManager::Instance().CreateHeroAsync(id, 30, MovementStrategyType::GoToFormation,
                                                                   play.Centre() + Vec2{0.5f, 0.5f}, {});
        ASSERT_TRUE(play.Until([&] { return arrival.IsDone(); }));
    }
    auto arrival = EntitiesManager::Instance().CreateEnemyAsync(
        {.id = "3003", .level = 6, .position = play.Centre() + Vec2{0, 6}}, {});
    ASSERT_TRUE(play.Until([&] { return arrival.IsDone(); }));
    auto giant = arrival.await_resume();
    play.Seconds(4);
    for (int second = 0; second < 10; second++)
    {
        // The health bar is taken to be 0.35 above the head. It must stay more than 90 canvas
        // units below the upper edge.
        Vec2 bar = camera.WorldToCanvas(giant->TopPosition() + Vec2{0, 0.35f});
        EXPECT_LT(bar.y, Graphics::CanvasSize().y - 90) << second;
        for (auto* hero : play.Heroes())
        {
            hero->Hero().RestoreHp();
            EXPECT_TRUE(camera.VisibleArea().Contains(hero->Position())) << second;
        }
        play.Seconds(1);
    }
    giant->DeductHp(1);
    play.Seconds(3);
    // The picture may grow to hold the giant and the archers, but must be back at its normal size
    // three seconds after his fall.
    EXPECT_EQ(camera.size, 5.5f) << "he has fallen";
}

// The other heroes have moved on a little and stand still.
TEST_F(CameraTest, ALeaderWhoComesBackDoesNotMoveThePicture)
{
    auto& entities = EntitiesManager::Instance();
    std::string leader = entities.MainHeroModel()->entityId;
    entities.MainHeroModel()->DeductHp(1);
    for (auto* hero : play.Heroes())
        hero->PlaceAt(hero->Position() + Vec2{2, 0});
    // Taken after the heroes have been moved but before a frame is played. The comparison at the
    // end is exact, so neither the shifted team nor the returning leader may move the camera at
    // all.
    Vec2 view = camera.Object().Position();
    auto back = entities.CreateHeroAsync(leader, 10, MovementStrategyType::GoToFormation, play.Centre(), {});
    play.Until([&] { return back.IsDone(); });
    EXPECT_EQ(entities.MainHeroModel()->entityId, leader);
    EXPECT_EQ(camera.Object().Position(), view);
}

TEST_F(CameraTest, AFogGateIsPaidShownAndLifted)
{
    std::vector<std::string> notes;
    Vec2 seenAt;
    // The sequence calls this at the moment the gate is to be lifted, so the checks inside see the
    // camera at the gate, the time stopped and the picture zoomed in. Whatever it captures by
    // reference must live until then.
    auto lift = [&]
    {
        seenAt = camera.Object().Position();
        EXPECT_EQ(Time::Scale(), 0);
        EXPECT_FLOAT_EQ(camera.size, 4.4f);
        return Note(&notes, "lifted");
    };
    auto paying = sequences.PlayGateUnlockedAnimation(
        UnlockedGateType::Fog, {{ResourceType::Wood, 0, 3}, {ResourceType::Gold, 0, 12}}, gate, lift);
    play.Seconds(1);
    EXPECT_FALSE(paying.IsDone());
    EXPECT_GE(World::FindAll<RequiredResourceVisual>(true).size(), 5u);
    // The task may be done once the price is paid, so the lifting is waited for separately by its
    // note.
    EXPECT_TRUE(play.Until([&] { return paying.IsDone(); }, 2));
    EXPECT_TRUE(play.Until([&] { return !notes.empty(); }, 5));
    EXPECT_EQ(seenAt, gate);
    play.Seconds(5);
    ExpectBackAtTheTeam();
}

TEST_F(CameraTest, GatesOpenOneAfterTheOther)
{
    std::vector<std::string> notes;
    // Both are started in the same frame and nobody waits for them. The second one's first
    // callback must not run before the first gate is done, or the notes would begin with both
    // "before" lines. The name is captured by value, as the loop goes on before the callbacks run.
    for (const char* name : {"first", "second"})
        sequences
            .PlayGateUnlockedAnimation(
                UnlockedGateType::Building, {}, gate, [&notes, name] { return Note(&notes, name); },
                [&notes, name] { notes.push_back(std::string("before ") + name); })
            .Forget();
    play.Seconds(10);
    EXPECT_EQ(notes, (std::vector<std::string>{"before first", "first", "before second", "second"}));
    ExpectBackAtTheTeam();
}

TEST_F(CameraTest, ASequenceThatIsCutShortLeavesNothingBehind)
{
    // The callback throws in the middle of the sequence. The error must be reported once, and the
    // time, the zoom and the view must still be given back.
    sequences.PlayUpgradeMiningVisualCameraAnimationAsync(gate, 1, [] { throw std::runtime_error("no mine there"); })
        .Forget();
    play.Seconds(3);
    EXPECT_EQ(play.TakeErrors().size(), 1u);
    ExpectBackAtTheTeam();

    // Two locks without an unlock and a sequence that is only half done: loading a scene must let
    // the time run again in spite of them.
    sequences.LockViewRegion();
    sequences.LockViewRegion();
    sequences.PlayUpgradeMiningVisualCameraAnimationAsync(gate, 1, {}).Forget();
    play.Seconds(0.5f);
    EXPECT_EQ(Time::Scale(), 0);
    play.LoadScene("Land");
    play.Seconds(0.1f);
    EXPECT_EQ(Time::Scale(), 1);
}
