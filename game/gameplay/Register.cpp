#include "game/Register.h"

#include "engine/objects/Registry.h"
#include "game/gameplay/TeamWalk.h"
#include "game/gameplay/WorldGameplayDataManager.h"
#include "game/gameplay/WorldGameplayFlowProcessor.h"
#include "game/modes/TutorialGameplayDataManager.h"

void RegisterGameplay()
{
    Components::Register<TeamWalk>("TeamWalk");
    Components::Register<WorldGameplayDataManager>("WorldGameplayDataManager");
    Components::Register<TutorialGameplayDataManager>("TutorialGameplayDataManager");
    Components::Register<WorldGameplayFlowProcessor>("WorldGameplayFlowProcessor");
}
