#pragma once

#include "engine/base/Event.h"
#include "engine/objects/ObjectFields.h"

// The picture of an effect that is at work on somebody. When that is over it shrinks away, and its template may call
// what else is to be seen then.
class StatusEffectVFX : public Component
{
public:
    void Finish();

    FIELDS_OF(Component, destroyedEventCaller, destroyDuration)

private:
    static constexpr float SHRINKING = 0.15f;  // seconds

    Event<> destroyedEventCaller;
    float destroyDuration = SHRINKING;  // until it is gone
};
