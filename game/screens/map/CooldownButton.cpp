/*
 * Runs buttons with a cooldown: the base class sorts out taps and counts the time down, and
 * derived classes say what a tap does and whether it calls StartCooldown.
 */
#include "game/screens/map/CooldownButton.h"

#include "engine/app/Time.h"
#include "game/core/GameStateMessages.h"
#include "game/core/LocalizationUtils.h"
#include "game/core/LocalizeKeys.h"
#include "game/gameplay/PortalMessages.h"
#include "game/gameplay/WorldMapTeam.h"
#include "game/ui/ToastManager.h"

void CooldownButton::OnCreated()
{
    _button->tapped.Add(
        [this]
        {
            // Checked first, so a disabled button answers even while it cools down. An enabled one
            // ignores taps until then.
            if (_isDisabled)
                OnClickDisabled();
            else if (_left <= 0)
                OnClick();
        });
}

void CooldownButton::OnUpdate()
{
    _left = std::max(_left - Time::Delta(), 0.0f);
    // With 1.5 of 3 seconds left the fill is 0.5. The lower limit prevents a division by zero when
    // the duration is 0.
    _cooldownImage->fill = _left / std::max(_cooldownDuration, 0.01f);
}

void CooldownButton::SetDisabled(bool isDisabled)
{
    _isDisabled = isDisabled;
    _enabledLook->SetActive(!isDisabled);
    _disabledLook->SetActive(isDisabled);
}

// Nobody leaves a fight through the portal, and its sign stays away from there.
void PortalButton::OnClick()
{
    Messenger::Publish(PortalTriggeredMessage{PortalTriggerType::TriggerPortalButton});
    if (WorldMapTeam::IsFighting())
        ToastManager::Instance().Show(LocalizationUtils::GetToastLocalized(LocalizeKeys::KILL_ENEMY_NEARBY));
    StartCooldown();
}

void PortalButton::OnClickDisabled()
{
    ToastManager::Instance().Show(LocalizationUtils::GetToastLocalized(LocalizeKeys::CAN_NOT_USE_PORTAL_IN_BASE));
}

// Starts no cooldown, so each tap publishes the message again.
void CampButton::OnClick()
{
    Messenger::Publish(GameStateChangedMessage{GameStateEventType::CampStart});
}
