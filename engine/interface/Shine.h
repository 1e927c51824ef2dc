#pragma once

#include "engine/interface/Element.h"

// A band of light that passes once over the pictures of its object and of all below it.
class Shine : public Element
{
public:
    float duration = 0.7f;    // seconds, unscaled
    bool playsAtOnce = true;  // each time it is switched on

    void Play();

    bool BeginPaint(Painter& painter, Appearance& appearance) override;
    void Describe(Fields& f) override;

protected:
    void OnEnabled() override;

private:
    double _startedAt = -1;  // unscaled; negative: never
};
