/*
 * Keeps a control in step with whether its feature is open. Being enabled or hearing of the unlock
 * leads to LookAtProgress, which goes through Init to the virtual UpdateStatus; each override
 * calls its base first, so the stored state and the callback come before the visible changes.
 */
#include "game/modes/UnlockedFeature.h"

#include "game/core/Listen.h"
#include "game/core/LocalizationUtils.h"
#include "game/core/StringExtensions.h"
#include "game/player/FeatureMessages.h"
#include "game/player/FeatureUnlockChecker.h"

void UnlockedFeature::OnCreated()
{
    Listen<FeatureUnlockedMessage>(*this,
                                   [this](auto& message)
                                   {
                                       if (message.FeatureUnlockType == _featureType)
                                           LookAtProgress();
                                   });
}

void UnlockedFeature::LookAtProgress()
{
    // Hands the present callback back to Init, which overwrites it; with Init's default argument,
    // a callback set earlier would be lost at each refresh.
    Init(FeatureUnlockChecker::IsUnlocked(_featureType),
         LocalizationUtils::GetEntityLocalized(StringExtensions::ToSnakeCase(_featureType) + "_locked"),
         _onUpdateLockStatusCallbackAction);
}

void UnlockedFeature::Init(bool isUnlocked, std::string unlockDescription,
                           std::function<void(bool)> onUpdateLockStatusCallbackAction)
{
    // The text is set before the status, so that the callback can already read the new one.
    UnlockDescription = std::move(unlockDescription);
    _onUpdateLockStatusCallbackAction = std::move(onUpdateLockStatusCallbackAction);
    UpdateStatus(isUnlocked);
}

void UnlockedFeature::UpdateStatus(bool isUnlocked)
{
    IsUnlocked = isUnlocked;
    if (_onUpdateLockStatusCallbackAction)
        _onUpdateLockStatusCallbackAction(isUnlocked);
}

void UnlockFeatureObject::UpdateStatus(bool isUnlocked)
{
    UnlockedFeature::UpdateStatus(isUnlocked);
    for (auto& object : _disableObjectsWhenLock)
        object->SetActive(isUnlocked);
}

void UnlockFeatureUIDisplayer::UpdateStatus(bool isUnlocked)
{
    UnlockFeatureObject::UpdateStatus(isUnlocked);
    _disableEffect->amount = isUnlocked ? 0 : 1;
    _lockObject->SetActive(!isUnlocked);
    if (_disable)
        Object().SetActive(isUnlocked);
}
