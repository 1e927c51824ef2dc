#pragma once

#include "engine/drawing/Colored.h"
#include "engine/drawing/SpriteRenderer.h"

// Makes its object shine where the sprite has lights, or else at the object's place: with a glow around each light, a
// pool of light on the ground, and less darkness around.
class Lamp : public WorldRenderer, public IColored
{
public:
    float size = 1;         // of the glow
    float reach = 3;        // radius in which the lamp lights up the dark, in units
    float flicker = 0.06f;  // share of its brightness that comes and goes
    Color color;

    Lamp() { layer = WorldLayer::Above; }

    std::vector<Vec2> Places() const;  // in the world
    float Brightness() const;          // at this moment
    void PaintGlow(Painter& painter, Vec2 at, Vec2 shape, float strength, Blend blend) const;

    Color GetColor() const override { return color; }
    void SetColor(Color value) override { color = value; }
    void Paint(Painter& painter) const override;
    Box Bounds() const override;
    FIELDS_OF(WorldRenderer, size, reach, flicker, color)

protected:
    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;

private:
    SpriteRef _glow{"Effect[glow]"};
};

// The darkness of the hour: its colours are multiplied with everything in view, less so around lamps. The opacity is
// the strength.
//
//     Dusk colors=(#8c86cc, #6661ac, #474388)    # night, from the middle of the view to its corners
class Dusk : public WorldRenderer, public IColored
{
public:
    std::vector<Color> colors;
    Color color;

    Dusk()
    {
        layer = WorldLayer::Fog;
        order = 1000;  // over all fog
    }

    Color GetColor() const override { return color; }
    void SetColor(Color value) override { color = value; }
    void Paint(Painter& painter) const override;
    Box Bounds() const override;
    FIELDS_OF(WorldRenderer, colors, color)

protected:
    void OnEnabled() override;
    void OnDisabled() override;

private:
    struct Light
    {
        Vec2 at;
        float reach, strength;
    };
    const std::vector<Light>& Lights() const;

    mutable std::vector<Light> _lights;
    mutable double _seenAt = -1;
    mutable int _seenChanges = 0;
    // One pixel for each grid point. A small picture that is softly stretched over the view is many times quicker to
    // draw than triangles between all points.
    mutable std::shared_ptr<Texture> _texture;
    mutable std::vector<uint8_t> _pixels;
};
