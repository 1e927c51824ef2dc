/*
 * Decides how a trial ends and which window tells the player. Game state messages reach
 * OnGameStateChanged, which calls OnWon, OnLost or OnQuit of the trial at hand; these prepare the
 * result and pass it to End. End accepts one result per run, stops the game flow, adds the earned
 * resources and the way back to the world map, and opens the window. The flow goes on again when
 * the navigator is destroyed.
 */
#include "game/screens/trials/TrialWindowNavigators.h"

#include "engine/drawing/Tween.h"
#include "game/config/ModeTables.h"
#include "game/core/GameActionMessages.h"
#include "game/core/GameActionType.h"
#include "game/core/GameManager.h"
#include "game/core/GameStateMessages.h"
#include "game/core/SceneManager.h"
#include "game/core/TransitionedData.h"
#include "game/modes/DungeonGameResourceManager.h"
#include "game/modes/DungeonMapManager.h"
#include "game/player/FirebaseManager.h"
#include "game/screens/map/ReviveModal.h"
#include "game/screens/trials/TrialResultModal.h"
#include "game/ui/WindowIds.h"

namespace
{
// Returns the jump without making it; the scene loads when the callback runs. Only the pointer is
// captured, so the name must outlive the callback, as a constant does.
std::function<void()> GoTo(const char* sceneName)
{
    return [sceneName] { SceneManager::LoadSceneAsync(sceneName).Forget(); };
}

// How a dungeon ended, in the numbers of analytics.
constexpr int32_t LOST = 0, GAVE_UP = 2;

void TrackDungeonEnd(int32_t result)
{
    auto& map = DungeonMapManager::Instance();
    int32_t floor = map.CurrentLoadedFloorIdIndex();
    FirebaseManager::TrackDungeonEndEvent(map.DungeonId(), FirebaseManager::HeroTeam(), floor, floor, result);
}
}

// A run's end

void TrialWindowNavigator::OnGameStateChanged(const GameStateChangedMessage& message)
{
    WindowNavigator::OnGameStateChanged(message);
    if (_hasEnded)
        return;
    // A won run stays won, also when the team falls or leaves during the celebration.
    auto hasWon = [] { return GameManager::Instance().GetGameMomentType() == GameMomentType::WonGame; };
    switch (message.GameStateEventType)
    {
    case GameStateEventType::DungeonCompleted:
    case GameStateEventType::ChallengeModeCompleted:
        OnWon();
        break;
    case GameStateEventType::GameLost:
        // The window waits until the fall has been seen. The run may be won or ended during that
        // time, for example by quitting, so both are checked again when the wait is over.
        Tweens::Call(Object(), FALL,
                     [this, hasWon]
                     {
                         if (!_hasEnded && !hasWon())
                             OnLost();
                     });
        break;
    case GameStateEventType::GameQuit:
        // Quitting ends the run without the wait for a fall.
        if (!hasWon())
            OnQuit();
        break;
    default:
        break;
    }
}

void TrialWindowNavigator::End(const char* modalId, std::shared_ptr<TrialResultModalData> result)
{
    // The flag is set in the same step as it is read, so a second result is dropped and cannot
    // open another window.
    if (std::exchange(_hasEnded, true))
        return;
    GameManager::Instance().StopGameFlow();  // also behind the cover: nobody wins what he was told he has lost
    // Resources and the return callback are filled in here for all trials; callers set only what
    // is special to theirs.
    result->resourcesData = TrialGameResourceManager::Instance().Earned();
    result->receiveRewardCallbackAction = GoTo(SceneName::WORLD_MAP_SCENE_NAME);
    LoadModal({modalId}, result).Forget();
}

void TrialWindowNavigator::OnDestroyed()
{
    // At shutdown the manager may be gone already, so it is looked up without being assumed. The
    // flow is resumed only if End has stopped it.
    if (auto* game = GameManager::Existing(); game && _hasEnded)
        game->ContinueGameFlow();
}

// Dungeons

void DungeonWindowNavigator::OnReviveSucceeded()
{
    // Remembered for the rest of the run, so the next defeat skips the offer and goes straight to
    // the result.
    _hasUsedRevive = true;
    TrialWindowNavigator::OnReviveSucceeded();
}

void DungeonWindowNavigator::OnWon()
{
    EndWithRewards(false);
}

