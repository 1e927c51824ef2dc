#include "engine/drawing/Lights.h"

#include "engine/drawing/Camera.h"
#include "engine/drawing/SlowClock.h"

namespace
{
constexpr float GLOW_RADIUS = 2;            // of the glow's picture, in units
constexpr float GLOW = 0.5f, POOL = 1.25f;  // scale of the glow's picture, for the lamp and for the ground
constexpr float GLOW_STRENGTH = 0.45f, POOL_STRENGTH = 0.5f;
constexpr float STEP = 0.5f;  // units between the points at which darkness is worked out

// How light gets weaker with the distance.
const std::vector<Color> RAYS = {{1, 0.94f, 0.78f, 1},
                                 {1, 0.88f, 0.69f, 0.8f},
                                 {1, 0.83f, 0.6f, 0.5f},
                                 {1, 0.78f, 0.54f, 0.22f},
                                 {1, 0.76f, 0.51f, 0}};

std::vector<Lamp*> s_lamps;
int s_changes = 0;  // grows whenever a lamp is added to the list or removed
std::vector<Dusk*> s_dusks;

// The light that a lamp throws on the ground lies below all that stands there.
class LampPool : public WorldRenderer
{
public:
    Ref<Lamp> lamp;

    LampPool() { layer = WorldLayer::Marks; }
    void Paint(Painter& painter) const override
    {
        if (lamp && lamp->IsEnabled())
            for (Vec2 light : lamp->Places())
                lamp->PaintGlow(painter, {light.x, Object().Position().y}, {POOL, POOL / 2}, POOL_STRENGTH,
                                Blend::Normal);
    }
    Box Bounds() const override
    {
        return Box{Object().Position(), {}}.Grown(lamp ? GLOW_RADIUS * POOL * lamp->size : 0);
    }
};
}

void Lamp::OnCreated()
{
    Object().Add<LampPool>().lamp = *this;
}

void Lamp::OnEnabled()
{
    s_lamps.push_back(this);
    s_changes++;
}

void Lamp::OnDisabled()
{
    std::erase(s_lamps, this);
    s_changes++;
}

std::vector<Vec2> Lamp::Places() const
{
    std::vector<Vec2> places;
    auto* renderer = Object().Get<SpriteRenderer>();
    if (const Sprite* sprite = renderer ? renderer->sprite.Get() : nullptr)
        for (Vec2 light : sprite->lights)
        {
            Vec2 at = (light - sprite->anchor) / sprite->pixelsPerUnit;
            places.push_back(Object().ToWorld({renderer->flip ? -at.x : at.x, at.y}));
        }
    if (places.empty())
        places.push_back(Object().Position());
    return places;
}

float Lamp::Brightness() const
{
    Vec2 place = Object().Position();  // the place shifts the flicker, so that no two lamps flicker together
    // At dusk each change means a new picture of all that is seen, so flames flicker only 10 times a second.
    float now = float(std::floor(SlowClock() * 10) / 10) * 7 + place.x * 3 + place.y * 5;
    return 1 - flicker * (0.5f + 0.3f * std::sin(now) + 0.2f * std::sin(now * 2.7f));
}

void Lamp::PaintGlow(Painter& painter, Vec2 at, Vec2 shape, float strength, Blend blend) const
{
    const Sprite* glow = _glow.Get();
    if (!glow || size <= 0)
        return;
    Vec2 scale = shape * (size / glow->pixelsPerUnit);
    glow->Paint(painter, Matrix::Place(at, 0, scale),
                {.color = color.WithAlpha(color.a * strength * Brightness()), .blend = blend});
}

void Lamp::Paint(Painter& painter) const
{
    for (Vec2 light : Places())
        PaintGlow(painter, light, {GLOW, GLOW}, GLOW_STRENGTH, Blend::Add);
}

