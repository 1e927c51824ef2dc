#include "engine/app/Time.h"
#include "engine/base/Files.h"
#include "engine/drawing/Atlas.h"
#include "game/core/GameManager.h"
#include "game/core/SceneManager.h"
#include "game/core/TimeManager.h"
#include "game/player/AccountData.h"
#include "game/player/PlayerService.h"
#include "game/player/TutorialData.h"

#include "tests/Play.h"

#include <csignal>
#include <filesystem>
#include <sys/wait.h>

namespace
{
// Starts the game as ./play does.
struct Start : testing::Test
{
    Play play;

    void Begin()
    {
        play.LoadScene("Start");
        ASSERT_TRUE(play.Until([] { return IsShown("tap_to_start"); }));
    }
    static bool IsShown(std::string_view name)
    {
        auto* object = World::FindObject(name);
        return object && object->IsActiveInHierarchy();
    }
    bool StandsIn(const std::string& scene)
    {
        return play.Until([&]
                          { return World::Active().name == scene && !IsShown("loading_cover") && !IsShown("fade"); });
    }
};
}

TEST_F(Start, ANewPlayerReadsTheFirstWordsAndStandsInTheStreet)
{
    Begin();
    EXPECT_FALSE(DataManager::Local<AccountData>().CurrentPlayerId().empty()) << "a guest";
    play.Frames(2);
    EXPECT_FALSE(Atlases::FinishRequests()) << "somebody brings the pictures that are seen";
    play.Click("tap_to_start");
    ASSERT_TRUE(play.Until([] { return IsShown("first_start"); }));
    play.Click("first_start");
    EXPECT_TRUE(StandsIn("TutorialMap"));
    ASSERT_TRUE(IsShown("first_start")) << "it stays until he has read it, also when he was impatient";
    ASSERT_TRUE(play.Until([] { return IsShown("go_on"); }));
    double night = Time::ScaledNow();
    play.Seconds(2);
    EXPECT_EQ(Time::ScaledNow(), night) << "and the night with all its words waits for him";
    play.Click("first_start");
    EXPECT_TRUE(play.Until([] { return !IsShown("first_start"); }));
    EXPECT_EQ(Time::Scale(), 1);
    EXPECT_FALSE(World::FindObject("initializer"));
}

TEST_F(Start, WhoKnowsTheStreetGoesToTheValleyWhereTheClockRuns)
{
    Begin();
    DataManager::Local<TutorialData>().UpdatePassTutorialMap();
    play.Click("tap_to_start");
    EXPECT_TRUE(StandsIn("WorldMap"));
    EXPECT_FALSE(IsShown("first_start"));
    EXPECT_TRUE(play.Until([] { return TimeManager::Instance().HasServerTime(); }));
    EXPECT_EQ(GameManager::Instance().GetGameMomentType(), GameMomentType::StartGame);
    play.Frames(2);
    EXPECT_GE(Singleton::Of<PlayerService>().Player.Auth->LoginTime,
              TimeManager::Instance().Time() - std::chrono::days(1))
        << "the day has begun";
}

TEST_F(Start, FromTheFirstPressToTheStreetThereIsNoWayBack)
{
    Begin();
    auto isAsked = [&](std::string_view until)
    {
        return !play.Until(
            [&]
            {
                play.Press(Key::Escape);
                EXPECT_FALSE(IsShown("prefab_modal_quit_game"));
                return IsShown(until);
            });
    };
    play.Press(Key::Enter);
    play.Frames(8);
    EXPECT_FALSE(isAsked("first_start"));
    EXPECT_FALSE(isAsked("go_on"));
    play.Type(" ");
    play.Seconds(0.3f);
    play.Press(Key::Escape);
    EXPECT_TRUE(play.Until([] { return IsShown("prefab_modal_quit_game"); }, 1));
}

TEST(SceneManager, BringsItsCoversToAGameThatBeganElsewhere)
{
    Play play("object camera\n    Camera\n");
    auto loading = SceneManager::LoadSceneAsync("TutorialMap");
    EXPECT_TRUE(SceneManager::IsSceneCovered());
    ASSERT_TRUE(play.Until([&] { return loading.IsDone() && !SceneManager::IsSceneCovered(); }));
    EXPECT_EQ(World::Active().name, "TutorialMap");
}

namespace
{
// Runs the game's program with a data folder of its own.
struct Program
{
    std::string folder = testing::TempDir() + "/program";
    pid_t run = 0;

    Program()
    {
        std::filesystem::remove_all(folder);
        Files::CreateFolder(folder);
    }
    void Start()
    {
        std::string game = std::filesystem::read_symlink("/proc/self/exe").parent_path() / "lantern-vale";
        run = fork();
        if (run != 0)
            return;
        setenv("ASAN_OPTIONS", "detect_leaks=0", 1);  // graphics drivers never free some of their memory
        signal(SIGHUP, SIG_DFL);  // the tests may run with this signal ignored, and the game would inherit that
        freopen("/dev/null", "w", stderr);
        execl(game.c_str(), game.c_str(), "--headless", "--data", folder.c_str(), nullptr);
        _exit(127);
    }
    int End() const
    {
        int status = 0;
        waitpid(run, &status, 0);
        return WIFEXITED(status) ? WEXITSTATUS(status) : -1;
    }
};
}

