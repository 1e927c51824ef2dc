/*
 * Hands two content checks to ContentCheck, then calls the registering function of each of the
 * four rooms.
 */
#include "engine/Register.h"

#include "engine/content/ContentCheck.h"
#include "engine/content/Localization.h"
#include "engine/content/Templates.h"

void RegisterEngine()
{
    ContentCheck::Add(Templates::Check);
    ContentCheck::Add(Localization::Check);
    RegisterDrawing();
    RegisterInterface();
    RegisterPhysics();
    RegisterSound();
}
