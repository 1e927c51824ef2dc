#pragma once

#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "game/config/ModeTables.h"
#include "game/modes/GuidedHint.h"
#include "game/ui/Modal.h"

// A challenge in the list: its name, how often a day it can be won, and the way to its own window.
class ChallengeItemElement : public Component
{
public:
    void Init(const ChallengeInfoConfigItem& challenge, bool isLocked);

    ::ChallengeType ChallengeType() const { return _challenge.challengeType; }
    bool IsLocked() const { return _isLocked; }
    Button& EnterButton() const { return *_enterButton; }

    FIELDS_OF(Component, _lockedOverlay, _enterButton, _backgroundImage, _nameText, _dailyLimitsText,
              _levelRequiredText)

private:
    void OnClickEnter();

    ChallengeInfoConfigItem _challenge;
    bool _isLocked = false;
    Ref<SceneObject> _lockedOverlay;
    Ref<Button> _enterButton;
    Ref<Image> _backgroundImage;
    Ref<Label> _nameText, _dailyLimitsText, _levelRequiredText;
};

// The list of all challenges. Newcomers are led to the towers, and another time to the mimic.
class ChallengeModal : public Modal<>
{
public:
    Task<> Initialize(std::shared_ptr<ModalData> modalData) override;
    void OnEntered() override { RunTutorial(); }

    FIELDS_OF(Modal, _challengeItems)

private:
    void RunTutorial();
    ChallengeItemElement* GetItemViewChallenge(ChallengeType challengeType) const;  // none if it is locked

    GuidedHint _hint{*this};
    std::vector<Ref<ChallengeItemElement>> _challengeItems;
};
