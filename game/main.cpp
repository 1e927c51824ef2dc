/*
 * Starts the game, runs it until it ends, and turns an escaping exception into a crash record, a
 * failure message and exit code 1. Options are parsed and set before the registrations, and these
 * come before the application starts.
 */
#include "engine/Register.h"
#include "engine/app/Application.h"
#include "engine/base/AtEnd.h"
#include "engine/base/Log.h"
#include "game/Register.h"
#include "services/OnlineServices.h"

#include <stdexcept>

namespace
{
void TellCrashLog(Log::Level level, std::string_view text)
{
    auto& crashLog = OnlineServices::Instance().crashLog;
    // Lower levels are ignored, and without a crash log nothing is recorded.
    if (level == Log::Level::Error && crashLog)
        crashLog->RecordException(std::string(text));
}
}

int main(int argc, char** argv)
{
    Log::SetListener(TellCrashLog);
    AtEnd silence{[] { Log::SetListener(nullptr); }};
    try
    {
        AppOptions options = AppOptions::Parse(argc, argv);
        options.title = "Lantern Vale";
        options.folderName = "lantern-vale";
        options.icon = "Cover_icon";
        options.firstPictures = {"Interface", "Title", "Cover", "Effect"};
        RegisterEngine();
        RegisterGame();
        Application::Start(options);
        struct Ending  // even when an error ends the game, the player's progress is saved
        {
            // Declared after Start, so it doesn't run if Start throws. When Run throws, unwinding
            // calls it before the catch block shows the failure.
            ~Ending() { Application::Shutdown(); }
        } ending;
        Application::Run();
        return 0;
    }
    catch (const std::exception& error)
    {
        TellCrashLog(Log::Level::Error, error.what());
        Application::ShowFailure(error.what());
        return 1;
    }
}
