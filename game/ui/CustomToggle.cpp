/*
 * Switches a toggle between unlocked and locked. AddListener and Lock both go through SetUnlocked,
 * so the later call decides the state, while listeners added earlier stay.
 */
#include "game/ui/CustomToggle.h"

#include "game/presentation/AudioController.h"

void CustomToggle::AddListener(std::function<void(bool)> toggleAction)
{
    SetUnlocked(true);
    changed.Add(
        [this, toggleAction = std::move(toggleAction)](bool isOn)
        {
            if (toggleAction)
                toggleAction(isOn);
            if (isOn)
                AudioController::Instance().PlaySoundEffectAsync(AudioConstants::UI_CLICK, Life()).Forget();
        });
}

void CustomToggle::Lock(std::function<void()> lockResponseAction)
{
    SetUnlocked(false);
    if (!_lockButton)
        return;
    // Without this, a second Lock would leave the earlier answer running beside the new one.
    _lockButton->tapped.Clear();
    if (lockResponseAction)
        _lockButton->tapped.Add(std::move(lockResponseAction));
}

void CustomToggle::SetUnlocked(bool isUnlocked)
{
    SetInteractable(isUnlocked);
    if (_lockButton)
        _lockButton->Object().SetActive(!isUnlocked);
    if (_lockInteractableObject)
        _lockInteractableObject->SetActive(!isUnlocked);
}
