/*
 * Turns a finger's drag into a direction and lets knob, ring and arrow show it. Joystick::OnDrag
 * computes `_input`, which Input() hands out at length 1 or 0; the subclasses call their base
 * first and then read Input() for the arrow and the hint. A press on the plain joystick steers at
 * once, while CustomJoystick only moves its ring there and steers from the first drag on.
 */
#include "game/core/Joystick.h"

#include "engine/base/Preferences.h"
#include "engine/interface/Interface.h"
#include "game/core/GameExtensions.h"

namespace
{
constexpr float ARROW_DIRECTION = 90;               // degrees; the arrow is drawn pointing up
constexpr const char* HAS_STEERED = "has_steered";  // a preference of this device

bool HasSteered()
{
    return Preferences::GetNumber(HAS_STEERED) != 0;
}
}

void Joystick::OnStarted()
{
    _background->SetPivot({0.5f, 0.5f});
    _knob->SetPivot({0.5f, 0.5f});
    _knob->SetPlace({});
}

void Joystick::OnDrag(PointerEvent& event)
{
    Vec2 halfSize = _background->Size() * 0.5f, way = event.position - _background->WorldBox().Centre();
    // Each axis is divided by its own half size, so the rim lies at length 1: in a ring 200 wide,
    // a finger 50 right of the middle gives 0.5.
    _input = {way.x / halfSize.x, way.y / halfSize.y};
    // Both sides are squared: a `_deadZone` of 0.04 swallows pushes of up to 0.2 of the way to the
    // rim.
    if (_input.SquaredLength() <= _deadZone)
        _input = {};
    else if (_input.SquaredLength() > 1)
        _input = _input.Normalized();
    _knob->SetPlace(_input * halfSize);
}

void Joystick::Reset()
{
    _input = {};
    if (_knob)
        _knob->SetPlace({});
}

void Joystick::Disable()
{
    // Without this, a drag under way would still be read from Input() after the joystick is gone.
    Reset();
    Object().SetActive(false);
}

void Joystick::Enable()
{
    Reset();
    Object().SetActive(true);
}

void CustomJoystick::OnStarted()
{
    Joystick::OnStarted();
    _originalPlace = _background->Place();
    _arrow->Object().SetActive(false);
}

// Signs are also tapped inside the joystick's area, so the ring does not float to them.
void CustomJoystick::OnPress(PointerEvent& event)
{
    if (!InputUtility::IsSignAt(event.position))
        FloatTo(event.position);
}

void CustomJoystick::OnDragBegin(PointerEvent& event)
{
    // A press on a sign left the ring where it was, so it has to catch up when the finger turns
    // out to be dragging.
    FloatTo(event.pressPosition);
}

void CustomJoystick::FloatTo(Vec2 point)
{
    _background->SetPlace(_background->Place() + point - _background->WorldBox().Centre());
}

void CustomJoystick::OnDrag(PointerEvent& event)
{
    Joystick::OnDrag(event);
    _arrow->Object().SetActive(Input() != Vec2{});
    PointArrow();
}

// Near the screen's edge the arrow comes closer to the ring, so that it stays visible.
void CustomJoystick::PointArrow()
{
    constexpr float MARGIN = 38;  // around the arrow's middle, enough for every direction
    // The length one can go along `way` before coming within MARGIN of the edge: from 100 with way
    // -1 it is (100 - 38) / 1 = 62. A way of 0 would divide by zero, hence the checks below.
    auto roomAlong = [](float way, float from, float end)
    { return way < 0 ? (from - MARGIN) / -way : (end - MARGIN - from) / way; };
    Vec2 way = Input(), ring = _background->WorldBox().Centre(), screen = Interface::Size();
    float distance = _arrowDistance;
    if (way.x != 0)
        distance = std::min(distance, roomAlong(way.x, ring.x, screen.x));
    if (way.y != 0)
        distance = std::min(distance, roomAlong(way.y, ring.y, screen.y));
    // At full distance the place is zero. With an `_arrowDistance` of 150 and room for 62, the
    // arrow moves 88 back against `way`.
    _arrow->SetPlace(way * (distance - _arrowDistance));
    _arrow->Object().SetLocalRotation(GameExtensions::ToRotation(way, ARROW_DIRECTION));
}

void CustomJoystick::OnRelease(PointerEvent& event)
{
    _arrow->Object().SetActive(false);
    _background->SetPlace(_originalPlace);
    Joystick::OnRelease(event);
}

void TutorialCustomJoystick::OnStarted()
{
    CustomJoystick::OnStarted();
    _hint->SetActive(!HasSteered());
}

void TutorialCustomJoystick::OnPress(PointerEvent& event)
{
    CustomJoystick::OnPress(event);
    _hint->SetActive(false);
}

void TutorialCustomJoystick::OnDrag(PointerEvent& event)
{
    CustomJoystick::OnDrag(event);
    // Asking first spares a write on every further drag event.
    if (Input() != Vec2{} && !HasSteered())
        Preferences::SetNumber(HAS_STEERED, 1);
}

void TutorialCustomJoystick::OnRelease(PointerEvent& event)
{
    CustomJoystick::OnRelease(event);
    _hint->SetActive(!HasSteered());
}
