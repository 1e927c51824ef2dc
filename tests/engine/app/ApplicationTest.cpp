/*
 * Plays the whole application in short runs: its options, the order of steps within a frame,
 * quitting, window events, saving and scripted input. Most tests set up a small world through
 * Play, push input, let frames pass and then look at the input state or at s_steps, where the
 * Steps component writes a word for each call it gets. One test starts the game as a separate
 * process, because it is about two runs at the same time.
 */
#include "tests/Play.h"

#include "engine/drawing/Tween.h"
#include "engine/interface/PointerEvents.h"
#include "engine/objects/Registry.h"
#include "engine/physics/Physics2D.h"

#include <SDL.h>

#include <csignal>
#include <filesystem>

namespace
{
// The empty first entry takes the place of the program's name, as in main. The words are taken by
// value, so the pointers into them can be changed and stay valid during the call.
AppOptions Parse(std::vector<std::string> words)
{
    std::vector<char*> arguments{nullptr};
    for (auto& word : words)
        arguments.push_back(word.data());
    return AppOptions::Parse(int(arguments.size()), arguments.data());
}

std::string s_steps;

class Steps : public Component, public PressHandler
{
public:
    void OnPress(PointerEvent&) override { s_steps += "press "; }
    void OnRelease(PointerEvent&) override {}

protected:
    void OnTriggerEnter(Collider2D&) override { s_steps += "enter "; }
    void OnStarted() override { s_steps += "first "; }
    void OnUpdate() override { s_steps += "update "; }
    void OnLateUpdate() override { s_steps += "late "; }
    void OnDestroyed() override { s_steps += "gone "; }
    void OnApplicationQuit() override { s_steps += "quit "; }
};
}

TEST(AppOptions, ReadsWhatThePlayerAsksFor)
{
    auto options = Parse(
        {"--headless", "--frames", "300", "--size", "1600x900", "--seed", "7", "--scene", "WorldMap", "--silent"});
    EXPECT_TRUE(options.headless && options.silent);
    EXPECT_EQ(options.frames, 300);
    EXPECT_EQ(options.width, 1600);
    EXPECT_EQ(options.height, 900);
    EXPECT_EQ(options.seed, 7u);
    EXPECT_EQ(options.startScene, "WorldMap");
}

TEST(AppOptions, NamesWhatItCannotUse)
{
    // Each text has to occur in the message. The long seed is close to 10^20 and too big for 64
    // bits, and 0x0 has the right form but lies outside the allowed sizes.
    const std::pair<std::vector<std::string>, const char*> CASES[] = {
        {{"--fast"}, "--fast"},         {{"--frames"}, "--frames needs a value"},
        {{"--frames", "many"}, "many"}, {{"--frames", "-1"}, "negative"},
        {{"--size", "1920"}, "1920"},   {{"--size", "0x0"}, "between"},
        {{"--size", "12x"}, "--size"},  {{"--seed", "99999999999999999999"}, "--seed"},
    };
    for (auto& [words, named] : CASES)
        try
        {
            Parse(words);
            // Reached only if Parse accepted the words without throwing.
            ADD_FAILURE() << words[0] << " was taken";
        }
        catch (const std::invalid_argument& error)
        {
            EXPECT_THAT(error.what(), testing::HasSubstr(named));
        }
}

TEST(Application, AFrameGoesThroughItsStepsInOrder)
{
    Components::Register<Steps>("Steps");
    Play play("object screen\n"
              "    Canvas\n"
              "    object thing\n"
              "        Image\n"
              "        CircleCollider2D\n"
              "        Steps\n"
              "object other at=(960, 540)\n"
              "    CircleCollider2D\n");
    Physics2D::SetLayersMeet(0, 0, true);
    auto wait = []() -> Task<>
    {
        co_await NextFrame();
        s_steps += "task ";
    };
    wait().Forget();
    Tweens::Call(play.Find("thing"), 0, [] { s_steps += "tween "; });
    // Lies on the image and gives the press. The two colliders overlap and give the enter.
    Input::Push({Input::Event::Type::Down, {960, 540}});
    // Drops what was written while the scene was being set up, so the comparison covers exactly
    // one frame.
    s_steps.clear();
    play.Frames();
    EXPECT_EQ(s_steps, "first press enter task update tween late ");

    // While the game's time stands still, everything but physics goes on.
    Time::SetScale(0);
    play.Frames();
    // Overlaps the others, but its enter has to wait until time moves again.
    play.Add("object third at=(960, 540)\n    CircleCollider2D\n");
    s_steps.clear();
    play.Frames();
    EXPECT_EQ(s_steps, "update late ");
    EXPECT_EQ(Time::Delta(), 0);
    Time::SetScale(1);
    // Three seconds at once count as only 0.1 for the game. The log was not cleared, so this
    // frame's words follow those of the last.
    Application::RunFrame(3);
    EXPECT_EQ(s_steps, "update late enter update late ");
    EXPECT_FLOAT_EQ(Time::Delta(), 0.1f);
}

TEST(Application, QuittingRunsAllHandlersThenOneLastSaveThenTheFarewells)
{
    Components::Register<Steps>("Steps");
    // b is never switched on, so it writes nothing, neither on quitting nor at the end.
    Play play("object a\n    Steps\nobject b off\n    Steps\n");
    s_steps.clear();
    play.Frames();
    EXPECT_EQ(s_steps, "first update late ");
    s_steps.clear();
    Application::LastSave().Add([] { s_steps += "save "; });
    Application::Quit();
    EXPECT_TRUE(Application::IsQuitting());
    Application::Farewell();
    // A second farewell must neither call the handlers nor save again.
    Application::Farewell();
    EXPECT_EQ(s_steps, "quit save ");
    // Objects are destroyed only here, after the last save, so the save still finds them.
    Application::Clear();
    EXPECT_EQ(s_steps, "quit save gone ");
}

