#pragma once

#include <algorithm>
#include <cmath>
#include <cstdint>
#include <span>

// Points, directions and sizes. World units in the world, canvas units on the interface.
struct Vec2
{
    float x = 0, y = 0;

    Vec2 operator+(Vec2 o) const { return {x + o.x, y + o.y}; }
    Vec2 operator-(Vec2 o) const { return {x - o.x, y - o.y}; }
    Vec2 operator*(Vec2 o) const { return {x * o.x, y * o.y}; }
    Vec2 operator*(float k) const { return {x * k, y * k}; }
    Vec2 operator/(float k) const { return {x / k, y / k}; }
    Vec2 operator-() const { return {-x, -y}; }
    Vec2& operator+=(Vec2 o) { return *this = *this + o; }
    Vec2& operator-=(Vec2 o) { return *this = *this - o; }
    Vec2& operator*=(float k) { return *this = *this * k; }
    bool operator==(const Vec2&) const = default;

    float SquaredLength() const { return x * x + y * y; }
    float Length() const { return std::sqrt(SquaredLength()); }

    // The direction; zero for a vector too short to have one.
    Vec2 Normalized() const
    {
        float length = Length();
        return length > 0.00001f ? *this / length : Vec2{};
    }
};

inline Vec2 operator*(float k, Vec2 v)
{
    return v * k;
}
inline float Dot(Vec2 a, Vec2 b)
{
    return a.x * b.x + a.y * b.y;
}
inline float Cross(Vec2 a, Vec2 b)
{
    return a.x * b.y - a.y * b.x;
}
inline float Distance(Vec2 a, Vec2 b)
{
    return (a - b).Length();
}
inline float SquaredDistance(Vec2 a, Vec2 b)
{
    return (a - b).SquaredLength();
}
inline bool AreClose(Vec2 a, Vec2 b)
{
    return SquaredDistance(a, b) < 1e-10f;
}
inline Vec2 Lerp(Vec2 a, Vec2 b, float t)
{
    return a + (b - a) * t;
}
inline float Lerp(float a, float b, float t)
{
    return a + (b - a) * t;
}
inline float Clamp01(float v)
{
    return std::clamp(v, 0.0f, 1.0f);
}
// Of all points between `from` and `to`.
inline Vec2 NearestOnLine(Vec2 from, Vec2 to, Vec2 point)
{
    Vec2 line = to - from;
    return from + line * Clamp01(Dot(point - from, line) / std::max(line.SquaredLength(), 1e-6f));
}

constexpr float PI = 3.14159265358979f;
inline float ToRadians(float degrees)
{
    return degrees * (PI / 180);
}
inline float ToDegrees(float radians)
{
    return radians * (180 / PI);
}

// Turns counter-clockwise, as all angles do.
inline Vec2 Rotate(Vec2 v, float degrees)
{
    float c = std::cos(ToRadians(degrees)), s = std::sin(ToRadians(degrees));
    return {v.x * c - v.y * s, v.x * s + v.y * c};
}

struct Vec2Int
{
    int32_t x = 0, y = 0;
    bool operator==(const Vec2Int&) const = default;
};

// A rectangle: its lower left corner and its size.
struct Box
{
    Vec2 min, size;

    Vec2 Max() const { return min + size; }
    Vec2 Centre() const { return min + size * 0.5f; }
    bool Contains(Vec2 p) const
    {
        return p.x >= min.x && p.y >= min.y && p.x <= min.x + size.x && p.y <= min.y + size.y;
    }
    bool Overlaps(const Box& o) const
    {
        return min.x <= o.min.x + o.size.x && o.min.x <= min.x + size.x && min.y <= o.min.y + o.size.y &&
               o.min.y <= min.y + size.y;
    }
    // The box, enlarged until it holds the point.
    Box With(Vec2 p) const
    {
        Vec2 low{std::min(min.x, p.x), std::min(min.y, p.y)}, high{std::max(Max().x, p.x), std::max(Max().y, p.y)};
        return {low, high - low};
    }
    // The part that lies in both boxes; a size of 0 when there is none.
    Box Common(const Box& o) const
    {
        Vec2 low{std::max(min.x, o.min.x), std::max(min.y, o.min.y)};
        Vec2 high{std::min(Max().x, o.Max().x), std::min(Max().y, o.Max().y)};
        return {low, high.x > low.x && high.y > low.y ? high - low : Vec2{}};
    }
    Box Grown(float by) const { return {min - Vec2{by, by}, size + Vec2{2 * by, 2 * by}}; }
    bool operator==(const Box&) const = default;
};

// Red, green, blue and opacity, 0 to 1.
struct Color
{
    float r = 1, g = 1, b = 1, a = 1;

    Color WithAlpha(float alpha) const { return {r, g, b, alpha}; }
    Color operator*(Color o) const { return {r * o.r, g * o.g, b * o.b, a * o.a}; }
    bool operator==(const Color&) const = default;
};

inline Color Lerp(Color a, Color b, float t)
{
    return {Lerp(a.r, b.r, t), Lerp(a.g, b.g, t), Lerp(a.b, b.b, t), Lerp(a.a, b.a, t)};
}

// The colour at a share (0 to 1) of the way along a row of colours.
inline Color Gradient(std::span<const Color> colors, float share)
{
    if (colors.empty())
        return {};
    float at = Clamp01(share) * float(colors.size() - 1);
    size_t i = size_t(at);
    return Lerp(colors[i], colors[std::min(i + 1, colors.size() - 1)], at - float(i));
}

// A turn, stretch and shift of the plane: the columns (a, b) and (c, d), then the shift (x, y).
struct Matrix
{
    float a = 1, b = 0, c = 0, d = 1, x = 0, y = 0;

    Vec2 operator*(Vec2 p) const { return {a * p.x + c * p.y + x, b * p.x + d * p.y + y}; }
    Vec2 Direction(Vec2 v) const { return {a * v.x + c * v.y, b * v.x + d * v.y}; }
    Matrix operator*(const Matrix& m) const
    {
        return {a * m.a + c * m.b, b * m.a + d * m.b,     a * m.c + c * m.d,
                b * m.c + d * m.d, a * m.x + c * m.y + x, b * m.x + d * m.y + y};
    }
    float Determinant() const { return a * d - b * c; }
    bool operator==(const Matrix&) const = default;

    // The upright box around a box that was turned and moved.
    Box Around(const Box& box) const
    {
        Vec2 centre = *this * box.Centre();
        Vec2 half{std::abs(a * box.size.x) + std::abs(c * box.size.y),
                  std::abs(b * box.size.x) + std::abs(d * box.size.y)};
        half *= 0.5f;
        return {centre - half, half * 2};
    }

    // All zeros for a matrix that can't be inverted, such as one with a scale of 0.
    Matrix Inverse() const
    {
        float det = Determinant();
        if (std::abs(det) < 1e-12f)
            return {0, 0, 0, 0, 0, 0};
        Matrix m{d / det, -b / det, -c / det, a / det, 0, 0};
        m.x = -(m.a * x + m.c * y);
        m.y = -(m.b * x + m.d * y);
        return m;
    }

    static Matrix Place(Vec2 position, float degrees, Vec2 scale)
    {
        float cos = std::cos(ToRadians(degrees)), sin = std::sin(ToRadians(degrees));
        if (degrees == 0)
            cos = 1, sin = 0;
        return {cos * scale.x, sin * scale.x, -sin * scale.y, cos * scale.y, position.x, position.y};
    }
};
