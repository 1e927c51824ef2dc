/*
 * Runs the real application without a window or sound for a test and plays it by pushing input and
 * stepping frames. The application starts once for the whole program; each Play then clears it,
 * empties the data folder and resets clock, language, random numbers and player, so tests don't
 * influence each other. Errors in the log are gathered and fail the test unless it takes them
 * before the end. Input is handled by frames, so the input methods push an event and then run
 * some.
 */
#include "tests/Play.h"

#include "engine/Register.h"
#include "engine/base/Clock.h"
#include "engine/base/Files.h"
#include "engine/base/Preferences.h"
#include "engine/base/Random.h"
#include "engine/content/Localization.h"
#include "engine/drawing/Atlas.h"
#include "engine/drawing/Camera.h"
#include "engine/interface/Label.h"
#include "engine/interface/RectTransform.h"
#include "engine/physics/Physics2D.h"
#include "game/Register.h"
#include "game/core/Singleton.h"
#include "game/player/PlayerService.h"

#include <dlfcn.h>
#include <link.h>

#include <filesystem>

namespace
{
// Libraries of graphics drivers stay loaded: memory that they keep for good would look like our leak without them.
void KeepDriversLoaded()
{
    auto keep = [](dl_phdr_info* library, size_t, void*)
    {
        // RTLD_NOLOAD loads nothing new, and RTLD_NODELETE makes a library that is already loaded
        // stay. So this must run after the start, when the drivers are there.
        dlopen(library->dlpi_name, RTLD_LAZY | RTLD_NOLOAD | RTLD_NODELETE);
        // Anything but 0 would end the walk through the libraries.
        return 0;
    };
    dl_iterate_phdr(keep, nullptr);
}

void UseOwnFolders()
{
    Files::SetFolders(Application::Options().dataFolder, Application::Options().contentFolder);
}

// Starts the application once for all tests, because graphics take a while to start.
void StartOnce()
{
    static bool isStarted = false;
    if (std::exchange(isStarted, true))
        return;
    setenv("SDL_NO_SIGNAL_HANDLERS", "1", 1);
    RegisterEngine();
    RegisterGame();
    Application::Start({.headless = true, .silent = true, .startScene = ""});
    KeepDriversLoaded();
    // Registered after the start, so it runs before the destructors of static objects that were
    // complete by then.
    std::atexit(
        []
        {
            UseOwnFolders();  // other tests may have set other folders
            Application::Shutdown();
        });
}

void EmptyDataFolder()
{
    // With an error code, a missing folder counts as empty and does not throw.
    std::error_code error;
    for (auto& entry : std::filesystem::directory_iterator(Application::Options().dataFolder, error))
        std::filesystem::remove_all(entry, error);
    Preferences::Reload();
}

// Resets what lives in memory, but leaves the data folder alone, so that Quit can use it as well.
void BeginAnew()
{
    Preferences::Reload();
    Physics2D::LoadLayers();
    Localization::Reload();
    Localization::Select(0);
    Atlases::SetRequestHandler(nullptr);
    Atlases::FinishRequests();  // a cover also waits for pictures that the last test has requested
    Singleton::Of<PlayerService>().Player = {};
    Graphics::Resize({1280, 720});
    Time::CountByFrames(true);
    // A fixed seed gives every test the same random numbers at each run.
    Random::Seed(1);
}
}

Play::Play(std::string_view content)
{
    StartOnce();
    Application::Clear();
    UseOwnFolders();
    EmptyDataFolder();
    Clock::CountFrom(Clock::MORNING);
    BeginAnew();
    // Set after the reset, so its errors are not blamed on this test, but before Add, so that
    // errors in the test's own content are.
    Log::SetListener(
        [this](Log::Level level, std::string_view text)
        {
            if (level == Log::Level::Error)
                _errors.emplace_back(text);
        });
    if (!content.empty())
        Add(content);
}

Play::~Play()
{
    // Comes before the check for failures, so an unexpected error also leads to a picture.
    for (auto& error : TakeErrors())
        ADD_FAILURE() << "unexpected error in the log: " << error;
    if (testing::Test::HasFailure())
    {
        auto* test = testing::UnitTest::GetInstance()->current_test_info();
        std::string folder = SourcePath("/build/failures");
        Files::CreateFolder(folder);
        // Taken before Clear, while the objects of the test are still there.
        SavePicture(folder + "/" + test->test_suite_name() + "." + test->name() + ".png");
    }
    Application::Clear();
    // The listener holds a pointer to this Play, so it must not stay behind.
    Log::SetListener(nullptr);
    Log::TakeErrorCount();
    EmptyDataFolder();
}

