#pragma once

#include "engine/drawing/SpriteRenderer.h"
#include "engine/objects/ObjectFields.h"
#include "game/entities/MarkedGround.h"

// Marks on the ground where a boss is going to strike. The border shows at once. The light inside grows, and when the
// mark is full the blow falls.

// A mark stays on the ground for as long as a copy of this exists.
class Mark
{
public:
    Mark(SceneObject& shown, float seconds, MarkedGround::Shape shape)
        : seconds(seconds), _lying(std::make_shared<Lying>(shown, std::move(shape)))
    {
    }

    float seconds;  // until the mark is full

private:
    struct Lying
    {
        UseRef<SceneObject> shown;
        MarkedGround::Marked ground;
        Lying(SceneObject& object, MarkedGround::Shape shape)
            : shown(object), ground(MarkedGround::Lay(std::move(shape)))
        {
        }
        ~Lying();
    };
    std::shared_ptr<Lying> _lying;
};

// A strip of ground that leads somewhere.
struct Lane
{
    Vec2 from, way;
    float width = 0, length = 0;

    Vec2 Centre() const { return from + way * (length / 2); }
    Vec2 Size() const { return {width, length}; }
    float Degrees() const;
    MarkedGround::Shape Shape() const { return MarkedGround::Strip(from, way, width, length); }
    Lane Part(float begin, float end) const;  // the part of the lane between two distances
};

class CircleIndicator : public Component
{
public:
    static Mark Lay(Vec2 at, float radius, float seconds);

    FIELDS_OF(Component, _countdownWarningIndicator, _strokeWarning, _spriteIndicatorByTiles, _spriteIndicatorDefault)

protected:
    void Init(float radius, float seconds);

    Ref<SpriteRenderer> _strokeWarning;

private:
    Ref<SceneObject> _countdownWarningIndicator;

    // The border has the same width around all circles. So there is a picture each for a radius of 1, 2, 3 ..., and one
    // for all others.
    std::vector<SpriteRef> _spriteIndicatorByTiles;
    SpriteRef _spriteIndicatorDefault;
};

class ConeIndicator : public CircleIndicator
{
public:
    static Mark Lay(Vec2 from, Vec2 way, float angle, float radius, float seconds);

    FIELDS_OF(CircleIndicator, _holderTransform, _strokeWarningGlow, _leftSide, _rightSide, _corners)

private:
    void Open(Vec2 way, float angle);

    Ref<SceneObject> _holderTransform, _leftSide, _rightSide;
    std::vector<Ref<SceneObject>> _corners;  // these keep their size on cones of any size
    Ref<SpriteRenderer> _strokeWarningGlow;
};

class BoxIndicator : public Component
{
public:
    static Mark Lay(const Lane& lane, float seconds);
    void Init(Vec2 size, float seconds);

    FIELDS_OF(Component, _countdownWarningIndicator)

private:
    Ref<SceneObject> _countdownWarningIndicator;
};

// Two boxes that cross each other.
class PlusIndicator : public Component
{
public:
    static Mark Lay(Vec2 at, Vec2 sizeOfBox, float degrees, float seconds);

    FIELDS_OF(Component, _boxIndicators)

private:
    std::vector<Ref<BoxIndicator>> _boxIndicators;
};

// Shows only the two edges of a lane.
class SkillLineIndicator : public Component
{
public:
    void Init(float width, float length);

    FIELDS_OF(Component, _leftIndicator, _rightIndicator)

private:
    Ref<SceneObject> _leftIndicator, _rightIndicator;
};
