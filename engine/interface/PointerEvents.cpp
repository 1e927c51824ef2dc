#include "engine/interface/PointerEvents.h"

#include "engine/app/Time.h"
#include "engine/interface/Windows.h"
#include "engine/objects/Hooks.h"

namespace
{
constexpr float SAME_SPOT = 48;  // canvas units; the taps of a finger on one spot spread so far

// One press from down to up, with the objects that take part in it.
struct Press
{
    Ref<SceneObject> pressed, tapped, dragged;
    Vec2 place;  // where the finger went down, in the space of `tapped`
    bool isDown = false, isDragging = false;
    double at = PointerEvent::NEVER;  // in unscaled time
    PointerEvent event;
};
Press s_press;
Ref<KeyHandler> s_focused;
Ref<SceneObject> s_hovered;

std::optional<Press> s_early;  // a tap on a window that still grows; it is answered when the window has its full size

template<class Handler> bool Handles(const SceneObject& object)
{
    for (auto& component : object.Components())
        if (component->IsEnabled() && dynamic_cast<Handler*>(component.get()))
            return true;
    return false;
}

template<class Handler> SceneObject* NearestWith(SceneObject* object)
{
    while (object && !Handles<Handler>(*object))
        object = object->Parent();
    return object;
}

template<class Handler>
void Tell(const Ref<SceneObject>& object, void (Handler::*operation)(PointerEvent&), PointerEvent& event)
{
    if (!object)
        return;
    for (size_t i = 0; i < object->Components().size(); i++)  // a handler may add or remove components
    {
        auto component = object->Components()[i];
        if (auto* handler = component->IsEnabled() ? dynamic_cast<Handler*>(component.get()) : nullptr)
            RunHook("A pointer event", *component, [&] { (handler->*operation)(event); });
    }
}

// Hands a key or a text to the component with the focus.
template<class F> void TellFocused(const F& tell)
{
    if (auto focused = s_focused)
        RunHook("A key event", dynamic_cast<Component&>(*focused), [&] { tell(*focused); });
}

const Window* WindowAround(const SceneObject* object)
{
    for (auto* above = object; above; above = above->Parent())
        if (auto* window = above->Get<Window>())
            return window;
    return nullptr;
}

bool IsInGrowingWindow(const SceneObject* object)
{
    auto* window = WindowAround(object);
    return window && window->IsGrowing();
}

// The topmost object at a point; none when the player is not meant to press there.
SceneObject* Reach(Vec2 point)
{
    SceneObject* object = Interface::TopmostAt(point);
    for (auto* above = object; above; above = above->Parent())
        if (auto* group = above->Get<CanvasGroup>(); group && group->IsEnabled() && !group->interactable)
            if (auto* window = above->Get<Window>(); !window || !window->IsGrowing())
                return nullptr;
    return object;
}

double PressedBefore(Vec2 position)
{
    return Distance(position, s_press.event.pressPosition) < SAME_SPOT ? s_press.at : PointerEvent::NEVER;
}

void EndDrag()
{
    if (std::exchange(s_press.isDragging, false))
        Tell(s_press.dragged, &DragHandler::OnDragEnd, s_press.event);
    s_press.dragged = nullptr;
}

void EndPress()
{
    auto pressed = std::exchange(s_press.pressed, nullptr);
    Tell(pressed, &PressHandler::OnRelease, s_press.event);
}

void Hover(SceneObject* object)
{
    if (s_hovered == object)
        return;
    auto before = std::exchange(s_hovered, object);
    for (auto& [hovered, begins] : {std::pair(before, false), std::pair(s_hovered, true)})
        if (hovered)
            for (auto* handler : hovered->GetAll<PressHandler>())
                handler->OnHover(begins);
}

void Down(Vec2 position)
{
    if (s_press.isDown)
        return;  // this is a second mouse button
    SceneObject* hit = Reach(position);
    Hover(nullptr);
    double now = Time::UnscaledNow(), before = PressedBefore(position);
    if (auto* window = WindowAround(hit))
    {
        // The second press of a double click was meant for the button that opened the window, or for one in it that has
        // not answered yet.
        if ((before < window->ShownSince() && now < before + Pointer::DOUBLE_CLICK) || (s_early && window->IsGrowing()))
            hit = nullptr;
        if (before != PointerEvent::NEVER || window->comesByItself)
            before = std::max(before, window->ShownSince());
    }
    s_press = {};
    s_press.isDown = true;
    s_press.at = now;
    s_press.event.pressedBefore = before;
    s_press.event.position = s_press.event.pressPosition = position;
    s_press.pressed = NearestWith<PressHandler>(hit);
    s_press.tapped = NearestWith<TapHandler>(hit);
    if (s_press.tapped)
        s_press.place = s_press.tapped->ToLocal(position);
    s_press.dragged = NearestWith<DragHandler>(hit);
    if (s_focused && !(hit && hit->IsBelow(dynamic_cast<Component*>(s_focused.Get())->Object())))
        Pointer::SetFocus(nullptr);
    Tell(s_press.dragged, &DragHandler::OnDragReady, s_press.event);
    Tell(s_press.pressed, &PressHandler::OnPress, s_press.event);
}

void Move(Vec2 position)
{
    auto& event = s_press.event;
    event.delta = position - event.position;
    event.used = false;
    if (!s_press.isDragging)
    {
        if (!s_press.isDown || !s_press.dragged || Distance(position, event.pressPosition) < Pointer::DRAG_THRESHOLD)
            return;
        s_press.isDragging = true;
        s_press.at = PointerEvent::NEVER;  // after scrolling, something else lies on this spot
        s_press.tapped = nullptr;
        if (s_press.pressed != s_press.dragged)
            EndPress();
        Tell(s_press.dragged, &DragHandler::OnDragBegin, event);
        event.used = false;
    }
    event.position = position;
    Tell(s_press.dragged, &DragHandler::OnDrag, event);
}

// Whether a press ends as a tap. A finger that has not moved means the object that it first touched, wherever that has
// moved, unless something covers the object by now.
bool IsTap(const Press& press)
{
    if (!press.tapped)
        return false;
    bool hasStayed = Distance(press.event.position, press.event.pressPosition) < Pointer::DRAG_THRESHOLD;
    Vec2 point = hasStayed ? press.tapped->ToWorld(press.place) : press.event.position;
    return NearestWith<TapHandler>(Reach(point)) == press.tapped.Get();
}

void Up(Vec2 position)
{
    if (!std::exchange(s_press.isDown, false))
        return;
    s_press.event.position = position;
    s_press.event.used = false;
    Press press = s_press;
    s_press.tapped = nullptr;
    bool isTap = IsTap(press);
    EndPress();
    if (isTap && IsInGrowingWindow(press.tapped.Get()))
        s_early = press;
    else if (isTap && press.tapped && press.tapped->IsActiveInHierarchy())
        Tell(press.tapped, &TapHandler::OnTap, s_press.event);
    EndDrag();
}

void AnswerEarlyTap()
{
    if (!s_early || IsInGrowingWindow(s_early->tapped.Get()))
        return;
    Press press = *std::exchange(s_early, std::nullopt);
    if (!IsTap(press))
        return;
    Tell(press.dragged, &DragHandler::OnDragReady, press.event);  // stops a list that the window has set in motion
    Tell(press.tapped, &TapHandler::OnTap, press.event);
}

// For a finger that holds nothing, or nothing any more. A joystick that appears below the finger takes the press; other
// things don't.
void PassOn()
{
    if (!s_press.isDown || s_press.pressed || s_press.dragged)
        return;
    Ref below = NearestWith<PressHandler>(Reach(s_press.event.pressPosition));
    if (!below || !Handles<DragHandler>(*below))
        return;
    s_press.pressed = s_press.dragged = below;
    s_press.event.position = s_press.event.pressPosition;
    Tell(below, &PressHandler::OnPress, s_press.event);
    Move(Input::Pointer());
}

void Wheel(Vec2 position, float notches)
{
    PointerEvent event;
    event.position = event.pressPosition = position;
    event.wheel = notches;
    Tell(Ref(NearestWith<WheelHandler>(Reach(position))), &WheelHandler::OnWheel, event);
}
}

