#include "game/gameplay/gates/PortalGate.h"

#include "engine/app/Time.h"
#include "game/gameplay/PortalMessages.h"
#include "game/gameplay/QuestPointer.h"
#include "game/presentation/SpriteAnimator.h"

namespace
{
constexpr double CALM = 1;  // seconds after a fight: between two enemies it is not over yet
}

void PortalGate::Describe(Fields& f)
{
    MapGate::Describe(f);
    f.AddAll(NAMED(handAnimatorTeleport));
}

void PortalGate::Init(bool isOutBasePortalGate)
{
    _isOutBasePortalGate = isOutBasePortalGate;
    _isUsed = false;
    InitUnlockPanel();
    handAnimatorTeleport->Play(1);
}

// The portal stands wherever the team called it, so its panel would cover heroes who fight there.
void PortalGate::OnUpdate()
{
    if (!CanEnableUnlockButton())
        _calmFrom = Time::ScaledNow() + CALM;
    MapGate::OnUpdate();
    handAnimatorTeleport->Object().SetActive(_isOutBasePortalGate && !_isUsed && QuestPointer::LeadsHome());
}

bool PortalGate::CanShowUnlockPanel() const
{
    return Time::ScaledNow() >= _calmFrom && MapGate::CanShowUnlockPanel();
}

void PortalGate::OnClickUnlockButtonActionCallback()
{
    _isUsed = true;
    Messenger::Publish(PortalTriggeredMessage{_isOutBasePortalGate ? PortalTriggerType::TriggerOutBasePortalGate
                                                                   : PortalTriggerType::TriggerInBasePortalGate});
}
