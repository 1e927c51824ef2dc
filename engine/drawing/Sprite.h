#pragma once

#include "engine/base/Fields.h"
#include "engine/content/Assets.h"
#include "engine/drawing/Painter.h"

#include <string>
#include <vector>

// One picture out of an atlas, or a pose of a figure, which is drawn from its parts. Both are used alike: a world
// sprite renderer, an interface image and a sprite animation take either.
//
// Sizes are art pixels: 64 to a world unit, 1 to a canvas unit on the interface.
class Sprite
{
public:
    virtual ~Sprite() = default;

    std::string name;          // the whole key, "Atlas[name]"
    Vec2 size;                 // as drawn in the art, before trimming
    Vec2 anchor;               // the point that stands at the object's place, from the lower left
    float pixelsPerUnit = 64;  // in the world
    struct Slices
    {
        float left = 0, top = 0, right = 0, bottom = 0;
    } slices;                  // a nine-slice sprite's insets
    std::vector<Vec2> lights;  // where lamps and fires glow, from the lower left

    // How it is to be painted. The colour multiplies; `fill` blends towards its colour by its alpha.
    struct Look
    {
        Color color;
        Color fill{1, 1, 1, 0};
        Color outline{1, 1, 1, 0};  // a rim around the whole picture
        float shine = 0;            // where a band of light crosses it, from 0 (not yet there) to 1 (gone)
        bool grey = false;
        float sector = 360,
              sectorFrom = 90;  // shows only this part of the circle around the anchor, clockwise from that angle
        Blend blend = Blend::Normal;
    };
    // `toSpace` leads from art pixels around the anchor (y up) to the painter's space.
    virtual void Paint(Painter& painter, const Matrix& toSpace, const Look& look) const = 0;
    // So much of the way to the next frame of an animation, 0 to 1: a pose shows what lies between the two, a picture
    // shows itself.
    virtual void PaintBetween(const Sprite& /*next*/, float /*share*/, Painter& painter, const Matrix& toSpace,
                              const Look& look) const
    {
        Paint(painter, toSpace, look);
    }

    // Where the whole picture lies, for meshes that are covered with it; nowhere when it is drawn from several.
    struct Patch
    {
        const Texture* texture = nullptr;
        Vec2 upperLeft, lowerRight;  // 0 to 1
        bool isFinal = false;        // no better one is on its way
    };
    virtual Patch FindPatch(float /*pixelsPerArtPixel*/) const { return {}; }

    // Where it may paint, in art pixels around the anchor: a pose reaches out of its frame.
    virtual Box Reach() const { return {-anchor, size}; }

    // Stretched into a box of the space; nine-slices keep their corners. `scale` is the size of an art pixel in the
    // space.
    virtual void PaintInto(Painter& painter, const Box& box, float scale, const Look& look) const = 0;
};

// A sprite as content and code name it: the key, and the sprite once it is there.
class SpriteRef
{
public:
    SpriteRef() = default;
    explicit SpriteRef(std::string key) : _key(std::move(key)) {}
    SpriteRef(Asset<Sprite> sprite) : _key(sprite ? sprite->name : ""), _sprite(std::move(sprite)) {}

    const std::string& Key() const { return _key; }
    const Sprite* Get() const;  // asks for it when it is first needed; none while it is missing
    explicit operator bool() const { return !_key.empty(); }
    bool operator==(const SpriteRef& other) const { return _key == other._key; }

private:
    std::string _key;
    mutable Asset<Sprite> _sprite;
    mutable bool _asked = false;
};

template<> struct FieldType<SpriteRef>
{
    static void Read(const Json& from, SpriteRef& value, Fields& f);  // reports a key that no atlas has
    static void Write(std::string& to, const SpriteRef& value, Fields::For)
    {
        FieldText::Write(to, std::string_view(value.Key()));
    }
};
