#pragma once

#include "engine/drawing/Colored.h"
#include "engine/drawing/SpriteRenderer.h"

// Drifting clouds that hide an area. As the layer's opacity goes to 0, they shrink and dissolve one after the other.
// Neighbouring ones join without a seam.
//
//     FogLayer outline=((0, 8), (36, 8), (36, 36), (0, 36))
class FogLayer : public WorldRenderer, public IColored
{
public:
    std::vector<Vec2> outline;  // of the area, in the object's space
    Color color;

    FogLayer() { layer = WorldLayer::Fog; }

    // A place in the world; also while the layer is off.
    bool Covers(Vec2 at) const { return _area.Contains(at) && Depth(at) > 0; }

    // From now on they dissolve from there outwards, as if a light drove them away.
    void FleeFrom(Vec2 light);

    Color GetColor() const override { return color; }
    void SetColor(Color value) override { color = value; }
    void Paint(Painter& painter) const override;
    void PaintShade(Painter& painter) const;  // on the ground, below all clouds
    Box Bounds() const override { return _area; }
    FIELDS_OF(WorldRenderer, outline, color)

protected:
    void OnAuthored() override;
    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;

private:
    struct Cloud
    {
        Vec2 at;
        float size, delay, phase;
        size_t picture;
        Vec2 flight;  // on which it is gone
    };
    float Depth(Vec2 at) const;  // how far inside the area; outside it is below 0
    void PaintSoftly(Painter& painter, std::shared_ptr<Texture>& picture, Color color, float from, float to,
                     Vec2 shift) const;

    // All in the world.
    std::vector<Vec2> _border;
    Box _area;
    int _columns = 0;
    std::vector<float> _depths;  // on a grid over the area, from the top
    std::vector<Cloud> _clouds;  // from the top
    SpriteRef _pictures[3];
    // A pixel for each point of the grid, softly stretched: quicker to draw than triangles between all points.
    mutable std::shared_ptr<Texture> _shade, _haze;
};

// Thins the clouds out before its figure, so that whoever stands at the fog's edge stays in sight.
class FogThinner : public Component
{
public:
    static float DensityAt(Vec2 place);  // 1 far from all of them

protected:
    void OnEnabled() override;
    void OnDisabled() override;
};
