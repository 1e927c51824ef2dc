/*
 * Decides when a challenge is won and what follows. Both an enemy's death and the message that the
 * map has loaded lead to the same check, because either of them can come last. A win marks the
 * game as won, earns the victory, raises the milestone and counts the attempt, all before the
 * celebration begins. The two modes supply the celebration and the milestone, and the results are
 * announced after the celebration.
 */
#include "game/modes/ChallengeGameplayFlowProcessor.h"

#include "game/core/GameManager.h"
#include "game/core/GameStateMessages.h"
#include "game/core/Listen.h"
#include "game/core/TransitionedData.h"
#include "game/entities/EntitiesManager.h"
#include "game/entities/EntityMessages.h"
#include "game/entities/GameplayVisualController.h"
#include "game/modes/ChallengeMapManager.h"
#include "game/modes/ModeConstant.h"
#include "game/modes/TrialGameResourceManager.h"
#include "game/player/ChallengesData.h"
#include "game/presentation/AudioController.h"

void ChallengeGameplayFlowProcessor::OnEnemyDied(const EnemyDiedMessage& message)
{
    BaseGameplayFlowProcessor::OnEnemyDied(message);
    CheckCompleted();
}

void ChallengeGameplayFlowProcessor::OnGameStateChanged(const GameStateChangedMessage& message)
{
    BaseGameplayFlowProcessor::OnGameStateChanged(message);
    // If the team beat the enemies while the map was still loading, no further death will come, so
    // this message has to trigger the check.
    if (message.GameStateEventType == GameStateEventType::ChallengeModeLoaded)
        CheckCompleted();
}

void ChallengeGameplayFlowProcessor::CheckCompleted()
{
    // The cast needs the present map manager to be a ChallengeMapManager, so this processor must
    // be paired with such a map.
    auto& map = static_cast<ChallengeMapManager&>(MapManager::Instance());
    if (!map.IsLoaded() || !EntitiesManager::Instance().HasNoEnemies() || GameManager::Instance().IsGameOver())
        return;
    GameManager::Instance().SetGameMomentType(GameMomentType::WonGame);
    TrialGameResourceManager::Instance().EarnVictory();
    // RaiseMilestone is evaluated first, as the argument, so the milestone moves before the
    // attempt is counted for the type it returns.
    DataManager::Local<ChallengesData>().AddChallengeCountUsedTimes(RaiseMilestone());
    RunCompletedChallengeAsync().Forget();
}

Task<> ChallengeGameplayFlowProcessor::RunCompletedChallengeAsync()
{
    AudioController::Instance().PlaySoundEffectAsync(AudioConstants::VICTORY, Life()).Forget();
    co_await Celebrate();
    Messenger::Publish(GameStateChangedMessage{GameStateEventType::ChallengeModeCompleted});
}

// The mimic

void GoldenChallengeGameplayFlowProcessor::OnCreated()
{
    Listen(*this, &GoldenChallengeGameplayFlowProcessor::OnResourceDropHold);
    // The total lives in the data carried between scenes, so the coins of an earlier visit must be
    // cleared here.
    DataManager::Transitioned().TotalResourceNumberGetOnGoldenChallenge = 0;
}

void GoldenChallengeGameplayFlowProcessor::OnResourceDropHold(const ResourceDropHoldMessage& message)
{
    DataManager::Transitioned().TotalResourceNumberGetOnGoldenChallenge += message.ResourceData.resourceNumber;
    TrialGameResourceManager::Instance().AddRewardHold(
        GameplayVisualController::Instance().DisplayGoldHoldVisual(message.InitPosition, {}));
}

Task<> GoldenChallengeGameplayFlowProcessor::Celebrate()
{
    // Not awaited, so the coins are collected while the delay for the result runs.
    TrialGameResourceManager::Instance().CollectRewardOnCompleted(0, Life()).Forget();
    co_await DelayUnscaled(Constant::SHOW_RESULT_DELAY_IN_MILLISECOND_LONGER, Life());
}

ChallengeType GoldenChallengeGameplayFlowProcessor::RaiseMilestone()
{
    constexpr auto type = ChallengeType::Golden;
    auto& player = DataManager::Local<ChallengesData>();
    int32_t played = DataManager::Transitioned().GoneToGoldenChallengeStageIndex;
    // Winning an older stage again changes nothing. With the milestone at 3 and 9 as the last
    // index, a win at 3 raises it, but a win at 2 doesn't, nor does one at 9.
    if (player.GetLastReachChallengeMilestoneIndex(type, -1) == played &&
        played < DataManager::Config().GetGoldenChallengeLastStageIndex())
        player.SetLastReachChallengeMilestoneIndex(type, -1);
    return type;
}

// The towers

void TowerTrialChallengeGameplayFlowProcessor::OnEnemyDied(const EnemyDiedMessage& message)
{
    // The base handler isn't called here. Its place is taken by these two calls, which update the
    // roster and the resources.
    EntitiesManager::Instance().HandleEnemyDied(message.EnemyModel);
    GameResourceManager::Instance().HandleEnemyDied(*message.EnemyModel);
    CheckCompleted();
}

Task<> TowerTrialChallengeGameplayFlowProcessor::Celebrate()
{
    co_await DelayUnscaled(Constant::SHOW_RESULT_DELAY_IN_MILLISECOND, Life());
}

ChallengeType TowerTrialChallengeGameplayFlowProcessor::RaiseMilestone()
{
    constexpr auto type = ChallengeType::TowerTrial;
    auto& past = DataManager::Transitioned();
    auto mode = past.GoneToTowerTrialChallengeModeType;
    int32_t played = past.GoneToTowerTrialChallengeFloorIndex;
    // The milestone is kept apart for each tower mode. With the milestone at 5, a win on floor 4
    // leaves it alone.
    if (played >= DataManager::Local<ChallengesData>().GetLastReachChallengeMilestoneIndex(type, int32_t(mode)) &&
        played <= DataManager::Config().GetTowerTrialChallengeLastFloorIndex(mode))
        DataManager::Local<ChallengesData>().SetLastReachChallengeMilestoneIndex(type, int32_t(mode));
    return type;
}
