#pragma once

#include "game/gameplay/WorldMapTeam.h"
#include "game/gameplay/gates/GateUnlockPanel.h"

struct ModalData;

// Something on the map that the team works by walking up to it and tapping the panel that floats over it. Each kind
// says what the tap does.
class MapGate : public Component
{
public:
    Vec2 Position() const { return Object().Position(); }

    FIELDS_OF(Component, _unlockPanel)

protected:
    void OnUpdate() override;

    virtual GateUnlockPanel& GetPanel() const { return *_unlockPanel; }
    virtual void InitUnlockPanel();
    virtual bool ShouldShowAds() const { return false; }
    virtual bool CanShowUnlockPanel() const { return HasHeroesGroupCenterPositionInSight(); }
    virtual bool CanEnableUnlockButton() const { return HasNoTargetInHeroesDetectionRange(); }
    virtual void OnClickUnlockButtonActionCallback() {}

    static std::optional<Vec2> GetHeroesGroupCheckPoint();  // where the team is; nowhere when nobody lives
    bool HasHeroesGroupCenterPositionInSight() const;
    static bool HasNoTargetInHeroesDetectionRange() { return !WorldMapTeam::IsFighting(); }

    // A missing window is no mistake of the player's: the game says so and goes on.
    static Task<> OpenWindow(std::string key, std::shared_ptr<ModalData> data = {});
    static void SayComingSoon();

    Ref<GateUnlockPanel> _unlockPanel;
    bool updateEnable = false;  // since it was set up, but not while it opens, nor when it has served
};
