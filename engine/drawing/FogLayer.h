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

    // Whether the fog lies over a place in the world. The answer is the same while the layer is off.
    bool Covers(Vec2 at) const { return _area.Contains(at) && Depth(at) > 0; }

    // From now on, clouds dissolve first near `light` and fly away from it.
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
        Vec2 flight;  // how far the cloud flies while it dissolves
    };
    float Depth(Vec2 at) const;  // distance to the area's border; below 0 outside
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

// Thins out the clouds around its object, so that a figure at the fog's edge stays visible.
class FogThinner : public Component
{
public:
    static float DensityAt(Vec2 place);  // 1 far from all thinners, 0 close to one

protected:
    void OnEnabled() override;
    void OnDisabled() override;
};
