/*
 * Leads the player to a quest's goal, or says what to do when there is no place to show. GoToQuest
 * asks GetQuestPosition for a point: the zero vector means none and leads to Explain, which shows
 * a toast or opens a window, while another point can start LookAt. LookAt shows the place and
 * waits for a tap, and _isAway lets only one such look run at a time. The map manager supplies the
 * positions, so without one there is nowhere to go.
 */
#include "game/gameplay/QuestPointer.h"

#include "engine/base/AtEnd.h"
#include "game/core/GameManager.h"
#include "game/core/LocalizationUtils.h"
#include "game/core/LocalizeKeys.h"
#include "game/core/QuestKind.h"
#include "game/entities/EntitiesManager.h"
#include "game/entities/ProximityManager.h"
#include "game/gameplay/CameraSequences.h"
#include "game/gameplay/MapManager.h"
#include "game/player/FeatureUnlockChecker.h"
#include "game/presentation/VisualConstant.h"
#include "game/quests/QuestManager.h"
#include "game/ui/ScreenInteractionBlocker.h"
#include "game/ui/ToastManager.h"
#include "game/ui/WindowIds.h"
#include "game/ui/WindowNavigator.h"

namespace
{
constexpr float ABOVE_BUILDING = 2, ABOVE_FOG_GATE = 1;  // units, so that the arrow does not cover them

bool IsSomewhere(Vec2 position)
{
    return position != Vec2{};
}

// Takes the place of the quests' window. What has come by itself meanwhile stays: it may offer a revival.
void Open(const char* window)
{
    auto& windows = WindowNavigator::Instance();
    if (windows.IsShowingModal(ModalId::QUEST))
        windows.PopAllModals();
    windows.LoadModal({window}).Forget();
}

// Leaves (0, 0) as it is: raised by 2 it would be (0, 2), which IsSomewhere takes for a real
// place.
Vec2 Above(Vec2 position, float height)
{
    return IsSomewhere(position) ? position + Vec2{0, height} : position;
}
}

Vec2 QuestPointer::GetQuestPosition(const QuestConfigItem& quest)
{
    auto* map = MapManager::Existing();
    if (!map)
        return {};
    auto& kind = QuestKind::Of(quest.questType);
    // The zero result sends GoToQuest to Explain, which opens the heroes' window in this case.
    bool isDoneInWindow =
        quest.questType == GameActionType::UpgradeHero && FeatureUnlockChecker::IsManageHeroesUnlocked();
    if (kind.place == QuestPlace::Nowhere || isDoneInWindow)
        return {};
    if (kind.place == QuestPlace::Chest)
        return map->ChestPosition();
    auto& chunk = quest.chunkViewId;
    auto& place = quest.targetViewId;
    // A kind that doesn't lead to its target counts as Nothing and so ends at the building's
    // position below, whatever its target is.
    switch (kind.LeadsToTarget() ? kind.target : QuestTarget::Nothing)
    {
    case QuestTarget::Enemy:
    case QuestTarget::Resource:
        return map->GetPositionForQuestToTarget(quest);
    case QuestTarget::Captive:
        return map->GetSaveHeroPosition(chunk, place);
    case QuestTarget::Fog:
        return Above(map->GetFogGatePosition(chunk, place), ABOVE_FOG_GATE);
    case QuestTarget::Portal:
        return Above(map->GetTeleportPortalPosition(chunk, place), ABOVE_BUILDING);
    case QuestTarget::Building:
    case QuestTarget::Nothing:
        break;
    }
    return Above(map->GetBuildingPosition(chunk, place), ABOVE_BUILDING);
}

bool QuestPointer::LeadsHome()
{
    return std::ranges::any_of(Constant::LIST_GAME_ACTION_TYPE_SUGGEST_GO_HOME,
                               [](auto deed) { return Singleton::Of<QuestManager>().IsStoryWaitingFor(deed); });
}

// The result says whether the quest has a place, not whether the camera moves: it is also true
// when a look is already running or the game is over.
bool QuestPointer::GoToQuest(const QuestConfigItem& quest)
{
    Vec2 target = GetQuestPosition(quest);
    if (!IsSomewhere(target))
        Explain(quest);
    else if (!_isAway && !GameManager::Instance().IsGameOver())
        LookAt(target).Forget();
    return IsSomewhere(target);
}

void QuestPointer::Explain(const QuestConfigItem& quest)
{
    std::string hint;
    switch (quest.questType)
    {
    case GameActionType::GatherResource:
    case GameActionType::EarnResource:
        if (auto resource = ParseEnum<ResourceType>(quest.targetId))
            hint = LocalizationUtils::GetResourceLocalizedForQuest(*resource);
        break;
    case GameActionType::OpenTreasureChest:
        hint = LocalizationUtils::GetQuestLocalized(LocalizeKeys::SUGGEST_FIND_CHEST);
        break;
    case GameActionType::Hunt:
        hint = LocalizationUtils::GetToastLocalized(LocalizeKeys::HUNT_MONSTER);
        break;
    case GameActionType::UpgradeHero:
        if (FeatureUnlockChecker::IsManageHeroesUnlocked())
            return Open(ModalId::MANAGE_HEROES);
        hint = LocalizationUtils::GetToastLocalized(LocalizeKeys::RECRUIT_ONE_TO_UNLOCK);
        break;
    default:
        break;
    }
    // Also catches a resource quest whose targetId names no ResourceType.
    if (hint.empty())
        hint = LocalizationUtils::GetQuestDescription(quest.questType, quest.targetId, quest.required);
    ToastManager::Instance().Show(hint);
}

Task<> QuestPointer::LookAt(Vec2 target)
{
    _isAway = true;
    // Runs however the look ends. The pointer or the entities may be gone by then, so both are
    // checked before they are used.
    AtEnd back{[self = Ref(this)]
               {
                   if (self)
                       self->_isAway = false;
                   if (auto* entities = EntitiesManager::Existing())
                       entities->RemoveArrow();
               }};
    EntitiesManager::Instance().CreateArrow(Constant::ARROW_DOWN, target);
    // Belongs to the coroutine's frame, so the block on input that it holds lasts until LookAt
    // ends. The lambda may refer to it because Show is awaited here.
    std::shared_ptr<void> fingersOff;
    co_await CameraSequences::Instance().Show(
        target, false, [this] { return WaitForTap(); },
        [this, target, &fingersOff]
        {
            _hasTapped = false;  // a tap on the way there counts, too
            fingersOff = ScreenInteractionBlocker::Instance().Block(0, [this] { _hasTapped = true; });
            ProximityManager::Instance().AddConditionPositionCheckVisible(target, true);
        });
}

Task<> QuestPointer::WaitForTap()
{
    co_await Until([this] { return _hasTapped; }, Life());
}
