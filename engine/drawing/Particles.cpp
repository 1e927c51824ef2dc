/*
 * Moves clouds of particles and paints them as sprites. Play only sets the counters; Step ages and
 * moves what lives, removes what is too old and then begins new particles, so a burst appears with
 * the first step in which time passes. Particles steps its cloud with the world matrix of its
 * object, which is used just for beginning, so living particles don't follow the object.
 */
#include "engine/drawing/Particles.h"

#include "engine/app/Time.h"
#include "engine/base/Random.h"

namespace
{
constexpr float FADING = 0.25f;  // without colours, a particle fades in this last part of its life

// The two ends may come in either order: (3, 1) gives the same range as (1, 3).
float Draw(Vec2 range)
{
    return Random::Range(std::min(range.x, range.y), std::max(range.x, range.y));
}

Color ColorAt(const std::vector<Color>& colors, float share)
{
    // At a share of 0.9 the alpha is 0.1 / 0.25 = 0.4; up to a share of 0.75 it stays 1.
    return colors.empty() ? Color{}.WithAlpha(std::min((1 - share) / FADING, 1.0f)) : Gradient(colors, share);
}
}

void ParticleCloud::Play(const ParticleKind& kind)
{
    _isPlaying = true;
    _played = 0;
    _due = float(kind.burst);
    _live.reserve(size_t(std::max(kind.most, 0)));
}

void ParticleCloud::Begin(const ParticleKind& kind, const Matrix& from)
{
    Particle particle;
    particle.position = from * Vec2{Random::Range(-0.5f, 0.5f) * kind.area.x, Random::Range(-0.5f, 0.5f) * kind.area.y};
    float direction = kind.direction + Random::Range(-0.5f, 0.5f) * kind.spread;
    particle.speed = from.Direction(Rotate({Draw(kind.speed), 0}, direction));
    // Kept above zero, since Paint divides the age by it.
    particle.life = std::max(Draw(kind.life), 0.01f);
    // The root of the determinant is the mean scale: 2 across and 8 up make particles 4 times as
    // large.
    particle.size = Draw(kind.size) * std::sqrt(std::abs(from.Determinant()));
    particle.turn = Draw(kind.turn);
    particle.spin = Draw(kind.spin);
    if (!kind.isSequence)
        particle.sprite = size_t(Random::Range(0, int32_t(kind.sprites.size())));
    _live.push_back(particle);
}

void ParticleCloud::Step(const ParticleKind& kind, float seconds, const Matrix& from)
{
    seconds *= kind.simulationSpeed;
    // Not below zero, or a strong drag in a long step would turn the speed round.
    float slowed = std::max(1 - kind.drag * seconds, 0.0f);
    for (auto& particle : _live)
    {
        particle.age += seconds;
        particle.speed = (particle.speed + kind.pull * seconds) * slowed;
        particle.position += particle.speed * seconds;
        particle.turn += particle.spin * seconds;
    }
    std::erase_if(_live, [](auto& particle) { return particle.age >= particle.life; });

    if (!_isPlaying || seconds <= 0)
        return;
    _played += seconds;
    _due += kind.rate * seconds;
    // A rate of 10 and a step of 0.25 seconds make 2.5 due: two begin and 0.5 stays for later.
    // What finds no room is dropped, not made up for.
    for (; _due >= 1; _due--)
        if (int32_t(_live.size()) < kind.most)
            Begin(kind, from);
    if (kind.duration > 0 && _played >= kind.duration)
        _isPlaying = false;
}

void ParticleCloud::Paint(const ParticleKind& kind, Painter& painter, const Matrix& toSpace, Color tint,
                          std::optional<float> artPixel) const
{
    Sprite::Look look{.blend = kind.isGlowing ? Blend::Add : Blend::Normal};
    for (auto& particle : _live)
    {
        float share = particle.age / particle.life;
        size_t picture = kind.isSequence ? size_t(share * float(kind.sprites.size())) : particle.sprite;
        const Sprite* sprite = picture < kind.sprites.size() ? kind.sprites[picture].Get() : nullptr;
        if (!sprite)
            continue;
        float size = particle.size * Lerp(1, kind.growth, share) * artPixel.value_or(1 / sprite->pixelsPerUnit);
        look.color = ColorAt(kind.colors, share) * tint;
        sprite->Paint(painter, toSpace * Matrix::Place(particle.position, particle.turn, {size, size}), look);
    }
}

// Sources

void ParticleSource::DescribeSource(Fields& f)
{
    kind.Describe(f);
    f.AddAll(NAMED(tint, playsAtOnce));
    f.Action("Play", [this] { Play(); });
    f.Action("Stop", [this] { Stop(); });
}

void ParticleSource::SwitchOn()
{
    if (playsAtOnce)
        Play();
}

void ParticleSource::SwitchOff()
{
    // Stop alone would leave the living ones in place for the next time it is switched on.
    _cloud.Stop();
    _cloud.Clear();
}

Box ParticleSource::Reach(float largest) const
{
    // Needs at least one living particle; Bounds checks that before it calls.
    auto live = _cloud.Live();
    Box reach{live[0].position, {}};
    for (auto& particle : live)
        reach = reach.With(particle.position);
    return reach.Grown(largest);
}

// In the world

void Particles::Describe(Fields& f)
{
    WorldRenderer::Describe(f);
    DescribeSource(f);
    f.AddAll(NAMED(isUnscaled));
}

void Particles::OnUpdate()
{
    _cloud.Step(kind, isUnscaled ? Time::UnscaledDelta() : Time::Delta(), Object().World());
}

void Particles::Paint(Painter& painter) const
{
    _cloud.Paint(kind, painter, {}, tint);
}

Box Particles::Bounds() const
{
    return _cloud.Live().empty() ? Box{Object().Position(), {}} : Reach(2);
}
