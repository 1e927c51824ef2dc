/*
 * Turns the drags of two fingers into pinches and zooms a scroll view by them. PinchInputDetector
 * remembers two fingers, marks drags as used so that the view skips them, and tells the handlers
 * on its object of start, change and end. PinchableScrollRect turns each change, or a turn of the
 * wheel, into a zoom speed; OnUpdate applies that speed and lets it fade. The detector has to get
 * the drags before the view does.
 */
#include "game/ui/PinchZoom.h"

namespace
{
// A zoom speed at or below this counts as standing still.
constexpr float SLOWEST = 0.001f;

// Calls one operation on each component of the object that has the interface. Both events must be
// present. Handlers get copies with `used` cleared, so they can pass them on as fresh events.
template<class Handler> void Tell(SceneObject& object, void (Handler::*operation)(const PinchEventData&),
                                  const std::optional<PointerEvent>& target,
                                  const std::optional<PointerEvent>& unchanged, float delta = 0)
{
    PinchEventData data{*target, *unchanged, delta};
    data.targetPointerData.used = data.unchangedPointerData.used = false;
    for (Handler* handler : object.GetAll<Handler>())
        (handler->*operation)(data);
}

// Compares which pointer it is, not where it is; an empty slot matches none.
bool IsSame(const std::optional<PointerEvent>& known, const PointerEvent& event)
{
    return known && known->pointer == event.pointer;
}
}

bool PinchInputDetector::IsTracked(const PointerEvent& event) const
{
    return IsSame(_firstPointerEventData, event) || IsSame(_secondPointerEventData, event);
}

void PinchInputDetector::OnDragBegin(PointerEvent& event)
{
    RegisterPointer(event);
    // The first finger's drag goes through to the view. The second one, which starts the pinch,
    // and any further one are kept from it.
    if (_touchCount > 1 && (_isPinching || !IsTracked(event)))
        event.used = true;
}

void PinchInputDetector::OnDrag(PointerEvent& event)
{
    if (_touchCount == 0)
        return;
    if (!IsTracked(event))
    {
        event.used = true;
        return;
    }
    bool isFirst = IsSame(_firstPointerEventData, event);
    // References to the stored events, so the assignment below updates the slot before the
    // distance is measured.
    auto& target = isFirst ? _firstPointerEventData : _secondPointerEventData;
    auto& unchanged = isFirst ? _secondPointerEventData : _firstPointerEventData;
    target = event;
    if (unchanged)
        CalculateDistanceDelta();
    if (_isPinching)
    {
        event.used = true;
        Tell(Object(), &IPinchZoomHandler::OnPinchZoom, target, unchanged, _delta);
    }
}

void PinchInputDetector::OnDragEnd(PointerEvent& event)
{
    UnregisterPointer(event);
    // The lifted finger has left its slot by now, so its end is kept from the view while others
    // are down. Only the last finger's end gets through.
    if (_touchCount > 0 && !IsTracked(event))
        event.used = true;  // the view scrolls on with the other finger
}

void PinchInputDetector::RegisterPointer(const PointerEvent& event)
{
    _touchCount++;
    if (!_firstPointerEventData)
        _firstPointerEventData = event;
    else if (!_secondPointerEventData)
    {
        _secondPointerEventData = event;
        // Called for the distance it stores: the first move is then measured from here, not from
        // the end of an earlier pinch. OnDrag replaces the delta itself before anyone gets it.
        CalculateDistanceDelta();
        // True exactly while both slots are filled, which Tell relies on.
        _isPinching = true;
        Tell(Object(), &IPinchStartHandler::OnPinchStart, _secondPointerEventData, _firstPointerEventData);
    }
}

void PinchInputDetector::UnregisterPointer(const PointerEvent& event)
{
    _touchCount = std::max(_touchCount - 1, 0);
    if (!IsTracked(event))
        return;
    auto lifted = std::optional(event);
    // The finger that stays always ends up in the first slot, so a new one can join as the second.
    if (IsSame(_firstPointerEventData, event))
        _firstPointerEventData = _secondPointerEventData;
    _secondPointerEventData.reset();
    if (std::exchange(_isPinching, false))
        Tell(Object(), &IPinchEndHandler::OnPinchEnd, lifted, _firstPointerEventData);
}

void PinchInputDetector::CalculateDistanceDelta()
{
    float distance = (_firstPointerEventData->position - _secondPointerEventData->position).Length();
    _delta = distance - _previousDistance;
    _previousDistance = distance;
}

// The view

void PinchableScrollRect::OnStarted()
{
    if (auto* content = Content())
    {
        _initialPivot = content->Pivot();
        _initialAnchored = content->Place();
        _initialScale = content->Object().LocalScale();
        _isInitialized = true;
    }
}

void PinchableScrollRect::OnEnabled()
{
    if (_resetOnEnable)
        ResetContent();
    ResetZoom();
}

