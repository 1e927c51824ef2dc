#include "game/Register.h"

#include "engine/objects/Registry.h"
#include "game/modes/SoftTutorial.h"
#include "game/modes/UnlockedFeature.h"

void RegisterModes()
{
    Components::Register<SoftTutDungeonScroll>("SoftTutDungeonScroll");
    Components::Register<SoftTutGachaHero>("SoftTutGachaHero");
    Components::Register<SoftTutorialTrainingGround>("SoftTutorialTrainingGround");
    Components::Register<UnlockFeatureObject>("UnlockFeatureObject");
    Components::Register<UnlockFeatureUIDisplayer>("UnlockFeatureUIDisplayer");
    Components::Register<UnlockedFeature>("UnlockedFeature");
}
