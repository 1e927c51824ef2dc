#include "game/gameplay/gates/GateUnlockPanel.h"

#include "engine/drawing/Camera.h"
#include "engine/drawing/Tween.h"
#include "game/core/LocalizationUtils.h"
#include "game/core/LocalizeKeys.h"
#include "game/player/WalletData.h"
#include "game/presentation/VisualConstant.h"
#include "game/ui/ResourceIcons.h"
#include "game/ui/SpriteRendererButton.h"
#include "game/ui/ToastManager.h"

namespace
{
constexpr float SLOT_WIDTH = 0.95f;
constexpr float BELOW_THE_TOP = 2.45f;          // of the view: there are the counters, and the panel itself is high
constexpr float MOST_LOWERED = 0.8f;            // units
constexpr Color NOT_YET{0.6f, 0.55f, 0.7f, 1};  // over the button's green, which promises that a tap will do
}

// One part of a price

void RequireResourcePanel::Show(const ResourceData& required)
{
    Tweens::KillOf(Object());
    _required = required;
    _owned = -1;
    _requiredResourceValueText->SetText(std::to_string(required.resourceNumber));
    _requiredResourceIconSpriteRenderer->sprite = ResourceIcons::Of(required.resourceType, required.resourceId);
    Object().SetActive(true);
}

void RequireResourcePanel::ShowOwned(int64_t owned)
{
    if (owned == std::exchange(_owned, owned))
        return;
    bool isEnough = owned >= _required.resourceNumber;
    _requiredResourceValueText->color = Constant::PriceColor(isEnough);
    if (_light)
        _light->SetLocalScale({1, isEnough ? 1 : Clamp01(float(double(owned) / double(_required.resourceNumber)))});
}

void RequireResourcePanel::CountDown(float seconds)
{
    Tweens::Value(Object(), float(_required.resourceNumber), 0, seconds,
                  [this](float left) { _requiredResourceValueText->SetText(std::to_string(int64_t(left))); })
        .SetEase(Ease::Linear)
        .SetUnscaled();
}

// The panel

void GateUnlockPanel::Describe(Fields& f)
{
    f.AddAll(NAMED(_enableUnlockButton, _disableUnlockButton, _adsUnlockButton, _requireResourcePanels, _flourish));
}

void GateUnlockPanel::Init(Action unlock, Action lock, Action ads)
{
    auto listen = [](const Ref<SpriteRendererButton>& button, Action action)
    {
        if (!button)
            return;
        button->RemoveAllListeners();
        if (action)
            button->AddListener(std::move(action));
    };
    auto sayWhy = []
    {
        ToastManager::Instance().Show(LocalizationUtils::GetToastLocalized(LocalizeKeys::KILL_ENEMY_NEARBY),
                                      ToastVisualType::Text);
    };
    listen(_enableUnlockButton, std::move(unlock));
    listen(_disableUnlockButton, lock ? std::move(lock) : sayWhy);
    listen(_adsUnlockButton, std::move(ads));
    SetVisibility(false);
}

void GateUnlockPanel::Init(std::span<const ResourceData> price, Action unlock, Action ads)
{
    Init(std::move(unlock), {}, std::move(ads));
    if (_flourish)
        _flourish->SetActive(false);
    size_t shown = std::min(price.size(), _requireResourcePanels.size());
    for (size_t i = 0; i < _requireResourcePanels.size(); i++)
    {
        auto& slot = *_requireResourcePanels[i];
        slot.Object().SetActive(false);
        if (i >= shown)
            continue;
        slot.Object().SetLocalPosition({(float(i) - float(shown - 1) / 2) * SLOT_WIDTH, 0});
        slot.Show(price[i]);
    }
}

void GateUnlockPanel::Show(const Ref<SpriteRendererButton>& button, bool isShown)
{
    if (button)
        button->Object().SetActive(isShown);
}

void GateUnlockPanel::UpdatePanel(TypeShowButton type)
{
    if (type == TypeShowButton::UNLOCKED)
        return;
    Show(_enableUnlockButton, type == TypeShowButton::UNLOCK);
    Show(_disableUnlockButton, type == TypeShowButton::LOCK);
    Show(_adsUnlockButton, type == TypeShowButton::ADS);
}

// It comes down to those who are farther away, or they would not see it.
void GateUnlockPanel::OnLateUpdate()
{
    auto* camera = Camera::Main();
    if (!camera)
        return;
    float top = camera->VisibleArea().Max().y - BELOW_THE_TOP;
    float above = top - Object().Parent()->Position().y;
    Object().SetLocalPosition({_place.x, std::clamp(above, _place.y - MOST_LOWERED, _place.y)});
}

void GateUnlockPanel::ClearListener()
{
    _enableUnlockButton->RemoveAllListeners();
}

void GateUnlockPanel::ShowOwnedResources()
{
    bool isEnough = true;
    for (auto& slot : _requireResourcePanels)
        if (auto& required = slot->Required(); slot->Object().IsActive())
        {
            int64_t owned = DataManager::Local<WalletData>().GetResource(required.resourceType, required.resourceId);
            slot->ShowOwned(owned);
            isEnough = isEnough && owned >= required.resourceNumber;
        }
    for (auto* part : _enableUnlockButton->Object().GetAllInChildren<SpriteRenderer>(true))
        part->SetColor(isEnough ? Color{1, 1, 1, 1} : NOT_YET);
}

void GateUnlockPanel::CountDown(float seconds)
{
    for (auto& slot : _requireResourcePanels)
        if (slot->Object().IsActive())
            slot->CountDown(seconds);
    if (_flourish)
        _flourish->SetActive(true);
}

// The level

void LevelLockPanel::Init(int32_t level)
{
    auto show = [this, level]
    { _tmpTextRequired->SetText(LocalizationUtils::GetGeneralLocalized(LocalizeKeys::REQUIRED_LEVEL_FORMAT, level)); };
    _onLanguageChanged = Localization::Changed().Add(*this, show);
    show();
}
