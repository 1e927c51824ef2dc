/*
 * Reads the outlines of ragged ground edges from two SVG files and keeps them for the whole run.
 * Load finds each path in the text by its id, Outlines follows its commands and turns arcs into
 * short lines, and Close scales each finished shape to a cell of size 1.
 */
#include "engine/drawing/GroundEdges.h"

#include "engine/base/Files.h"
#include "engine/base/Log.h"

#include <cstdlib>

using Shape = GroundEdge::Shape;

namespace
{
constexpr float CELL = 128;  // in the files
constexpr int POINTS_OF_ARC = 5;

// The files' outlines know M, L, H, V, Z, and A for a part of a circle that turns to the right.
class Outlines
{
public:
    explicit Outlines(const std::string& path) : _at(path.c_str()) {}

    std::vector<Shape> Read()
    {
        std::vector<Shape> shapes;
        char command = 0;
        while (SkipBlanks())
        {
            // A command holds until the next letter, so numbers after it repeat it: "L 0 0 128 0"
            // adds two points. An unknown letter discards all shapes, which Load then reports.
            if (std::isalpha(*_at))
                command = *_at++;
            Vec2 from = _outline.empty() ? Vec2{} : _outline.back();
            if (command == 'M' || command == 'L')
                _outline.push_back(Point());
            else if (command == 'H')
                _outline.push_back({Number(), from.y});
            else if (command == 'V')
                _outline.push_back({from.x, Number()});
            else if (command == 'A')
                AddArc(from);
            else if (command == 'Z')
                shapes.push_back(Close());
            else
                return {};
        }
        return shapes;
    }

private:
    bool SkipBlanks()
    {
        while (*_at == ' ' || *_at == ',')
            _at++;
        return *_at != '\0';
    }
    float Number()
    {
        char* behind = nullptr;
        float value = std::strtof(_at, &behind);
        _at = behind;
        SkipBlanks();
        return value;
    }
    Vec2 Point()
    {
        float x = Number();
        return {x, Number()};
    }

    void AddArc(Vec2 from)
    {
        float radius = Number();
        for (int i = 0; i < 4; i++)  // skips the second radius, which is the same, and the flags
            Number();
        Vec2 to = Point(), half = (to - from) / 2;
        // A radius shorter than half the distance can't reach both ends and would give the root
        // below a negative number.
        radius = std::max(radius, half.Length());
        Vec2 centre = from + half + Rotate(half.Normalized(), 90) * std::sqrt(radius * radius - half.SquaredLength());
        float turn = ToDegrees(2 * std::asin(half.Length() / radius));
        // Four points between the ends. For a half circle the turn is 180 degrees, so they stand
        // at 36, 72, 108 and 144; the end is added exactly as the file gives it.
        for (int i = 1; i < POINTS_OF_ARC; i++)
            _outline.push_back(centre + Rotate(from - centre, turn * float(i) / POINTS_OF_ARC));
        _outline.push_back(to);
    }

    // The centre is the middle of those corners of the cell that the shape covers: all of the shape can be seen from
    // there.
    Shape Close()
    {
        Shape shape;
        float corners = 0;
        // Takes the points out, so that the next shape starts with an empty outline.
        for (Vec2 point : std::exchange(_outline, {}))
        {
            point = point / CELL;
            // Exact comparison works, since 0 and 128 divided by 128 are exactly 0 and 1. A shape
            // with the corners (0, 0) and (1, 0) gets the centre (0.5, 0).
            if ((point.x == 0 || point.x == 1) && (point.y == 0 || point.y == 1))
            {
                shape.centre += point;
                corners++;
            }
            shape.outline.push_back(point);
        }
        shape.centre = shape.centre / std::max(corners, 1.0f);
        return shape;
    }

    const char* _at;
    std::vector<Vec2> _outline;
};

GroundEdge Load(int number)
{
    GroundEdge edge;
    std::string path = fmt::format("{}/ground/edge_mask_{}.svg", Files::ContentFolder(), number + 1);
    std::string text = Files::Read(path).value_or("");
    if (text.empty())
        return Log::Error("{} can't be read: the grounds have no edges", path), edge;
    // Starts at 1: shape 0 has no outline in the file and stays as it is.
    for (size_t i = 1; i < edge.shapes.size(); i++)
    {
        std::string start = fmt::format("id=\"m{}\" d=\"", i);
        size_t from = text.find(start), end = text.find('"', from + start.size());
        if (from != std::string::npos && end != std::string::npos)
            edge.shapes[i] = Outlines(text.substr(from + start.size(), end - from - start.size())).Read();
        if (edge.shapes[i].empty())
            Log::Error("{} has no outline m{}", path, i);
    }
    return edge;
}
}

const GroundEdge& GroundEdge::Get(int number)
{
    // Both files are read at the first call. `number` must be 0 or 1.
    static const GroundEdge edges[] = {Load(0), Load(1)};
    return edges[number];
}
