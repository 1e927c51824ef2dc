#pragma once

#include "engine/app/Input.h"
#include "engine/objects/SceneObject.h"

// One thing that a pointer did. All components of an object that handle it get the same record, in their order.
struct PointerEvent
{
    int pointer = 0;     // the mouse or the first finger
    Vec2 position;       // canvas units
    Vec2 pressPosition;  // where it went down
    Vec2 delta;          // since the last drag event
    float wheel = 0;     // notches, up is positive
    bool used = false;   // set by a handler that took it; those after it on the object look at that themselves

    // When the press before this one was, unscaled, if it was on the same spot and no drag. A press on a window that
    // was still growing says "now".
    static constexpr double NEVER = -1e9;
    double pressedBefore = NEVER;
};

// Makes an interface component touchable. A press goes to the topmost element that catches presses, or to
// the nearest of its parents that handles them; taps, drags and the wheel each find their own handler the same way. So
// a drag that begins on a button moves the scroll view around it, and no tap follows.

// Gets the release of each press, wherever the pointer is by then, also when it was switched off meanwhile.
class PressHandler
{
public:
    virtual ~PressHandler() = default;
    virtual void OnPress(PointerEvent&) = 0;
    virtual void OnRelease(PointerEvent&) = 0;
    virtual void OnHover(bool /*begins*/) {}  // the mouse is over it, not pressed; fingers never are
};

// Pressed and released on the same handler, without a drag in between.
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
    virtual void OnDragReady(PointerEvent&) {}  // at the press, before anybody knows whether a drag follows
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

// Gets keys and text while it has the focus, which a press elsewhere takes away.
class KeyHandler
{
public:
    virtual ~KeyHandler() = default;
    virtual void OnKey(Key key) = 0;
    virtual void OnText(const std::string& text) = 0;
    virtual void OnFocusLost() {}
};

// Takes the pointer's and the keyboard's events to the elements they are meant for.
namespace Pointer
{
constexpr float DRAG_THRESHOLD = 10;  // canvas units a press may wander and still be a tap
constexpr double DOUBLE_CLICK = 0.5;  // seconds, unscaled

void Handle(const Input::Event& event);
// Those who are pressed or have the focus and were switched off hear of the end of it.
void LeaveInactive();
// Whether a finger is on what it could drag, such as a list or something in it.
bool Holds(const SceneObject& object);

void SetFocus(KeyHandler* handler);  // none: nobody has it
KeyHandler* Focused();
}
