#pragma once

#include "game/modes/UnlockedFeature.h"
#include "game/ui/PerfectButton.h"

// A button that works once its feature is open; until then a press says what opens it. The state comes from an
// UnlockedFeature on the same object or below.
class FeatureButton : public PerfectButton, public IUnlockable
{
public:
    bool IsUnlocked() const override { return _unlockFeature->IsUnlocked; }
    const std::string& RequiredUnlockDescription() const override { return _unlockFeature->UnlockDescription; }

    bool Press() override;

protected:
    void OnCreated() override;

private:
    Ref<UnlockedFeature> _unlockFeature;
};
