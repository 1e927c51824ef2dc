#pragma once

#include "engine/interface/Button.h"
#include "engine/objects/ObjectFields.h"
#include "game/core/Singleton.h"

#include <list>

// Keeps the player's fingers off everything while the camera shows something or a server is asked: "use ui_blocker"
// above all windows.
class ScreenInteractionBlocker : public SceneSingleton<ScreenInteractionBlocker>
{
public:
    // Lasts as long as the answer is kept, whoever else blocks meanwhile. A tap runs the action, of several the latest,
    // once so many seconds of game time have passed.
    [[nodiscard]] std::shared_ptr<void> Block(float minTime = 0, std::function<void()> clickAction = {});
    void Tap();  // by a finger or the back key
    bool IsBlocking() const { return _blockInteractionPanel && _blockInteractionPanel->IsActive(); }

    FIELDS_OF(SceneSingleton, _blockInteractionPanel, _panelInteractButton)

protected:
    void OnCreated() override;

private:
    struct Blocked
    {
        double since;
        float minTime;
        std::function<void()> clickAction;
    };
    void Show(bool isShown);

    Ref<SceneObject> _blockInteractionPanel;
    Ref<Button> _panelInteractButton;
    std::list<Blocked> _blocked;
};
