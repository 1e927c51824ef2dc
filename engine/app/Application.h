#pragma once

#include "engine/base/Event.h"

#include <cstdint>
#include <string>

// How the program was started. Headless runs need no display, run as fast as they can at 60 frames to a second of game
// time, and are repeatable. They draw nothing but the screenshot.
struct AppOptions
{
    // The game's main() sets these to the game's own names.
    std::string title = "Game", folderName = "game";
    std::string icon;                        // an atlas; empty: none
    std::vector<std::string> firstPictures;  // the families of pictures that the first scene shows

    std::string dataFolder;     // empty: the user's own data folder; headless: a new one, removed at the end
    std::string contentFolder;  // empty: build/content
    std::string servicesFile;   // the online services' data; empty: a file in the data folder
    bool headless = false;
    int frames = 0;                    // the run ends after so many; 0: when the player quits
    std::string screenshot;            // a file for the picture at the end; empty: none
    std::string script;                // a file with pointer and key events, see Input.h
    uint64_t seed = 0;                 // 0: a different one in each run
    int width = 0, height = 0;         // window size in pixels; 0: fits the display, 1280 x 720 headless
    bool openGl = false;               // draws with OpenGL even without a graphics card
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
    // Throws std::runtime_error with a message for the user when the game can't draw or save.
    static void Start(const AppOptions& options);
    static void RunFrame(double unscaledSeconds);
    // Runs until the game quits or the given number of frames has passed. Throws std::runtime_error with a message for
    // the user when the game failed or the screenshot can't be written.
    static void Run();
    static void Shutdown();  // calls Farewell, then destroys everything

    // Ends the game after this frame, as do closing the window or the terminal, logging out and SIGTERM.
    static void Quit();
    static void Fail(const std::string& reason);  // quits, and tells the user the reason
    static bool IsQuitting();
    static Event<bool>& Paused();  // true: the game was minimised or the machine slept, false: the game goes on
    static Event<>& LastSave();    // raised after all quit handlers

    static void Farewell();  // calls all quit handlers, then raises LastSave; only the first call counts
    static void Clear();     // destroys everything but the window, so that tests can start anew

    static const AppOptions& Options();
    static bool IsHeadless();
    static std::string Version();  // "0.1.0"
    static std::string Identifier();
    static std::string Platform();        // "Linux"
    static std::string SystemLanguage();  // in English: "French"
    enum class Reachability { None, Carrier, LocalNetwork };
    static Reachability NetworkReachability();

    // Tells the user why the program ends; in a window if there is no terminal.
    static void ShowFailure(const std::string& message);
    static void OpenAddress(const std::string& url);
    static void SetClipboard(const std::string& text);
    static std::string Clipboard();

    // Saves the present picture as a PNG.
    static bool SaveScreenshot(const std::string& path);
    static struct Screenshot Picture();
};
