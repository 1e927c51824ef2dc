/*
 * Shows the progress through a dungeon and turns kills into drops. Messages about the game's state
 * set up the rewards of a floor, stop and resume the streak and renew the floor's number. Messages
 * about dead enemies lead to Drop, which every kind of reward passes through. A floor has to be
 * reported as loaded before its enemies fall, since that is when its shares are filled.
 */
#include "game/screens/trials/DungeonMapScreen.h"

#include "engine/base/Random.h"
#include "engine/interface/Tweens.h"
#include "game/core/GameStateMessages.h"
#include "game/core/LocalizationUtils.h"
#include "game/core/TransitionedData.h"
#include "game/entities/CharacterModel.h"
#include "game/entities/EntityMessages.h"
#include "game/entities/GameplayVisualController.h"
#include "game/modes/DungeonGameResourceManager.h"
#include "game/modes/DungeonMapManager.h"
#include "game/presentation/VisualConstant.h"

namespace
{
constexpr float BAR_POP = 0.1f, BAR_FILLS = 2;  // seconds
}

Task<> DungeonMapScreen::Initialize(std::shared_ptr<ScreenData>)
{
    // The id must be in the transitioned data before this screen starts. If no row is found, the
    // streak gets an empty one and OnEnemyDied drops nothing.
    _dungeon = DataManager::Config().Find<DungeonRewardConfig>(DataManager::Transitioned().GoneToDungeonId);
    _killStreak->Init(_dungeon ? *_dungeon : DungeonRewardConfigItem());
    _enemyDiedMessageRegistry = Messenger::Subscribe(*this, &DungeonMapScreen::OnEnemyDied);
    _nextFloorBar->SetActive(false);
    _collectedGoldText->SetText("0");
    ShowFloor();
    return {};
}

Task<> DungeonMapScreen::Cleanup()
{
    // The handler works on this screen's members, so the subscription ends before the base class
    // cleans up.
    _enemyDiedMessageRegistry.Dispose();
    return TrialScreen::Cleanup();
}

void DungeonMapScreen::OnGameStateChanged(const GameStateChangedMessage& message)
{
    auto& map = DungeonMapManager::Instance();
    switch (message.GameStateEventType)
    {
    case GameStateEventType::DungeonFloorLoaded:
        // The floor index counts from 1, the list from 0: floor 1 takes entry 0. The number of
        // enemies goes along because the floor's rewards are handed out kill by kill.
        _floorShares = {map.ListResourceDatasRewardForFloor().at(size_t(map.CurrentLoadedFloorIdIndex() - 1)),
                        map.TotalEnemyInCurrentFloor()};
        break;
    case GameStateEventType::DungeonPreviousFloorCompleted:
        // The streak stands still from here until DungeonFloorCompleted lets it go on. Whoever
        // changes one of the two cases must keep the other in step.
        _killStreak->Freeze();
        ShowNextFloorBar();
        break;
    case GameStateEventType::DungeonFloorCompleted:
        ShowFloor();
        _killStreak->GoOn();
        break;
    default:
        break;
    }
}

// A player who leaves loses the scroll he came with. A gate in the wild stays open.
const char* DungeonMapScreen::LeaveWarning() const
{
    return DataManager::Transitioned().IsOnDungeonScrollMode ? "warning_quit_scroll" : TrialScreen::LeaveWarning();
}

std::string DungeonMapScreen::QuitWarning() const
{
    bool isPaid = DataManager::Transitioned().IsOnDungeonScrollMode;
    return isPaid ? LocalizationUtils::GetDungeonGameplayLocalized(LeaveWarning()) : "";
}

void DungeonMapScreen::ShowFloor()
{
    // Initialize calls this too, when there may be no floor yet. An index of 0 is then shown as
    // 1F.
    _floorText->SetText(fmt::format("{}F", std::max(DungeonMapManager::Instance().CurrentLoadedFloorIdIndex(), 1)));
}

