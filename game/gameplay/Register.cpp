#include "game/Register.h"

#include "engine/objects/Registry.h"
#include "game/gameplay/Arena.h"
#include "game/gameplay/CameraManager.h"
#include "game/gameplay/CustomNavigationAgent.h"
#include "game/gameplay/EntitiesManager.h"
#include "game/gameplay/GameResourceManager.h"
#include "game/gameplay/GameplayFlowProcessor.h"
#include "game/gameplay/HeroesControlManager.h"
#include "game/gameplay/MapManager.h"
#include "game/gameplay/NavigationManager.h"
#include "game/gameplay/SkillShow.h"
#include "game/gameplay/TeamWalk.h"
#include "game/gameplay/WorldEntitiesManager.h"
#include "game/gameplay/WorldGameplayDataManager.h"
#include "game/gameplay/WorldGameplayFlowProcessor.h"
#include "game/gameplay/WorldMapManager.h"
#include "game/modes/TutorialGameplayDataManager.h"

void RegisterGameplay()
{
    Components::Register<TeamWalk>("TeamWalk");
    Components::Register<Arena>("Arena");
    Components::Register<SkillShow>("SkillShow");
    Components::Register<EntitiesManager>("EntitiesManager");
    Components::Register<NavigationManager>("NavigationManager");
    Components::Register<CustomNavigationAgent>("CustomNavigationAgent");
    Components::Register<HeroesControlManager>("HeroesControlManager");
    Components::Register<MapManager>("MapManager");
    Components::Register<WorldGameplayDataManager>("WorldGameplayDataManager");
    Components::Register<TutorialGameplayDataManager>("TutorialGameplayDataManager");
    Components::Register<BaseGameplayFlowProcessor>("BaseGameplayFlowProcessor");
    Components::Register<CameraManager>("CameraManager");
    Components::Register<GameResourceManager>("GameResourceManager");
    Components::Register<WorldEntitiesManager>("WorldEntitiesManager");
    Components::Register<WorldMapManager>("WorldMapManager");
    Components::Register<WorldGameplayFlowProcessor>("WorldGameplayFlowProcessor");
}
