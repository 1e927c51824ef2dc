#pragma once

#include "engine/base/Event.h"
#include "engine/interface/Element.h"
#include "engine/interface/PointerEvents.h"

// At the ends of the content: it can be drawn beyond them and swings back, or it stops there.
ENUM(ScrollEnds, Elastic = 0, Clamped)

// Shows a part of larger content, its first child unless it names one: by dragging, with a swing that runs out, and by
// the wheel. All motion goes by unscaled time.
//
//     object list
//         Rect insets=24
//         ScrollView
//         object rows
//             Rect anchor=FillTop fit=Height
//             Column spacing=8 fill=true
class ScrollView : public Element, public DragHandler, public WheelHandler
{
public:
    bool horizontal = false, vertical = true;
    ScrollEnds ends = ScrollEnds::Elastic;
    float wheelStep = 160;  // canvas units for a notch
    Event<Vec2> scrolled;   // hears the normalized position at each change

    RectTransform* Content() const;

    // 0 to 1 from the lower left; beyond that while the content is drawn over its end.
    Vec2 NormalizedPosition() const;
    void SetNormalizedPosition(Vec2 position);
    Vec2 VisibleShare() const;  // how much of the content fits in, at most 1
    void StopMovement();
    bool IsDragging() const { return _isDragging; }

    void OnDragReady(PointerEvent& event) override;
    void OnDragBegin(PointerEvent& event) override;
    void OnDrag(PointerEvent& event) override;
    void OnDragEnd(PointerEvent& event) override;
    void OnWheel(PointerEvent& event) override;

    bool Catches(Vec2 point) const override { return Rect().LocalBox().Contains(point); }
    bool LetsIn(Vec2 point) const override { return Rect().LocalBox().Contains(point); }
    bool BeginPaint(Painter& painter, Appearance& appearance) override;
    void EndPaint(Painter& painter) override { painter.PopClip(); }
    void Describe(Fields& f) override;

protected:
    void KindDisabled() final;
    void OnLateUpdate() override;

    // The content's box as seen from here; as large as the view at least.
    Box ContentBox() const;
    // How far the content would have to move so that no end shows, were it moved by `shift` first.
    Vec2 Overshoot(Vec2 shift = {}) const;
    void MoveContent(Vec2 by);
    // Where the content is now counts as where it was: whoever moves it otherwise calls this.
    void RememberPlace();

private:
    Ref<RectTransform> _content;
    Vec2 _dragFrom, _placeFrom;  // where pointer and content were at the beginning
    Vec2 _speed, _last, _wheelWay;
    bool _isDragging = false;
};

// Tells and sets where a scroll view is. Its object is the track; hidden while there is nothing to scroll.
class ScrollBar : public Element, public DragHandler
{
public:
    void OnDragReady(PointerEvent& event) override;
    void OnDrag(PointerEvent& event) override;

    bool BeginPaint(Painter& painter, Appearance& appearance) override;
    void Describe(Fields& f) override;

protected:
    void OnLateUpdate() override;

private:
    float Along(Vec2 v) const;  // the longer side of the track

    Ref<ScrollView> _view;
    Ref<RectTransform> _thumb;
    float _grip = 0;  // where on the thumb it was taken
};
