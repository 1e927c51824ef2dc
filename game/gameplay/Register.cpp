/*
 * Enters the gameplay components in the engine's registry, pairing a C++ type with the text name
 * it goes by. RegisterGameplay is one flat run of calls that creates no component and keeps no
 * state of its own. In each call the string equals the class name.
 */
#include "engine/objects/Registry.h"
#include "game/gameplay/Arena.h"
#include "game/gameplay/CameraManager.h"
#include "game/gameplay/CameraSequences.h"
#include "game/gameplay/GameResourceManager.h"
#include "game/gameplay/GameplayFlowProcessor.h"
#include "game/gameplay/HeroesControlManager.h"
#include "game/gameplay/HeroesGroupIndicator.h"
#include "game/gameplay/MapManager.h"
#include "game/gameplay/MapRestStation.h"
#include "game/gameplay/MapZone.h"
#include "game/gameplay/ModeGameplayDataManagers.h"
#include "game/gameplay/SkillShow.h"
#include "game/gameplay/WeatherController.h"
#include "game/gameplay/WorldEntitiesManager.h"
#include "game/gameplay/WorldGameplayFlowProcessor.h"
#include "game/gameplay/WorldMapLight.h"
#include "game/gameplay/WorldMapManager.h"
#include "game/gameplay/WorldTimers.h"

void RegisterGameplay()
{
    // The compiler doesn't compare the string with the template argument, so a misspelt name still
    // builds. Whoever renames a class must decide about its string separately, because text that
    // holds the old name doesn't change with the code.
    Components::Register<Arena>("Arena");
    Components::Register<SkillShow>("SkillShow");
    Components::Register<WorldEntitiesManager>("WorldEntitiesManager");
    Components::Register<HeroesControlManager>("HeroesControlManager");
    Components::Register<HeroesGroupIndicator>("HeroesGroupIndicator");
    Components::Register<MapZone>("MapZone");
    Components::Register<MapManager>("MapManager");
    Components::Register<WorldGameplayDataManager>("WorldGameplayDataManager");
    // WorldGameplayFlowProcessor derives from this class and has its own entry below, so the plain
    // and the extended processor can be told apart by name.
    Components::Register<BaseGameplayFlowProcessor>("BaseGameplayFlowProcessor");
    Components::Register<CameraManager>("CameraManager");
    Components::Register<CameraSequences>("CameraSequences");
    Components::Register<GameResourceManager>("GameResourceManager");
    Components::Register<WorldGameResourceManager>("WorldGameResourceManager");
    Components::Register<WorldMapManager>("WorldMapManager");
    Components::Register<WorldTimers>("WorldTimers");
    Components::Register<WorldMapChunk>("WorldMapChunk");
    Components::Register<WorldMapBaseChunk>("WorldMapBaseChunk");
    Components::Register<WorldMapChunkScenePart>("WorldMapChunkScenePart");
    Components::Register<RegionLight>("RegionLight");
    Components::Register<WeatherByMap>("WeatherByMap");
    Components::Register<WeatherController>("WeatherController");
    Components::Register<WorldMapLight>("WorldMapLight");
    Components::Register<MapRestStation>("MapRestStation");
    Components::Register<WorldGameplayFlowProcessor>("WorldGameplayFlowProcessor");
}