Box Lamp::Bounds() const
{
    Box bounds{Object().Position(), {}};
    for (Vec2 light : Places())
        bounds = bounds.With(light);
    return bounds.Grown(GLOW_RADIUS * GLOW * size);
}

Box Dusk::Bounds() const
{
    return Camera::Main() ? Camera::Main()->VisibleArea() : Box{};
}

void Dusk::OnEnabled()
{
    s_dusks.push_back(this);
}

void Dusk::OnDisabled()
{
    std::erase(s_dusks, this);
}

// Moving lights are followed 20 times a second, which looks smooth enough.
const std::vector<Dusk::Light>& Dusk::Lights() const
{
    bool isSame = std::exchange(_seenAt, SlowClock()) == SlowClock();
    if (std::exchange(_seenChanges, s_changes) == s_changes && isSame)
        return _lights;
    _lights.clear();
    for (auto* lamp : s_lamps)
        if (lamp->IsEnabled())
            for (Vec2 at : lamp->Places())
                _lights.push_back({at, lamp->reach, lamp->color.a * lamp->Brightness()});
    return _lights;
}

// The hour and the weather each have a Dusk. The first one paints them all, since covering the view once is quicker.
void Dusk::Paint(Painter& painter) const
{
    static std::vector<const Dusk*> dusks;
    static std::vector<uint8_t> pixels;
    dusks.clear();
    std::ranges::copy_if(s_dusks, std::back_inserter(dusks),
                         [](auto* dusk) { return dusk->IsEnabled() && !dusk->colors.empty() && dusk->color.a > 0; });
    if (dusks.empty() || dusks.front() != this)
        return;
    Box seen = Bounds();
    static std::vector<Light> lights;
    lights.clear();
    for (auto& light : Lights())
        if (Box{light.at, {}}.Grown(light.reach).Overlaps(seen))
            lights.push_back(light);
    pixels.clear();

    // The points stay where they are while the camera moves, or the edges of light would tremble.
    Vec2 from{std::floor(seen.min.x / STEP) * STEP, std::floor(seen.min.y / STEP) * STEP};
    int columns = int(seen.size.x / STEP) + 3, rows = int(seen.size.y / STEP) + 3;
    float corner = seen.size.Length() / 2;
    for (int i = 0; i < columns * rows; i++)
    {
        Vec2 at = from + Vec2{float(i % columns), float(rows - 1 - i / columns)} * STEP;
        Color left;
        for (auto* dusk : dusks)
        {
            Color shade = Lerp(Color{}, Gradient(dusk->colors, Distance(at, seen.Centre()) / corner), dusk->color.a);
            for (auto& light : lights)
                if (float distance = SquaredDistance(at, light.at); distance < light.reach * light.reach)
                {
                    Color ray = Gradient(RAYS, std::sqrt(distance) / light.reach);
                    float share = ray.a * light.strength;
                    shade = {1 - (1 - shade.r) * (1 - ray.r * share), 1 - (1 - shade.g) * (1 - ray.g * share),
                             1 - (1 - shade.b) * (1 - ray.b * share), 1};
                }
            left = left * shade;
        }
        for (float part : {left.r, left.g, left.b, 1.0f})
            pixels.push_back(uint8_t(Clamp01(part) * 255 + 0.5f));
    }
    if (!_texture || _texture->Width() != columns || _texture->Height() != rows)
        _texture = Texture::Create(columns, rows), _pixels.clear();
    if (pixels != _pixels)
        _texture->Upload(0, 0, columns, rows, (_pixels = pixels).data());

    // Each pixel's middle lies on its point.
    Vec2 half{0.5f / float(columns), 0.5f / float(rows)};
    Vec2 to = from + Vec2{float(columns - 1), float(rows - 1)} * STEP;
    painter.Quad(_texture.get(), {from, {to.x, from.y}, to, {from.x, to.y}},
                 {{half.x, 1 - half.y}, {1 - half.x, 1 - half.y}, {1 - half.x, half.y}, half}, {}, Blend::Multiply);
}
