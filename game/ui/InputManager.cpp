#include "game/ui/InputManager.h"

#include "game/core/GameStateMessages.h"
#include "game/core/SceneManager.h"
#include "game/player/AdsManager.h"

// The back key counts for nothing while an advertisement or a cover lies over everything that it could close.
void InputManager::OnUpdate()
{
    auto* ads = AdsManager::Existing();
    if (Input::WentDown(Key::Escape) && !(ads && ads->IsShowing()) && !SceneManager::IsSceneCovered())
        Messenger::Publish(GameStateChangedMessage{GameStateEventType::PressBackKey});
}
