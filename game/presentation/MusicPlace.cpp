#include "game/presentation/MusicPlace.h"

namespace
{
constexpr float HOLD = 1.25f;  // a place that plays reaches so much farther, or music would come and go at its edge

std::vector<const MusicPlace*> s_places;
const MusicPlace* s_heard = nullptr;
}

void MusicPlace::OnEnabled()
{
    s_places.push_back(this);
}

void MusicPlace::OnDisabled()
{
    std::erase(s_places, this);
    if (s_heard == this)
        s_heard = nullptr;
}

const MusicPlace* MusicPlace::Around(Vec2 listener)
{
    const MusicPlace* smallest = nullptr;
    for (auto* place : s_places)
    {
        bool isWholeScene = place->radius <= 0;
        float reach = place->radius * (place == s_heard ? HOLD : 1);
        if (!isWholeScene && Distance(place->Object().Position(), listener) > reach)
            continue;
        if (!smallest || smallest->radius <= 0 || (!isWholeScene && place->radius < smallest->radius))
            smallest = place;
    }
    return s_heard = smallest;
}
