#include "game/Register.h"

#include "engine/objects/Registry.h"
#include "game/entities/CharacterAnimator.h"
#include "game/entities/CharacterHUD.h"
#include "game/entities/EnemyEntity.h"
#include "game/entities/HeroEntity.h"
#include "game/entities/Projectile.h"
#include "game/gameplay/Arena.h"
#include "game/gameplay/CustomNavigationAgent.h"
#include "game/gameplay/EntitiesManager.h"
#include "game/gameplay/HeroesControlManager.h"
#include "game/gameplay/NavigationManager.h"
#include "game/gameplay/TeamWalk.h"
#include "game/gameplay/WorldGameplayDataManager.h"
#include "game/gameplay/WorldGameplayFlowProcessor.h"
#include "game/modes/HardTutorialPanel.h"
#include "game/modes/TutorialGameplayDataManager.h"

void RegisterGameplay()
{
    Components::Register<TeamWalk>("TeamWalk");
    Components::Register<Arena>("Arena");
    Components::Register<EntitiesManager>("EntitiesManager");
    Components::Register<NavigationManager>("NavigationManager");
    Components::Register<CustomNavigationAgent>("CustomNavigationAgent");
    Components::Register<HeroesControlManager>("HeroesControlManager");
    Components::Register<EntityTargetDetector>("EntityTargetDetector");
    Components::Register<CharacterAnimator>("CharacterAnimator");
    Components::Register<CharacterHUD>("CharacterHUD");
    Components::Register<HeroEntity>("HeroEntity");
    Components::Register<EnemyEntity>("EnemyEntity");
    Components::Register<Projectile>("Projectile");
    Components::Register<WorldGameplayDataManager>("WorldGameplayDataManager");
    Components::Register<TutorialGameplayDataManager>("TutorialGameplayDataManager");
    Components::Register<HardTutorialPanel>("HardTutorialPanel");
    Components::Register<BigDialog>("BigDialog");
    Components::Register<WorldGameplayFlowProcessor>("WorldGameplayFlowProcessor");
}
