/*
 * Mixes the light around the camera: enabled regions enter themselves in a shared list, and their
 * shares weigh the colours handed to the Dusk.
 */
#include "game/gameplay/WorldMapLight.h"

#include "engine/drawing/Camera.h"

namespace
{
constexpr float FADE = 7;    // units beyond a region's border over which its light fades
constexpr size_t STEPS = 3;  // colours from the middle of the view to its corners

std::vector<const RegionLight*> s_regions;
}

void RegionLight::OnEnabled()
{
    s_regions.push_back(this);
}

void RegionLight::OnDisabled()
{
    std::erase(s_regions, this);
}

float RegionLight::Share(Vec2 place) const
{
    // The region is a square. With a reach of 18, a place 20 units away gets 1 - 2/7, about 0.71,
    // and one 25 units away gets 0.
    Vec2 away = place - Object().Position();
    return Clamp01(1 - (std::max(std::abs(away.x), std::abs(away.y)) - reach) / FADE);
}

void WorldMapLight::OnUpdate()
{
    auto* dusk = Object().Get<Dusk>();
    auto* camera = Camera::Main();
    if (!dusk || !camera)
        return;
    std::vector<Color> colors;
    float sum = 0;
    for (auto* region : s_regions)
        if (float share = region->Share(camera->Object().Position()); share > 0 && !region->colors.empty())
        {
            // A running mean: the first region counts whole, then shares of 0.6 and 0.2 mix the
            // second in by 0.25.
            sum += share;
            colors.resize(STEPS);
            for (size_t i = 0; i < STEPS; i++)
                colors[i] = Lerp(colors[i], Gradient(region->colors, float(i) / float(STEPS - 1)), share / sum);
        }
    if (!colors.empty())
        dusk->colors = std::move(colors);
}
