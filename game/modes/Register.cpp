/*
 * Makes the component types of the game's modes known to the Components registry, each under a
 * text name equal to its class name. Dungeon, golden challenge, tower trial and tutorial each
 * bring the same set of five: managers for entities, resources, gameplay data and the map, and a
 * flow processor. The rest are parts placed in scenes or windows, such as floors, gates, hints and
 * feature locks. The calls pass nothing to one another.
 */
#include "engine/objects/Registry.h"
#include "game/gameplay/ModeGameplayDataManagers.h"
#include "game/modes/ChallengeEntitiesManagers.h"
#include "game/modes/ChallengeGameplayFlowProcessor.h"
#include "game/modes/ChallengeMapManagers.h"
#include "game/modes/DungeonGameResourceManager.h"
#include "game/modes/DungeonGameplayFlowProcessor.h"
#include "game/modes/DungeonMapManager.h"
#include "game/modes/FeatureButton.h"
#include "game/modes/SoftTutorial.h"
#include "game/modes/TrialGameResourceManager.h"
#include "game/modes/TutorialBossPosition.h"
#include "game/modes/TutorialGameResourceManager.h"
#include "game/modes/TutorialGameplayFlowProcessor.h"
#include "game/modes/TutorialGates.h"
#include "game/modes/TutorialMapManager.h"
#include "game/modes/TutorialTriggerObject.h"
#include "game/modes/UnlockedFeature.h"

// The text is the key, not the C++ name, so renaming a class here must leave its string alone
// wherever that string is already in use. Abstract bases such as SoftTutorialHint and
// TrialGameResourceManager can't be created and are left out; only their concrete classes are
// listed.
void RegisterModes()
{
    // DungeonFloor is an alias of this type, so dungeon floors come under this name too.
    Components::Register<ChallengeFloor>("ChallengeFloor");
    Components::Register<DungeonEntitiesManager>("DungeonEntitiesManager");
    Components::Register<DungeonGameResourceManager>("DungeonGameResourceManager");
    Components::Register<DungeonGameplayDataManager>("DungeonGameplayDataManager");
    Components::Register<DungeonGameplayFlowProcessor>("DungeonGameplayFlowProcessor");
    Components::Register<DungeonMapManager>("DungeonMapManager");
    // It needs an UnlockedFeature on its object or below, which is registered further down.
    Components::Register<FeatureButton>("FeatureButton");
    Components::Register<GoldenChallengeEntitiesManager>("GoldenChallengeEntitiesManager");
    Components::Register<GoldenChallengeGameResourceManager>("GoldenChallengeGameResourceManager");
    Components::Register<GoldenChallengeGameplayDataManager>("GoldenChallengeGameplayDataManager");
    Components::Register<GoldenChallengeGameplayFlowProcessor>("GoldenChallengeGameplayFlowProcessor");
    Components::Register<GoldenChallengeMapManager>("GoldenChallengeMapManager");
    Components::Register<TowerTrialChallengeEntitiesManager>("TowerTrialChallengeEntitiesManager");
    Components::Register<TowerTrialChallengeGameResourceManager>("TowerTrialChallengeGameResourceManager");
    Components::Register<TowerTrialChallengeGameplayDataManager>("TowerTrialChallengeGameplayDataManager");
    Components::Register<TowerTrialChallengeGameplayFlowProcessor>("TowerTrialChallengeGameplayFlowProcessor");
    Components::Register<TowerTrialChallengeMapManager>("TowerTrialChallengeMapManager");
    // Each hint passes its own tutorial step to the base in its default constructor, so the name
    // alone settles which step it stands for.
    Components::Register<SoftTutDungeonScroll>("SoftTutDungeonScroll");
    Components::Register<SoftTutGachaHero>("SoftTutGachaHero");
    Components::Register<SoftTutorialTrainingGround>("SoftTutorialTrainingGround");
    Components::Register<TutorialEntitiesManager>("TutorialEntitiesManager");
    Components::Register<TutorialFogGate>("TutorialFogGate");
    Components::Register<TutorialGameResourceManager>("TutorialGameResourceManager");
    Components::Register<TutorialGameplayDataManager>("TutorialGameplayDataManager");
    Components::Register<TutorialGameplayFlowProcessor>("TutorialGameplayFlowProcessor");
    Components::Register<TutorialMapChunk>("TutorialMapChunk");
    Components::Register<TutorialMapManager>("TutorialMapManager");
    Components::Register<TutorialSaveHeroGate>("TutorialSaveHeroGate");
    Components::Register<TutorialTriggerObject>("TutorialTriggerObject");
    Components::Register<UnlockFeatureObject>("UnlockFeatureObject");
    Components::Register<UnlockFeatureUIDisplayer>("UnlockFeatureUIDisplayer");
    Components::Register<UnlockedFeature>("UnlockedFeature");
    Components::Register<TutorialBossPosition>("TutorialBossPosition");
}
