#pragma once

#include "game/gameplay/WorldMapTeam.h"
#include "game/gameplay/gates/GateUnlockPanel.h"

struct ModalData;

// Something on the map that the team uses by walking up to it and tapping the panel over it. Each kind of gate decides
// what the tap does.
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

    static std::optional<Vec2> GetHeroesGroupCheckPoint();  // the team's place; none when no hero lives
    bool HasHeroesGroupCenterPositionInSight() const;
    static bool HasNoTargetInHeroesDetectionRange() { return !WorldMapTeam::IsFighting(); }

    // A missing window is not the player's fault, so the game only says "coming soon" and goes on.
    static Task<> OpenWindow(std::string key, std::shared_ptr<ModalData> data = {});
    static void SayComingSoon();

    Ref<GateUnlockPanel> _unlockPanel;
    bool updateEnable = false;  // true once the panel is set up; false while the gate opens and after its last use
};
