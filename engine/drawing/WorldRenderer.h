#pragma once

#include "engine/drawing/Colored.h"
#include "engine/objects/SceneObject.h"

class Painter;

// The layers of the world's picture, back to front. Among standing objects, the one whose feet are lower in the picture
// is drawn in front. Everything below a standing object or a WorldGroup in the hierarchy is drawn together with it.
// Within such a unit, and within the other layers, `order` and then the hierarchy decide.
ENUM(WorldLayer, Ground = 0, Marks, Standing, Above, Fog, Labels)

// Base of all that draws in the world: sprites, labels, tile layers, particles, trails.
class WorldRenderer : public Component
{
public:
    WorldLayer layer = WorldLayer::Standing;
    int32_t order = 0;  // moves it before (above 0) or behind others of the same layer and the same feet

    virtual void Paint(Painter& painter) const = 0;
    virtual Box Bounds() const = 0;  // in world units; nothing outside the view is painted

    void Describe(Fields& f) override { f.AddAll(NAMED(layer, order)); }

protected:
    void KindEnabled() final;
    void KindDisabled() final;
};

// Makes all that is drawn below its object one thing: it stands on the object's feet and fades as one picture.
class WorldGroup : public Component, public IColored
{
public:
    float alpha = 1;

    Color GetColor() const override { return {1, 1, 1, alpha}; }
    void SetColor(Color color) override { alpha = color.a; }
    FIELDS_OF(Component, alpha)

protected:
    void KindEnabled() final;
    void KindDisabled() final;
};

// Draws what the main camera sees.
void PaintWorld(Painter& painter);
