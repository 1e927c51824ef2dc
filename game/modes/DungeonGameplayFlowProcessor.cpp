/*
 * Moves the team through a dungeon. Each enemy's death and each loaded floor lead to
 * CheckFloorCompleted, which accepts a floor once and then starts a detached task. After a frame's
 * wait, that task either collects the rewards and loads the next floor behind a flash, or ends the
 * dungeon with its victory. The next floor's own loaded message then starts the round again. The
 * number of the last completed floor links these steps, for it blocks repeated wins and tells
 * which reward to earn.
 */
#include "game/modes/DungeonGameplayFlowProcessor.h"

#include "game/core/GameManager.h"
#include "game/core/GameStateMessages.h"
#include "game/core/SceneManager.h"
#include "game/entities/EntitiesManager.h"
#include "game/entities/EntityMessages.h"
#include "game/entities/NavigationManager.h"
#include "game/gameplay/CameraManager.h"
#include "game/gameplay/HeroesControlManager.h"
#include "game/modes/DungeonGameResourceManager.h"
#include "game/modes/DungeonMapManager.h"
#include "game/modes/ModeConstant.h"
#include "game/presentation/AudioController.h"
#include "game/ui/WindowNavigator.h"

void DungeonGameplayFlowProcessor::OnEnemyDied(const EnemyDiedMessage& message)
{
    BaseGameplayFlowProcessor::OnEnemyDied(message);
    CheckFloorCompleted();
}

void DungeonGameplayFlowProcessor::OnGameStateChanged(const GameStateChangedMessage& message)
{
    BaseGameplayFlowProcessor::OnGameStateChanged(message);
    // This also covers a floor whose enemies have all died before loading ended, or which has
    // none.
    if (message.GameStateEventType == GameStateEventType::DungeonFloorLoaded)
        CheckFloorCompleted();
    if (message.GameStateEventType == GameStateEventType::ReviveMapTriggered)
        DungeonMapManager::Instance().HandleReviveMapTriggered();
}

// A floor counts as won only when all its enemies have appeared: a strong team may beat the first ones before the
// others are there.
void DungeonGameplayFlowProcessor::CheckFloorCompleted()
{
    auto& map = DungeonMapManager::Instance();
    int32_t floor = map.CurrentLoadedFloorIdIndex();
    // Floors count from 1, so the initial 0 blocks none. Without the comparison, a second event on
    // the cleared floor would start the move twice.
    if (!map.IsLoaded() || !EntitiesManager::Instance().HasNoEnemies() || floor == _lastCompletedFloor)
        return;
    _lastCompletedFloor = floor;
    // Set at once and not in the task, so the game already counts as won during the frame that the
    // task waits.
    if (map.IsLastFloor())
        GameManager::Instance().SetGameMomentType(GameMomentType::WonGame);
    RunCompletedAsync().Forget();
}

Task<> DungeonGameplayFlowProcessor::RunCompletedAsync()
{
    co_await NextFrame(Life());  // what the last enemy drops is created in this frame, and must be collected, too
    if (DungeonMapManager::Instance().IsLastFloor())
        co_await RunCompletedDungeonAsync();
    else
        co_await RunCompletedDungeonFloorAsync();
}

Task<> DungeonGameplayFlowProcessor::RunCompletedDungeonFloorAsync()
{
    TrialGameResourceManager::Instance().CollectRewardOnCompleted(0, Life()).Forget();
    // Uses the stored number, because the map's own floor number goes up when the next floor is
    // loaded.
    DungeonGameResourceManager::Instance().EarnFloor(_lastCompletedFloor);
    Messenger::Publish(GameStateChangedMessage{GameStateEventType::DungeonPreviousFloorCompleted});
    HeroesControlManager::Instance().HandleHeroesPreMoveToNextFloor();
    co_await DelayUnscaled(Constant::GO_NEXT_AREA_DELAY_IN_MILLISECOND, Life());
    try
    {
        co_await SceneManager::LoadFlashbangAsync([this] { return LoadNextFloorAsync(); });
        co_return;
    }
    catch (const std::exception& error)
    {
        Log::Error("the next floor can't be reached: {}", error.what());
    }
    // Reached after a failure alone, since success returns above. It can't move into the handler,
    // where co_await isn't allowed.
    co_await SceneManager::LoadSceneAsync(SceneName::WORLD_MAP_SCENE_NAME);
}

Task<> DungeonGameplayFlowProcessor::LoadNextFloorAsync()
{
    // The order matters: the new floor supplies the points, the heroes move to them, and the
    // navigation map is generated when they have arrived. The camera follows last.
    auto points = co_await DungeonMapManager::Instance().LoadNextFloor();
    Messenger::Publish(GameStateChangedMessage{GameStateEventType::DungeonFloorCompleted});
    co_await HeroesControlManager::Instance().HandleHeroesAfterMoveToNextFloorAsync(points);
    NavigationManager::Instance().GenerateNavigationMap();
    CameraManager::Instance().TriggerFollowTarget();
}

Task<> DungeonGameplayFlowProcessor::RunCompletedDungeonAsync()
{
    // The rewards are earned before the delay, so a wait that is cut short can't cost the player
    // the victory's reward.
    DungeonMapManager::Instance().HandleDungeonCompleted();
    WindowNavigator::Instance().PopAllModals();  // a team that died with its last enemy needs no revival: it won
    AudioController::Instance().PlaySoundEffectAsync(AudioConstants::VICTORY, Life()).Forget();
    co_await DelayUnscaled(Constant::SHOW_RESULT_DELAY_IN_MILLISECOND_LONGER, Life());
    Messenger::Publish(GameStateChangedMessage{GameStateEventType::DungeonCompleted});
}
