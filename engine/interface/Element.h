#pragma once

#include "engine/drawing/Colored.h"
#include "engine/drawing/Painter.h"
#include "engine/interface/RectTransform.h"

// The look that an object hands on to everything below it.
struct Appearance
{
    Matrix toPixels;  // from canvas units
    Color tint;       // multiplies all colours
    float textAlpha = 1;
    float grey = 0;   // 0 to 1
    float shine = 0;  // where a band of light crosses the pictures, from 0 to 1
    Box visible;      // canvas units; nothing outside of this box is seen
};

// Base of components that take part in how an interface object looks or is touched. Pictures and texts paint. Groups,
// viewports and buttons change how the object and all below it appear. The elements of an object paint in their order,
// below the object's children, in the object's own space around its pivot.
class Element : public Component
{
public:
    RectTransform& Rect() const;  // added when the object lacks one

    // The size that the content wants when `width` is the most it can have. Zero: the content has no wish.
    virtual Vec2 ContentSize(float /*width*/) const { return {}; }

    // Called before the object and all below it are painted. False hides them all; EndPaint is not called then.
    virtual bool BeginPaint(Painter&, Appearance&) { return true; }
    virtual void Paint(Painter&, const Appearance&) {}
    virtual void EndPaint(Painter&) {}
    // The box, in the object's space, in which the element paints. Empty: it paints nothing.
    virtual Box PaintedBox() const { return {}; }

    // Whether a press at this point of the object's space hits the element.
    virtual bool Catches(Vec2 /*point*/) const { return false; }
    // Whether presses at this point can reach the object and what lies below it.
    virtual bool LetsIn(Vec2 /*point*/) const { return true; }

protected:
    void OnAuthored() override { Rect(); }
    bool KindCreated() final { return Rect(), true; }

private:
    mutable RectTransform* _rect = nullptr;
};

// Base of visible elements that can be touched.
class Graphic : public Element, public IColored
{
public:
    bool catchesPresses = true;  // false: presses go through to what lies behind

    bool Catches(Vec2 point) const override { return catchesPresses && Rect().LocalBox().Contains(point); }
    Box PaintedBox() const override { return Rect().LocalBox(); }
};
