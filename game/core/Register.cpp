#include "game/Register.h"

#include "engine/objects/Registry.h"
#include "game/core/GameManager.h"
#include "game/core/PoolManager.h"

void RegisterCore()
{
    Components::Register<GameManager>("GameManager");
    Components::Register<PoolManager>("PoolManager");
    Components::Register<AutoReturnPool>("AutoReturnPool");
    Components::Register<ReturnPoolAfterDuration>("ReturnPoolAfterDuration");
}
