/*
 * Changes scenes through SceneManager and watches the covers that hide the change: the order of
 * the hooks, the fading, what remains after a failure, and the short covers around a task. Hooks
 * add letters to log, so their order can be read as one string. The fixture registers the awaited
 * hooks when the active scene changes, which happens in the middle of a load. Covers are looked up
 * by the names of their objects.
 */
#include "game/core/SceneManager.h"
#include "engine/app/Time.h"
#include "game/core/GameManager.h"

#include "tests/Play.h"

namespace
{
struct SceneManagerTest : testing::Test
{
    Play play;
    std::string log;
    // Registers the hooks afresh at every change of the active scene, until a test calls Stop on
    // it.
    Listening newScene = World::ActiveSceneChanged().Add([this] { RegisterTasks(); });

    SceneManagerTest() { play.Add("use transition_covers covers\n"); }

    // The expected end of the log is "cde". So c holds up d although d needs no time, the failing
    // hook between them is reported without stopping d, and the waited task e comes last although
    // it is registered first.
    void RegisterTasks()
    {
        SceneManager::RegisterWaitedTaskBeforeNewSceneAppeared(Note('e', 0));
        SceneManager::RegisterCompletedTaskBeforeNewSceneAppeared(Note('c', 1));
        SceneManager::RegisterCompletedTaskBeforeNewSceneAppeared([](CancelToken) -> Task<>
                                                                  { throw std::runtime_error("a hook that fails"); });
        SceneManager::RegisterCompletedTaskBeforeNewSceneAppeared(Note('d', 0));
    }

    SceneManager::SceneTask Note(char what, int64_t seconds)
    {
        // This lambda is no coroutine itself. It calls Write, whose parameters are copied into the
        // coroutine, so the running task doesn't depend on the life of the lambda.
        return [=, this](CancelToken token) -> Task<> { return Write(what, seconds, token); };
    }
    Task<> Write(char what, int64_t seconds, CancelToken token)
    {
        co_await Delay(1000 * seconds, token);
        log += what;
    }
    static bool IsCovered()
    {
        auto* cover = World::FindObject("loading_cover");
        return cover && cover->IsActive();
    }
};
}

TEST_F(SceneManagerTest, HooksRunInOrderBehindTheCoverWhichThenLifts)
{
    // The first hook must run before the cover is up and the second one behind it. A wrong moment
    // puts a question mark into the log, which spoils the comparison below.
    SceneManager::RegisterTriggerChangeScene([&] { log += IsCovered() ? '?' : 'a'; });
    SceneManager::RegisterBeforeChangeScene([&] { log += IsCovered() ? 'b' : '?'; });
    auto loading = SceneManager::LoadSceneAsync("TutorialMap");
    // A call during a running load ends at once and loads nothing, as the active scene shows
    // further down.
    auto second = SceneManager::LoadSceneAsync("WorldMap");
    EXPECT_TRUE(second.IsDone()) << "one at a time";
    ASSERT_TRUE(play.Until([&] { return loading.IsDone(); }));
    // The task is done while the cover still stands; the lifting comes after it.
    EXPECT_TRUE(IsCovered());
    EXPECT_TRUE(play.Until([] { return !IsCovered(); }));
    EXPECT_EQ(log, "abcde");
    EXPECT_EQ(World::Active().name, "TutorialMap");
    SceneManager::LoadSceneAsync("WorldMap").Forget();
    // No frame passes between the call and this look, so the picture has to be chosen within the
    // call itself.
    EXPECT_EQ(play.Find("loading_cover").Find("picture")->Get<Image>()->GetSprite().Key(), "Cover[boat]");
    EXPECT_THAT(play.TakeErrors(), testing::ElementsAre(testing::HasSubstr("a hook that fails")));
}

