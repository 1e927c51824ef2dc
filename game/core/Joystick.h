#pragma once

#include "engine/interface/Element.h"
#include "engine/interface/PointerEvents.h"
#include "engine/objects/ObjectFields.h"
#include "game/core/InputUtility.h"

// Steers the hero team.
class IVector3Input
{
public:
    virtual ~IVector3Input() = default;
    virtual Vec2 Input() const = 0;  // a direction; zero when nobody steers
    virtual void Reset() = 0;
    virtual void Disable() = 0;
    virtual void Enable() = 0;
};

// A ring with a knob that follows the finger. Its own rectangle is the area that can be touched.
class Joystick : public Element, public IVector3Input, public IIgnorePointer, public PressHandler, public DragHandler
{
public:
    Vec2 Input() const override { return _input.Normalized(); }
    void Reset() override;
    void Disable() override;
    void Enable() override;

    bool Catches(Vec2 point) const override { return Rect().LocalBox().Contains(point); }
    void OnPress(PointerEvent& event) override { OnDrag(event); }
    void OnDrag(PointerEvent& event) override;
    void OnRelease(PointerEvent&) override { Reset(); }

    FIELDS_OF(Element, _deadZone, _background, _knob)

protected:
    void OnStarted() override;

    Ref<RectTransform> _background, _knob;  // the knob lies below the background, in its middle

private:
    float _deadZone = 0;  // shorter pushes count as none; this is a squared length, and the rim is at 1
    Vec2 _input;
};

// The ring floats to where the finger goes down, and an arrow points where the team goes.
class CustomJoystick : public Joystick
{
public:
    void OnPress(PointerEvent& event) override;
    void OnDragBegin(PointerEvent& event) override;
    void OnDrag(PointerEvent& event) override;
    void OnRelease(PointerEvent& event) override;

    FIELDS_OF(Joystick, _arrow, _arrowDistance)

protected:
    void OnStarted() override;

private:
    void FloatTo(Vec2 point);
    void PointArrow();

    Ref<RectTransform> _arrow;  // drawn pointing up
    float _arrowDistance = 0;   // from the ring's middle
    Vec2 _originalPlace;
};

// Shows a hint until the player has really steered, in whatever scene; a mere tap does not count.
class TutorialCustomJoystick : public CustomJoystick
{
public:
    void OnPress(PointerEvent& event) override;
    void OnDrag(PointerEvent& event) override;
    void OnRelease(PointerEvent& event) override;

    FIELDS_OF(CustomJoystick, _hint)

protected:
    void OnStarted() override;

private:
    Ref<SceneObject> _hint;
};
