/*
 * Decides what the team's death leads to. Before the tutorial map is passed, the content is reset
 * behind a flashbang and the team starts again; afterwards the closing dialog is published,
 * awaited through a shared flag and followed by the world map. The passed mark is set by
 * TutorialMapManager at the gate where the fog returns.
 */
#include "game/modes/TutorialGameplayFlowProcessor.h"

#include "game/core/Listen.h"
#include "game/core/SceneManager.h"
#include "game/core/TransitionedData.h"
#include "game/entities/EntitiesManager.h"
#include "game/gameplay/CameraManager.h"
#include "game/gameplay/TeamMessages.h"
#include "game/modes/ModeConstant.h"
#include "game/modes/TutorialGates.h"
#include "game/modes/TutorialMapManager.h"
#include "game/modes/TutorialTriggerObject.h"
#include "game/player/TutorialData.h"

void TutorialGameplayFlowProcessor::HandleGameLost()
{
    RunFailedTutorialAsync().Forget();
    BaseGameplayFlowProcessor::HandleGameLost();
}

Task<> TutorialGameplayFlowProcessor::RunFailedTutorialAsync()
{
    if (!DataManager::Local<TutorialData>().HasPassedTutorialMap())
    {
        co_await SceneManager::LoadFlashbangAsync([this] { return ReloadTutorialContentAsync(); });
        co_return;
    }
    // A reference, so that the wait below sees a change made elsewhere. The flag is cleared before
    // the message goes out, or an answer given at once would be lost.
    auto& hasEnded = DataManager::Transitioned().IsEndTutorialDialog;
    hasEnded = false;  // the flag may be left from an earlier player's night
    Messenger::Publish(
        TutorialDialogTriggeredMessage{Constant::TUTORIAL_ID_8, TutorialTriggerType::ShowDialog, Object().Position()});
    co_await Until([&] { return hasEnded; }, Life());
    SceneManager::LoadSceneAsync(SceneName::WORLD_MAP_SCENE_NAME).Forget();
}

Task<> TutorialGameplayFlowProcessor::ReloadTutorialContentAsync()
{
    for (auto* trigger : World::FindAll<TutorialTriggerObject>(true))
        trigger->PrepareNextTry();
    auto& map = TutorialMapManager::Instance();
    // Awaited first, because the loop below reads the position of the main hero, who must exist by
    // then.
    co_await map.SpawnInitialHeroesAsync();
    // Who was freed comes along: the light for her is spent, and none is left to earn.
    for (auto* gate : World::FindAll<TutorialSaveHeroGate>(true))
        if (!gate->Object().IsActive())
            map.HandleSingleHeroSpawned(
                {gate->SavedHeroId(), EntitiesManager::Instance().MainHeroModel()->position, {}});
    co_await NextFrame(Life());
    CameraManager::Instance().TriggerFollowTarget();
    co_await NextFrame(Life());
}
