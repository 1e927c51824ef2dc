#pragma once

#include "engine/app/Input.h"
#include "engine/objects/SceneObject.h"

// One thing that a pointer did. All components of an object that handle the event get the same record, one after the
// other.
struct PointerEvent
{
    int pointer = 0;     // the mouse or the first finger
    Vec2 position;       // canvas units
    Vec2 pressPosition;  // where the press began
    Vec2 delta;          // since the last drag event
    float wheel = 0;     // notches, up is positive
    bool used = false;   // set by the handler that takes the event; later handlers of the object have to check it

    // The unscaled time of the press before this one, if that was on the same spot and no drag. A window that has
    // appeared there since counts as such a press, and so does each that came by itself, or a list that still glides.
    static constexpr double NEVER = -1e9;
    double pressedBefore = NEVER;
};

// Makes an interface component touchable. A press goes to the topmost element that catches presses, or to
// the nearest of its parents that handles them; taps, drags and the wheel each find their own handler the same way. So
// a drag that begins on a button moves the scroll view around it, and no tap follows.

// Gets the end of each press, wherever the pointer is then, even if the component was switched off in between.
class PressHandler
{
public:
    virtual ~PressHandler() = default;
    virtual void OnPress(PointerEvent&) = 0;
    virtual void OnRelease(PointerEvent&) = 0;
    virtual void OnHover(bool /*begins*/) {}  // the mouse is over the element without pressing; fingers never hover
};

// Gets presses that end on the same object, without a drag in between.
class TapHandler
{
public:
    virtual ~TapHandler() = default;
    virtual void OnTap(PointerEvent&) = 0;
};

class DragHandler
{
public:
    virtual ~DragHandler() = default;
    virtual void OnDragReady(PointerEvent&) {}  // called at the press, when nobody knows yet whether a drag follows
    virtual void OnDragBegin(PointerEvent&) {}
    virtual void OnDrag(PointerEvent&) = 0;
    virtual void OnDragEnd(PointerEvent&) {}
};

class WheelHandler
{
public:
    virtual ~WheelHandler() = default;
    virtual void OnWheel(PointerEvent&) = 0;
};

// Gets keys and text while it has the focus. A press elsewhere takes the focus away.
class KeyHandler
{
public:
    virtual ~KeyHandler() = default;
    virtual void OnKey(Key key) = 0;
    virtual void OnText(const std::string& text) = 0;
    virtual void OnFocusLost() {}
};

// Hands the events of pointer and keyboard to the elements that they are meant for.
namespace Pointer
{
constexpr float DRAG_THRESHOLD = 10;   // canvas units that a pointer may move during a tap
constexpr double DOUBLE_CLICK = 0.45;  // seconds, unscaled

double PressedBefore();  // as in the event of the latest press

void Handle(const Input::Event& event);
// Ends the press or the focus of components that were switched off, and tells them.
void LeaveInactive();
// Whether a finger is down on this object, or on something in it, and could drag it.
bool Holds(const SceneObject& object);

void SetFocus(KeyHandler* handler);  // nullptr: no component has the focus
KeyHandler* Focused();
}
