/*
 * Builds the marks that warn of a strike. Each Lay takes a picture from the pool, sizes it, starts
 * its growing light and returns a Mark that ties it to a MarkedGround shape. Picture and shape
 * come from the same numbers and must be changed together, or the ground shown would differ from
 * the ground marked.
 */
#include "game/skills/enemy/Indicators.h"

#include "engine/drawing/Tween.h"
#include "game/core/GameExtensions.h"
#include "game/core/PoolManager.h"
#include "game/entities/EntityConstant.h"

namespace
{
constexpr float UP = Constant::COORDINATE_AXES_OFFSET_DEGREES;  // degrees; the direction of a mark that was not turned

// Scale {1, 1} is the full mark, for the mark's own object carries the size. Linear growth lets
// the light be read as a clock.
void Fill(SceneObject& light, Vec2 from, float seconds)
{
    light.SetLocalScale(from);
    Tweens::Scale(light, {1, 1}, seconds).SetEase(Ease::Linear);
}
}

Mark::Lying::~Lying()
{
    // Runs when the last copy of the Mark goes; the picture may already be gone by then.
    if (shown)
        PoolManager::Remove(*shown);
}

float Lane::Degrees() const
{
    return GameExtensions::ToRotation(way, UP);
}

Lane Lane::Part(float begin, float end) const
{
    // The end is clamped against the clamped begin, so the length is never negative. On a lane of
    // 10, Part(-1, 1) covers 0 to 1, Part(9, 11) covers 9 to 10, and Part(12, 14) is empty.
    begin = std::clamp(begin, 0.0f, length);
    return {from + way * begin, way, width, std::clamp(end, begin, length) - begin};
}

Mark CircleIndicator::Lay(Vec2 at, float radius, float seconds)
{
    SceneObject& shown = PoolManager::Take("circle_indicator", at);
    shown.Get<CircleIndicator>()->Init(radius, seconds);
    return {shown, seconds, MarkedGround::Circle(at, radius)};
}

void CircleIndicator::Init(float radius, float seconds)
{
    Object().SetLocalScale({2 * radius, 2 * radius});
    // Raised to 0 first, because a negative float must not be cast to an unsigned type. Radius 3
    // picks index 2; a radius below 1 or beyond the list gets the default.
    size_t tiles = size_t(std::max(radius, 0.0f));
    bool hasOwn = tiles > 0 && tiles <= _spriteIndicatorByTiles.size();
    _strokeWarning->sprite = hasOwn ? _spriteIndicatorByTiles[tiles - 1] : _spriteIndicatorDefault;
    Fill(*_countdownWarningIndicator, {0, 0}, seconds);
}

Mark ConeIndicator::Lay(Vec2 from, Vec2 way, float angle, float radius, float seconds)
{
    SceneObject& shown = PoolManager::Take("cone_indicator", from);
    auto& cone = *Ref(shown.Get<ConeIndicator>());
    // Has to come before Open, which divides by the scale set here. So the radius must be above
    // zero.
    cone.Init(radius, seconds);
    cone.Open(way, angle);
    return {shown, seconds, MarkedGround::Cone(from, way, angle, radius)};
}

void ConeIndicator::Open(Vec2 way, float angle)
{
    _holderTransform->SetRotation(GameExtensions::ToRotation(way, UP));
    _leftSide->SetLocalRotation(UP + angle / 2);
    _rightSide->SetLocalRotation(UP - angle / 2);
    // Cancels the cone's scale: radius 4 gives a scale of 8, and the corners get 1/8.
    for (auto& corner : _corners)
        corner->SetLocalScale(Vec2{1, 1} / Object().LocalScale().x);
    for (auto* renderer : {_strokeWarning.Get(), _strokeWarningGlow.Get()})
    {
        renderer->look.sector = angle;
        renderer->look.sectorFrom = UP + angle / 2;
    }
}

Mark BoxIndicator::Lay(const Lane& lane, float seconds)
{
    SceneObject& shown = PoolManager::Take("box_indicator", lane.from, lane.Degrees());
    shown.Get<BoxIndicator>()->Init(lane.Size(), seconds);
    return {shown, seconds, lane.Shape()};
}

void BoxIndicator::Init(Vec2 size, float seconds)
{
    Object().SetLocalScale(size);
    // The light has its full width from the start and grows only along the lane.
    Fill(*_countdownWarningIndicator, {1, 0}, seconds);
}

Mark PlusIndicator::Lay(Vec2 at, Vec2 sizeOfBox, float degrees, float seconds)
{
    SceneObject& shown = PoolManager::Take("plus_indicator", at, degrees);
    for (auto& box : shown.Get<PlusIndicator>()->_boxIndicators)
        box->Init(sizeOfBox, seconds);
    auto bar = [&](float turn)
    {
        Vec2 way = Rotate({0, 1}, degrees + turn);
        // A strip begins at its first argument, so it starts half a length before the centre: 4
        // units back for a bar of 8.
        return MarkedGround::Strip(at - way * (sizeOfBox.y / 2), way, sizeOfBox.x, sizeOfBox.y);
    };
    // The smaller value counts, so both bars act as one shape. They are captured by value, since
    // the Mark's shape outlives this call.
    auto cross = [one = bar(0), other = bar(90)](Vec2 point) { return std::min(one(point), other(point)); };
    return {shown, seconds, cross};
}

void SkillLineIndicator::Init(float width, float length)
{
    // The width is not put into the scale but into the positions of the edges, so it doesn't
    // stretch them: width 3 puts them at -1.5 and 1.5.
    Object().SetLocalScale({1, length});
    _leftIndicator->SetLocalPosition({-width / 2, 0});
    _rightIndicator->SetLocalPosition({width / 2, 0});
}
