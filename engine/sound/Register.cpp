#include "engine/Register.h"

#include "engine/objects/Registry.h"

void RegisterSound()
{
}
