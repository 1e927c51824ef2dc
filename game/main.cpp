#include "engine/Register.h"
#include "engine/app/Application.h"
#include "game/Register.h"

#include <stdexcept>

int main(int argc, char** argv)
{
    try
    {
        AppOptions options = AppOptions::Parse(argc, argv);
        RegisterEngine();
        RegisterGame();
        Application::Start(options);
        struct Ending  // even when an error ends the game, the player's progress is saved
        {
            ~Ending() { Application::Shutdown(); }
        } ending;
        Application::Run();
        return 0;
    }
    catch (const std::exception& error)
    {
        Application::ShowFailure(error.what());
        return 1;
    }
}
