/*
 * Gathers input events as they arrive and hands them to the game one frame at a time. Push fills
 * s_coming; BeginFrame makes that batch the current s_events and works out the pointer, the button
 * and the typed text from it. The queries read only this settled state, so an event pushed in the
 * middle of a frame shows up after the next BeginFrame.
 */
#include "engine/app/Input.h"

namespace
{
std::vector<Input::Event> s_coming, s_events;
Vec2 s_pointer;
bool s_isDown = false;
std::string s_typed;

bool Happened(Input::Event::Type type)
{
    return std::any_of(s_events.begin(), s_events.end(), [&](auto& event) { return event.type == type; });
}
}

Vec2 Input::Pointer()
{
    return s_pointer;
}
bool Input::IsPointerDown()
{
    return s_isDown;
}
bool Input::PointerWentDown()
{
    return Happened(Event::Type::Down);
}
bool Input::PointerWentUp()
{
    return Happened(Event::Type::Up);
}
const std::string& Input::Typed()
{
    return s_typed;
}
std::span<const Input::Event> Input::Events()
{
    return s_events;
}

float Input::Wheel()
{
    float notches = 0;
    for (auto& event : s_events)
        notches += event.wheel;
    return notches;
}

bool Input::WentDown(Key key)
{
    return std::any_of(s_events.begin(), s_events.end(),
                       [&](auto& event) { return event.type == Event::Type::KeyDown && event.key == key; });
}

void Input::Push(Event event)
{
    s_coming.push_back(std::move(event));
}

void Input::BeginFrame()
{
    s_events.clear();
    std::swap(s_events, s_coming);
    s_typed.clear();
    for (auto& event : s_events)
    {
        // Relies on the order in Type: KeyDown and Text come after Wheel and carry no position, so
        // they must not move the pointer.
        if (event.type <= Event::Type::Wheel)
            s_pointer = event.position;
        // The last event wins: after Down and Up in one frame s_isDown is false, yet
        // PointerWentDown and PointerWentUp are both true.
        if (event.type == Event::Type::Down || event.type == Event::Type::Up)
            s_isDown = event.type == Event::Type::Down;
        s_typed += event.text;
    }
}

void Input::Reset()
{
    s_coming.clear();
    s_events.clear();
    s_typed.clear();
    s_pointer = {};
    s_isDown = false;
}
