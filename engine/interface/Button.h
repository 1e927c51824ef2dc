#pragma once

#include "engine/base/Event.h"
#include "engine/interface/Image.h"
#include "engine/interface/PointerEvents.h"

// Base of elements that can be pressed. They grow a little under the mouse. While the pointer holds them down, they
// shrink and darken with all that lies on them. They look disabled when they are not interactable.
class Pressable : public Element, public PressHandler, public TapHandler
{
public:
    bool IsInteractable() const { return _isInteractable; }
    void SetInteractable(bool interactable);

    void ShakeHead();  // shows that the press does not count

    void OnPress(PointerEvent&) override;
    void OnRelease(PointerEvent&) override;
    void OnHover(bool begins) override;

    bool BeginPaint(Painter& painter, Appearance& appearance) override;
    void Describe(Fields& f) override;

private:
    void ShowState();

    // The share, 0 to 1, of the time for a change of look that has passed since `change`.
    static float Since(double change);

    bool _isInteractable = true, _isPressed = false, _isHovered = false;
    double _pressedAt = -1, _releasedAt = -1, _hoverChangedAt = -1;  // in unscaled time
    SpriteRef _disabled;                                             // the look of the image on its object
    double _refusedAt = -1;
};

// Calls its listeners when it is tapped, even those that another listener removes during the call.
class Button : public Pressable
{
public:
    Event<> tapped;

    virtual void Click() { tapped.RaiseToAll(); }
    void OnPress(PointerEvent& event) override;
    void OnTap(PointerEvent&) override;

    void Describe(Fields& f) override;

private:
    bool _actsAtOnce = false;  // acts on the press, before the finger is lifted
};
