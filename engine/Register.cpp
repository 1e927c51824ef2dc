#include "engine/Register.h"

void RegisterEngine()
{
    RegisterDrawing();
    RegisterInterface();
    RegisterPhysics();
    RegisterSound();
}
