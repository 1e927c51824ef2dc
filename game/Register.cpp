#include "game/Register.h"

void RegisterGame()
{
    RegisterCore();
    RegisterPlayer();
    RegisterPresentation();
    RegisterUi();
}