TEST(ProgramTest, AClosedTerminalStillSaves)
{
    Program program;
    program.Start();
    for (int i = 0; i < 600 && !Files::Exists(program.folder + "/Save/unsettled"); i++)
        usleep(100'000);
    kill(program.run, SIGHUP);
    EXPECT_EQ(program.End(), 0);
    EXPECT_TRUE(Files::Exists(program.folder + "/Save/PlayerMap.qn"));
    EXPECT_FALSE(Files::Exists(program.folder + "/Save/unsettled")) << "the last save has settled all";
}

TEST(ProgramTest, ItEndsWhereNothingCanBeSaved)
{
    Program program;
    ASSERT_TRUE(Files::Write(program.folder + "/Save", "no folder"));
    program.Start();
    EXPECT_EQ(program.End(), 1);
}

namespace
{
struct SceneManagerTest : testing::Test
{
    Play play;
    std::string log;
    Listening newScene = World::ActiveSceneChanged().Add([this] { RegisterTasks(); });

    SceneManagerTest() { play.Add("use transition_covers covers\n"); }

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
    SceneManager::RegisterTriggerChangeScene([&] { log += IsCovered() ? '?' : 'a'; });
    SceneManager::RegisterBeforeChangeScene([&] { log += IsCovered() ? 'b' : '?'; });
    auto loading = SceneManager::LoadSceneAsync("TutorialMap");
    auto second = SceneManager::LoadSceneAsync("WorldMap");
    EXPECT_TRUE(second.IsDone()) << "one at a time";
    ASSERT_TRUE(play.Until([&] { return loading.IsDone(); }));
    EXPECT_TRUE(IsCovered());
    EXPECT_TRUE(play.Until([] { return !IsCovered(); }));
    EXPECT_EQ(log, "abcde");
    EXPECT_EQ(World::Active().name, "TutorialMap");
    SceneManager::LoadSceneAsync("WorldMap").Forget();
    EXPECT_EQ(play.Find("loading_cover").Find("picture")->Get<Image>()->GetSprite().Key(), "Cover[boat]");
    EXPECT_THAT(play.TakeErrors(), testing::ElementsAre(testing::HasSubstr("a hook that fails")));
}

TEST_F(SceneManagerTest, ACoverStaysAsLongAsItsLoadAndFades)
{
    newScene.Stop();
    auto& tip = play.Get<Label>("tip");
    auto& bar = *play.Find("progress").Find("fill")->Get<Image>();
    auto& cover = play.Get<CanvasGroup>("loading_cover");
    auto& dark = play.Get<CanvasGroup>("fade");
    auto darkness = [&] { return dark.Object().IsActive() ? dark.alpha : 0; };
    SceneManager::LoadSceneAsync("WorldMap").Forget();
    float needless = 0, seen = cover.alpha, wasDark = 0, filled = 0, largestStep = 0;
    while (IsCovered() && needless < 10)
    {
        needless += SceneManager::IsLoadingScene() ? 0 : Time::UnscaledDelta();
        largestStep = std::max({largestStep, std::abs(cover.alpha - seen), std::abs(darkness() - wasDark)});
        EXPECT_GE(bar.fill, filled);
        EXPECT_LT(bar.fill, filled + 0.1f);
        EXPECT_EQ(tip.GetColor().a, 0) << "nobody could read it";
        seen = cover.alpha, wasDark = darkness(), filled = bar.fill;
        play.Frames();
    }
    EXPECT_LT(needless, 0.8f);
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
        EXPECT_THROW(loading.await_resume(), std::runtime_error) << name;
        EXPECT_TRUE(play.Until([] { return !IsCovered(); }, 1)) << name;
        EXPECT_FALSE(SceneManager::IsLoadingScene()) << name;
    }
    play.TakeErrors();
}

TEST_F(SceneManagerTest, FlashAndReturnCoverLiftWhateverTheirTaskDoes)
{
    auto fails = []() -> Task<>
    {
        co_await Delay(500);
        throw std::runtime_error("it went wrong");
    };
    for (std::string cover : {"flash", "return_panel"})
    {
        auto run = cover == "flash" ? SceneManager::LoadFlashbangAsync(fails, 300)
                                    : SceneManager::LoadFakeSceneAsync(fails, 300);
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
        play.LoadScene("Land");
        ASSERT_TRUE(play.Until([&] { return run.IsDone(); }));
        EXPECT_FALSE(hasRun) << isFlash;
    }
    play.TakeErrors();
}
