#include "game/Register.h"

#include "engine/objects/Registry.h"
#include "game/gameplay/TeamWalk.h"

void RegisterGameplay()
{
    Components::Register<TeamWalk>("TeamWalk");
}
