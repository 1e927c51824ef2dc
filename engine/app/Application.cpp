#include "engine/app/Application.h"

#include "engine/app/Input.h"
#include "engine/app/Time.h"
#include "engine/base/Files.h"
#include "engine/base/Preferences.h"
#include "engine/base/Random.h"
#include "engine/content/Templates.h"
#include "engine/drawing/Atlas.h"
#include "engine/drawing/Graphics.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/drawing/Tween.h"
#include "engine/interface/Interface.h"
#include "engine/net/Http.h"
#include "engine/physics/Physics2D.h"
#include "engine/sound/Sound.h"

#include <SDL.h>
#include <dlfcn.h>
#include <fcntl.h>
#include <malloc.h>
#include <sys/file.h>
#include <unistd.h>

#include <atomic>
#include <csignal>
#include <filesystem>
#include <future>
#include <stdexcept>
#include <thread>

namespace
{
constexpr double HEADLESS_FRAME = 1.0 / 60;

AppOptions s_options;
std::vector<Input::ScriptLine> s_script;
struct PassingFolder  // data that goes with the run
{
    std::string path;
    ~PassingFolder() { Remove(); }
    void Remove()
    {
        if (std::error_code error; !path.empty())
            std::filesystem::remove_all(std::exchange(path, {}), error);
    }
} s_passingFolder;
std::atomic<bool> s_isQuitting = false;  // a signal may set it
bool s_hasSaidFarewell = false, s_isMinimised = false;
std::string s_failure;
Event<bool> s_paused;
Event<> s_lastSave;

// Folders

std::string UserDataFolder()
{
    const char* data = std::getenv("XDG_DATA_HOME");
    const char* home = std::getenv("HOME");
    return (data && *data ? std::string(data)
                          : (home && *home ? std::string(home) : std::string(".")) + "/.local/share") +
           "/" + s_options.folderName;
}

// Two runs that save to the same folder would mix their progress.
bool TakeFolder(const std::string& path)
{
    static int folder = -1;  // taken as long as it is open
    if (folder >= 0)
        close(folder);
    folder = open(path.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
    return flock(folder, LOCK_EX | LOCK_NB) == 0 || errno != EWOULDBLOCK;
}

void PrepareFolders(AppOptions& options)
{
    if (options.dataFolder.empty() && options.headless)
    {
        s_passingFolder.Remove();
        std::string pattern = (std::filesystem::temp_directory_path() / (options.folderName + "-XXXXXX")).string();
        if (!mkdtemp(pattern.data()))
            throw std::runtime_error("No folder for the run's data can be made in " +
                                     std::filesystem::temp_directory_path().string());
        s_passingFolder.path = options.dataFolder = pattern;
    }
    // What the player owns is nobody else's business. Another folder that he names keeps the rights it has.
    bool isOurs = options.dataFolder.empty() || Files::IsMissing(options.dataFolder);
    if (options.dataFolder.empty())
        options.dataFolder = UserDataFolder();
    std::string probe = options.dataFolder + "/.writable";
    bool isThere = Files::CreateFolder(options.dataFolder);
    if (std::error_code error; isOurs && isThere)
        std::filesystem::permissions(options.dataFolder, std::filesystem::perms::owner_all, error);
    if (!isThere || !Files::Write(probe, ""))
        throw std::runtime_error("Nothing can be saved in " + options.dataFolder + " (--data names another folder)");
    Files::Remove(probe);
    // The game that was just closed may still be saving.
    for (int patience = options.headless ? 0 : 50; !TakeFolder(options.dataFolder); patience--)
    {
        if (patience <= 0)
            throw std::runtime_error("The game already runs with the data in " + options.dataFolder +
                                     " (--data names another folder)");
        std::this_thread::sleep_for(std::chrono::milliseconds(100));
    }
    if (options.contentFolder.empty())
        options.contentFolder = std::filesystem::read_symlink("/proc/self/exe").parent_path().parent_path() / "content";
    if (!Files::Exists(options.contentFolder))
        throw std::runtime_error("The game's content is missing: there is no folder " + options.contentFolder);
    Files::SetFolders(options.dataFolder, options.contentFolder);
    if (!options.startScene.empty() && !Templates::HasScene(options.startScene))
        throw std::runtime_error("There is no scene " + options.startScene + " in " + options.contentFolder);
}

// The window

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

std::optional<Key> KeyOf(const SDL_KeyboardEvent& event)
{
    switch (event.keysym.sym)
    {
    case SDLK_ESCAPE:
    case SDLK_AC_BACK:
        return Key::Escape;
    case SDLK_RETURN:
    case SDLK_KP_ENTER:
        return Key::Enter;
    case SDLK_BACKSPACE:
        return Key::Backspace;
    case SDLK_DELETE:
        return Key::Delete;
    case SDLK_LEFT:
        return Key::Left;
    case SDLK_RIGHT:
        return Key::Right;
    case SDLK_HOME:
        return Key::Home;
    case SDLK_END:
        return Key::End;
    case SDLK_TAB:
        return Key::Tab;
    case SDLK_v:
        return event.keysym.mod & KMOD_CTRL ? std::optional(Key::Paste) : std::nullopt;
    default:
        return std::nullopt;
    }
}

// Held down, these go on working; Escape or Enter must not close one window after the other.
bool Repeats(Key key)
{
    return key != Key::Escape && key != Key::Enter;
}

// An error of a listener must not keep the game from going on, or from being saved.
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

void PushPointer(Input::Event::Type type, int x, int y)
{
    Input::Push({type, Graphics::WindowToCanvas({float(x), float(y)})});
}

// Nobody tells a window that the player has left when the button is let go, so the next press is kept from it as no
// change. Until it hears of a release again, this looks at the button itself.
class LostRelease
{
public:
    void Expect()
    {
        _isLost = SDL_GetMouseState(nullptr, nullptr) & SDL_BUTTON_LMASK;
        _seenUp = 0;
    }
    void Follow()
    {
        if (!_isLost)
            return;
        bool isDown = SDL_GetGlobalMouseState(nullptr, nullptr) & SDL_BUTTON_LMASK;
        if (isDown && IsUp() && SDL_GetMouseFocus())
            PushPress();
        _seenUp = isDown ? 0 : _seenUp + 1;
    }
    void HearRelease()
    {
        if (_isLost && IsUp())  // so quick a press that nobody looked
            PushPress();
        _isLost = false;
    }

private:
    bool IsUp() const { return _seenUp > 1; }  // after the first look the window may still hear of it
    void PushPress()
    {
        int x = 0, y = 0;
        SDL_GetMouseState(&x, &y);
        PushPointer(Input::Event::Type::Down, x, y);
        _isLost = false;
    }

    bool _isLost = false;
    int _seenUp = 0;
} s_lostRelease;

// The player is elsewhere now, and whatever he held down would stay so.
void LetGo()
{
    Input::Push({Input::Event::Type::Up, {-1, -1}});  // which presses nothing
    s_lostRelease.Expect();
}

void SetMinimised(bool minimised)
{
    if (minimised == s_isMinimised)
        return;
    s_isMinimised = minimised;
    if (minimised)
        LetGo();
    Tell(s_paused, "Paused", minimised);
}

// Since the machine was switched on. Its owner may have closed the lid over an open window.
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

void Take(const SDL_Event& event)
{
    using Type = Input::Event::Type;
    switch (event.type)
    {
    case SDL_QUIT:
        Application::Quit();
        break;
    case SDL_MOUSEMOTION:
        PushPointer(Type::Move, event.motion.x, event.motion.y);
        break;
    case SDL_MOUSEBUTTONDOWN:
    case SDL_MOUSEBUTTONUP:
        if (event.button.button != SDL_BUTTON_LEFT)
            break;
        if (event.type == SDL_MOUSEBUTTONUP)
            s_lostRelease.HearRelease();
        PushPointer(event.type == SDL_MOUSEBUTTONDOWN ? Type::Down : Type::Up, event.button.x, event.button.y);
        break;
    case SDL_MOUSEWHEEL:
        Input::Push({Type::Wheel, Graphics::WindowToCanvas({float(event.wheel.mouseX), float(event.wheel.mouseY)}),
                     event.wheel.preciseY});
        break;
    case SDL_KEYDOWN:
        if (auto key = KeyOf(event.key); key && (!event.key.repeat || Repeats(*key)))
            Input::Push({.type = Type::KeyDown, .key = *key});
        break;
    case SDL_TEXTINPUT:
        Input::Push({.type = Type::Text, .text = event.text.text});
        break;
    case SDL_WINDOWEVENT:
        if (event.window.event == SDL_WINDOWEVENT_MINIMIZED)
            SetMinimised(true);
        else if (event.window.event == SDL_WINDOWEVENT_RESTORED || event.window.event == SDL_WINDOWEVENT_MAXIMIZED)
            SetMinimised(false);
        else if (event.window.event == SDL_WINDOWEVENT_FOCUS_LOST)
            LetGo();
        Graphics::ShowAnew();
        break;
    }
}

// The user's ways to end the game from outside.
void HearEndings()
{
    // Who starts the game deaf to a signal wants that. The last one comes when its terminal closes.
    for (int signal : {SIGINT, SIGTERM, SIGHUP})
        if (std::signal(signal, [](int) { s_isQuitting = true; }) == SIG_IGN)
            std::signal(signal, SIG_IGN);
    std::signal(SIGPIPE, SIG_IGN);  // nobody reads the log any more

    // Logging out can take the display away first, and its library then ends the program on the spot.
    using Handler = int (*)(void* display);
    if (void* library = dlopen("libX11.so.6", RTLD_LAZY | RTLD_NOLOAD))
        if (auto* set = reinterpret_cast<Handler (*)(Handler)>(dlsym(library, "XSetIOErrorHandler")))
            set([](void*) { return Application::Farewell(), 0; });
}

// Tells how long each frame took, and holds back those that come earlier than asked for. Where the display itself sets
// the pace there is nothing to hold back.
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
    s_isQuitting = s_hasSaidFarewell = s_isMinimised = false;
    s_failure.clear();
    // What held pictures goes back to the system at once, but not what each frame needs again: that costs more time
    // than the frame itself.
    mallopt(M_MMAP_THRESHOLD, 256 << 10);
    mallopt(M_TRIM_THRESHOLD, 4 << 20);
    mallopt(M_ARENA_MAX, 1);  // else each thread keeps what it once needed
    PrepareFolders(s_options);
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
    auto reading = std::async(std::launch::async, Atlases::Reload);  // takes as long as to open a window
    Graphics::Start(options.title, {options.width, options.height}, options.headless, options.openGl);
    reading.get();
    if (!options.headless)
        ShowIcon();
    if (options.seed != 0)
        Random::Seed(options.seed);
    Time::CountByFrames(options.headless);
    Preferences::Reload();
    Physics2D::LoadLayers();
    Sound::Start(options.silent || options.headless);
    if (options.startScene != AppOptions().startScene)  // which brings a handler of its own
        Atlases::SetRequestHandler([](std::string key, Atlases::Answer answer)
                                   { Atlases::Bring(key, answer).Forget(); });
    if (!options.startScene.empty())
        SceneLoading::Start(options.startScene);
}

void Application::RunFrame(double unscaledSeconds)
{
    Time::BeginFrame(unscaledSeconds);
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
}

void Application::Run()
{
    HearEndings();
    Pace pace;
    double asleep = SecondsAsleep();
    while (!s_isQuitting && (s_options.frames == 0 || Time::Frame() < s_options.frames))
    {
        SDL_Event event;
        while (SDL_PollEvent(&event))
            Take(event);
        s_lostRelease.Follow();
        if (s_isMinimised && !s_isQuitting)
        {
            SDL_WaitEventTimeout(nullptr, 100);
            pace.Restart();
            continue;
        }
        if (double before = std::exchange(asleep, SecondsAsleep()); asleep > before + 1 && !s_options.headless)
        {
            SetMinimised(true);
            SetMinimised(false);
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
    s_isQuitting = s_hasSaidFarewell = s_isMinimised = false;
    s_failure.clear();
}

void Application::Shutdown()
{
    Farewell();
    Clear();
    Sound::Stop();
    Graphics::Stop();
    SDL_Quit();
    s_passingFolder.Remove();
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
    // Nobody waits for what loads later: another picture shows what the first one lacked.
    Screenshot image = Graphics::TakePicture(Paint);
    while (Atlases::FinishRequests())
        image = Graphics::TakePicture(Paint);
    return image;
}
