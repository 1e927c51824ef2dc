#pragma once

#include "engine/physics/Physics2D.h"
#include "game/entities/IInteractable.h"

// Reports who enters and leaves its collider: targets that the team sees, victims of a damage box.
class EntityTargetDetector : public Component
{
public:
    // Those who enter are alive. Those who leave may have died meanwhile, or never have been reported.
    std::function<void(IInteractable&)> TargetEnteredAction, TargetExitedAction;

    float DetectRange() const { return Object().Get<CircleCollider2D>()->radius; }
    void UpdateDetectRange(float radius) { Object().Get<CircleCollider2D>()->radius = radius; }
    void Enable() { Object().SetActive(true); }
    void Disable() { Object().SetActive(false); }

protected:
    void OnTriggerEnter(Collider2D& other) override
    {
        if (auto* target = other.Object().Get<IInteractable>(); target && TargetEnteredAction && !target->IsDead())
            TargetEnteredAction(*target);
    }
    void OnTriggerExit(Collider2D& other) override
    {
        if (auto* target = other.Object().Get<IInteractable>(); target && TargetExitedAction)
            TargetExitedAction(*target);
    }
};
