#pragma once

#include "game/gameplay/gates/MapGate.h"

class SpriteAnimator;

// One of the two portals between the team's place on the map and the village. The one on the map shows a hand when the
// story needs something from the village.
class PortalGate : public MapGate
{
public:
    void Init(bool isOutBasePortalGate);

    void Describe(Fields& f) override;

protected:
    void OnUpdate() override;
    bool CanShowUnlockPanel() const override;
    void OnClickUnlockButtonActionCallback() override;

private:
    bool _isOutBasePortalGate = false;  // the one on the map
    bool _isUsed = false;
    double _calmFrom = 0;  // game time in seconds
    Ref<SpriteAnimator> handAnimatorTeleport;
};
