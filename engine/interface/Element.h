#pragma once

#include "engine/drawing/Colored.h"
#include "engine/drawing/Painter.h"
#include "engine/interface/RectTransform.h"

// How things look from here on down the hierarchy.
struct Appearance
{
    Matrix toPixels;  // from canvas units
    Color tint;       // multiplies
    float textAlpha = 1;
    float grey = 0;   // 0 to 1
    float shine = 0;  // where a band of light crosses the pictures, from 0 to 1
    Box visible;      // nothing outside is seen, in canvas units
};

// Base of all that takes part in how an interface object looks or is touched. Pictures and texts paint; groups,
// viewports and buttons change how the object and all below it appear. An object may have several: they paint in their
// order, below its children. They paint in the object's own space, around its pivot.
class Element : public Component
{
public:
    RectTransform& Rect() const;  // added when the object lacks one

    // The room its content wants when there is so much width at most. Zero: it has no wish.
    virtual Vec2 ContentSize(float /*width*/) const { return {}; }

    // Before anything of the object and all below it is painted; false hides that, and no EndPaint follows.
    virtual bool BeginPaint(Painter&, Appearance&) { return true; }
    virtual void Paint(Painter&, const Appearance&) {}
    virtual void EndPaint(Painter&) {}
    // Where it paints, in its own space. Empty: nowhere.
    virtual Box PaintedBox() const { return {}; }

    // Whether a press at this point of its space meets it.
    virtual bool Catches(Vec2 /*point*/) const { return false; }
    // Whether presses at this point reach the object and what lies below it.
    virtual bool LetsIn(Vec2 /*point*/) const { return true; }

protected:
    void OnAuthored() override { Rect(); }
    bool KindCreated() final { return Rect(), true; }

private:
    mutable RectTransform* _rect = nullptr;
};

// Something visible that can be touched.
class Graphic : public Element, public IColored
{
public:
    bool catchesPresses = true;  // else they go through to what lies behind

    bool Catches(Vec2 point) const override { return catchesPresses && Rect().LocalBox().Contains(point); }
    Box PaintedBox() const override { return Rect().LocalBox(); }
};
