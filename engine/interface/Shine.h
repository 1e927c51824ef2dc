#pragma once

#include "engine/interface/Element.h"

// Lets a band of light pass once over the pictures of its object and of all below it.
class Shine : public Element
{
public:
    float duration = 0.7f;    // seconds, unscaled
    bool playsAtOnce = true;  // plays each time it is switched on

    void Play();

    bool BeginPaint(Painter& painter, Appearance& appearance) override;
    void Describe(Fields& f) override;

protected:
    void OnEnabled() override;

private:
    double _startedAt = -1;  // unscaled; negative: never
};
