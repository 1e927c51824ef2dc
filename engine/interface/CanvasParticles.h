#pragma once

#include "engine/drawing/Particles.h"
#include "engine/interface/Element.h"

// Particles on the interface, by unscaled time and in canvas units: sparks of a reward, confetti, a breaking lock. They
// begin at their object and then go their own way.
class CanvasParticles : public Element, public IColored
{
public:
    ParticleKind kind;
    Color tint;
    bool playsAtOnce = true;  // each time it is switched on

    void Play() { _cloud.Play(kind); }
    void Stop() { _cloud.Stop(); }
    bool IsPlaying() const { return _cloud.IsPlaying(); }
    std::span<ParticleCloud::Particle> Live() { return _cloud.Live(); }  // places are those of the screen

    Color GetColor() const override { return tint; }
    void SetColor(Color color) override { tint = color; }
    Box PaintedBox() const override;
    void Paint(Painter& painter, const Appearance& appearance) override;
    void Describe(Fields& f) override;

protected:
    void OnEnabled() override;
    void OnDisabled() override;
    void OnUpdate() override;

private:
    ParticleCloud _cloud;
};