double Pointer::PressedBefore()
{
    return s_press.event.pressedBefore;
}

void Pointer::Handle(const Input::Event& event)
{
    switch (event.type)
    {
    case Input::Event::Type::Down:
        Down(event.position);
        break;
    case Input::Event::Type::Move:
        Move(event.position);
        break;
    case Input::Event::Type::Up:
        Up(event.position);
        break;
    case Input::Event::Type::Wheel:
        Wheel(event.position, event.wheel);
        break;
    case Input::Event::Type::KeyDown:
        TellFocused([&](KeyHandler& focused) { focused.OnKey(event.key); });
        break;
    case Input::Event::Type::Text:
        TellFocused([&](KeyHandler& focused) { focused.OnText(event.text); });
        break;
    }
}

void Pointer::LeaveInactive()
{
    auto isOff = [](const Ref<SceneObject>& object) { return object && !object->IsActiveInHierarchy(); };
    if (isOff(s_press.pressed))
        EndPress();
    if (isOff(s_press.tapped))
        s_press.tapped = nullptr;
    if (isOff(s_press.dragged))
        EndDrag();
    PassOn();
    if (isOff(s_hovered))
        Hover(nullptr);
    if (s_focused && !dynamic_cast<Component*>(s_focused.Get())->IsActiveAndEnabled())
        SetFocus(nullptr);
}

bool Pointer::Holds(const SceneObject& object)
{
    return s_press.isDown && s_press.dragged == &object;
}

KeyHandler* Pointer::Focused()
{
    return s_focused.Get();
}

void Pointer::SetFocus(KeyHandler* handler)
{
    if (s_focused == handler)
        return;
    auto before = std::exchange(s_focused, handler);
    if (before)
        before->OnFocusLost();
}

void Interface::HandleEvents()
{
    Pointer::LeaveInactive();
    AnswerEarlyTap();
    std::optional<Vec2> moved;  // a quick mouse sends several moves in a frame
    for (auto& event : Input::Events())
    {
        Pointer::Handle(event);
        if (event.type == Input::Event::Type::Move)
            moved = event.position;
    }
    if (moved && !s_press.isDown)
        Hover(NearestWith<PressHandler>(Reach(*moved)));
}

void Interface::Clear()
{
    s_press = {};
    s_focused = nullptr;
    s_hovered = nullptr;
    s_early.reset();
}