void DungeonWindowNavigator::OnLost()
{
    // The offer does not end the run: End is reached only when the player declines, so a revived
    // team can still win.
    if (_hasUsedRevive)
        OnGiveUpRevive();
    else
        LoadModal({ModalId::REWARD_DUNGEON_REVIVE}, std::make_shared<RewardDungeonReviveModalData>(
                                                        [this] { OnReviveSucceeded(); }, [this] { OnGiveUpRevive(); }))
            .Forget();
    TrackDungeonEnd(LOST);
    FirebaseManager::TrackDiedEvent(FirebaseManager::HeroTeam(), "dungeon",
                                    std::to_string(DungeonMapManager::Instance().CurrentLoadedFloorIdIndex()));
}

void DungeonWindowNavigator::OnQuit()
{
    // Who leaves of his own will is not offered a revival, but keeps his rewards as after a
    // declined one.
    OnGiveUpRevive();
    TrackDungeonEnd(GAVE_UP);
}

// The player keeps what the won floors have brought: items, and the rewards if he came with a scroll.
void DungeonWindowNavigator::OnGiveUpRevive()
{
    // This also runs as a callback of the revive window, after the checks in OnGameStateChanged,
    // so a win is ruled out here too.
    if (GameManager::Instance().GetGameMomentType() == GameMomentType::WonGame)
        return;
    auto& rewards = DungeonGameResourceManager::Instance();
    if (!rewards.Earned().empty() || !rewards.ListCacheEquipmentDrop().empty())
        EndWithRewards(true);
    else
        End(ModalId::REWARD_DUNGEON_FAIL, std::make_shared<TrialResultModalData>());
}

void DungeonWindowNavigator::EndWithRewards(bool isFailButHaveReward)
{
    auto result = std::make_shared<RewardDungeonModalData>();
    result->isFailButHaveReward = isFailButHaveReward;
    result->equipmentDataResources = DungeonGameResourceManager::Instance().ListCacheEquipmentDrop();
    // Without a row the defaults stay: no types and a factor of 1, so no resource gets a bonus.
    if (auto dungeon = DataManager::Config().Find<DungeonRewardConfig>(DungeonMapManager::Instance().DungeonId()))
    {
        result->resourceTypeAllowAds = dungeon->resourceTypesAllowScaleAds;
        result->ratioAds = dungeon->ratioScaleAds;
    }
    End(ModalId::REWARD_DUNGEON, result);
}

// The mimic

void GoldenChallengeWindowNavigator::OnWon()
{
    End(ModalId::GOLDEN_CHALLENGE_RESULT, std::make_shared<TrialResultModalData>());
}

// Quitting ends here as well, since OnQuit falls back to OnLost.
void GoldenChallengeWindowNavigator::OnLost()
{
    End(ModalId::REWARD_DUNGEON_FAIL, std::make_shared<TrialResultModalData>());
}

// The towers

void TowerTrialChallengeWindowNavigator::OnGameStateChanged(const GameStateChangedMessage& message)
{
    TrialWindowNavigator::OnGameStateChanged(message);
    // Reported once the data is loaded, so the attempt counts whether or not it is won.
    if (message.GameStateEventType == GameStateEventType::DataLoaded)
        Messenger::Publish(GameActionNotifiedMessage{GameActionType::ChallengeTower, "-1", 1});
}

void TowerTrialChallengeWindowNavigator::OnWon()
{
    auto& past = DataManager::Transitioned();
    auto result = std::make_shared<TrialResultModalData>();
    // If the last index is 9, floor 8 offers the way to 9, and floor 9 offers none.
    if (past.GoneToTowerTrialChallengeFloorIndex <
        DataManager::Config().GetTowerTrialChallengeLastFloorIndex(past.GoneToTowerTrialChallengeModeType))
        result->onwardCallbackAction = [&past]
        {
            // The index moves only when the player chooses to go on; returning to the map leaves
            // it as it is.
            past.GoneToTowerTrialChallengeFloorIndex++;
            GoTo(SceneName::TOWER_TRIAL_CHALLENGE_MAP_SCENE_NAME)();
        };
    End(ModalId::TOWER_TRIAL_CHALLENGE_WIN_RESULT, result);
}

void TowerTrialChallengeWindowNavigator::OnLost()
{
    auto result = std::make_shared<TrialResultModalData>();
    // The floor index is unchanged, so loading the scene again means another try at the same
    // floor.
    result->onwardCallbackAction = GoTo(SceneName::TOWER_TRIAL_CHALLENGE_MAP_SCENE_NAME);
    End(ModalId::TOWER_TRIAL_CHALLENGE_LOSE_RESULT, result);
}
