#pragma once

#include "engine/interface/Canvas.h"
#include "engine/interface/Label.h"
#include "game/core/ChallengeType.h"
#include "game/ui/TimeRemainElement.h"

// Shows how many attempts are left today or, if there are none, the time until the next ones. Until then the entrance
// is grey. The texts may be absent.
class ChallengeAttempts : public Component
{
public:
    FIELDS_OF(Component, _challengeType, _remainTicketText, _timeRemainElement, _wayIn)

protected:
    void OnUpdate() override;  // the next day may begin meanwhile

private:
    ChallengeType _challengeType = ChallengeType::TowerTrial;
    Ref<Label> _remainTicketText;
    Ref<TimeRemainElement> _timeRemainElement;
    Ref<GreyOut> _wayIn;
};
