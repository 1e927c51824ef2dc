#include "game/core/InputManager.h"

#include "game/core/Messages.h"
#include "game/player/AdsManager.h"

// An advertisement lies over all that one could leave, and has the key for itself.
void InputManager::OnUpdate()
{
    auto* ads = AdsManager::Existing();
    if (Input::WentDown(Key::Escape) && !(ads && ads->IsShowing()))
        Messenger::Publish(GameStateChangedMessage{GameStateEventType::PressBackKey});
}
