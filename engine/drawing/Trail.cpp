/*
 * Remembers where the object has been and draws a ribbon through those places. Each late update
 * ages them, drops the expired ones and adds the current position; Paint turns the list, oldest
 * first, into a strip that narrows and changes colour with age.
 */
#include "engine/drawing/Trail.h"

#include "engine/app/Time.h"

void Trail::OnLateUpdate()
{
    float delta = Time::Delta();
    if (delta <= 0)
        return;
    for (auto& place : _places)
        place.age += delta;
    std::erase_if(_places, [&](auto& place) { return place.age > seconds; });
    // While the object rests nothing is added, so the ribbon shrinks until its last place expires.
    if (_places.empty() || !AreClose(_places.back().position, Object().Position()))
        _places.push_back({Object().Position()});
}

void Trail::Paint(Painter& painter) const
{
    if (_places.size() < 2 || colors.empty())
        return;
    static std::vector<Vertex> vertices;
    static std::vector<int> indices;
    vertices.clear();
    indices.clear();
    for (size_t i = 0; i < _places.size(); i++)
    {
        Vec2 before = _places[i ? i - 1 : 0].position, after = _places[std::min(i + 1, _places.size() - 1)].position;
        float share = Clamp01(_places[i].age / seconds);
        // Halfway to `seconds` the share is 0.5, so a width of 0.3 leaves 0.075 on each side.
        Vec2 side = Rotate((after - before).Normalized(), 90) * (width / 2 * (1 - share));
        Color color = Gradient(colors, share);
        int first = int(vertices.size());
        vertices.push_back({_places[i].position + side, color, {}});
        vertices.push_back({_places[i].position - side, color, {}});
        // Two triangles join this pair of corners to the previous pair.
        if (i > 0)
            indices.insert(indices.end(), {first - 2, first - 1, first, first, first - 1, first + 1});
    }
    painter.Triangles(nullptr, vertices, indices, isGlowing ? Blend::Add : Blend::Normal);
}

Box Trail::Bounds() const
{
    Box bounds{Object().Position(), {}};
    for (auto& place : _places)
        bounds = bounds.With(place.position);
    return bounds.Grown(width);
}
