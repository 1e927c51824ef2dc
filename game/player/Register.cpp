#include "game/Register.h"

#include "engine/objects/Registry.h"

void RegisterPlayer() {}
