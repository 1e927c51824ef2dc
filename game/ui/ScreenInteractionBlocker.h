#pragma once

#include "engine/interface/Button.h"
#include "engine/objects/ObjectFields.h"
#include "game/core/Singleton.h"

// Keeps the player's fingers off everything while the camera shows something or a server is asked: "use ui_blocker"
// above all windows.
class ScreenInteractionBlocker : public SceneSingleton<ScreenInteractionBlocker>
{
public:
    // A tap runs the action once so many seconds of game time have passed. Only Unblock ends it.
    void Block(float minTime = 0, std::function<void()> clickAction = {});
    void Unblock();
    void Tap();  // by a finger or the back key
    bool IsBlocking() const { return _blockInteractionPanel && _blockInteractionPanel->IsActive(); }

    FIELDS_OF(SceneSingleton, _blockInteractionPanel, _panelInteractButton)

protected:
    void OnCreated() override;

private:
    void Show(bool isShown);

    Ref<SceneObject> _blockInteractionPanel;
    Ref<Button> _panelInteractButton;
    float _toastDisplayMin = 0;
    double _toastDisplayTime = 0;  // when it began
    std::function<void()> _clickCallBack;
};
