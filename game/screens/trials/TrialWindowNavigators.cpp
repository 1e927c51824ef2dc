#include "game/screens/trials/TrialWindowNavigators.h"

#include "game/config/ModeTables.h"
#include "game/core/GameActionMessages.h"
#include "game/core/GameExtensions.h"
#include "game/core/GameManager.h"
#include "game/core/GameStateMessages.h"
#include "game/core/Keys.h"
#include "game/core/SceneManager.h"
#include "game/modes/DungeonMapManager.h"
#include "game/modes/TrialGameResourceManager.h"
#include "game/player/FirebaseManager.h"
#include "game/player/LocalDataManager.h"
#include "game/screens/map/ReviveModal.h"
#include "game/screens/trials/TrialResultModal.h"

namespace
{
std::function<void()> GoTo(const char* sceneName)
{
    return [sceneName] { SceneManager::LoadSceneAsync(sceneName).Forget(); };
}

// How a dungeon ended, as analytics have it.
constexpr int32_t LOST = 0, GAVE_UP = 2;

void TrackDungeonEnd(int32_t result)
{
    auto& map = DungeonMapManager::Instance();
    int32_t floor = map.CurrentLoadedFloorIdIndex();
    FirebaseManager::TrackDungeonEndEvent(map.DungeonId(), FirebaseManager::HeroTeam(), floor, floor, result);
}

// Those of a floor or of the whole dungeon, with what streaks and bosses have brought.
std::vector<ResourceData> AddWinnings(std::vector<ResourceData> rewards, const DungeonRewardConfigItem& dungeon)
{
    auto ofType = [&](ResourceType type)
    { return rewards | std::views::filter([type](auto& reward) { return reward.resourceType == type; }); };

    // The streaks' total holds what lay about of the same kind.
    auto streak = dungeon.streakBlockRewardResourceData;
    streak.resourceNumber = DataManager::Transitioned().TotalResourceNumberCollectMixKillStreakInDungeon;
    if (ofType(streak.resourceType).empty())
        rewards.push_back(streak);
    for (auto& reward : ofType(streak.resourceType))
        if (reward.resourceId == streak.resourceId)
            reward = streak;

    for (auto& dropped : DungeonGameResourceManager::Instance().CacheResourcesDataByChance)
        if (ofType(dropped.resourceType).empty())
            rewards.push_back(dropped);
        else
            for (auto& reward : ofType(dropped.resourceType))
                reward.resourceNumber += dropped.resourceNumber;
    return rewards;
}
}

// A run's end

void TrialWindowNavigator::OnGameStateChanged(const GameStateChangedMessage& message)
{
    WindowNavigator::OnGameStateChanged(message);
    if (_hasEnded)
        return;
    bool hasWon = GameManager::Instance().GetGameMomentType() == GameMomentType::WonGame;  // while it is celebrated
    switch (message.GameStateEventType)
    {
    case GameStateEventType::DungeonCompleted:
    case GameStateEventType::ChallengeModeCompleted:
        OnWon();
        break;
    case GameStateEventType::GameLost:
        if (!hasWon)
            OnLost();
        break;
    case GameStateEventType::GameQuit:
        if (!hasWon)
            OnQuit();
        break;
    default:
        break;
    }
}

void TrialWindowNavigator::End(const char* modalId, ResourceEarnSourceType source,
                               std::shared_ptr<TrialResultModalData> result)
{
    if (std::exchange(_hasEnded, true))
        return;
    std::erase_if(result->resourcesData, [](auto& reward) { return reward.resourceNumber <= 0; });
    DataManager::Local().AddResource(result->resourcesData, source, false, GameExtensions::ToTrackingFormat(source),
                                     true);
    result->receiveRewardCallbackAction = GoTo(SceneName::WORLD_MAP_SCENE_NAME);
    LoadModal({modalId}, result).Forget();
}

// Dungeons

void DungeonWindowNavigator::OnReviveSucceeded()
{
    _hasUsedRevive = true;
    TrialWindowNavigator::OnReviveSucceeded();
}

// A gate in the wild opens for good.
void DungeonWindowNavigator::OnWon()
{
    auto& past = DataManager::Transitioned();
    if (!past.IsOnDungeonScrollMode)
        DataManager::Local().UnlockDungeonGate(past.GoneToDungeonGateId);
    auto dungeon = DataManager::Config().Find<DungeonRewardConfig>(past.GoneToDungeonId);
    EndWithRewards(dungeon ? dungeon->rewardResourcesData : std::vector<ResourceData>(), false);
}

