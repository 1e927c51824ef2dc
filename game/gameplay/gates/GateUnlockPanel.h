#pragma once

#include "engine/base/Event.h"
#include "engine/drawing/WorldLabel.h"
#include "engine/objects/ObjectFields.h"
#include "game/core/ResourceData.h"

#include <span>

class SpriteRendererButton;

ENUM(TypeShowButton, UNLOCK = 0, LOCK, ADS, UNLOCKED)

// One part of a price. A light in its slot rises with the amount that the player has.
class RequireResourcePanel : public Component
{
public:
    void Show(const ResourceData& required);
    void ShowOwned(int64_t owned);
    void CountDown(float seconds);  // shows that the amount is being paid
    const ResourceData& Required() const { return _required; }

    FIELDS_OF(Component, _requiredResourceValueText, _requiredResourceIconSpriteRenderer, _light, _sign)

private:
    Ref<WorldLabel> _requiredResourceValueText;
    Ref<SpriteRenderer> _requiredResourceIconSpriteRenderer;
    Ref<SceneObject> _light;  // scaled to the share that the player has
    std::string _sign;        // before the number: "+" where the player gets it
    ResourceData _required;
    int64_t _owned = -1;  // the amount on display; -1: none yet
};

// Floats over a gate while the team is near. A tap works the gate; during a fight it only says why not. One of the
// buttons shows at a time. The button for an advertisement may be absent, and so may the slots of a price.
class GateUnlockPanel : public Component
{
public:
    using Action = std::function<void()>;

    // Replaces earlier listeners. The panel stays hidden until its gate shows it.
    void Init(Action onClickUnlockButtonAction, Action onClickLockButtonAction = {},
              Action onClickAdsButtonAction = {});
    void Init(std::span<const ResourceData> requiredResourcesData, Action onClickUnlockButtonAction,
              Action onClickAdsButtonAction);

    void SetVisibility(bool isVisible) { Object().SetActive(isVisible); }
    void UpdatePanel(TypeShowButton typeShowButton);
    void ClearListener();
    bool CanShowAds() const { return bool(_adsUnlockButton); }
    Vec2 Moved() const { return Object().IsActive() ? _moved : Vec2{}; }  // from its own place

    void ShowOwnedResources();      // also tints the button when the player can't pay
    void CountDown(float seconds);  // called when the price has arrived at the gate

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
    Ref<SceneObject> _flourish;  // shown when the price arrives; may be absent
    Vec2 _place;                 // the panel's own place, over the heads of heroes who stand at the gate
    float _distance = 0;         // from `_place` to the picture's middle
    Vec2 _way, _moved;           // offsets from `_place`: the wanted one and the present one
    double _nextLook = 0;
};

// The panel with a price, and the one that opens a building's window.
using ResourceGateUnlockPanel = GateUnlockPanel;
using BuildingOpenPanel = GateUnlockPanel;

// A building's name, on the ground before it. It moves down when gate panels cover it, or when the leader stands on it.
class GateName : public Component
{
protected:
    void OnCreated() override { _place = Object().LocalPosition(); }
    void OnLateUpdate() override;

private:
    Vec2 _place;
    float _lowered = 0;
};

// Shown instead of the price when the player's level is too low.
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
