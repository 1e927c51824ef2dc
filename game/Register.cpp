#include "game/Register.h"

void RegisterGame()
{
    RegisterCore();
    RegisterConfig();
    RegisterPlayer();
    RegisterPresentation();
    RegisterUi();
}
