#include "game/core/Joystick.h"

#include "game/core/GameExtensions.h"

constexpr float ARROW_DIRECTION = 90;  // as it is drawn

void Joystick::OnStarted()
{
    _background->SetPivot({0.5f, 0.5f});
    _knob->SetPivot({0.5f, 0.5f});
    _knob->SetPlace({});
}

void Joystick::OnDrag(PointerEvent& event)
{
    Vec2 halfSize = _background->Size() * 0.5f, way = event.position - _background->WorldBox().Centre();
    _input = {way.x / halfSize.x, way.y / halfSize.y};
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
    _arrow->SetActive(false);
}

void CustomJoystick::OnPress(PointerEvent& event)
{
    _background->SetPlace(_background->Place() + event.position - _background->WorldBox().Centre());
    OnDrag(event);
}

void CustomJoystick::OnDrag(PointerEvent& event)
{
    Joystick::OnDrag(event);
    _arrow->SetActive(Input() != Vec2{});
    _arrow->SetLocalRotation(GameExtensions::ToRotation(Input(), ARROW_DIRECTION));
}

void CustomJoystick::OnRelease(PointerEvent& event)
{
    _arrow->SetActive(false);
    _background->SetPlace(_originalPlace);
    Joystick::OnRelease(event);
}

void TutorialCustomJoystick::OnStarted()
{
    CustomJoystick::OnStarted();
    _hint->SetActive(true);
}

void TutorialCustomJoystick::OnPress(PointerEvent& event)
{
    CustomJoystick::OnPress(event);
    _hint->SetActive(false);
}
