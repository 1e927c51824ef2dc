#pragma once

#include "engine/base/Event.h"
#include "engine/objects/ObjectFields.h"

// The picture of an effect on a character. When the effect ends the picture shrinks, and its template may show
// something else.
class StatusEffectVFX : public Component
{
public:
    void Finish();

    FIELDS_OF(Component, destroyedEventCaller, destroyDuration)

private:
    static constexpr float SHRINKING = 0.15f;  // seconds

    Event<> destroyedEventCaller;
    float destroyDuration = SHRINKING;  // seconds until the picture is gone
};