TEST_F(SceneManagerTest, ACoverStaysUntilItsTipIsReadAndFades)
{
    // Without the hooks, whose delay of a second would lengthen the stay of the cover.
    newScene.Stop();
    auto& tip = play.Get<Label>("tip");
    auto& bar = *play.Find("progress").Find("fill")->Get<Image>();
    auto& cover = play.Get<CanvasGroup>("loading_cover");
    auto& dark = play.Get<CanvasGroup>("fade");
    // An inactive fade counts as no darkness, whatever alpha it was left with.
    auto darkness = [&] { return dark.Object().IsActive() ? dark.alpha : 0; };
    SceneManager::LoadSceneAsync("WorldMap").Forget();
    // needless adds up the time under the cover after loading has ended, and readable the time in
    // which the tip can be read. The limit of 10 ends the loop if the cover never lifts.
    float needless = 0, readable = 0, seen = cover.alpha, wasDark = 0, filled = 0, largestStep = 0;
    while (IsCovered() && needless < 10)
    {
        needless += SceneManager::IsLoadingScene() ? 0 : Time::UnscaledDelta();
        largestStep = std::max({largestStep, std::abs(cover.alpha - seen), std::abs(darkness() - wasDark)});
        EXPECT_GE(bar.fill, filled);
        EXPECT_LT(bar.fill, filled + 0.1f);
        // The tip is as visible as its own alpha times that of its cover: 1 and 0.95 count as
        // readable, 0.95 and 0.9 give 0.855 and don't.
        readable += tip.GetColor().a * cover.alpha > 0.9f ? Time::UnscaledDelta() : 0;
        // Stored before the next frame runs, so after the loop these hold the last frame in which
        // the cover was seen. That is why wasDark can tell whether the cover vanished in the dark.
        seen = cover.alpha, wasDark = darkness(), filled = bar.fill;
        play.Frames();
    }
    EXPECT_LT(needless, 1.8f);
    EXPECT_GT(readable, 1.5f);
    EXPECT_EQ(filled, 1);
    EXPECT_GT(wasDark, 0.9f) << "nothing bright is cut off";
    EXPECT_LT(largestStep, 0.1f);

    // The player may start the next load while the last cover still clears.
    play.Frames(3);
    SceneManager::LoadSceneAsync("WorldMap").Forget();
    EXPECT_TRUE(play.Until([&] { return cover.alpha == 1; }, 1.2f));
    EXPECT_TRUE(play.Until([&] { return !IsCovered(); }));
}

TEST_F(SceneManagerTest, ASceneThatCantBeEnteredLeavesNoCover)
{
    for (std::string name : {"DungeonMap of nowhere", "Nowhere"})
    {
        auto loading = SceneManager::LoadSceneAsync(name);
        ASSERT_TRUE(play.Until([&] { return loading.IsDone(); }));
        // await_resume on a finished task throws the exception with which the task ended.
        EXPECT_THROW(loading.await_resume(), std::runtime_error) << name;
        EXPECT_TRUE(play.Until([] { return !IsCovered(); }, 1)) << name;
        EXPECT_FALSE(SceneManager::IsLoadingScene()) << name;
    }
    play.TakeErrors();
}

TEST_F(SceneManagerTest, FlashAndReturnCoverLiftWhateverTheirTaskDoes)
{
    // Captures nothing, because a coroutine lambda reads its captures from the lambda object,
    // which may be gone when it resumes.
    auto fails = []() -> Task<>
    {
        co_await Delay(500);
        throw std::runtime_error("it went wrong");
    };
    for (std::string cover : {"flash", "return_panel"})
    {
        auto run = cover == "flash" ? SceneManager::LoadFlashbangAsync(fails, 300)
                                    : SceneManager::LoadFakeSceneAsync(fails, 300);
        // The task alone takes half a second, so after 0.4 seconds the cover must still be up.
        play.Seconds(0.4f);
        EXPECT_TRUE(play.Find(cover).IsActive());
        ASSERT_TRUE(play.Until([&] { return run.IsDone(); }));
        EXPECT_FALSE(play.Find(cover).IsActive());
        EXPECT_FALSE(play.Find("return_fade").IsActive());
        EXPECT_THROW(run.await_resume(), std::runtime_error);
    }
}

TEST_F(SceneManagerTest, WhatACoverHidesEndsWithItsScene)
{
    for (bool isFlash : {true, false})
    {
        bool hasRun = false;
        auto act = [&]
        {
            hasRun = true;
            return Task<>();
        };
        auto run = isFlash ? SceneManager::LoadFlashbangAsync(act, 300) : SceneManager::LoadFakeSceneAsync(act, 300);
        // The scene changes while the cover is still closing. The run then ends without calling
        // act, whose effect belonged to the old scene.
        play.LoadScene("Land");
        ASSERT_TRUE(play.Until([&] { return run.IsDone(); }));
        EXPECT_FALSE(hasRun) << isFlash;
    }
    play.TakeErrors();
}

TEST(SceneManager, BringsItsCoversToAGameThatBeganElsewhere)
{
    // This scene has a camera and none of the cover objects that the fixture adds, so the manager
    // has to bring them along itself.
    Play play("object camera\n    Camera\n");
    auto loading = SceneManager::LoadSceneAsync("TutorialMap");
    EXPECT_TRUE(SceneManager::IsSceneCovered());
    ASSERT_TRUE(play.Until([&] { return loading.IsDone() && !SceneManager::IsSceneCovered(); }));
    EXPECT_EQ(World::Active().name, "TutorialMap");
}