void DungeonWindowNavigator::OnLost()
{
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
    OnGiveUpRevive();
    TrackDungeonEnd(GAVE_UP);
}

void DungeonWindowNavigator::OnGiveUpRevive()
{
    auto& map = DungeonMapManager::Instance();
    int32_t floorBefore = map.CurrentLoadedFloorIdIndex() - 1;
    if (DataManager::Transitioned().IsOnDungeonScrollMode && floorBefore > 0)
    {
        auto& share = map.ListResourceDatasRewardForFloor().at(size_t(floorBefore - 1));
        if (!share.empty() || !DungeonGameResourceManager::Instance().ListCacheEquipmentDrop().empty())
            return EndWithRewards(share, true);
    }
    End(ModalId::REWARD_DUNGEON_FAIL, ResourceEarnSourceType::Dungeon, std::make_shared<TrialResultModalData>());
}

void DungeonWindowNavigator::EndWithRewards(std::vector<ResourceData> rewards, bool isFailButHaveReward)
{
    auto result = std::make_shared<RewardDungeonModalData>();
    result->isFailButHaveReward = isFailButHaveReward;
    result->equipmentDataResources = DungeonGameResourceManager::Instance().ListCacheEquipmentDrop();
    if (auto dungeon = DataManager::Config().Find<DungeonRewardConfig>(DungeonMapManager::Instance().DungeonId()))
    {
        result->resourcesData = AddWinnings(std::move(rewards), *dungeon);
        result->resourceTypeAllowAds = dungeon->resourceTypesAllowScaleAds;
        result->ratioAds = dungeon->ratioScaleAds;
    }
    End(ModalId::REWARD_DUNGEON, ResourceEarnSourceType::Dungeon, result);
}

// The mimic

void GoldenChallengeWindowNavigator::OnWon()
{
    auto result = std::make_shared<TrialResultModalData>();
    result->resourcesData = {
        {ResourceType::Gold, 0, DataManager::Transitioned().TotalResourceNumberGetOnGoldenChallenge}};
    End(ModalId::GOLDEN_CHALLENGE_RESULT, ResourceEarnSourceType::GoldenChallenge, result);
}

void GoldenChallengeWindowNavigator::OnLost()
{
    End(ModalId::REWARD_DUNGEON_FAIL, ResourceEarnSourceType::GoldenChallenge,
        std::make_shared<TrialResultModalData>());
}

// The towers

void TowerTrialChallengeWindowNavigator::OnGameStateChanged(const GameStateChangedMessage& message)
{
    TrialWindowNavigator::OnGameStateChanged(message);
    if (message.GameStateEventType == GameStateEventType::DataLoaded)
        Messenger::Publish(GameActionNotifiedMessage{GameActionType::ChallengeTower, "-1", 1});
}

void TowerTrialChallengeWindowNavigator::OnWon()
{
    auto& past = DataManager::Transitioned();
    auto mode = past.GoneToTowerTrialChallengeModeType;
    auto& config = DataManager::Config();
    auto result = std::make_shared<TrialResultModalData>();
    result->resourcesData =
        config.GetTowerTrialFloorInfoData(mode, past.GoneToTowerTrialChallengeFloorIndex)->rewardResourcesData;
    if (past.GoneToTowerTrialChallengeFloorIndex < config.GetTowerTrialChallengeLastFloorIndex(mode))
        result->onwardCallbackAction = [&past]
        {
            past.GoneToTowerTrialChallengeFloorIndex++;
            GoTo(SceneName::TOWER_TRIAL_CHALLENGE_MAP_SCENE_NAME)();
        };
    End(ModalId::TOWER_TRIAL_CHALLENGE_WIN_RESULT, ResourceEarnSourceType::TowerTrial, result);
}

void TowerTrialChallengeWindowNavigator::OnLost()
{
    auto result = std::make_shared<TrialResultModalData>();
    result->onwardCallbackAction = GoTo(SceneName::TOWER_TRIAL_CHALLENGE_MAP_SCENE_NAME);
    End(ModalId::TOWER_TRIAL_CHALLENGE_LOSE_RESULT, ResourceEarnSourceType::TowerTrial, result);
}
