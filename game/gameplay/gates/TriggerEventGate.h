#pragma once

#include "engine/physics/Physics2D.h"
#include "game/gameplay/GateMessages.h"

class IInteractable;

// Ground that reports when the team's leader enters and leaves it, and whether he went through.
class TriggerEventGate : public Component
{
public:
    GateEventTriggeredType gateEventTriggeredType = GateEventTriggeredType::ShakeScreenGate;

    FIELDS_OF(Component, gateEventTriggeredType)

protected:
    void OnTriggerEnter(Collider2D& other) override;
    void OnTriggerExit(Collider2D& other) override;

    virtual void TriggerEnterWithMainHero(IInteractable& hero);
    virtual void TriggerExitWithMainHero(IInteractable& hero);

private:
    float GetDotValue(Vec2 target) const;
    bool IsRevertingDirection(float exitDotValue) const { return (enterDotValue >= 0) == (exitDotValue >= 0); }

    float enterDotValue = 0;  // positive when the leader entered from behind, seen in the gate's own direction
    bool hasCompletedTriggerExit = true;
};

// Reports once, when the leader is inside, and then disappears. A hero may also become the leader in there.
class TutorialTriggerEventGate : public TriggerEventGate
{
protected:
    void OnUpdate() override;
    void TriggerEnterWithMainHero(IInteractable& hero) override;
    void TriggerExitWithMainHero(IInteractable&) override {}
};
