/*
 * Shows the tower's floors around the last cleared one and leads from the open floor to the choice
 * of a team. Initialize takes the tower from the modal data; LoadTowerTrialChallengeFloorItems
 * picks the indexes, makes a row of each and jumps to the open one. That row's index stays in
 * _currentIndexView, where the tutorial finds it later. Challenge stores the tower and the floor
 * in the transitioned data before it asks for the team.
 */
#include "game/screens/trials/TowerTrialChallengeSelectFloorModal.h"

#include "game/core/TransitionedData.h"
#include "game/player/ChallengesData.h"
#include "game/screens/shop/Packs.h"
#include "game/screens/trials/ChallengeEntry.h"

namespace
{
constexpr int32_t LOOK_AGAIN = 100;  // milliseconds

void Challenge(const TowerTrialChallengeFloorData& floor)
{
    if (!ChallengeEntry::HasAttempt(ChallengeType::TowerTrial))
        return;
    auto& next = DataManager::Transitioned();
    next.GoneToTowerTrialChallengeModeType = floor.towerTrialChallengeModeType;
    next.GoneToTowerTrialChallengeFloorIndex = floor.floor.floorIndex;
    ChallengeEntry::ChooseTeam(ChallengeType::TowerTrial, int32_t(floor.towerTrialChallengeModeType));
}
}

// A floor

void TowerTrialChallengeFloorElementItem::Init(const TowerTrialChallengeFloorData& floor, OnClick onClick)
{
    ListCellView::Init(floor, onClick);
    _floorText->SetText(fmt::format("{}F", floor.floor.floorIndex + 1));
    _clearedObject->SetActive(floor.isCleared);
    _opponentPanel->SetActive(!floor.isCleared);
    // A cleared floor shows neither opponents nor lock, the open one shows opponents and the
    // button, and a locked one shows opponents and the lock.
    _lockedObject->SetActive(!floor.isCleared && !floor.isOpened);
    _challengeButton->Object().SetActive(floor.isOpened);
    // The button keeps its own copy of the floor, so it doesn't depend on the caller's reference.
    _challengeButton->SetAction([floor] { Challenge(floor); });
    Packs::ShowRewards(_returnResourcesObjs, floor.floor.rewardResourcesData);
    ShowHeroes();
}

void TowerTrialChallengeFloorElementItem::ShowHeroes()
{
    auto& opponents = ownerData.floor.spawnedOpponentHeroesData;
    for (size_t i = 0; i < _heroAnimators.size(); i++)
    {
        // Animators without an opponent are hidden, and opponents beyond the number of animators
        // aren't shown.
        bool isThere = !ownerData.isCleared && i < opponents.size();
        _heroAnimators[i]->Object().SetActive(isThere);
        if (isThere)
            _heroAnimators[i]->Init(opponents[i].heroId);
    }
}

// The tower

Task<>
TowerTrialChallengeSelectFloorModal::Initialize(std::shared_ptr<TowerTrialChallengeSelectFloorModalData> modalData)
{
    if (!modalData)
        throw std::invalid_argument("a tower was opened without saying which");
    LoadTowerTrialChallengeFloorItems(modalData->selectedTowerTrialChallengeModeType);
    return {};
}

void TowerTrialChallengeSelectFloorModal::LoadTowerTrialChallengeFloorItems(TowerTrialChallengeModeType mode)
{
    auto& config = DataManager::Config();
    int32_t passed = DataManager::Local<ChallengesData>().GetLastReachChallengeMilestoneIndex(ChallengeType::TowerTrial,
                                                                                              int32_t(mode));
    auto indexes = GetDisplayedFloorIndexes(passed, 0, config.GetTowerTrialChallengeLastFloorIndex(mode));
    std::vector<TowerTrialChallengeFloorData> floors;
    _currentIndexView = int32_t(indexes.size()) - 1;
    // The highest floor goes in first, so a row's index counts from the top. With floors 3 to 9
    // and 5 as the last cleared, the open floor 6 lands in row 3.
    for (int32_t index : indexes | std::views::reverse)
    {
        if (index == passed + 1)
            _currentIndexView = int32_t(floors.size());
        floors.push_back({mode, *config.GetTowerTrialFloorInfoData(mode, index), index <= passed, index == passed + 1});
    }
    _towerTrialChallengeFloorElementItemsContainer->Init(std::move(floors), {});
    _towerTrialChallengeFloorElementItemsContainer->JumpToDataIndex(_currentIndexView);
}

std::vector<int32_t> TowerTrialChallengeSelectFloorModal::GetDisplayedFloorIndexes(int32_t currentPassedFloorIndex,
                                                                                   int32_t minFloorIndex,
                                                                                   int32_t maxFloorIndex) const
{
    int32_t first = currentPassedFloorIndex - _belowDisplayedItemsNumber;
    int32_t last = currentPassedFloorIndex + _aboveDisplayedItemsNumber;
    // What sticks out at one end is added at the other. With 2 below, 4 above and floors 0 to 20,
    // a passed index of -1 gives -3 to 3, which becomes 0 to 6; 19 gives 17 to 23, which becomes
    // 14 to 20. Both show seven floors.
    int32_t below = std::max(minFloorIndex - first, 0), above = std::max(last + below - maxFloorIndex, 0);
    last = std::max(std::min(last + below, maxFloorIndex), minFloorIndex);
    // std::clamp needs its lower bound not to exceed the upper one, hence the inner max. In a
    // tower shorter than the window, the clamp stops at the lowest floor.
    first = std::clamp(std::max(first, minFloorIndex) - above, minFloorIndex, std::max(minFloorIndex, maxFloorIndex));
    std::vector<int32_t> indexes;
    for (int32_t index = first; index <= last; index++)
        indexes.push_back(index);
    return indexes;
}

void TowerTrialChallengeSelectFloorModal::OnEntered()
{
    if (!GuidedHint::IsDone(SoftTutorialStep::ChallengeTower))
        FocusToPlayButton().Forget();
}

// The list needs a moment before it has the open floor's row.
Task<> TowerTrialChallengeSelectFloorModal::FocusToPlayButton()
{
    ListCellViewsRow<TowerTrialChallengeFloorData>* row = nullptr;
    while (!(row = _towerTrialChallengeFloorElementItemsContainer->GetCellView(_currentIndexView)))
        co_await DelayUnscaled(LOOK_AGAIN, Life());
    // GetCellView returns the list's row, so the floor's item is looked up among its children.
    _hint.PointAt(row->Object().GetInChildren<TowerTrialChallengeFloorElementItem>(true)->PlayButton());
}
