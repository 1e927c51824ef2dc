#include "game/Register.h"

#include "engine/objects/Registry.h"
#include "game/core/GameManager.h"

void RegisterCore()
{
    Components::Register<GameManager>("GameManager");
}
