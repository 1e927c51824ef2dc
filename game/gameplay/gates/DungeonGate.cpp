/*
 * Shows a dungeon's entrance as open or ruined, depending on the player's progress. A tap stores
 * the gate, its area and the heroes' positions in the transitioned data before the scene changes.
 */
#include "game/gameplay/gates/DungeonGate.h"

#include "game/core/SceneManager.h"
#include "game/core/TransitionedData.h"
#include "game/entities/EntitiesManager.h"
#include "game/entities/HeroEntity.h"
#include "game/player/MapData.h"

bool DungeonGate::IsDungeonGateUnlocked() const
{
    return DataManager::Local<MapData>().IsDungeonGateUnlocked(DungeonGateId());
}

void DungeonGate::Init(const std::string& belongedMapAreaId)
{
    _belongedMapAreaId = belongedMapAreaId;
    bool hasServed = IsDungeonGateUnlocked();
    _activeGraphics->SetActive(!hasServed);
    _unactiveGraphics->SetActive(hasServed);
    InitUnlockPanel();
    // Must follow InitUnlockPanel, which sets updateEnable to true; the other way round, a
    // finished gate would offer its panel again.
    updateEnable = !hasServed;
}

void DungeonGate::OnClickUnlockButtonActionCallback()
{
    if (!Templates::HasScene(SceneName::DUNGEON_MAP_SCENE_NAME))
        return SayComingSoon();
    auto& journey = DataManager::Transitioned();
    journey.DungeonGoneToBelongedMapAreaId = _belongedMapAreaId;
    journey.GoneToDungeonGateId = journey.GoneToDungeonId = DungeonGateId();
    journey.HasGoneToDungeon = true;
    journey.IsOnDungeonScrollMode = false;
    // Clears the positions of an earlier journey first, because the loop only adds.
    journey.ClearStandDungeonPositions();
    for (auto* hero : EntitiesManager::Instance().Heroes())
        journey.AddStandDungeonPosition(hero->Position());
    SceneManager::LoadSceneAsync(SceneName::DUNGEON_MAP_SCENE_NAME).Forget();
}
