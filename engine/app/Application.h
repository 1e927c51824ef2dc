#pragma once

#include "engine/base/Event.h"

#include <cstdint>
#include <string>

// How the program was started. Headless runs need no display, run as fast as they can at 60 frames to a second of game
// time, and are repeatable. They draw only the picture they are asked for.
struct AppOptions
{
    // The game's own, as its main() names them.
    std::string title = "Game", folderName = "game";
    std::string icon;  // an atlas; empty: none

    std::string dataFolder;     // empty: the user's own data folder; headless: a fresh one that goes with the run
    std::string contentFolder;  // empty: build/content
    std::string servicesFile;   // what the online services keep; empty: in the data folder
    bool headless = false;
    int frames = 0;                    // end after so many; 0 = until quit
    std::string screenshot;            // written at the end
    std::string script;                // pointer and keys to play, see Input.h
    uint64_t seed = 0;                 // 0: another one each time
    int width = 0, height = 0;         // window size in pixels; 0: fits the display, 1280 x 720 headless
    bool openGl = false;               // draws with OpenGL even where no graphics card is
    bool silent = false;               // no sound device
    std::string startScene = "Start";  // empty: none

    // Understands --headless --frames N --screenshot FILE --data DIR --seed N --size WxH --script FILE --silent
    // --opengl --scene NAME --services FILE. Throws std::invalid_argument with a message for the user.
    static AppOptions Parse(int argc, char** argv);
};

// The program around the game: window, main loop, quitting.
//
// A frame: clock and input, first frames, interface events, physics, waiting tasks and loads, first frames, updates,
// tweens, late updates, end of frame (what was destroyed goes, a loaded scene takes over), layout and drawing.
class Application
{
public:
    // Throws std::runtime_error with a message for the user when nothing can be drawn or saved here.
    static void Start(const AppOptions& options);
    static void RunFrame(double unscaledSeconds);
    // Until quit or the asked number of frames. Throws std::runtime_error with a message for the user when the game
    // failed or the picture can't be written.
    static void Run();
    static void Shutdown();  // says farewell, then everything goes

    // Ends after this frame. Also what closing the window, closing the terminal, logging out and SIGTERM do.
    static void Quit();
    static void Fail(const std::string& reason);  // the same, and the user is told why
    static bool IsQuitting();
    static Event<bool>& Paused();  // true: minimised or asleep, false: back again
    static Event<>& LastSave();    // after all quit handlers

    static void Farewell();  // quit handlers of all, then one last save; only the first call counts
    static void Clear();     // ends all that runs and forgets it, but keeps the window: tests begin anew with it

    static const AppOptions& Options();
    static bool IsHeadless();
    static std::string Version();  // "0.1.0"
    static std::string Identifier();
    static std::string Platform();        // "Linux"
    static std::string SystemLanguage();  // in English: "French"
    enum class Reachability { None, Carrier, LocalNetwork };
    static Reachability NetworkReachability();

    // Why the program ends. Without a terminal it shows in a window of its own.
    static void ShowFailure(const std::string& message);
    static void OpenAddress(const std::string& url);
    static void SetClipboard(const std::string& text);
    static std::string Clipboard();

    // The present picture, as a PNG.
    static bool SaveScreenshot(const std::string& path);
    static struct Screenshot Picture();
};
