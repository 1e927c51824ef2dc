/*
 * Keeps a new scene covered until its first heroes stand, and supplies defaults that a mode's
 * manager may override. Registration sets up the gate listener and the wait, which then polls a
 * flag that the derived manager sets.
 */
#include "game/gameplay/MapManager.h"

#include "engine/app/Time.h"
#include "engine/base/AtEnd.h"
#include "game/core/GameManager.h"
#include "game/core/Listen.h"
#include "game/core/SceneManager.h"
#include "game/entities/GameplayVisualController.h"
#include "game/gameplay/GateMessages.h"
#include "game/gameplay/gates/DungeonGate.h"
#include "game/gameplay/gates/TeleportGate.h"

void MapManager::RegisterInstance()
{
    Listen(*this, &MapManager::HandleGateEventTriggered);
    SceneManager::RegisterWaitedTaskBeforeNewSceneAppeared(
        [map = Ref<MapManager>(this)](CancelToken token) { return WaitForInitialHeroesToBeSpawnedAsync(map, token); });
}

// If the heroes don't come, something has failed, and the log says what: an empty place is better than an endless
// cover.
Task<> MapManager::WaitForInitialHeroesToBeSpawnedAsync(Ref<MapManager> map, CancelToken token)
{
    constexpr float PATIENCE = 10;  // seconds
    // `map` is tested each frame, so the wait also ends when the manager is gone. Unscaled time
    // counts on even while the game's time is stopped.
    for (float waited = 0; map && !map->hasSpawnedInitialHeroes && waited < PATIENCE; waited += Time::UnscaledDelta())
        co_await NextFrame(token);
}

Task<> MapManager::HoldWhileCovered()
{
    GameManager::Instance().StopGameFlow();
    // The guard resumes the game on every way out of the wait.
    AtEnd goOn{[] { GameManager::Instance().ContinueGameFlow(); }};
    co_await Until([] { return !SceneManager::IsSceneCovered(); }, Life());
}

void MapManager::HandleGateEventTriggered(const GateEventTriggeredMessage& message)
{
    if (message.GateEventTriggeredType == GateEventTriggeredType::ShakeScreenGate)
        GameplayVisualController::Instance().PlayShakeScreenEffectAsync().Forget();
}

// Defined here because even an empty vector needs the complete type, which the header only
// declares.
std::vector<TeleportGateData> MapManager::GetTeleportGatesData() const
{
    return {};
}

std::vector<DungeonGateData> MapManager::GetDungeonGatesData() const
{
    return {};
}
