#pragma once

#include "engine/base/Event.h"
#include "engine/interface/Label.h"
#include "engine/interface/PointerEvents.h"

// A line of text that the player types. A label below its object shows it, another one may show a hint while it is
// empty.
//
//     object name
//         Rect size=(344, 64)
//         Image sprite=Interface[input]
//         InputField label=typed hint=hint limit=20
class InputField : public Element, public PressHandler, public KeyHandler
{
public:
    int32_t limit = 0;  // the most characters; 0: no limit
    Event<> changed;    // raised by typing and by code
    Event<> submitted;  // raised by Enter

    const std::string& Text() const { return _text; }
    void SetText(std::string text);
    // Takes the focus and selects the whole text, so that typing replaces it.
    void SelectAll();
    bool IsFocused() const { return Pointer::Focused() == this; }

    void OnPress(PointerEvent& event) override;
    void OnRelease(PointerEvent&) override {}
    void OnKey(Key key) override;
    void OnText(const std::string& text) override;

    bool Catches(Vec2 point) const override { return Rect().LocalBox().Contains(point); }
    bool BeginPaint(Painter& painter, Appearance& appearance) override;
    void EndPaint(Painter& painter) override { painter.PopClip(); }
    Box PaintedBox() const override { return Rect().LocalBox(); }
    void Paint(Painter& painter, const Appearance& appearance) override;
    void Describe(Fields& f) override;

protected:
    void OnCreated() override;

private:
    void Change(std::string text, size_t caret);
    bool DropSelected();
    void Show();
    float WidthTo(size_t caret) const;  // the width of the text before the caret

    std::string _text;
    size_t _caret = 0;  // the number of bytes before the caret
    bool _isSelected = false;
    float _caretAt = 0;
    double _movedAt = 0;  // in unscaled time; a caret that has just moved is always shown
    Ref<Label> _label, _hint;
};
