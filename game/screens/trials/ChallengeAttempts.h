#pragma once

#include "engine/interface/Label.h"
#include "game/core/ChallengeType.h"
#include "game/core/Messenger.h"
#include "game/ui/TimeRemainElement.h"

// How often the player can still try today; when that is over, how long until he can again.
class ChallengeAttempts : public Component
{
public:
    FIELDS_OF(Component, _challengeType, _remainTicketText, _timeRemainElement)

protected:
    void OnEnabled() override;

private:
    void Show();

    ChallengeType _challengeType = ChallengeType::TowerTrial;
    Ref<Label> _remainTicketText;
    Ref<TimeRemainElement> _timeRemainElement;
    MessageRegistry _gameStateChangedMessageRegistry;
};
