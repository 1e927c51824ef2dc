#pragma once

#include "engine/base/Event.h"
#include "engine/interface/Element.h"
#include "engine/interface/Interface.h"

// The top of an interface: its rectangle is the whole screen. Canvases of a higher order lie above; the covers of a
// scene change have the highest.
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

// Lets its object and all below it fade as one picture, or takes them out of the player's reach.
class CanvasGroup : public Element, public IColored
{
public:
    float alpha = 1;
    bool interactable = true;   // else presses end here and nothing happens
    bool blocksPresses = true;  // else they go through to what lies behind

    bool BeginPaint(Painter& painter, Appearance& appearance) override;
    void EndPaint(Painter& painter) override;
    bool LetsIn(Vec2) const override { return blocksPresses; }
    Color GetColor() const override { return {1, 1, 1, alpha}; }
    void SetColor(Color to) override { alpha = to.a; }
    virtual float Opacity() const { return alpha; }  // as it is seen

    FIELDS_OF(Element, alpha, interactable, blocksPresses)

private:
    bool _isFading = false;
};

// Takes the colour from its object and all below it.
class GreyOut : public Element
{
public:
    float amount = 1;

    bool BeginPaint(Painter&, Appearance& appearance) override;

    FIELDS_OF(Element, amount)
};
