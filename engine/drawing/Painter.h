#pragma once

#include "engine/base/Enum.h"
#include "engine/base/Math.h"

#include <atomic>
#include <cstdint>
#include <memory>
#include <span>
#include <string>
#include <vector>

// A picture to paint with. Many sprites or glyphs share one texture.
class Texture
{
public:
    virtual ~Texture() = default;
    virtual int Width() const = 0;
    virtual int Height() const = 0;
    // Fills a part of the texture with straight (not premultiplied) RGBA, row by row from the top. A frame shows the
    // texture as it is at the frame's end, also in what was painted before.
    virtual void Upload(int x, int y, int width, int height, const uint8_t* rgba) = 0;

    uint64_t Version() const { return _version; }  // changes with the content; no two textures have the same
    static uint64_t LatestVersion() { return s_version; }

    static std::shared_ptr<Texture> Create(int width, int height);

protected:
    void HasChanged() { _version = ++s_version; }

private:
    static inline std::atomic<uint64_t> s_version = 0;
    uint64_t _version = ++s_version;
};

struct Vertex
{
    Vec2 position;  // in the space the painter was told
    Color color;
    Vec2 uv;  // 0 to 1 from the texture's upper left
};

// Cover is for things without holes: nothing below them needs to be drawn.
ENUM(Blend, Normal = 0, Add, Multiply, Cover)

// Takes what is to be drawn, back to front, and hands it to the graphics in as few calls as it can. Only the drawing
// step of a frame may use it.
class Painter
{
public:
    // From the caller's space (world units or canvas units, y up) to pixels of the window (y down).
    virtual void SetSpace(const Matrix& toPixels) = 0;
    virtual const Matrix& Space() const = 0;
    virtual float PixelsPerUnit() const = 0;  // the size of a unit of the space: tells which size of the art is needed

    virtual void Triangles(const Texture* texture, std::span<const Vertex> vertices, std::span<const int> indices,
                           Blend blend = Blend::Normal) = 0;
    // Two triangles; `corners` from the lower left, counter-clockwise.
    void Quad(const Texture* texture, const Vec2 (&corners)[4], const Vec2 (&uvs)[4], Color color,
              Blend blend = Blend::Normal);
    void Rectangle(const Box& box, Color color);

    // Nothing is drawn outside of the box, which is in the space's units. Boxes nest.
    virtual void PushClip(const Box& box) = 0;
    virtual void PopClip() = 0;

    // Everything painted until EndFaded appears as one picture with this opacity. `area`, in the space's units, must
    // contain it.
    virtual void BeginFaded(float alpha, const Box& area) = 0;
    virtual void EndFaded() = 0;

    virtual ~Painter() = default;
};
