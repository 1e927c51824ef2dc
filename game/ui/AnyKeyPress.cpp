/*
 * Turns a key press into a tap at the middle of the object's button, at most one per frame however
 * many keys arrive.
 */
#include "game/ui/AnyKeyPress.h"

#include "engine/interface/Button.h"
#include "engine/interface/Interface.h"

namespace
{
bool IsKey(const Input::Event& event)
{
    using Type = Input::Event::Type;
    return event.type == Type::Text || (event.type == Type::KeyDown && event.key != Key::Escape);
}
}

void AnyKeyPress::OnUpdate()
{
    if (std::ranges::none_of(Input::Events(), IsKey))
        return;
    PointerEvent event;
    event.position = event.pressPosition = Object().Get<RectTransform>()->WorldBox().Centre();
    // Whatever lies above the button keeps the key from it.
    auto* reached = Interface::TopmostAt(event.position);
    if (reached && reached->IsBelow(Object()))
        Object().Get<Button>()->OnTap(event);
}
