#pragma once

#include "engine/base/Event.h"
#include "engine/interface/Image.h"
#include "engine/interface/PointerEvents.h"

// Base of what can be pressed: it swells a little under the mouse, shrinks and darkens with all that lies on it while
// the pointer holds it down, and looks disabled when it is not interactable.
class Pressable : public Element, public PressHandler, public TapHandler
{
public:
    bool IsInteractable() const { return _isInteractable; }
    void SetInteractable(bool interactable);

    void ShakeHead();  // the press does not count

    void OnPress(PointerEvent&) override;
    void OnRelease(PointerEvent&) override;
    void OnHover(bool begins) override;

    bool BeginPaint(Painter& painter, Appearance& appearance) override;
    void Describe(Fields& f) override;

private:
    void ShowState();

    // How far it has come from one look to the other since then, 0 to 1.
    static float Since(double change);

    bool _isInteractable = true, _isPressed = false, _isHovered = false;
    double _pressedAt = -1, _releasedAt = -1, _hoverChangedAt = -1;  // unscaled
    SpriteRef _disabled;                                             // of the image on its object
    double _refusedAt = -1;
};

// Calls its listeners when it is tapped: all who listened when the tap came, whatever the others do.
class Button : public Pressable
{
public:
    Event<> tapped;

    virtual void Click() { tapped.RaiseToAll(); }
    void OnPress(PointerEvent& event) override;
    void OnTap(PointerEvent&) override;

    void Describe(Fields& f) override;

private:
    bool _actsAtOnce = false;  // when it is pressed, whatever the finger does then
};
