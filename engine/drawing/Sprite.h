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
    Vec2 size;                 // before empty borders were trimmed
    Vec2 anchor;               // the point that stands at the object's place, from the lower left
    float pixelsPerUnit = 64;  // in the world
    struct Slices
    {
        float left = 0, top = 0, right = 0, bottom = 0;
    } slices;                  // a nine-slice sprite's insets
    std::vector<Vec2> lights;  // where lamps and fires glow, from the lower left

    // `color` is multiplied with the picture; `fill` is mixed in by its alpha.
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
    // Paints what lies between this frame of an animation and the next one, at `share` of the way. A pose moves in
    // between; a picture shows itself.
    virtual void PaintBetween(const Sprite& /*next*/, float /*share*/, Painter& painter, const Matrix& toSpace,
                              const Look& look) const
    {
        Paint(painter, toSpace, look);
    }

    // The whole picture's place on its texture, for meshes that are covered with it. Empty for a pose.
    struct Patch
    {
        const Texture* texture = nullptr;
        Vec2 upperLeft, lowerRight;  // 0 to 1
        bool isFinal = false;        // no better one is on its way
    };
    virtual Patch FindPatch(float /*pixelsPerArtPixel*/) const { return {}; }

    // The space that painting may need, in art pixels around the anchor. Poses reach beyond their size.
    virtual Box Reach() const { return {-anchor, size}; }

    // Whether something is drawn there, in art pixels around the anchor.
    virtual bool Covers(Vec2 point) const { return Reach().Contains(point); }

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
    SpriteRef(std::string_view atlas, std::string_view name);
    SpriteRef(Asset<Sprite> sprite) : _key(sprite ? sprite->name : ""), _sprite(std::move(sprite)) {}

    const std::string& Key() const { return _key; }
    const Sprite* Get() const;  // loads the sprite on the first call; null if there is none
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
