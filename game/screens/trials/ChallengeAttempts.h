#pragma once

#include "engine/interface/Canvas.h"
#include "engine/interface/Label.h"
#include "game/core/ChallengeType.h"
#include "game/core/Messenger.h"
#include "game/ui/TimeRemainElement.h"

// How often the player can still try today; when that is over, how long until he can again. Until then the way in is
// grey. A way in may also stand alone, without the words.
class ChallengeAttempts : public Component
{
public:
    FIELDS_OF(Component, _challengeType, _remainTicketText, _timeRemainElement, _wayIn)

protected:
    void OnEnabled() override;

private:
    void Show();

    ChallengeType _challengeType = ChallengeType::TowerTrial;
    Ref<Label> _remainTicketText;
    Ref<TimeRemainElement> _timeRemainElement;
    Ref<GreyOut> _wayIn;
    MessageRegistry _gameStateChangedMessageRegistry;
};
