#pragma once

#include "engine/base/Event.h"
#include "engine/interface/Image.h"
#include "engine/interface/PointerEvents.h"

// Base of what can be pressed: it shrinks and darkens with all that lies on it while the pointer holds it down, and
// looks disabled when it is not interactable.
class Pressable : public Element, public PressHandler, public TapHandler
{
public:
    bool IsInteractable() const { return _isInteractable; }
    void SetInteractable(bool interactable);

    void OnPress(PointerEvent&) override;
    void OnRelease(PointerEvent&) override;

    bool BeginPaint(Painter& painter, Appearance& appearance) override;
    void Describe(Fields& f) override;

private:
    void ShowState();

    bool _isInteractable = true, _isPressed = false;
    double _pressedAt = -1, _releasedAt = -1;  // unscaled
    SpriteRef _disabled;                       // of the image on its object
};

// Calls its listeners when it is tapped: all who listened when the tap came, whatever the others do.
class Button : public Pressable
{
public:
    Event<> tapped;
    std::string sound;  // for who plays one

    virtual void Click() { tapped.RaiseToAll(); }
    void OnTap(PointerEvent&) override;

    void Describe(Fields& f) override;
};
