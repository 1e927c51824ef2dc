/*
 * Moves content behind a view by drag, wheel and its own momentum, and keeps a scroll bar in step
 * with it. A drag moves the content at once, while the wheel only adds to _wheelWay; OnLateUpdate
 * then measures the drag's speed, works off the wheel's way, or lets the content glide and swing
 * back. These paths go through MoveContent, which raises the event, and use Overshoot to find the
 * ends. _last must follow moves other than the drag's, or they would count as speed of the hand.
 * The bar reads shares and positions from the view each frame and sets the position when dragged.
 */
#include "engine/interface/ScrollView.h"

#include "engine/app/Time.h"
#include "engine/objects/ObjectFields.h"

namespace
{
constexpr float SWING_BACK = 0.1f;       // seconds in which most of an overshoot is gone
constexpr float SPEED_LEFT = 0.135f;     // the share of a swing's speed that is left after a second
constexpr float SLOWEST = 1;             // canvas units a second; slower content stops
constexpr float WHEEL_TIME = 0.05f;      // seconds in which most of a notch is done
constexpr float STRETCH = 0.55f;         // how easily content can be pulled beyond its end
constexpr float READABLE = 300;          // canvas units a second; nobody reads what passes more quickly
constexpr float SHORTEST_THUMB = 0.08f;  // the share of the track

// How far content follows a pull beyond its end: less and less, and never by more than the view's size.
float Stretched(float over, float view)
{
    if (view <= 0)
        return 0;
    // A pull of 100 over a view of 200 gives (1 - 1 / 1.275) * 200, about 43.
    float size = (1 - 1 / (std::abs(over) * STRETCH / view + 1)) * view;
    return over < 0 ? -size : size;
}
}

RectTransform* ScrollView::Content() const
{
    if (_content)
        return _content.Get();
    for (auto& child : Object().Children())
        if (auto* rect = child->Get<RectTransform>())
            return rect;
    return nullptr;
}

Box ScrollView::ContentBox() const
{
    Box view = Rect().LocalBox();
    auto* content = Content();
    if (!content)
        return view;
    Box inside = content->LocalBox();
    auto& object = content->Object();
    Box box = Matrix::Place(object.LocalPosition(), object.LocalRotation(), object.LocalScale()).Around(inside);
    // Content smaller than the view lies where its pivot says.
    Vec2 room{std::max(0.0f, view.size.x - box.size.x), std::max(0.0f, view.size.y - box.size.y)};
    // For content 100 high in a view of 300 with its pivot at the top, the room of 200 is added
    // below, so the content rests at the upper edge.
    return {box.min - room * content->Pivot(), box.size + room};
}

Vec2 ScrollView::Overshoot(Vec2 shift) const
{
    Box view = Rect().LocalBox(), content = ContentBox();
    // A positive low gap means that the content's lower edge has risen into the view, a negative
    // high gap that its upper edge has sunk into it. A low gap of 20 gives -20, back down.
    // ContentBox is at least as large as the view, so both don't occur together.
    Vec2 low = content.min + shift - view.min, high = content.Max() + shift - view.Max();
    auto missing = [](float lowGap, float highGap) { return lowGap > 0 ? -lowGap : highGap < 0 ? -highGap : 0; };
    return {horizontal ? missing(low.x, high.x) : 0, vertical ? missing(low.y, high.y) : 0};
}

void ScrollView::MoveContent(Vec2 by)
{
    auto* content = Content();
    if (!content || by == Vec2{})
        return;
    content->Object().SetLocalPosition(content->Object().LocalPosition() + by);
    if (!scrolled.IsEmpty())
        scrolled.Raise(NormalizedPosition());
}

Vec2 ScrollView::NormalizedPosition() const
{
    Box view = Rect().LocalBox(), content = ContentBox();
    // With content 1000 high, a view of 400 and 150 hidden below, this gives 150 / 600 = 0.25. If
    // nothing is hidden, the result is the left end and the top.
    Vec2 hidden = content.size - view.size, below = view.min - content.min;
    return {hidden.x > 0.01f ? below.x / hidden.x : 0, hidden.y > 0.01f ? below.y / hidden.y : 1};
}

