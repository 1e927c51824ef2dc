#pragma once

#include "engine/interface/Button.h"
#include "engine/objects/ObjectFields.h"
#include "game/core/Singleton.h"

#include <list>

// Keeps the player from pressing anything while the camera shows something or a server is asked: "use ui_blocker" above
// all windows.
class ScreenInteractionBlocker : public SceneSingleton<ScreenInteractionBlocker>
{
public:
    // Blocks for as long as the result exists, whoever else blocks meanwhile. A tap runs the action of the latest block
    // that has one, if that block is at least `minTime` seconds of game time old.
    [[nodiscard]] std::shared_ptr<void> Block(float minTime = 0, std::function<void()> clickAction = {});
    void Tap();  // called by a finger or the back key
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
