/*
 * Decides when the mark over a building is wanted and shows it. Messages about resources and
 * player actions lead to CheckShow, which asks the subclass whether the step is done or affordable
 * and sets _isWanted. OnLateUpdate turns that into the visible animation, together with the state
 * of the building's sign. Complete stores the step and ends both subscriptions, so a finished hint
 * stays quiet.
 */
#include "game/modes/SoftTutorial.h"

#include "game/config/PlayerTables.h"
#include "game/config/ResourceConstant.h"
#include "game/core/GameActionMessages.h"
#include "game/core/GameActionType.h"
#include "game/gameplay/gates/BuildingGate.h"
#include "game/modes/GuidedHint.h"
#include "game/player/FeatureUnlockChecker.h"
#include "game/player/HeroesData.h"
#include "game/player/MapData.h"
#include "game/player/QuestsData.h"
#include "game/player/SkillTreeData.h"
#include "game/player/WalletData.h"
#include "game/player/WalletMessages.h"

void SoftTutorialHint::OnCreated()
{
    if (IsComplete())
    {
        if (_softTutId != SoftTutorialStep::TrainingGround)  // windows still ask whether the other steps are done
            Complete();
        return;
    }
    _resourceUpdatedMessageRegistry =
        Messenger::Subscribe<ResourceUpdatedMessage>(*this, [this](auto& message) { OnResourceUpdated(message); });
    _gameActionNotifiedMessageRegistry = Messenger::Subscribe(*this, &SoftTutorialHint::OnGameActionNotified);
    CheckShow();
}

void SoftTutorialHint::OnGameActionNotified(const GameActionNotifiedMessage& message)
{
    auto action = message.GameActionType;
    // Building may unlock the place, while recruiting or a training level may finish the step; a
    // resource message alone wouldn't tell.
    if (action == GameActionType::ConstructBuilding || action == GameActionType::Recruit ||
        action == GameActionType::LevelUpTrainingGround)
        CheckShow();
}

void SoftTutorialHint::CheckShow()
{
    // Nothing is decided for a locked building; the message about its construction brings the
    // check back here.
    if (!DataManager::Local<MapData>().IsBuildingUnlocked(_buildingType))
        return;
    // Done is tested before affordable, or a rich player would keep the mark after the step.
    if (IsComplete())
        Complete();
    else if (EnoughResource())
        _isWanted = true;
    else if (!StaysWhenPoor())
        _isWanted = false;
}

void SoftTutorialHint::Complete()
{
    _isWanted = false;
    GuidedHint::Complete(_softTutId);
    _resourceUpdatedMessageRegistry.Dispose();
    _gameActionNotifiedMessageRegistry.Dispose();
}

void SoftTutorialHint::OnStarted()
{
    // Inactive buildings are searched too, since the building may not be shown yet when the hint
    // starts.
    for (auto* building : World::FindAll<BuildingGate>(true))
        if (building->BuildingType() == _buildingType)
            _building = building;
}

void SoftTutorialHint::OnLateUpdate()
{
    bool isShown = _isWanted && !(_building && _building->IsSignShown());
    // Acting only on a change keeps the animation from starting again each frame.
    if (_spriteAnimation->Object().IsActive() == isShown)
        return;
    _spriteAnimation->Object().SetActive(isShown);
    if (isShown)
        _spriteAnimation->Play(1);
}

// Recruiting

bool SoftTutGachaHero::IsComplete() const
{
    return DataManager::Local<HeroesData>().TotalRecruit() > 0;
}

bool SoftTutGachaHero::EnoughResource() const
{
    return DataManager::Local<WalletData>().EnoughResource(_resourceData);
}

void SoftTutGachaHero::OnResourceUpdated(const ResourceUpdatedMessage& message)
{
    // Gains and losses both lead to a check, but a loss doesn't hide this mark because
    // StaysWhenPoor is true.
    if (message.ResourceType == _resourceData.resourceType)
        CheckShow();
}

// Dungeons

// Older saved games don't have this step as done, but a finished story quest shows that the player has been in a
// dungeon.
bool SoftTutDungeonScroll::IsComplete() const
{
    auto story = DataManager::Config().Loaded<StoryQuestConfig>();
    auto hasGoneDownFor = [](const QuestConfigItem& quest)
    {
        return quest.questType == GameActionType::ChallengeDungeon &&
               DataManager::Local<QuestsData>().GetQuestHasCompleted(GroupQuestType::StoryQuest, quest.id);
    };
    // The story table may not be loaded; then the stored step alone decides.
    return GuidedHint::IsDone(SoftTutorialStep::DungeonPortal) ||
           (story && std::ranges::any_of(story->items, hasGoneDownFor));
}

bool SoftTutDungeonScroll::EnoughResource() const
{
    // One scroll of any kind is enough.
    return std::ranges::any_of(Constant::LIST_DUNGEON_SCROLL_RESOURCE_TYPE, [](auto scroll)
                               { return DataManager::Local<WalletData>().EnoughResource({scroll, 0, 1}); });
}

void SoftTutDungeonScroll::OnResourceUpdated(const ResourceUpdatedMessage& message)
{
    if (!Constant::IsResourceTypeByDungeonScroll(message.ResourceType))
        return;
    if (message.IsAdd)
        CheckShow();
    else  // the player has used a scroll
        Complete();
}

// The training ground

namespace
{
bool HasGreenStep()
{
    // Index 0 is already the first step, so the comparison includes it.
    return DataManager::Local<SkillTreeData>().FirstBranchSkillTreeHighestUnlocked() >= 0;
}
}

bool SoftTutorialTrainingGround::IsComplete() const
{
    return HasGreenStep() && FeatureUnlockChecker::IsPortalGateUnlocked();
}

bool SoftTutorialTrainingGround::EnoughResource() const
{
    auto& player = DataManager::Local<WalletData>();
    // A branch counts only while its first step is missing: with green learnt, enough for green no
    // longer shows the mark, only enough for red does.
    return (!HasGreenStep() && player.EnoughResource(_resourceGreen)) ||
           (!FeatureUnlockChecker::IsPortalGateUnlocked() && player.EnoughResource(_resourceRed));
}

void SoftTutorialTrainingGround::OnResourceUpdated(const ResourceUpdatedMessage& message)
{
    // Spending is ignored here; the LevelUpTrainingGround action brings the check after a
    // purchase.
    if (message.IsAdd &&
        (message.ResourceType == _resourceGreen.resourceType || message.ResourceType == _resourceRed.resourceType))
        CheckShow();
}