void ScrollView::SetNormalizedPosition(Vec2 position)
{
    Vec2 hidden = ContentBox().size - Rect().Size();
    // A higher position shows a higher part, so the content moves down: from 0.25 to 0.75 with 600
    // hidden is -300.
    Vec2 by = (NormalizedPosition() - position) * hidden;
    MoveContent({horizontal ? by.x : 0, vertical ? by.y : 0});
    StopMovement();
}

// Counts in shares, as the window may still be growing.
float ScrollView::HeightOf(const RectTransform& part) const
{
    Box content = Content()->WorldBox();
    // Needs content to be there. If the part begins 0.3 of the content's height below its top and
    // 0.6 is hidden, the result is 1 - 0.3 / 0.6 = 0.5. Parts too near the lower end give 0.
    float above = (content.Max().y - part.WorldBox().Max().y) / content.size.y, hidden = 1 - VisibleShare().y;
    return hidden > 0 ? Clamp01(1 - above / hidden) : 1;
}

Vec2 ScrollView::VisibleShare() const
{
    Vec2 view = Rect().Size(), content = ContentBox().size;
    return {content.x > 0 ? view.x / content.x : 1, content.y > 0 ? view.y / content.y : 1};
}

void ScrollView::StopMovement()
{
    _speed = _wheelWay = {};
    RememberPlace();
}

void ScrollView::RememberPlace()
{
    if (auto* content = Content())
        _last = content->Object().LocalPosition();
}

// By hand

void ScrollView::OnDragReady(PointerEvent& event)
{
    // Has to come before StopMovement, which clears both values. The wheel's remaining way counts
    // as a speed: 16 units / 0.05 s is 320, more than READABLE.
    if (std::max(_speed.Length(), _wheelWay.Length() / WHEEL_TIME) > READABLE)
        event.pressedBefore = Time::UnscaledNow() - Pointer::DOUBLE_CLICK;  // something else lay here then
    StopMovement();
}

void ScrollView::OnDragBegin(PointerEvent& event)
{
    auto* content = Content();
    if (event.used || !content)
        return;
    StopMovement();
    _isDragging = true;
    _dragFrom = Object().ToLocal(event.position);
    _placeFrom = content->Object().LocalPosition();
}

void ScrollView::OnDrag(PointerEvent& event)
{
    auto* content = Content();
    if (event.used || !_isDragging || !content)
        return;
    Vec2 place = content->Object().LocalPosition();
    // Measured from where the drag began and not from the last event, so that the stretching below
    // doesn't add up from one event to the next.
    Vec2 by = Object().ToLocal(event.position) - _dragFrom + _placeFrom - place;
    by = {horizontal ? by.x : 0, vertical ? by.y : 0};
    // First brings the content back to its end, then lets it go beyond by the stretched distance
    // only: 100 too far in a view of 200 becomes about 43.
    Vec2 over = Overshoot(by);
    by += over;
    if (ends == ScrollEnds::Elastic)
        by -= {Stretched(over.x, Rect().Size().x), Stretched(over.y, Rect().Size().y)};
    MoveContent(by);
}

void ScrollView::OnDragEnd(PointerEvent&)
{
    _isDragging = false;
}

void ScrollView::OnWheel(PointerEvent& event)
{
    if (event.used)
        return;
    _speed = {};
    float way = event.wheel * wheelStep;
    // The wheel scrolls sideways only in a view that isn't vertical. Notches add up until
    // OnLateUpdate has worked them off.
    _wheelWay += vertical ? Vec2{0, -way} : Vec2{way, 0};
}

// On its own

void ScrollView::KindDisabled()
{
    _isDragging = false;
    _speed = _wheelWay = {};
}

