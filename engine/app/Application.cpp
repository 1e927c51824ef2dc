#include "engine/app/Application.h"

#include "engine/app/Input.h"
#include "engine/app/RunFolders.h"
#include "engine/app/Time.h"
#include "engine/app/WindowEvents.h"
#include "engine/base/Clock.h"
#include "engine/base/Files.h"
#include "engine/base/Preferences.h"
#include "engine/base/Random.h"
#include "engine/content/Templates.h"
#include "engine/drawing/Atlas.h"
#include "engine/drawing/Graphics.h"
#include "engine/drawing/Tween.h"
#include "engine/drawing/WorldRenderer.h"
#include "engine/interface/Interface.h"
#include "engine/net/Http.h"
#include "engine/physics/Physics2D.h"
#include "engine/sound/Sound.h"

#include <SDL.h>
#include <dlfcn.h>
#include <malloc.h>

#include <atomic>
#include <csignal>
#include <future>
#include <stdexcept>
#include <thread>

namespace
{
constexpr double HEADLESS_FRAME = 1.0 / 60, LONGEST_FRAME = 0.1;

AppOptions s_options;
std::vector<Input::ScriptLine> s_script;
RunFolders s_folders;
WindowEvents s_window;
std::atomic<bool> s_isQuitting = false;  // a signal handler may set it
bool s_hasSaidFarewell = false, s_isPaused = false;
std::string s_failure;
Event<bool> s_paused;
Event<> s_lastSave;

// Raises an event. An error of a listener must not keep the game from going on, or from being saved.
template<class... A> void Tell(const Event<A...>& event, const char* name, A... arguments)
{
    try
    {
        event.Raise(arguments...);
    }
    catch (const std::exception& error)
    {
        Log::Error("{}: {}", name, error.what());
    }
}

void Pause(bool isPaused)
{
    if (isPaused == s_isPaused)
        return;
    s_isPaused = isPaused;
    if (isPaused)
        s_window.LetGo();
    Tell(s_paused, "Paused", isPaused);
}

void ShowIcon()
{
    try
    {
        std::string path = Files::ContentFolder() + "/atlases/" + s_options.icon + ".atlas";
        AtlasFile icon = AtlasFile::Read(path);
        Graphics::SetIcon({icon.width, icon.height}, AtlasFile::ReadPixels(path));
    }
    catch (const AssetError& error)
    {
        Log::Warning("The window has no icon: {}", error.what());
    }
}

// Seconds that the machine was asleep since it was switched on: its owner may close the lid over an open window.
double SecondsAsleep()
{
    auto read = [](clockid_t clock)
    {
        timespec time{};
        clock_gettime(clock, &time);
        return double(time.tv_sec) + double(time.tv_nsec) / 1e9;
    };
    return read(CLOCK_BOOTTIME) - read(CLOCK_MONOTONIC);
}

// The user's ways to end the game from outside.
void HearEndings()
{
    // SIGHUP comes when the game's terminal closes. A signal that was ignored when the game started stays ignored.
    for (int signal : {SIGINT, SIGTERM, SIGHUP})
        if (std::signal(signal, [](int) { s_isQuitting = true; }) == SIG_IGN)
            std::signal(signal, SIG_IGN);
    std::signal(SIGPIPE, SIG_IGN);  // else writing to the log would end the game when nobody reads the log any more

    // Logging out can take the display away first. The display's library then ends the program at once, so the game is
    // saved here.
    using Handler = int (*)(void* display);
    if (void* library = dlopen("libX11.so.6", RTLD_LAZY | RTLD_NOLOAD))
        if (auto* set = reinterpret_cast<Handler (*)(Handler)>(dlsym(library, "XSetIOErrorHandler")))
            set([](void*) { return Application::Farewell(), 0; });
}

// Returns how long each frame took, and waits when a frame ends too early. Where the display sets the pace, no frame
// ends too early.
class Pace
{
public:
    double NextFrame()
    {
        double length = 1.0 / Time::TargetFrameRate();
        double spent = Time::RealNow() - _last;
        if (spent < length * 0.95)
            std::this_thread::sleep_for(std::chrono::duration<double>(length - spent));
        return Restart();
    }
    double Restart() { return -std::exchange(_last, Time::RealNow()) + _last; }

private:
    double _last = Time::RealNow() - HEADLESS_FRAME;
};

void Paint(Painter& painter)
{
    PaintWorld(painter);
    Interface::Paint(painter);
}
}

