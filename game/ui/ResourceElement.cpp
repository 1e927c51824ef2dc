/*
 * Keeps a counter in step with the wallet. UpdateData reads the amount at the start, and
 * afterwards ResourceUpdatedMessage brings each change. Both go through the virtual
 * SetLongToValueText, which stores the amount and shows it at once or after a delay, so that a
 * derived counter can add to either path.
 */
#include "game/ui/ResourceElement.h"

#include "engine/drawing/Tween.h"
#include "game/core/Listen.h"
#include "game/player/WalletData.h"
#include "game/player/WalletMessages.h"
#include "game/ui/ResourceIcons.h"
#include "game/ui/WindowIds.h"
#include "game/ui/WindowNavigator.h"

namespace
{
// Matches ResourceVisualDisplayer: 0.3 s of growing plus the shortest default flight of 0.6 s make
// 900 ms. Change them together.
constexpr int64_t FLIGHT_TIME = 900;  // milliseconds until the first icons of a gain arrive
constexpr float PUNCH = 0.2f, DURATION_ANIMATION_TEXT = 0.3f;
constexpr Color COLOR_ADD{0.1f, 0.7f, 0, 1}, COLOR_SUB{0.75f, 0.15f, 0, 1};
}

// Final, which leaves OnCreated free for derived counters such as UnlimitResourceElement. The
// colour is read here, before any tint can have changed it.
bool ResourceElement::KindCreated()
{
    _originalColor = _valueText->GetColor();
    Listen<ResourceUpdatedMessage>(*this,
                                   [this](auto& message)
                                   {
                                       if (message.ResourceType != resourceType || message.ResourceId != _resourceId)
                                           return;
                                       _isAdd = message.IsAdd;
                                       SetLongToValueText(message.RemainingResourceValue, message.IsDelay, true);
                                   });
    return true;
}

void ResourceElement::OnDisabled()
{
    // A counter hidden in the middle of a flash would otherwise keep a swollen or tinted label.
    if (_valueText)
        EndAnimation();
}

void ResourceElement::UpdateData()
{
    SetLongToValueText(DataManager::Local<WalletData>().GetResource(resourceType, _resourceId), false, false);
    if (_iconImage)
        _iconImage->SetSprite(ResourceIcons::Of(resourceType, _resourceId));
}

void ResourceElement::SetLongToValueText(int64_t value, bool isDelay, bool isColor)
{
    _value = value;
    if (isDelay)
        ShowWhenIconsArrive(isColor).Forget();
    else
        ShowValue(isColor);
}

// Shows _value as it is after the wait, not as it was before. If a delayed 150 is followed by an
// immediate 120, the label still reads 120 when the wait ends.
Task<> ResourceElement::ShowWhenIconsArrive(bool isColor)
{
    co_await DelayUnscaled(FLIGHT_TIME, Life());
    ShowValue(isColor);
}

void ResourceElement::ShowValue(bool isColor)
{
    _valueText->SetText(std::to_string(_value));
    AnimationText(isColor);
}

void ResourceElement::EndAnimation()
{
    Tweens::KillOf(_valueText->Object());
    _valueText->Object().SetLocalScale({1, 1});
    _valueText->SetColor(_originalColor);
}

void ResourceElement::AnimationText(bool isColor)
{
    // Ends the running effect first, so quick changes neither add up their swelling nor leave two
    // tints fighting over the colour.
    EndAnimation();
    SceneObject& text = _valueText->Object();
    Tweens::Punch(text, PUNCH, DURATION_ANIMATION_TEXT);
    // A gain turns green in 0.15 s and back in 0.15 s, ending with the punch; a loss takes 0.3 s
    // and 0.15 s, so red stays longer.
    if (isColor)
        Tweens::Tint(text, _isAdd ? COLOR_ADD : COLOR_SUB,
                     _isAdd ? DURATION_ANIMATION_TEXT / 2 : DURATION_ANIMATION_TEXT)
            .Then([this, &text] { return Tweens::Tint(text, _originalColor, DURATION_ANIMATION_TEXT / 2); });
}

void UnlimitResourceElement::OnCreated()
{
    _plusButton->tapped.Add([] { WindowNavigator::Instance().LoadModal({ModalId::SHOP}).Forget(); });
}

void BarResourceElement::SetLongToValueText(int64_t value, bool isDelay, bool)
{
    // The bar moves at once, even when the number waits for the icons. Dividing as double keeps
    // the fraction: 250 of 1000 fills 0.25, where whole numbers would give 0.
    _filledImage->fill = float(double(value) / double(DataManager::Local<WalletData>().GetResourceCapacity()));
    ResourceElement::SetLongToValueText(value, isDelay, true);
}
