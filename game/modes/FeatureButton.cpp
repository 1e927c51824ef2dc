/*
 * A press reaches the normal button only while the feature is open; otherwise a toast names the
 * condition.
 */
#include "game/modes/FeatureButton.h"

#include "game/ui/ToastManager.h"

void FeatureButton::OnCreated()
{
    _unlockFeature = Object().GetInChildren<UnlockedFeature>(true);
}

bool FeatureButton::Press()
{
    if (IsUnlocked())
        return PerfectButton::Press();
    ToastManager::Instance().Show(RequiredUnlockDescription());
    return false;
}
