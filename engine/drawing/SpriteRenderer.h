#pragma once

#include "engine/drawing/Sprite.h"
#include "engine/objects/SceneObject.h"

// The layers of the world's picture, back to front. Within Standing the lower foot is drawn later; all below such an object
// goes with it. Within the other layers, and for equal feet, the hierarchy decides.
ENUM(WorldLayer, Ground = 0, Marks, Standing, Above, Fog, Labels)

// Base of all that draws in the world: sprites, labels, tile layers, particles, trails.
class WorldRenderer : public Component
{
public:
    WorldLayer layer = WorldLayer::Standing;
    int32_t order = 0;  // moves it before or behind its siblings of the same layer and foot

    virtual void Paint(Painter& painter) const = 0;
    virtual Box Bounds() const = 0;  // in world units; nothing outside the view is painted

    void Describe(Fields& f) override { f.AddAll("layer, order", layer, order); }

protected:
    void OnEnabled() override;
    void OnDisabled() override;
};

// Shows a sprite at its object's place.
class SpriteRenderer : public WorldRenderer
{
public:
    SpriteRef sprite;
    Sprite::Look look;
    bool flip = false;

    // What lies between two poses is shown while an animation runs, so that motion is smooth at any frame rate.
    void SetBlend(SpriteRef next, float share) { _next = std::move(next), _share = share; }

    void Paint(Painter& painter) const override;
    Box Bounds() const override;
    void Describe(Fields& f) override;

private:
    SpriteRef _next;
    float _share = 0;
};

// Fades all that is drawn below its object as one picture.
class WorldGroup : public Component
{
public:
    float alpha = 1;
    FIELDS_OF(Component, alpha)
};
