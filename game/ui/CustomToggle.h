#pragma once

#include "engine/interface/Toggle.h"
#include "engine/objects/ObjectFields.h"

class IClickable
{
public:
    virtual ~IClickable() = default;
    virtual void Click() = 0;
};

// The toggle of tab bars and option rows: it clicks, and it can be locked.
class CustomToggle : public Toggle, public IClickable
{
public:
    void Click() override { SetOn(true); }

    void AddListener(std::function<void(bool)> toggleAction);  // also unlocks it
    void RemoveAllListeners() { changed.Clear(); }
    void Lock(std::function<void()> lockResponseAction);  // the action answers presses while the toggle is locked

    FIELDS_OF(Toggle, _lockButton, _lockInteractableObject)

private:
    void SetUnlocked(bool isUnlocked);

    Ref<Button> _lockButton;  // both are shown while the toggle is locked; both may be absent
    Ref<SceneObject> _lockInteractableObject;
};
