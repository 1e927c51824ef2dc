/*
 * Ties each core component type to a text name in the engine's registry. RegisterCore has to run
 * before these components are asked for by name. The strings are independent of the class names,
 * so renaming a class does not rename its entry.
 */
#include "engine/objects/Registry.h"
#include "game/core/GameManager.h"
#include "game/core/Joystick.h"
#include "game/core/PoolManager.h"
#include "game/core/SceneManager.h"
#include "game/core/TickManager.h"
#include "game/core/TimeCounter.h"
#include "game/core/TimeManager.h"

void RegisterCore()
{
    Components::Register<GameManager>("GameManager");
    Components::Register<Joystick>("Joystick");
    Components::Register<CustomJoystick>("CustomJoystick");
    Components::Register<TutorialCustomJoystick>("TutorialCustomJoystick");
    Components::Register<PoolManager>("PoolManager");
    Components::Register<SceneManager>("SceneManager");
    Components::Register<SceneLoaderScreen>("SceneLoaderScreen");
    Components::Register<SceneFlashbangScreen>("SceneFlashbangScreen");
    Components::Register<SceneFakeLoaderScreen>("SceneFakeLoaderScreen");
    Components::Register<TickManager>("TickManager");
    Components::Register<TimeCounter>("TimeCounter");
    Components::Register<TimeManager>("TimeManager");
    // Their base ReturnPool has no entry: ReturnDelayTime is pure virtual there, so it cannot be
    // instantiated.
    Components::Register<AutoReturnPool>("AutoReturnPool");
    Components::Register<ReturnPoolAfterDuration>("ReturnPoolAfterDuration");
}