void ScrollView::OnLateUpdate()
{
    auto* content = Content();
    float time = Time::UnscaledDelta();
    if (!content || time <= 0)
        return;
    if (_isDragging)
    {
        // After the drag, the content goes on as fast as the hand was in the last moments.
        Vec2 speed = (content->Object().LocalPosition() - _last) / time;
        // The newest speed weighs more in longer frames: 0.2 in one of 0.02 s. A hand that rests
        // before letting go brings the speed down towards zero.
        _speed = Lerp(_speed, speed, std::min(1.0f, time * 10));
        return RememberPlace();
    }
    if (_wheelWay != Vec2{})
    {
        // Covers about a third of the remaining way in 0.02 s. The last half unit goes at once, as
        // the exponential alone would never finish.
        Vec2 by = _wheelWay * (1 - std::exp(-time / WHEEL_TIME));
        if (_wheelWay.Length() < 0.5f)
            by = _wheelWay;
        _wheelWay -= by;
        // At an end the rest of the way is dropped, and the wheel doesn't pull content beyond it.
        Vec2 end = Overshoot(by);
        if (end != Vec2{})
            _wheelWay = {};
        MoveContent(by + end);
        return RememberPlace();
    }
    Vec2 over = Overshoot();
    if (over == Vec2{} && _speed == Vec2{})
        return;
    // The power of the time makes the slowing independent of the frame rate. Beyond an end the
    // content brakes far harder: after 0.1 s about a fifth of the speed is left.
    _speed = _speed * std::pow(over == Vec2{} ? SPEED_LEFT : SPEED_LEFT * 1e-6f, time);
    if (_speed.Length() < SLOWEST)
        _speed = {};
    Vec2 by = _speed * time;
    // Clamped content is checked after the step and stops exactly at the edge. Elastic content may
    // glide past it and closes the gap step by step, the last half unit at once.
    if (ends == ScrollEnds::Clamped)
        by += Overshoot(by);
    else if (over.Length() < 0.5f)
        by += over;
    else
        by += over * (1 - std::exp(-time / SWING_BACK));
    MoveContent(by);
    RememberPlace();
}

bool ScrollView::BeginPaint(Painter& painter, Appearance& appearance)
{
    Box box = Rect().LocalBox();
    // Narrows the visible area for what is painted below. The clip pushed here is the one that
    // EndPaint pops.
    appearance.visible = appearance.visible.Common(Object().World().Around(box));
    if (appearance.visible.size.x <= 0)
        return false;
    painter.PushClip(box);
    return true;
}

void ScrollView::Describe(Fields& f)
{
    f.AddAll(NAMED(horizontal, vertical, ends, wheelStep, _content, scrolled));
}

// Scroll bar

float ScrollBar::Along(Vec2 v) const
{
    Vec2 track = Rect().Size();
    // The longer side of the track gives the direction; a square track counts as upright.
    return track.x > track.y ? v.x : v.y;
}

bool ScrollBar::BeginPaint(Painter&, Appearance&)
{
    return _view && Along(_view->VisibleShare()) < 0.999f;
}

void ScrollBar::OnLateUpdate()
{
    if (!_view || !_thumb)
        return;
    float length = std::clamp(Along(_view->VisibleShare()), SHORTEST_THUMB, 1.0f);
    // Scaling by 1 - length lets the thumb reach both ends exactly: length 0.25 at position 0.5
    // spans 0.375 to 0.625. While the content is pulled over its end, the thumb stays on the
    // track.
    float from = Clamp01(Along(_view->NormalizedPosition())) * (1 - length), to = from + length;
    bool isAcross = Along({1, 0}) == 1;
    _thumb->SetAnchor(isAcross ? Anchors{{from, 0}, {to, 1}} : Anchors{{0, from}, {1, to}});
}

void ScrollBar::OnDragReady(PointerEvent& event)
{
    if (!_view || !_thumb)
        return;
    // A press beside the thumb moves the thumb's middle there.
    Box thumb = _thumb->LocalBox();
    Vec2 at = _thumb->Contains(event.position) ? _thumb->Object().ToLocal(event.position) : thumb.Centre();
    _grip = Along(at - thumb.min);
    OnDrag(event);
}

void ScrollBar::OnDrag(PointerEvent& event)
{
    if (!_view || !_thumb)
        return;
    float room = Along(Rect().Size() - _thumb->Size());
    if (room <= 0)
        return;
    // On a track of 400 with a thumb of 100, a pointer at 200 that holds the thumb at 50 gives 150
    // / 300 = 0.5.
    float share = Clamp01((Along(Object().ToLocal(event.position) - Rect().LocalBox().min) - _grip) / room);
    Vec2 now = _view->NormalizedPosition();
    _view->SetNormalizedPosition(Along({1, 0}) == 1 ? Vec2{share, now.y} : Vec2{now.x, share});
}

void ScrollBar::Describe(Fields& f)
{
    f.AddAll(NAMED(_view, _thumb));
}
