#pragma once

#include "engine/base/Event.h"
#include "engine/interface/Element.h"
#include "engine/interface/Interface.h"

// The top of an interface: its rectangle is the whole screen. Canvases with a higher order lie above. The cover of a
// scene change has the highest.
class Canvas : public Element, public ICanvas
{
public:
    int32_t order = 0;

    static const std::vector<Canvas*>& All();  // the active ones, from the lowest to the topmost

    FIELDS_OF(Element, order)

protected:
    void OnAuthored() override { CoverScreen(); }
    void OnCreated() override;
    void KindEnabled() final;
    void KindDisabled() final;

private:
    void CoverScreen();
    Listening _language;
};

// Fades its object and all below it as one picture, or keeps the player from pressing them.
class CanvasGroup : public Element, public IColored
{
public:
    float alpha = 1;
    bool interactable = true;   // false: presses end here and do nothing
    bool blocksPresses = true;  // false: presses go through to what lies behind

    bool BeginPaint(Painter& painter, Appearance& appearance) override;
    void EndPaint(Painter& painter) override;
    bool LetsIn(Vec2) const override { return blocksPresses; }
    Color GetColor() const override { return {1, 1, 1, alpha}; }
    void SetColor(Color to) override { alpha = to.a; }
    virtual float Opacity() const { return alpha; }  // the alpha that is painted

    FIELDS_OF(Element, alpha, interactable, blocksPresses)

private:
    bool _isFading = false;
};

// Greys its object and all below it.
class GreyOut : public Element
{
public:
    float amount = 1;

    bool BeginPaint(Painter&, Appearance& appearance) override;

    FIELDS_OF(Element, amount)
};