void DungeonMapScreen::ShowNextFloorBar()
{
    // Fill and scale are reset before the bar becomes visible, or the full bar of the last floor
    // would flash up. Growing and filling start together, so the bar begins to shrink after 2
    // seconds and is hidden at about 2.1.
    _nextFloorFillImage->fill = 0;
    _nextFloorBar->SetLocalScale({});
    _nextFloorBar->SetActive(true);
    Tweens::Scale(*_nextFloorBar, {1, 1}, BAR_POP);
    Tweens::Fill(*_nextFloorFillImage, 1, BAR_FILLS)
        .OnComplete(
            [this]
            { Tweens::Scale(*_nextFloorBar, {}, BAR_POP).OnComplete([this] { _nextFloorBar->SetActive(false); }); });
}

// Drops

void DungeonMapScreen::OnEnemyDied(const EnemyDiedMessage& message)
{
    // DropByChance and Drop read the row without a check of their own, so this return protects
    // them as well.
    if (!_dungeon)
        return;
    auto& fallen = *message.EnemyModel;
    // A boss gives its chance rewards in addition to its share of the floor and a possible streak
    // bonus.
    if (fallen.GetEntityType() == EntityType::Boss)
        DropByChance(fallen.CenterPosition());
    for (auto& share : _floorShares.TakeForKill())
        Drop(share, fallen.TopPosition());
    if (auto bonus = _killStreak->AddKill())
        DropBonus(*bonus, fallen.TopPosition());
}

void DungeonMapScreen::DropByChance(Vec2 position)
{
    // Each reward has its own roll, so one boss may drop several or none. A chance of 0.25
    // succeeds about one time in four, and a chance of 1 always does. Equipment is passed over
    // here.
    for (auto& [reward, chance] : _dungeon->resourceRewardByChance)
        if (reward.resourceType != ResourceType::Equipment && chance >= Random::Range(0.0f, 1.0f))
        {
            DungeonGameResourceManager::Instance().CacheResourceByChance(reward);
            Drop(reward, position);
        }
}

// The bonus drops in several parts.
void DungeonMapScreen::DropBonus(const ResourceData& bonus, Vec2 position)
{
    GameplayVisualController::Instance().DisplayKillStreakBonusVisual(VFXKey::KILL_STREAK_BONUS_VISUAL, position);
    // Each part is a drop of its own with its own number, so the counters in Drop grow part by
    // part and not by the whole bonus at once.
    for (int64_t part :
         DungeonMapManager::DivResourceNumber(bonus.resourceNumber, Constant::LIMIT_REWARD_VISUAL_REWARD_DROP_DOWN))
        Drop({bonus.resourceType, bonus.resourceId, part}, position);
}

// Rewards of the streak's type are counted when they are picked up, all others by floors.
void DungeonMapScreen::Drop(const ResourceData& reward, Vec2 position)
{
    // Two separate callbacks: show goes to the visual, own to the resource manager along with that
    // visual. Either stays empty if the reward's type doesn't need it. Both copy the number,
    // because the reward may be a temporary, as in DropBonus, and is gone when they run.
    std::function<void()> own, show;
    if (reward.resourceType == _dungeon->streakBlockRewardResourceData.resourceType)
        own = [number = reward.resourceNumber]
        { DataManager::Transitioned().TotalResourceNumberCollectMixKillStreakInDungeon += number; };
    // This sum is only for the label. It is kept apart from the total above, so gold that is also
    // the streak's type is counted in both.
    if (reward.resourceType == ResourceType::Gold)
        show = [this, number = reward.resourceNumber]
        { _collectedGoldText->SetText(std::to_string(_countNumberGoldForShowUI += number)); };
    TrialGameResourceManager::Instance().AddRewardHold(
        GameplayVisualController::Instance().DisplayRewardHoldVisual(reward, position, show), own);
}
