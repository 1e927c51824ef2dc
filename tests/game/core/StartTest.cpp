/*
 * Plays the way from the title into the first scene, and then runs the game's program as a child
 * process. The Start fixture loads the scene "Start" and waits for the object to tap; its tests
 * click or press keys and look at which objects are shown and which scene is active. Program
 * starts the executable that lies beside the test's own with an emptied data folder. Its tests
 * judge by the exit code and by the files that are left.
 */
#include "engine/app/Time.h"
#include "engine/base/Files.h"
#include "engine/drawing/Atlas.h"
#include "game/core/GameManager.h"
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

    // A failing ASSERT returns from Begin alone, and the test that called it goes on.
    void Begin()
    {
        play.LoadScene("Start");
        ASSERT_TRUE(play.Until([] { return IsShown("tap_to_start"); }));
    }
    // Asks for the state in the hierarchy, so an object whose parent is switched off doesn't count
    // as shown.
    static bool IsShown(std::string_view name)
    {
        auto* object = World::FindObject(name);
        return object && object->IsActiveInHierarchy();
    }
    // A scene counts as entered when it is active and neither the cover nor the fade hides it. The
    // result is false when the wait runs out.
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
    // This click comes too early and must not close the words. The later one, after "go_on" has
    // appeared, does.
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
    // Set before the tap, since the tap decides between the tutorial and the valley.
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
    // Presses Escape at every look until the named object is shown. The result is true if that
    // object never came; a question about quitting is caught by the EXPECT inside.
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
    // The space bar closes the words. After that Escape brings the question again, within a
    // second.
    play.Type(" ");
    play.Seconds(0.3f);
    play.Press(Key::Escape);
    EXPECT_TRUE(play.Until([] { return IsShown("prefab_modal_quit_game"); }, 1));
}

namespace
{
// Runs the game's program with a data folder of its own.
struct Program
{
    std::string folder = testing::TempDir() + "/program";
    pid_t run = 0;

    // Emptied first, because the tests look for files that an earlier run could have left there.
    Program()
    {
        std::filesystem::remove_all(folder);
        Files::CreateFolder(folder);
    }
    void Start()
    {
        std::string game = std::filesystem::read_symlink("/proc/self/exe").parent_path() / "lantern-vale";
        // fork returns twice: the parent gets the number of the child and goes back to the test,
        // the child gets 0 and becomes the game.
        run = fork();
        if (run != 0)
            return;
        setenv("ASAN_OPTIONS", "detect_leaks=0", 1);  // graphics drivers never free some of their memory
        signal(SIGHUP, SIG_DFL);  // the tests may run with this signal ignored, and the game would inherit that
        freopen("/dev/null", "w", stderr);
        execl(game.c_str(), game.c_str(), "--headless", "--data", folder.c_str(), nullptr);
        // Reached only when execl fails. _exit skips the exit handlers and buffered output that
        // the child copied from the test program.
        _exit(127);
    }
    // Waits for the end of the child. A child killed by a signal has no exit code and gives -1,
    // which no expected code equals.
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
    // At most 600 waits of a tenth of a second, so a game that never writes the file holds the
    // test up for a minute.
    for (int i = 0; i < 600 && !Files::Exists(program.folder + "/Save/unsettled"); i++)
        usleep(100'000);
    kill(program.run, SIGHUP);
    // The default action of this signal would kill the process and give -1. A 0 shows that the
    // game caught it and ended by itself.
    EXPECT_EQ(program.End(), 0);
    EXPECT_TRUE(Files::Exists(program.folder + "/Save/PlayerMap.qn"));
    EXPECT_FALSE(Files::Exists(program.folder + "/Save/unsettled")) << "the last save has settled all";
}

TEST(ProgramTest, ItEndsWhereNothingCanBeSaved)
{
    Program program;
    // A plain file takes the place of the folder, so nothing can be created beneath it.
    ASSERT_TRUE(Files::Write(program.folder + "/Save", "no folder"));
    program.Start();
    EXPECT_EQ(program.End(), 1);
}