void Application::Start(const AppOptions& options)
{
    s_options = options;
    s_isQuitting = s_hasSaidFarewell = s_isPaused = false;
    s_failure.clear();
    // Large blocks, such as pictures, go back to the system at once. Small ones are kept: asking the system for them
    // anew in each frame would take longer than the frame itself.
    mallopt(M_MMAP_THRESHOLD, 256 << 10);
    mallopt(M_TRIM_THRESHOLD, 4 << 20);
    // Without a limit every thread would keep memory of its own. With fewer than three stores, the threads that read
    // the content below would wait for each other.
    mallopt(M_ARENA_MAX, 3);
    s_folders.Prepare(s_options);
    if (!options.startScene.empty() && !Templates::HasScene(options.startScene))
        throw std::runtime_error("There is no scene " + options.startScene + " in " + s_options.contentFolder);
    if (!options.script.empty())
    {
        auto script = Files::Read(options.script);
        if (!script)
            throw std::runtime_error("The script " + options.script + " can't be read");
        try
        {
            s_script = Input::ParseScript(*script);
        }
        catch (const std::invalid_argument& error)
        {
            throw std::runtime_error(options.script + ", " + error.what());
        }
    }
    // The opening of the window takes as long as all that the first scene needs, so both happen side by side.
    auto templates = std::async(std::launch::async, Templates::Exists, "");
    auto pictures =
        std::async(std::launch::async, [&] { std::ranges::for_each(options.firstPictures, Atlases::Find); });
    auto sound = std::async(std::launch::async, Sound::Start, options.silent || options.headless);
    Graphics::Start(options.title, {options.width, options.height}, options.headless, options.openGl);
    if (!options.headless)
        ShowIcon();
    if (options.seed != 0)
        Random::Seed(options.seed);
    Time::CountByFrames(options.headless);
    if (options.headless)  // for a player whose data are kept, time passes between two runs
        Clock::CountFrom(options.dataFolder.empty() ? Clock::MORNING
                                                    : std::chrono::floor<std::chrono::seconds>(Clock::Now()));
    Preferences::Reload();
    Physics2D::LoadLayers();
    templates.get();
    pictures.get();
    sound.get();
    if (options.startScene != AppOptions().startScene)  // the usual start scene sets a handler of its own
        Atlases::SetRequestHandler([](std::string key, Atlases::Answer answer)
                                   { Atlases::Bring(key, answer).Forget(); });
    if (!options.startScene.empty())
        SceneLoading::Start(options.startScene);
}

void Application::RunFrame(double unscaledSeconds)
{
    Time::BeginFrame(std::min(unscaledSeconds, LONGEST_FRAME));
    while (!s_script.empty() && s_script.front().frame <= Time::Frame())
    {
        Input::Push(std::move(s_script.front().event));
        s_script.erase(s_script.begin());
    }
    Input::BeginFrame();
    Http::Poll();
    World::RunFirstFrames();
    Interface::HandleEvents();
    if (Time::Delta() > 0)
        Physics2D::Step();
    Tasks::RunWaiting();
    World::RunFirstFrames();
    World::RunUpdates();
    Tweens::Run();
    World::RunLateUpdates();
    World::RunEndOfFrame();
    Interface::LayOut();
    Sound::Update();
    if (s_options.headless)
        return;
    Graphics::Show(Paint);
    Atlases::ReleaseUnseen();
    Atlases::ReadAhead();
}

void Application::Run()
{
    HearEndings();
    Pace pace;
    double asleep = SecondsAsleep();
    while (!s_isQuitting && (s_options.frames == 0 || Time::Frame() < s_options.frames))
    {
        s_window.Hear();
        Pause(s_window.IsMinimised());
        if (s_isPaused && !s_isQuitting)
        {
            SDL_WaitEventTimeout(nullptr, 100);
            pace.Restart();
            continue;
        }
        if (double before = std::exchange(asleep, SecondsAsleep()); asleep > before + 1 && !s_options.headless)
        {
            Pause(true);
            Pause(false);
        }
        RunFrame(s_options.headless ? HEADLESS_FRAME : pace.NextFrame());
    }
    if (!s_failure.empty())
        throw std::runtime_error(s_failure);
    if (!s_options.screenshot.empty() && !SaveScreenshot(s_options.screenshot))
        throw std::runtime_error("The picture " + s_options.screenshot + " can't be written");
}

void Application::Farewell()
{
    if (std::exchange(s_hasSaidFarewell, true))
        return;
    s_isQuitting = true;
    World::Quit();
    Tell(s_lastSave, "LastSave");
    Preferences::Save();
}

void Application::Clear()
{
    World::Clear();
    Tasks::UnwindAll();
    Tweens::Clear();
    Physics2D::Clear();
    Http::Clear();
    Interface::Clear();
    Input::Reset();
    Time::Reset();
    s_script.clear();
    s_paused.Clear();
    s_lastSave.Clear();
    s_window = {};
    s_isQuitting = s_hasSaidFarewell = s_isPaused = false;
    s_failure.clear();
}

void Application::Shutdown()
{
    Farewell();
    Clear();
    Sound::Stop();
    Graphics::Stop();
    SDL_Quit();
    s_folders.RemovePassing();
}

void Application::Quit()
{
    s_isQuitting = true;
}
void Application::Fail(const std::string& reason)
{
    s_failure = reason;
    Quit();
}
bool Application::IsQuitting()
{
    return s_isQuitting;
}
Event<bool>& Application::Paused()
{
    return s_paused;
}
Event<>& Application::LastSave()
{
    return s_lastSave;
}
const AppOptions& Application::Options()
{
    return s_options;
}
bool Application::IsHeadless()
{
    return s_options.headless;
}
bool Application::SaveScreenshot(const std::string& path)
{
    return Picture().Save(path);
}

Screenshot Application::Picture()
{
    // Drawing requests pictures that are still missing, so this draws again until none are.
    Screenshot image = Graphics::TakePicture(Paint);
    while (Atlases::FinishRequests())
        image = Graphics::TakePicture(Paint);
    return image;
}
