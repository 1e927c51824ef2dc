/*
 * Builds quads and rectangles from the virtual Triangles, so that a painter has to draw nothing
 * but indexed triangles.
 */
#include "engine/drawing/Painter.h"

void Painter::Quad(const Texture* texture, const Vec2 (&corners)[4], const Vec2 (&uvs)[4], Color color, Blend blend)
{
    // The two triangles share the diagonal from corner 0 to corner 2.
    static constexpr int INDICES[] = {0, 1, 2, 0, 2, 3};
    const Vertex vertices[] = {{corners[0], color, uvs[0]},
                               {corners[1], color, uvs[1]},
                               {corners[2], color, uvs[2]},
                               {corners[3], color, uvs[3]}};
    Triangles(texture, vertices, INDICES, blend);
}

void Painter::Rectangle(const Box& box, Color color)
{
    Vec2 max = box.Max();
    Quad(nullptr, {box.min, {max.x, box.min.y}, max, {box.min.x, max.y}}, {}, color);
}
