#include "game/Register.h"

#include "services/Register.h"

void RegisterGame()
{
    RegisterServices();
    RegisterCore();
    RegisterConfig();
    RegisterPlayer();
    RegisterEntities();
    RegisterGameplay();
    RegisterPresentation();
    RegisterUi();
    RegisterHeroScreens();
    RegisterShopScreens();
    RegisterMapScreens();
}
