#pragma once

#include "engine/drawing/Particles.h"
#include "engine/interface/Element.h"

// Particles on the interface, by unscaled time and in canvas units: sparks of a reward, confetti, a breaking lock. They
// begin at their object and then go their own way.
class CanvasParticles : public Element, public ParticleSource
{
public:
    Box PaintedBox() const override;
    void Paint(Painter& painter, const Appearance& appearance) override;
    void Describe(Fields& f) override { DescribeSource(f); }

protected:
    void OnEnabled() override { SwitchOn(); }
    void OnDisabled() override { SwitchOff(); }
    void OnUpdate() override;
};
