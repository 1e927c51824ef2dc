#pragma once

#include "game/entities/Strike.h"

// Broken ground. It strikes whoever stands on it, and later whoever steps on it, each time.
class TriggerDamageCollapseSkill : public Component
{
public:
    void Init(Strike blow) { _blow = std::move(blow); }

protected:
    void OnTriggerEnter(Collider2D& other) override
    {
        if (auto* target = _blow.by ? other.Object().Get<IInteractable>() : nullptr)
            _blow.At(*target);
    }
    void OnDisabled() override { _blow = {}; }

private:
    Strike _blow;
};
