#pragma once

#include "engine/drawing/Colored.h"
#include "engine/drawing/SpriteRenderer.h"

// How a cloud of particles looks and moves. Lengths are units of its space, angles degrees. Pairs are the least and the
// greatest value; each particle gets one between them.
struct ParticleKind
{
    std::vector<SpriteRef> sprites;  // each particle shows one of them,
    bool isSequence = false;         // or, if set, all of them in turn during its life
    float rate = 10;                 // how many begin in a second
    int32_t burst = 0;               // and how many at once at the start
    float duration = 0;              // seconds until no more begin; 0: until told to stop
    int32_t most = 100;              // alive at a time
    Vec2 life{1, 1};                 // seconds
    Vec2 area;                       // size of the box in which they begin
    Vec2 speed{1, 1};
    float direction = 90, spread = 360;
    Vec2 pull;                  // speed gained in a second: gravity, wind
    float drag = 0;             // share of the speed lost in a second
    Vec2 size{1, 1};            // times the sprite's own
    float growth = 1;           // size at the end of its life, times the size at its beginning
    Vec2 turn, spin;            // degrees at the start, degrees a second
    std::vector<Color> colors;  // over its life; if empty, the sprite's own colours, fading out at the end
    bool isGlowing = false;     // adds light
    float simulationSpeed = 1;

    FIELDS(sprites, isSequence, rate, burst, duration, most, life, area, speed, direction, spread, pull, drag, size,
           growth, turn, spin, colors, isGlowing, simulationSpeed)
};

// The particles themselves, in any space.
class ParticleCloud
{
public:
    struct Particle
    {
        Vec2 position, speed;
        float age = 0, life = 1, size = 1, turn = 0, spin = 0;
        size_t sprite = 0;
    };

    void Play(const ParticleKind& kind);
    void Stop() { _isPlaying = false; }  // living particles stay until their end
    void Clear() { _live.clear(); }
    void Step(const ParticleKind& kind, float seconds, const Matrix& from);  // new ones begin where `from` leads
    // `artPixel` is the size of an art pixel in the space; without it, sprites have the size that they have in the
    // world.
    void Paint(const ParticleKind& kind, Painter& painter, const Matrix& toSpace, Color tint,
               std::optional<float> artPixel = {}) const;

    bool IsPlaying() const { return _isPlaying; }
    std::span<Particle> Live() { return _live; }
    std::span<const Particle> Live() const { return _live; }

private:
    void Begin(const ParticleKind& kind, const Matrix& from);

    std::vector<Particle> _live;
    float _played = 0, _due = 0;
    bool _isPlaying = false;
};

// Base of all sources of particles, in the world and on the interface.
class ParticleSource : public IColored
{
public:
    ParticleKind kind;
    Color tint;
    bool playsAtOnce = true;  // each time it is switched on

    void Play() { _cloud.Play(kind); }
    void Stop() { _cloud.Stop(); }
    bool IsPlaying() const { return _cloud.IsPlaying(); }
    std::span<ParticleCloud::Particle> Live() { return _cloud.Live(); }  // places are in the world, or on the screen

    Color GetColor() const override { return tint; }
    void SetColor(Color color) override { tint = color; }

protected:
    void DescribeSource(Fields& f);
    void SwitchOn();
    void SwitchOff();
    Box Reach(float largest) const;  // of all that live; `largest` is half a particle

    ParticleCloud _cloud;
};

// Particles in the world: fire, smoke, sparks, leaves, dust, magic. They begin at their object and then go their own
// way.
//
//     Particles sprites=(World[leaf]) rate=4 life=(2, 3) speed=(0.5, 1) pull=(0.3, -0.5) spin=(-90, 90)
class Particles : public WorldRenderer, public ParticleSource
{
public:
    bool isUnscaled = false;

    float LongestLife() const { return kind.life.y; }

    void Paint(Painter& painter) const override;
    Box Bounds() const override;
    void Describe(Fields& f) override;

protected:
    void OnEnabled() override { SwitchOn(); }
    void OnDisabled() override { SwitchOff(); }
    void OnUpdate() override;
};
