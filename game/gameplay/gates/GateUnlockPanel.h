#pragma once

#include "engine/base/Event.h"
#include "engine/drawing/WorldLabel.h"
#include "engine/objects/ObjectFields.h"
#include "game/core/ResourceData.h"

#include <span>

class SpriteRendererButton;

ENUM(TypeShowButton, UNLOCK = 0, LOCK, ADS, UNLOCKED)

// One part of a price: in its slot a light rises with what the player has of it.
class RequireResourcePanel : public Component
{
public:
    void Show(const ResourceData& required);
    void ShowOwned(int64_t owned);
    void CountDown(float seconds);  // it has been paid
    const ResourceData& Required() const { return _required; }

    FIELDS_OF(Component, _requiredResourceValueText, _requiredResourceIconSpriteRenderer, _light)

private:
    Ref<WorldLabel> _requiredResourceValueText;
    Ref<SpriteRenderer> _requiredResourceIconSpriteRenderer;
    Ref<SceneObject> _light;  // its height is the share
    ResourceData _required;
    int64_t _owned = -1;  // as it shows
};

// Floats over a gate while the team is near. A tap works the gate; while somebody fights it only says so. Of its
// buttons one shows at a time; that for an advertisement may be absent, as may the slots of a price.
class GateUnlockPanel : public Component
{
public:
    using Action = std::function<void()>;

    // Anew each time; who listened before hears nothing more. The panel hides until its gate shows it.
    void Init(Action onClickUnlockButtonAction, Action onClickLockButtonAction = {},
              Action onClickAdsButtonAction = {});
    void Init(std::span<const ResourceData> requiredResourcesData, Action onClickUnlockButtonAction,
              Action onClickAdsButtonAction);

    void SetVisibility(bool isVisible) { Object().SetActive(isVisible); }
    void UpdatePanel(TypeShowButton typeShowButton);
    void ClearListener();
    bool CanShowAds() const { return bool(_adsUnlockButton); }

    void ShowOwnedResources();      // and what is short
    void CountDown(float seconds);  // the price has arrived

    void Describe(Fields& f) override;

protected:
    void OnCreated() override { _place = Object().LocalPosition(); }
    void OnLateUpdate() override;

private:
    static void Show(const Ref<SpriteRendererButton>& button, bool isShown);
    bool CanBeTappedAt(Vec2 place) const;
    std::optional<Vec2> WayTowards(Vec2 goal, Vec2 place) const;

    Ref<SpriteRendererButton> _enableUnlockButton, _disableUnlockButton, _adsUnlockButton;
    std::vector<Ref<RequireResourcePanel>> _requireResourcePanels;
    Ref<SceneObject> _flourish;  // as the price arrives; may be absent
    Vec2 _place;                 // over the heads of those who stand before the gate
    float _distance = 0;         // from there to the picture's middle
    Vec2 _way, _moved;           // from its place: where it wants to be, and is
    double _nextLook = 0;
};

// The one with a price, and the one that opens what is built.
using ResourceGateUnlockPanel = GateUnlockPanel;
using BuildingOpenPanel = GateUnlockPanel;

// Lies on the ground before a building, and below the signs that had to come down there.
class GateName : public Component
{
protected:
    void OnCreated() override { _place = Object().LocalPosition(); }
    void OnLateUpdate() override;

private:
    Vec2 _place;
    float _lowered = 0;
};

// In place of the price: the player's level is too low.
class LevelLockPanel : public Component
{
public:
    void Init(int32_t level);
    void SetVisibility(bool isVisible) { Object().SetActive(isVisible); }

    FIELDS_OF(Component, _tmpTextRequired)

private:
    Ref<WorldLabel> _tmpTextRequired;
    Listening _onLanguageChanged;
};
