#pragma once

#include "game/core/Messenger.h"
#include "game/gameplay/gates/MapGate.h"

class SpriteAnimator;

// One of the two portals between the team's place on the map and the village. That on the map shows the way home when
// the story asks for something there.
class PortalGate : public MapGate
{
public:
    void Init(bool isOutBasePortalGate);

    void Describe(Fields& f) override;

protected:
    void OnUpdate() override;
    bool CanShowUnlockPanel() const override;
    void OnClickUnlockButtonActionCallback() override;
    void OnDisabled() override { _handleEventForStoryQuest.Dispose(); }

private:
    void CheckFocusToTeleport();
    static bool DoesStorySuggestToGoHome();

    bool _isOutBasePortalGate = false;  // the one on the map
    double _calmFrom = 0;               // on the game's clock
    Ref<SpriteAnimator> handAnimatorTeleport;
    MessageRegistry _handleEventForStoryQuest;
};
