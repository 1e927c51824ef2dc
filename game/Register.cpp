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
    RegisterEnemySkills();
    RegisterGates();
    RegisterPresentation();
    RegisterModes();
    RegisterUi();
    RegisterHeroScreens();
    RegisterShopScreens();
    RegisterMapScreens();
    RegisterTrialScreens();
}
