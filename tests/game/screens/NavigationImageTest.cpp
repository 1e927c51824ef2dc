/*
 * Checks where the arrow that leads to a quest's place appears on the canvas, and when it has to
 * be away. A small play field holds the leader, the arrow and whatever is put in its way; the
 * camera is set by hand, a target is shown, and after some frames the arrow's holder is examined.
 * Since the arrow takes its time to move and to come back, the waiting times belong to what is
 * tested.
 */
#include "game/screens/map/NavigationImage.h"
#include "engine/drawing/Camera.h"
#include "engine/interface/RectTransform.h"
#include "game/ui/ScreenInteractionBlocker.h"

#include "tests/game/gameplay/TeamPlay.h"

namespace
{
struct NavigationImageTest : testing::Test
{
    // The members are set up in this order: the camera and the leader are taken from the play, so
    // it has to stand before them.
    TeamPlay play{"gggggggg gggggggg gggggggg gggggggg gggggggg"};
    Camera& camera = play.Get<Camera>();
    const std::shared_ptr<HeroModel> leader = EntitiesManager::Instance().MainHeroModel();

    void SetUp() override
    {
        play.Add(
            "object hints\n    Canvas\n    object arrow\n        Rect anchor=Fill size=(-960, -420)\n"
            "        StoryQuestNavigation holder=holder arrow=holder\n        object holder off\n            Rect\n");
        // The rig would move the view after the leader, and the distance chosen with PlaceAt would
        // be lost.
        play.Get<CameraRig>().SetEnabled(false);
    }
    // The arrow's place relative to the leader's centre, in canvas units. The leader stands `aside` units beside the
    // place where the arrow would be without him.
    Vec2 ArrowBesideLeader(float aside)
    {
        Vec2 middle = leader->CenterPosition();
        // The target gets the same x as the middle of the view and lies far above it, so the way
        // to it leads straight up. With aside = 0.2 the leader stands 0.2 to the right of that
        // line, with -0.2 to the left.
        play.Get<CameraRig>().PlaceAt(middle - Vec2{aside, 3.3f});
        play.Get<StoryQuestNavigation>().Show(middle + Vec2{-aside, 50});
        play.Seconds(0.5f);
        return play.Find("holder").Get<RectTransform>()->WorldBox().Centre() - camera.WorldToCanvas(middle);
    }
};
}

TEST_F(NavigationImageTest, TheArrowMakesWayWhileTheViewIsAway)
{
    play.Add("object screen\n    Canvas\n    use ui_blocker\n");
    ArrowBesideLeader(0);
    auto away = ScreenInteractionBlocker::Instance().Block();
    play.Frames(2);
    EXPECT_FALSE(play.Find("holder").IsActive());
    away.reset();
    play.Frames(2);
    EXPECT_TRUE(play.Find("holder").IsActive());
}

TEST_F(NavigationImageTest, TheArrowIsAwayWhileABossFightsAlsoWhenTheTeamStepsAside)
{
    ArrowBesideLeader(0);
    EXPECT_TRUE(play.Find("holder").IsActive());
    // The boss stands 2 units from the leader and sees 5 units far, as detectedSqrRange is the
    // square of the distance; so the fight begins by itself.
    auto arrival = EntitiesManager::Instance().CreateEnemyAsync(
        {.id = "3003", .level = 1, .position = leader->position + Vec2{2, 0}, .detectedSqrRange = 25, .court = 8}, {});
    play.Until([&] { return arrival.IsDone(); });
    play.Seconds(1);
    play.Steer(180, 0.3f);
    EXPECT_FALSE(play.Find("holder").IsActive());
}

TEST_F(NavigationImageTest, TheArrowStandsBesideTheLeaderAndStaysOnItsSide)
{
    // Only the sign matters: a later x times this one is positive as long as the arrow stays on
    // the side it took first.
    float side = ArrowBesideLeader(0).x;
    for (float aside : {0.2f, -0.2f, 0.1f, -0.3f, 0.3f, 0.0f})
    {
        Vec2 arrow = ArrowBesideLeader(aside);
        EXPECT_GT(arrow.Length(), 110) << aside;
        EXPECT_GT(arrow.x * side, 0) << aside;
    }
    // The leader now stands a whole unit towards the arrow's side, which makes the product
    // negative once the arrow has changed over.
    EXPECT_LT(ArrowBesideLeader(std::copysign(1.0f, side)).x * side, 0) << "the other side is much nearer now";
}

TEST_F(NavigationImageTest, TheArrowFindsTheOnlyFreePlace)
{
    // This puts the leader 20 units to the left of the view's middle, where he doesn't influence
    // the arrow's place.
    ArrowBesideLeader(-20);
    Vec2 from = camera.CanvasToWorld({560, 700}), to = camera.CanvasToWorld({1120, 950});
    for (float mirrored : {1, -1})
    {
        auto& signs = play.Add(fmt::format("object signs layer=Clickable\n    BoxCollider2D size=({}, {})\n",
                                           to.x - from.x, to.y - from.y));
        Vec2 middle = camera.Object().Position(), place = (from + to) * 0.5f;
        // The signs cover x from 560 to 1120 on the canvas, and in the second round, mirrored at
        // 960, from 800 to 1360. The arrow must therefore stand beyond 1160 first and below 760
        // then.
        signs.SetPosition({middle.x + (place.x - middle.x) * mirrored, place.y});
        play.Seconds(0.7f);
        EXPECT_GT((play.Find("holder").Position().x - 960) * mirrored, 200);
        signs.Destroy();
        play.Frames(2);
    }
}

// Else it would flicker where buttons stand side by side.
TEST_F(NavigationImageTest, TheArrowComesWhenItHasBeenNeededForAWhile)
{
    auto& button = play.Add("object buttons\n    Canvas\n    use ui_button\n        Rect anchor=BottomLeft\n");
    // The target lies exactly under the button, so the arrow is needed while the button is shown
    // and needless without it.
    Vec2 behind = button.Children()[0]->Get<RectTransform>()->WorldBox().Centre();
    auto& arrow = play.Find("holder");
    play.Get<StoryQuestNavigation>().Show(camera.CanvasToWorld(behind));
    play.Seconds(1.5f);
    EXPECT_TRUE(arrow.IsActive());
    button.SetActive(false);
    play.Frames(2);
    EXPECT_FALSE(arrow.IsActive());
    button.SetActive(true);
    // The wait starts again when the button returns: half a second is too short, one and a half
    // are enough.
    play.Seconds(0.5f);
    EXPECT_FALSE(arrow.IsActive());
    play.Seconds(1);
    EXPECT_TRUE(arrow.IsActive());
}
