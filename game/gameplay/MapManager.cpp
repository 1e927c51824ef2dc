#include "game/gameplay/MapManager.h"

#include "game/core/SceneManager.h"
#include "game/presentation/GameplayVisualController.h"

void MapManager::OnCreated()
{
    SceneSingleton::OnCreated();
    SceneManager::RegisterWaitedTaskBeforeNewSceneAppeared(
        [map = Ref<MapManager>(this)](CancelToken token) { return WaitForInitialHeroesToBeSpawnedAsync(map, token); });
}

Task<> MapManager::WaitForInitialHeroesToBeSpawnedAsync(Ref<MapManager> map, CancelToken token)
{
    while (map && !map->hasSpawnedInitialHeroes)
        co_await NextFrame(token);
}

Task<> MapManager::SpawnInitialHeroesAsync(CancelToken)
{
    hasSpawnedInitialHeroes = true;
    co_return;
}

void MapManager::HandleGateEventTriggered(const GateEventTriggeredMessage& message)
{
    if (message.GateEventTriggeredType == GateEventTriggeredType::ShakeScreenGate)
        GameplayVisualController::Instance().PlayShakeScreenEffectAsync().Forget();
}
