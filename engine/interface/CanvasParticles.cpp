#include "engine/interface/CanvasParticles.h"

#include "engine/app/Time.h"

void CanvasParticles::OnEnabled()
{
    if (playsAtOnce)
        Play();
}

void CanvasParticles::OnDisabled()
{
    _cloud.Stop();
    _cloud.Clear();
}

void CanvasParticles::OnUpdate()
{
    _cloud.Step(kind, Time::UnscaledDelta(), Object().World());
}

Box CanvasParticles::PaintedBox() const
{
    constexpr float LARGEST = 100;  // half a particle
    auto live = _cloud.Live();
    if (live.empty())
        return {};
    Box bounds{live[0].position, {}};
    for (auto& particle : live)
        bounds = bounds.With(particle.position);
    return Object().World().Inverse().Around(bounds.Grown(LARGEST));
}

void CanvasParticles::Paint(Painter& painter, const Appearance& appearance)
{
    Matrix own = painter.Space();
    painter.SetSpace(appearance.toPixels);
    _cloud.Paint(kind, painter, {}, tint * appearance.tint, 1);
    painter.SetSpace(own);
}

void CanvasParticles::Describe(Fields& f)
{
    kind.Describe(f);
    f.AddAll(NAMED(tint, playsAtOnce));
    f.Action("Play", [this] { Play(); });
    f.Action("Stop", [this] { Stop(); });
}
