#pragma once

#include "engine/base/Event.h"
#include "engine/interface/Element.h"
#include "engine/interface/PointerEvents.h"

// What the ends of the content do: they can be pulled into the view and swing back, or they stop at its edge.
ENUM(ScrollEnds, Elastic = 0, Clamped)

// Shows a part of larger content: of its first child, unless the view names another object. The player moves the
// content by dragging it, after which it goes on and slows down, or by the wheel. All motion goes by unscaled time.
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
    float wheelStep = 160;  // canvas units that a notch scrolls
    Event<Vec2> scrolled;   // gives the normalized position after each change

    RectTransform* Content() const;

    // 0 to 1 from the lower left; beyond that while the content is pulled over its end.
    Vec2 NormalizedPosition() const;
    void SetNormalizedPosition(Vec2 position);
    // The normalized height at which that part of the content is at the view's upper edge, or as close as it gets.
    float HeightOf(const RectTransform& part) const;
    Vec2 VisibleShare() const;  // the share of the content that can be seen, at most 1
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

    // The content's box in the view's space, enlarged to the size of the view if it is smaller.
    Box ContentBox() const;
    // How far the content has to move so that no end shows in the view, if it is moved by `shift` first.
    Vec2 Overshoot(Vec2 shift = {}) const;
    void MoveContent(Vec2 by);
    // Makes the content's present place the one that its speed is measured from. To be called after every other move.
    void RememberPlace();

private:
    Ref<RectTransform> _content;
    Vec2 _dragFrom, _placeFrom;  // places of pointer and content when the drag began
    Vec2 _speed, _last, _wheelWay;
    bool _isDragging = false;
};

// Shows where a scroll view is, and scrolls it when the player drags the thumb. Its object is the track. The bar is
// hidden while there is nothing to scroll.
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
    float Along(Vec2 v) const;  // the part of `v` along the track

    Ref<ScrollView> _view;
    Ref<RectTransform> _thumb;
    float _grip = 0;  // where on the thumb the pointer holds it
};
