#pragma once

#include "game/core/Messenger.h"
#include "game/screens/GuidedHint.h"
#include "game/ui/Modal.h"
#include "game/ui/TimeRemainElement.h"

// At the mimic's door: which of the stages reached so far, and how often yet today.
class GoldenChallengeSelectModal : public Modal<>
{
public:
    Task<> Initialize(std::shared_ptr<ModalData> modalData) override;
    void OnEntered() override { RunTutorial(); }

    FIELDS_OF(Modal, _enterButton, _nextButton, _previousButton, _timeRemainElement, _stageText, _remainTicketText)

private:
    void SetTextRemainTicket();
    void ShowStage(int32_t stageIndex);
    void OnClickEnterChallenge();
    void RunTutorial();

    GuidedHint _hint{*this};
    int32_t _currentGoldenChallengeStageIndex = 0;
    Ref<Button> _enterButton, _nextButton, _previousButton;
    Ref<TimeRemainElement> _timeRemainElement;  // until there are attempts again
    Ref<Label> _stageText, _remainTicketText;
    MessageRegistry _gameStateChangedMessageRegistry;
};