TEST(Application, WhoChangesToAnotherWindowLetsGoOfThisOne)
{
    Play play;
    std::vector<bool> isDown;
    auto hold = [](std::vector<bool>& isDown) -> Task<>
    {
        // SDL_Event is a union whose members all begin with the type, so filling in one member
        // makes a complete event.
        SDL_Event press{.button = {.type = SDL_MOUSEBUTTONDOWN, .button = SDL_BUTTON_LEFT, .x = 300, .y = 300}};
        SDL_Event leave{.window = {.type = SDL_WINDOWEVENT, .event = SDL_WINDOWEVENT_FOCUS_LOST}};
        for (auto* event : {&press, &leave})
        {
            SDL_PushEvent(event);
            // A pushed event is read in the next frame, so the state is noted only after this
            // wait.
            co_await NextFrame();
            isDown.push_back(Input::IsPointerDown());
        }
        Application::Quit();
    };
    // Has to start before Run, which returns only after the task has asked to quit.
    hold(isDown).Forget();
    Application::Run();
    for (int signal : {SIGINT, SIGTERM, SIGHUP, SIGPIPE})  // the game handles these, but tests must not
        std::signal(signal, SIG_DFL);
    EXPECT_EQ(isDown, (std::vector{true, false}));
}

TEST(Application, TwoRunsNeverSaveToTheSameFolder)
{
    Play play;
    // The game is expected in the folder of the running test program, whatever the working
    // directory is.
    std::string game = std::filesystem::read_symlink("/proc/self/exe").parent_path() / "lantern-vale";
    auto run = [&](const std::string& folder)
    {
        std::string unchecked = "ASAN_OPTIONS=detect_leaks=0";  // ignores memory that graphics drivers never release
        return std::system(
            fmt::format("{} '{}' --headless --frames 1 --data '{}' 2>/dev/null", unchecked, game, folder).c_str());
    };
    const std::string& ours = Application::Options().dataFolder;
    // This test's own Play is using the folder, so a second run has to refuse it. A folder inside
    // it is free.
    EXPECT_NE(run(ours), 0);
    EXPECT_EQ(run(ours + "/another"), 0);
    EXPECT_EQ(std::filesystem::status(ours + "/another").permissions(), std::filesystem::perms::owner_all)
        << "what the player owns is nobody else's business";
}

TEST(Input, AScriptIsPlayedInItsFrames)
{
    Play play;
    auto script = Input::ParseScript("3 text good morning\n# comment\n1 click 200 300\n2 wheel -1\n");
    for (auto& line : script)
    {
        // Stops one frame short, so the event is pushed just before the frame it is meant for.
        // This relies on the script coming back sorted by frame, although its text begins with
        // frame 3.
        while (Time::Frame() + 1 < line.frame)
            play.Frames();
        Input::Push(line.event);
        if (line.frame == 1)
        {
            play.Frames();
            EXPECT_TRUE(Input::PointerWentDown() && Input::IsPointerDown());
        }
    }
    play.Frames();
    EXPECT_EQ(Input::Typed(), "good morning");
    EXPECT_FALSE(Input::IsPointerDown());
    EXPECT_EQ(Input::Pointer(), (Vec2{200, 300}));
    // In turn: no frame number, a coordinate that is no number, an unknown command, an unknown
    // key, and no text to type.
    for (const char* broken : {"click 1 2", "5 click x 2", "5 jump", "5 key Hammer", "5 text"})
        EXPECT_THROW(Input::ParseScript(broken), std::invalid_argument) << broken;
}

TEST(Input, AQuickTapWithinOneFrameIsNotLost)
{
    Play play;
    // Both events come before the same frame. Each has to be reported, though the button is up
    // again at the end.
    Input::Push({Input::Event::Type::Down, {5, 6}});
    Input::Push({Input::Event::Type::Up, {7, 8}});
    play.Frames();
    EXPECT_TRUE(Input::PointerWentDown() && Input::PointerWentUp());
    EXPECT_FALSE(Input::IsPointerDown());
    EXPECT_EQ(Input::Events().size(), 2u);
}

TEST(Play, ClicksWhatHasAName)
{
    Play play("object camera at=(3, 4)\n    Camera size=5.4\n"
              "object tree at=(4, 4)\n"
              "object screen\n    Canvas\n"
              "    object ok\n        Rect anchor=TopRight size=(200, 100) place=(-100, -50)\n        Image\n");
    play.Click("tree");
    // The tree is one unit right of the camera. Half the height of 1080 shows 5.4 units, so a unit
    // is 100 pixels: 960 + 100 = 1060.
    EXPECT_EQ(Input::Pointer(), (Vec2{1060, 540}));
    play.Click("ok");
    // The rect's upper right corner lies at (1920 - 100, 1080 - 50) = (1820, 1030), and half its
    // size further in is the middle, (1720, 980).
    EXPECT_EQ(Input::Pointer(), (Vec2{1720, 980}));
    play.Find("ok").SetActive(false);
    EXPECT_THROW(play.Click("ok"), std::runtime_error);
    EXPECT_THROW(play.Click("nobody"), std::runtime_error);
}
