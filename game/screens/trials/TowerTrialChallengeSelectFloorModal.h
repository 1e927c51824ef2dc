#pragma once

#include "game/config/ModeTables.h"
#include "game/modes/GuidedHint.h"
#include "game/screens/map/HeroUI.h"
#include "game/ui/ListCellView.h"
#include "game/ui/Modal.h"
#include "game/ui/PerfectButton.h"
#include "game/ui/ReturnResourcesObj.h"

struct TowerTrialChallengeSelectFloorModalData : ModalData
{
    TowerTrialChallengeModeType selectedTowerTrialChallengeModeType;

    explicit TowerTrialChallengeSelectFloorModalData(TowerTrialChallengeModeType mode)
        : selectedTowerTrialChallengeModeType(mode)
    {
    }
};

// A floor of a tower. One is open, those below it are cleared, those above it locked.
struct TowerTrialChallengeFloorData
{
    TowerTrialChallengeModeType towerTrialChallengeModeType = TowerTrialChallengeModeType::TowerOfTrials;
    TowerTrialFloorInfoData floor;
    bool isCleared = false, isOpened = false;
};

class TowerTrialChallengeFloorElementItem : public ListCellView<TowerTrialChallengeFloorData>
{
public:
    void Init(const TowerTrialChallengeFloorData& floor, OnClick onClick) override;
    void SetVisibility(bool isVisible) override { _containerPanel->SetActive(isVisible); }

    Button& PlayButton() const { return *_challengeButton; }

    FIELDS_OF(ListCellView, _floorText, _returnResourcesObjs, _heroAnimators, _lockedObject, _opponentPanel,
              _clearedObject, _challengeButton, _containerPanel)

private:
    void ShowHeroes();

    Ref<Label> _floorText;
    std::vector<Ref<ReturnResourcesObj>> _returnResourcesObjs;
    std::vector<Ref<HeroUI>> _heroAnimators;
    Ref<SceneObject> _lockedObject, _opponentPanel, _clearedObject, _containerPanel;
    Ref<PerfectButton> _challengeButton;
};

using TowerTrialChallengeFloorElementItemsRow = ListCellViewsRow<TowerTrialChallengeFloorData>;
using TowerTrialChallengeFloorElementItemsContainer = ListCellViewsContainer<TowerTrialChallengeFloorData>;

// The choice of a floor. Shows the floors around the open one, the highest at the top.
class TowerTrialChallengeSelectFloorModal : public Modal<TowerTrialChallengeSelectFloorModalData>
{
public:
    Task<> Initialize(std::shared_ptr<TowerTrialChallengeSelectFloorModalData> modalData) override;
    void OnEntered() override;

    // From the lowest to the highest floor. Near one end of the tower, more floors of the other side are shown.
    std::vector<int32_t> GetDisplayedFloorIndexes(int32_t currentPassedFloorIndex, int32_t minFloorIndex,
                                                  int32_t maxFloorIndex) const;

    FIELDS_OF(Modal, _towerTrialChallengeFloorElementItemsContainer, _belowDisplayedItemsNumber,
              _aboveDisplayedItemsNumber)

private:
    void LoadTowerTrialChallengeFloorItems(TowerTrialChallengeModeType mode);
    Task<> FocusToPlayButton();

    GuidedHint _hint{*this};
    Ref<TowerTrialChallengeFloorElementItemsContainer> _towerTrialChallengeFloorElementItemsContainer;
    int32_t _belowDisplayedItemsNumber = 2, _aboveDisplayedItemsNumber = 4;  // around the last cleared floor
    int32_t _currentIndexView = 0;                                           // the open floor's index in the list
};
