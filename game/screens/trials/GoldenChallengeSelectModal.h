/*
 * A window whose whole state is one index: Initialize starts it, ShowStage moves it and
 * OnClickEnterChallenge passes it on.
 */
#pragma once

#include "engine/interface/Label.h"
#include "game/modes/GuidedHint.h"
#include "game/ui/Modal.h"

// The player chooses one of the mimic's stages reached so far.
class GoldenChallengeSelectModal : public Modal<>
{
public:
    Task<> Initialize(std::shared_ptr<ModalData> modalData) override;
    void OnEntered() override { RunTutorial(); }

    FIELDS_OF(Modal, _enterButton, _nextButton, _previousButton, _stageText)

private:
    void ShowStage(int32_t stageIndex);
    void OnClickEnterChallenge();
    void RunTutorial();

    GuidedHint _hint{*this};
    // Counts from 0, while the label shows it plus 1.
    int32_t _currentGoldenChallengeStageIndex = 0;
    Ref<Button> _enterButton, _nextButton, _previousButton;
    Ref<Label> _stageText;
};
