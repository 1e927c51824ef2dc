/*
 * Steps a particle cloud by unscaled time and paints it in canvas units, then gives the painter
 * its space back.
 */
#include "engine/interface/CanvasParticles.h"

#include "engine/app/Time.h"

void CanvasParticles::OnUpdate()
{
    _cloud.Step(kind, Time::UnscaledDelta(), Object().World());
}

Box CanvasParticles::PaintedBox() const
{
    if (_cloud.Live().empty())
        return {};
    // The cloud lives in canvas units, but callers expect the object's space.
    return Object().World().Inverse().Around(Reach(100));
}

void CanvasParticles::Paint(Painter& painter, const Appearance& appearance)
{
    Matrix own = painter.Space();
    painter.SetSpace(appearance.toPixels);
    _cloud.Paint(kind, painter, {}, tint * appearance.tint, 1);
    painter.SetSpace(own);
}
