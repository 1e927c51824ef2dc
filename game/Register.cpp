/*
 * Runs the registration functions one after another, those of the services first, and then hands
 * the table and place checks to ContentCheck as functions, so nothing is checked at this point.
 */
#include "game/Register.h"

#include "engine/content/ContentCheck.h"
#include "game/rules/PlaceRules.h"
#include "game/rules/TableRules.h"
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
    ContentCheck::Add(TableRules::Check);
    ContentCheck::Add(PlaceRules::Check);
}
