#pragma once

#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "game/config/ModeTables.h"
#include "game/modes/GuidedHint.h"
#include "game/ui/Modal.h"

// One of the towers: the group of heroes it favours, its days, and how high the player has come.
class TowerTrialChallengeModeItemElement : public Component
{
public:
    // Without a row the tower stays locked.
    void Init(const TowerTrialChallengeInfoConfigItem* tower);

    Button& SelectModeButton() const { return *_selectModeButton; }

    FIELDS_OF(Component, _manuallyLock, _selectModeButton, _backgroundImage, _heroGroupIcon, _nameText, _openedDaysText,
              _floorText, _lockedOverlay)

private:
    void Show(const TowerTrialChallengeInfoConfigItem& tower);
    void OnClickSelectModeButton();

    bool _manuallyLock = false;  // set by content to lock a tower for a while
    bool _isLocked = false;
    TowerTrialChallengeModeType _towerTrialChallengeModeType = TowerTrialChallengeModeType::TowerOfTrials;
    Ref<Button> _selectModeButton;
    Ref<Image> _backgroundImage, _heroGroupIcon;
    Ref<Label> _nameText, _openedDaysText, _floorText;
    Ref<SceneObject> _lockedOverlay;
};

// The choice of a tower.
class TowerTrialChallengeSelectModeModal : public Modal<>
{
public:
    Task<> Initialize(std::shared_ptr<ModalData> modalData) override;
    void OnEntered() override { RunTutorial(); }

    FIELDS_OF(Modal, _modeItemElements)

private:
    void RunTutorial();

    GuidedHint _hint{*this};
    std::vector<Ref<TowerTrialChallengeModeItemElement>> _modeItemElements;
};
