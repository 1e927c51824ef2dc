#pragma once

#include "engine/interface/ScrollView.h"
#include "engine/objects/ObjectFields.h"

// Two fingers on one object.
struct PinchEventData
{
    PointerEvent targetPointerData;     // of the finger that moved or was lifted
    PointerEvent unchangedPointerData;  // of the other one
    float distanceDelta = 0;            // how much farther apart the fingers are than before, in canvas units

    Vec2 MidPoint() const { return (targetPointerData.position + unchangedPointerData.position) * 0.5f; }
};

class IPinchStartHandler
{
public:
    virtual ~IPinchStartHandler() = default;
    virtual void OnPinchStart(const PinchEventData& eventData) = 0;
};

class IPinchEndHandler
{
public:
    virtual ~IPinchEndHandler() = default;
    virtual void OnPinchEnd(const PinchEventData& eventData) = 0;
};

class IPinchZoomHandler
{
public:
    virtual ~IPinchZoomHandler() = default;
    virtual void OnPinchZoom(const PinchEventData& eventData) = 0;
};

// Tells the components of its object when two fingers pinch. Meanwhile the components after it ignore the drags.
class PinchInputDetector : public Component, public DragHandler
{
public:
    void OnDragBegin(PointerEvent& event) override;
    void OnDrag(PointerEvent& event) override;
    void OnDragEnd(PointerEvent& event) override;

private:
    void RegisterPointer(const PointerEvent& event);
    void UnregisterPointer(const PointerEvent& event);
    void CalculateDistanceDelta();
    bool IsTracked(const PointerEvent& event) const;

    int32_t _touchCount = 0;
    bool _isPinching = false;
    float _previousDistance = 0, _delta = 0;
    std::optional<PointerEvent> _firstPointerEventData, _secondPointerEventData;
};

// A scroll view whose content can be zoomed with two fingers or the wheel. The point below them stays in place.
//
//     PinchInputDetector                # stands before the view, to get the drags first
//     PinchableScrollRect horizontal=true lowerScale=(1, 1) upperScale=(3, 3)
class PinchableScrollRect : public ScrollView,
                            public IPinchStartHandler,
                            public IPinchEndHandler,
                            public IPinchZoomHandler
{
public:
    void ResetContent();  // brings back the place and size that the content had at the start
    void ResetZoom();     // stops a zoom that still runs

    void OnPinchStart(const PinchEventData& eventData) override;
    void OnPinchEnd(const PinchEventData& eventData) override;
    void OnPinchZoom(const PinchEventData& eventData) override;
    void OnDragEnd(PointerEvent& event) override;
    void OnWheel(PointerEvent& event) override;

    FIELDS_OF(ScrollView, _resetOnEnable, _lockPinchCenter, _lowerScale, _upperScale, _pinchSensitivity,
              _wheelSensitivity, _zoomMaxSpeed, _zoomDeceleration)

protected:
    void OnEnabled() override;
    void OnStarted() override;
    void OnUpdate() override;
    void OnLateUpdate() override;

private:
    void Zoom(float zoomValue, Vec2 screenPoint);
    void HandleZoom(float zoomValue);

    bool _resetOnEnable = false, _lockPinchCenter = false;
    Vec2 _lowerScale{1, 1}, _upperScale{3, 3};
    float _pinchSensitivity = 0.01f;  // change of scale for each canvas unit between the fingers
    float _wheelSensitivity = 0.05f;  // change of scale for each notch of the wheel
    float _zoomMaxSpeed = 0.2f;       // the largest change of scale in a frame
    float _zoomDeceleration = 0.8f;   // the share of the speed that is left in the next frame

    Vec2 _initialPivot, _initialAnchored, _initialScale;
    bool _isInitialized = false, _isZooming = false;
    float _zoomVelocity = 0;
    std::optional<Vec2> _zoomPositionDelta;  // the point of the content, in its own space, that stays in place
    Vec2 _pinchStartPosition;
};