// Acts as if the game were closed and started again: objects and memory are reset, but the data
// folder keeps what was saved.
void Play::Quit()
{
    Application::Farewell();
    Application::Clear();
    UseOwnFolders();  // an update of the content may have taken over
    BeginAnew();
}

// Creates all objects of the text and returns the last. "A\n  x\nB\n" is cut into "A\n  x" and
// "B": the first line break is followed by a space and so belongs to A. Blank lines don't separate
// objects either.
SceneObject& Play::Add(std::string_view content, SceneObject* parent)
{
    // A line that is not indented begins the next object.
    SceneObject* last = nullptr;
    while (!content.empty())
    {
        size_t end = 0;
        do
            end = content.find('\n', end + 1);
        while (end != std::string_view::npos && end + 1 < content.size() &&
               (content[end + 1] == ' ' || content[end + 1] == '\n'));
        std::string_view object = content.substr(0, end);
        content.remove_prefix(end == std::string_view::npos ? content.size() : end + 1);
        last = &Templates::InstantiateText(object, parent);
    }
    return last ? *last : throw std::runtime_error("there is no object in this text");
}

void Play::LoadScene(const std::string& name)
{
    auto loading = SceneLoading::Start(name);
    if (!Until([&] { return loading->IsDone(); }))
        throw std::runtime_error("the scene " + name + " does not come");
}

SceneObject& Play::Find(std::string_view name)
{
    SceneObject* found = World::FindObject(name);
    return found ? *found : throw std::runtime_error("there is no object \"" + std::string(name) + "\"");
}

const std::string& Play::TextOf(std::string_view name)
{
    return Get<Label>(name).Text();
}

bool Play::Says(const std::string& text) const
{
    return std::ranges::any_of(World::FindAll<Label>(), [&](auto* label) { return label->Text() == text; });
}

void Play::Frames(int count)
{
    // The step is fixed, so the outcome does not depend on how fast the machine is.
    for (int i = 0; i < count; i++)
        Application::RunFrame(1.0 / 60);
}

void Play::Seconds(float seconds)
{
    // Rounds up to whole frames, so 0.11 seconds are 7. The small deduction keeps a rounding
    // error, such as 6.0001 for 6, from adding a frame.
    Frames(int(std::ceil(seconds * 60 - 0.001f)));
}

bool Play::Until(const std::function<bool()>& condition, float seconds)
{
    // Asks before each frame, so a condition that already holds runs none; 2 seconds allow at most
    // 120. It is asked once more after the loop, so asking must not change its answer.
    for (int frames = int(seconds * 60); frames > 0 && !condition(); frames--)
        Frames();
    return condition();
}

void Play::Click(Vec2 at)
{
    // Press and release come in separate frames, so the game sees the button held in between.
    Input::Push({Input::Event::Type::Down, at});
    Frames();
    Input::Push({Input::Event::Type::Up, at});
    Frames();
}

void Play::Click(std::string_view name)
{
    SceneObject& object = Find(name);
    // A click goes to a place and not to an object: without this check it would hit whatever else
    // lies there.
    if (!object.IsActiveInHierarchy())
        throw std::runtime_error("\"" + std::string(name) + "\" is switched off and can't be clicked");
    auto* rect = object.Get<RectTransform>();
    // Interface objects are clicked at the centre of their box, others where the camera shows
    // their position.
    Click(rect ? object.ToWorld(rect->LocalBox().Centre()) : Camera::Main()->WorldToCanvas(object.Position()));
}

void Play::Drag(Vec2 from, Vec2 to, float seconds)
{
    Input::Push({Input::Event::Type::Down, from});
    Frames();
    // At least one step, so that even a drag of 0 seconds moves. The last step lands on the
    // target: half a second makes 30 moves, the 30th with a share of 30/30.
    int steps = std::max(int(seconds * 60), 1);
    for (int i = 1; i <= steps; i++)
    {
        Input::Push({Input::Event::Type::Move, Lerp(from, to, float(i) / float(steps))});
        Frames();
    }
    Input::Push({Input::Event::Type::Up, to});
    Frames();
}

void Play::Press(Key key)
{
    Input::Push({.type = Input::Event::Type::KeyDown, .key = key});
    Frames();
}

void Play::Type(const std::string& text)
{
    Input::Push({.type = Input::Event::Type::Text, .text = text});
    Frames();
}

Screenshot Play::Picture() const
{
    return Application::Picture();
}

void Play::SavePicture(const std::string& path) const
{
    // The destructor calls this too, so a failure is noted in the test and not thrown.
    if (!Picture().Save(path))
        ADD_FAILURE() << path << " can't be written";
}
