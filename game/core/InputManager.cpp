#include "game/core/InputManager.h"

#include "game/core/Messages.h"

void InputManager::OnUpdate()
{
    if (Input::WentDown(Key::Escape))
        Messenger::Publish(GameStateChangedMessage{GameStateEventType::PressBackKey});
}
