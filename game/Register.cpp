#include "game/Register.h"

#include "services/Register.h"

void RegisterGame()
{
    RegisterServices();
    RegisterCore();
    RegisterConfig();
    RegisterPlayer();
    RegisterGameplay();
    RegisterPresentation();
    RegisterUi();
    RegisterMapScreens();
    RegisterHeroScreens();
}