// Does nothing until OnStarted has noted the initial values, as when the view is enabled before
// that. It leaves the zoom speed alone, so OnEnabled calls ResetZoom as well.
void PinchableScrollRect::ResetContent()
{
    auto* content = Content();
    if (!content || !_isInitialized)
        return;
    content->SetPivot(_initialPivot);
    content->SetPlace(_initialAnchored);
    content->Object().SetLocalScale(_initialScale);
    StopMovement();
}

void PinchableScrollRect::ResetZoom()
{
    _zoomVelocity = 0;
    _zoomPositionDelta.reset();
}

void PinchableScrollRect::OnPinchStart(const PinchEventData& eventData)
{
    if (!IsActiveAndEnabled())
        return;
    ResetZoom();
    PointerEvent still = eventData.unchangedPointerData;
    // Ends the scroll that the first finger began, so that the view doesn't scroll and pinch at
    // once.
    ScrollView::OnDragEnd(still);
    _pinchStartPosition = eventData.MidPoint();
}

// The finger that is still down scrolls on.
void PinchableScrollRect::OnPinchEnd(const PinchEventData& eventData)
{
    if (!IsActiveAndEnabled())
        return;
    PointerEvent lifted = eventData.targetPointerData, left = eventData.unchangedPointerData;
    // Starts a new drag from where the remaining finger is now.
    OnDragReady(lifted);
    OnDragBegin(left);
}

void PinchableScrollRect::OnPinchZoom(const PinchEventData& eventData)
{
    Zoom(eventData.distanceDelta * _pinchSensitivity, _lockPinchCenter ? _pinchStartPosition : eventData.MidPoint());
}

void PinchableScrollRect::OnDragEnd(PointerEvent& event)
{
    // Without this check, the end of the lifted finger would stop the scroll that OnPinchEnd has
    // just begun.
    if (!event.used)
        ScrollView::OnDragEnd(event);
}

void PinchableScrollRect::OnWheel(PointerEvent& event)
{
    if (event.used)
        return;
    StopMovement();
    Zoom(event.wheel * _wheelSensitivity, event.position);
}

void PinchableScrollRect::Zoom(float zoomValue, Vec2 screenPoint)
{
    auto* content = Content();
    if (!IsActiveAndEnabled() || !content)
        return;
    Vec2 scale = content->Object().LocalScale();
    // Refuses only when both axes are at the limit; HandleZoom limits each axis by itself.
    if (zoomValue < 0 && scale.x <= _lowerScale.x && scale.y <= _lowerScale.y)
        return;
    if (zoomValue > 0 && scale.x >= _upperScale.x && scale.y >= _upperScale.y)
        return;
    // Replaces the speed rather than adding to it. With the defaults, 10 units of pinch give 0.1,
    // and as that fades the scale changes by about 0.5 in all.
    _zoomVelocity = zoomValue;
    _isZooming = true;
    _zoomPositionDelta = content->Object().ToLocal(screenPoint);
}

void PinchableScrollRect::OnUpdate()
{
    if (std::abs(_zoomVelocity) <= SLOWEST)
        return;
    // Limits the step but not the stored speed: 0.3 gives steps of 0.2, 0.2, then 0.192.
    HandleZoom(std::clamp(_zoomVelocity, -_zoomMaxSpeed, _zoomMaxSpeed));
    _zoomVelocity *= Clamp01(_zoomDeceleration);
}

void PinchableScrollRect::HandleZoom(float zoomValue)
{
    auto* content = Content();
    if (!content)
        return;
    SceneObject& object = content->Object();
    Vec2 scale = object.LocalScale(), size = content->Size();
    // Taken once for each zoom input; in later frames the pivot is already at the point. The sizes
    // are divisors, so they must be above 0.
    if (auto point = std::exchange(_zoomPositionDelta, std::nullopt); point && size.x > 0 && size.y > 0)
    {
        // Moves the pivot to that point, while the content stays where it is.
        Vec2 by{horizontal ? point->x : 0, vertical ? point->y : 0};
        Vec2 place = object.LocalPosition();
        content->SetPivot(content->Pivot() + Vec2{by.x / size.x, by.y / size.y});
        // Makes up for the moved pivot. At width 1000 and scale 2, a point at 100 moves the pivot
        // by 0.1 and the position by 200.
        object.SetLocalPosition(place + by * scale);
    }
    auto next = [&](float now, float lower, float upper) { return std::max(std::min(now + zoomValue, upper), lower); };
    object.SetLocalScale({next(scale.x, _lowerScale.x, _upperScale.x), next(scale.y, _lowerScale.y, _upperScale.y)});
}

void PinchableScrollRect::OnLateUpdate()
{
    // The flag is cleared in either case, so only a frame with new zoom input skips the base's
    // late update, and not when the ends are clamped.
    if (std::exchange(_isZooming, false) && ends != ScrollEnds::Clamped)
        return RememberPlace();
    ScrollView::OnLateUpdate();
}
